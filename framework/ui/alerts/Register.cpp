/*
 * Adds the alert components and their installer to a registry. The keys are literals, so renaming
 * a class does not change them.
 */
#include "framework/ui/alerts/Register.h"

#include "framework/ui/alerts/AlertInstaller.h"
#include "framework/ui/alerts/EngineAlertViewButton.h"
#include "framework/ui/alerts/EngineAlertViewController.h"

#include "engine/assets/Registry.h"

namespace Brindle::Alert {

void RegisterAlerts(Registry& registry) {
    registry.Add<EngineAlertViewButton>("EngineAlertViewButton");
    registry.Add<EngineAlertViewController>("EngineAlertViewController");
    registry.Add<AlertInstaller>("AlertInstaller");
}

} // namespace Brindle::Alert
