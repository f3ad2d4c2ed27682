#include "framework/startup/Register.h"

#include "framework/startup/LoadingController.h"
#include "framework/startup/LoadingInstaller.h"
#include "framework/startup/managers/GameManagersInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::GameLoading {

void Register(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<LoadingController>("LoadingController");
    assets.Add<LoadingInstaller>("LoadingInstaller");
    assets.Add<GameManagers::GameManagersInstaller>("GameManagersInstaller");
}

} // namespace Brindle::GameLoading
