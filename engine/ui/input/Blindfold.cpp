#include "engine/ui/input/Blindfold.h"

#include "engine/animation/Sequence.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Image.h"

namespace Engine {

void Blindfold::PutOn(SceneObject& view) {
    constexpr float kSeconds = 0.4f;
    SceneObject& blocker = SceneObject::Create("blocker", &view);
    blocker.GetTransform().Stretch();
    blocker.Add<Image>().SetColor({0, 0, 0, 0});
    blocker.Add<Blindfold>();
    Sequence(&blocker).Wait(kSeconds).Call([&blocker] { blocker.Destroy(); }).SetUnscaled();
}

bool Blindfold::IsAnyOn() { return !World::Current().FindComponents<Blindfold>().empty(); }

} // namespace Engine
