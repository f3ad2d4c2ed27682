/*
 * Passes a component's scene group to the loader service, on start if so set, or when Run is
 * called.
 */
#include "framework/runtime/scenes/SceneGroupAction.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/scenes/ISceneLoader.h"

#include "engine/base/Fields.h"

namespace Brindle::ScenesManagement {

void SceneGroupAction::Run() {
    // Without a loader service the call does nothing.
    if (auto* loader = FindService<ISceneLoader>())
        loader->Load(_sceneGroup);
}

void SceneGroupAction::OnStart() {
    if (_runOnStart)
        Run();
}

void SceneGroupAction::VisitFields(FieldVisitor& fields) {
    fields.Required("sceneGroup", _sceneGroup);
    fields.Field("runOnStart", _runOnStart);
    // Makes Run callable by name.
    fields.Operation<&SceneGroupAction::Run>("Run", this);
}

} // namespace Brindle::ScenesManagement
