#include "engine/ui/input/Blindfold.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Image.h"

namespace Engine {

void Blindfold::PutOn(SceneObject& view) {
    SceneObject& blocker = SceneObject::Create("blocker", &view);
    blocker.GetTransform().Stretch();
    blocker.Add<Image>().SetColor({0, 0, 0, 0});
    blocker.Add<Blindfold>();
}

bool Blindfold::IsAnyOn() { return !World::Current().FindComponents<Blindfold>().empty(); }

void Blindfold::OnCreate() {
    constexpr double kSeconds = 0.4;
    _end = Clock::Current().UnscaledTime() + kSeconds;
}

/// Not by a tween: a restart kills them all, and dialogs outlive it.
void Blindfold::OnUpdate() {
    if (Clock::Current().UnscaledTime() >= _end)
        Object().Destroy();
}

} // namespace Engine
