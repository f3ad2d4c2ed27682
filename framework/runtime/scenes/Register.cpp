#include "framework/runtime/scenes/Register.h"

#include "framework/runtime/scenes/SceneGroupAction.h"
#include "framework/runtime/scenes/SceneLoaderInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::ScenesManagement {

void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets) {
    components.Add<SceneGroupAction>("SceneGroupAction");
    assets.Add<SceneGroup>("SceneGroup");
    assets.Add<LoadingSceneGroup>("LoadingSceneGroup");
    assets.Add<SceneLoaderInstaller>("SceneLoaderInstaller");
}

} // namespace Brindle::ScenesManagement
