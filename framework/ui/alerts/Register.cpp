#include "framework/ui/alerts/Register.h"

#include "framework/ui/alerts/AlertInstaller.h"
#include "framework/ui/alerts/EngineAlertViewButton.h"
#include "framework/ui/alerts/EngineAlertViewController.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Alert {

void Register(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<EngineAlertViewButton>("EngineAlertViewButton");
    components.Add<EngineAlertViewController>("EngineAlertViewController");
    assets.Add<AlertInstaller>("AlertInstaller");
}

} // namespace Brindle::Alert
