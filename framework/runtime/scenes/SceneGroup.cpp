/*
 * Builds the two kinds of scene group and names their fields for a visitor.
 */
#include "framework/runtime/scenes/SceneGroup.h"

#include "engine/base/Fields.h"

namespace Brindle::ScenesManagement {

// LoadAsync stays false, so a group built this way loads at once unless the caller sets it.
SceneGroup::SceneGroup(SceneField mainScene, std::vector<SceneField> sceneNames)
    : SceneNames(std::move(sceneNames)), _mainScene(std::move(mainScene)) {}

void SceneGroup::VisitFields(FieldVisitor& fields) {
    fields.Required("mainScene", _mainScene);
    fields.Field("sceneNames", SceneNames);
    fields.Field("loadAsync", LoadAsync);
}

// The list of scenes to keep stays empty here.
LoadingSceneGroup::LoadingSceneGroup(SceneField loadingScene, std::shared_ptr<SceneGroup> scenesToLoad)
    : _loadingScene(std::move(loadingScene)), _scenesToLoad(std::move(scenesToLoad)) {}

void LoadingSceneGroup::VisitFields(FieldVisitor& fields) {
    fields.Required("loadingScene", _loadingScene);
    fields.Field("scenesToKeep", _scenesToKeep);
    // Required because the loader dereferences it without a check.
    fields.Required("scenesToLoad", _scenesToLoad);
}

} // namespace Brindle::ScenesManagement
