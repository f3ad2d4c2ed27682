/*
 * Binds the managers service once and starts it with the managers bound as IGameManager.
 */
#include "framework/startup/managers/GameManagersInstaller.h"

#include "framework/startup/managers/GameManagersService.h"
#include "framework/startup/managers/IGameManager.h"

namespace Brindle::GameManagers {

void GameManagersInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<GameManagersService>().ToSingle();
    // Both interfaces look up the one singleton, so a restart takes the data back from the same
    // managers that were given it.
    container.Bind<IGameManagersService>().ToLookup<GameManagersService>();
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<GameManagersService>();
}

void GameManagersInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IGameManagersService>()->Initialize(container.ResolveList<IGameManager>());
}

} // namespace Brindle::GameManagers
