/*
 * Listens for changes of the active scene from Start() to Reset() and completes on one whose scene
 * names fit.
 */
#include "framework/ui/tutorials/components/SceneChangedTutorialComponent.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

namespace Brindle::Tutorial {
namespace {

// An empty expected name fits every scene: "" against "Map" gives false, "Menu" against "Map"
// gives true.
bool IsOther(const Scene* scene, const std::string& expected) { return !expected.empty() && scene->Name() != expected; }

} // namespace

void SceneChangedTutorialComponent::Start() {
    Reset();
    World& world = World::Current();
    _activeSceneChanged =
        world.activeSceneChanged.Subscribe(Bind<&SceneChangedTutorialComponent::OnActiveSceneChanged>(this));
    // With the check on and the new scene already active, no change may come to wait for, so the
    // start itself completes.
    if (!_checkNewSceneWhenStart || world.ActiveScene().Name() != _newScene.SceneName())
        return;
    _checkNewSceneWhenStart = false;
    Complete();
}

void SceneChangedTutorialComponent::OnActiveSceneChanged(Scene* oldScene, Scene* newScene) {
    // With both names empty every change would fit. This shows at the first scene change, not at
    // the start.
    if (_newScene.SceneName().empty() && _oldScene.SceneName().empty())
        throw InvalidOperationException("You need at least one scene name for this to work");
    if (_checkOldScene && IsOther(oldScene, _oldScene))
        return;
    if (!IsOther(newScene, _newScene))
        Complete();
}

void SceneChangedTutorialComponent::Reset() {
    TutorialComponent::Reset();
    _activeSceneChanged.Reset();
}

void SceneChangedTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("checkNewSceneWhenStart", _checkNewSceneWhenStart);
    fields.Field("newScene", _newScene);
    fields.Field("checkOldScene", _checkOldScene);
    fields.Field("oldScene", _oldScene);
}

} // namespace Brindle::Tutorial
