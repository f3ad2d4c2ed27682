#pragma once

// Scenes that are loaded together:
//
//     SceneGroup {
//         mainScene: "map"
//         sceneNames: ["map_sky", "map_menu"]
//         loadAsync: true
//     }

#include "framework/runtime/scenes/SceneField.h"

#include "engine/base/Asset.h"

#include <memory>
#include <vector>

namespace Brindle::ScenesManagement {

class SceneGroupBase : public DataAsset {};

class SceneGroup : public SceneGroupBase {
public:
    SceneGroup() = default;
    SceneGroup(SceneField mainScene, std::vector<SceneField> sceneNames);

    /// The active scene once all are there.
    virtual const SceneField& MainScene() const { return _mainScene; }
    virtual void SetMainScene(SceneField scene) { _mainScene = std::move(scene); }

    /// The further scenes, in order.
    std::vector<SceneField> SceneNames;
    /// Over several frames rather than at once.
    bool LoadAsync = false;

    void VisitFields(FieldVisitor& fields) override;

private:
    SceneField _mainScene;
};

/// A group that is loaded behind a scene of its own, which shows how far it is.
class LoadingSceneGroup : public SceneGroupBase {
public:
    LoadingSceneGroup() = default;
    LoadingSceneGroup(SceneField loadingScene, std::shared_ptr<SceneGroup> scenesToLoad);

    const SceneField& LoadingScene() const { return _loadingScene; }
    /// Loaded ones among them stay; all others go.
    const std::vector<SceneField>& ScenesToKeep() const { return _scenesToKeep; }
    const std::shared_ptr<SceneGroup>& ScenesToLoad() const { return _scenesToLoad; }

    void VisitFields(FieldVisitor& fields) override;

private:
    SceneField _loadingScene;
    std::vector<SceneField> _scenesToKeep;
    std::shared_ptr<SceneGroup> _scenesToLoad;
};

} // namespace Brindle::ScenesManagement
