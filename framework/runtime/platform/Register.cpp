#include "framework/runtime/platform/Register.h"

#include "framework/runtime/platform/PlatformInstaller.h"
#include "framework/runtime/platform/SafeAreaInstaller.h"
#include "framework/runtime/platform/UISafeAreaView.h"
#include "framework/runtime/platform/admin/AdminPanelButton.h"
#include "framework/runtime/platform/admin/AdminPanelInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Platform {

void Register(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<SafeArea::UISafeAreaView>("UISafeAreaView");
    components.Add<AdminPanel::AdminPanelButton>("AdminPanelButton");
    assets.Add<AdminPanel::AdminPanelInstaller>("AdminPanelInstaller");
    assets.Add<PlatformInstaller>("PlatformInstaller");
    assets.Add<SafeArea::SafeAreaInstaller>("SafeAreaInstaller");
}

} // namespace Brindle::Platform
