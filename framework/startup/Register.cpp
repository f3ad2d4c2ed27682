/*
 * Makes the start-up's components and installers known to the registry under fixed names.
 */
#include "framework/startup/Register.h"

#include "framework/startup/LoadingController.h"
#include "framework/startup/LoadingInstaller.h"
#include "framework/startup/LoginDebugInfoInstaller.h"
#include "framework/startup/LoginDebugInfoUI.h"
#include "framework/startup/managers/GameManagersInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::GameLoading {

// Has to be called before anything looks these types up by name. A new component or installer of
// the start-up needs its own entry here.
void RegisterStartup(Registry& registry) {
    registry.Add<LoadingController>("LoadingController");
    registry.Add<LoadingInstaller>("LoadingInstaller");
    registry.Add<Logging::LoginDebugInfoInstaller>("LoginDebugInfoInstaller");
    registry.Add<Logging::LoginDebugInfoUI>("LoginDebugInfoUI");
    registry.Add<GameManagers::GameManagersInstaller>("GameManagersInstaller");
}

} // namespace Brindle::GameLoading
