/*
 * Adds the scene classes that data can name to the registry, each under its class name.
 */
#include "framework/runtime/scenes/Register.h"

#include "framework/runtime/scenes/SceneGroupAction.h"
#include "framework/runtime/scenes/SceneLoaderInstaller.h"
#include "framework/runtime/scenes/ScenesData.h"

#include "engine/assets/Registry.h"

namespace Brindle::ScenesManagement {

// SceneGroupBase isn't added, as it is merely the common base of the two groups.
void RegisterScenes(Registry& registry) {
    registry.Add<SceneGroupAction>("SceneGroupAction");
    registry.Add<SceneGroup>("SceneGroup");
    registry.Add<LoadingSceneGroup>("LoadingSceneGroup");
    registry.Add<ScenesData>("ScenesData");
    registry.Add<SceneLoaderInstaller>("SceneLoaderInstaller");
}

} // namespace Brindle::ScenesManagement
