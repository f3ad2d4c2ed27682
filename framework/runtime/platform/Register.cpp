/*
 * Enters the platform's views and installers in the asset registry under text names. Each name
 * equals the class name without its namespace, but it is plain text: renaming a class leaves it as
 * it was, and the two must be kept in step by hand.
 */
#include "framework/runtime/platform/Register.h"

#include "framework/runtime/platform/PlatformInstaller.h"
#include "framework/runtime/platform/SafeAreaInstaller.h"
#include "framework/runtime/platform/UISafeAreaView.h"
#include "framework/runtime/platform/admin/AdminPanelButton.h"
#include "framework/runtime/platform/admin/AdminPanelInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::Platform {

void RegisterPlatform(Registry& registry) {
    registry.Add<SafeArea::UISafeAreaView>("UISafeAreaView");
    registry.Add<AdminPanel::AdminPanelButton>("AdminPanelButton");
    registry.Add<AdminPanel::AdminPanelInstaller>("AdminPanelInstaller");
    registry.Add<PlatformInstaller>("PlatformInstaller");
    registry.Add<SafeArea::SafeAreaInstaller>("SafeAreaInstaller");
}

} // namespace Brindle::Platform
