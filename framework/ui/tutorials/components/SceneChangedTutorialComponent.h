#pragma once

#include "framework/runtime/scenes/SceneField.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/base/Event.h"
#include "engine/scene/Forward.h"

namespace Brindle::Tutorial {

/// Completes when one scene takes the place of another as the active one.
class SceneChangedTutorialComponent : public TutorialComponent {
public:
    void Start() override;
    void Reset() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnActiveSceneChanged(Scene* oldScene, Scene* newScene);

    /// Whether a start completes when the new scene is there already. Only the first such start does.
    bool _checkNewSceneWhenStart = false;
    bool _checkOldScene = true;
    // Without a name, any scene will do.
    ScenesManagement::SceneField _newScene;
    ScenesManagement::SceneField _oldScene;
    Subscription _activeSceneChanged;
};

} // namespace Brindle::Tutorial
