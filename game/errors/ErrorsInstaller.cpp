/*
 * Binds one error handler for the game and lets the framework's handler interface resolve to that
 * same object.
 */
#include "game/errors/ErrorsInstaller.h"

#include "game/errors/GameErrorHandler.h"

namespace Lexmoor {

void ErrorsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<GameErrorHandler>().ToSingle();
    container.Bind<GameLoading::IGlobalErrorHandler>({}, 1).ToLookup<GameErrorHandler>();
}

} // namespace Lexmoor
