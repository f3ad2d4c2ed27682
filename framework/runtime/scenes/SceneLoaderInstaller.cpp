/*
 * Makes SceneLoader the single implementation that the container gives out for ISceneLoader.
 */
#include "framework/runtime/scenes/SceneLoaderInstaller.h"

#include "framework/runtime/scenes/SceneLoader.h"

namespace Brindle::ScenesManagement {

void SceneLoaderInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<ISceneLoader>().ToSingle<SceneLoader>();
}

} // namespace Brindle::ScenesManagement
