#include "framework/runtime/platform/Register.h"

#include "framework/runtime/platform/UISafeAreaView.h"
#include "framework/runtime/platform/admin/AdminPanelButton.h"

namespace Brindle::Platform {

void Register(ComponentRegistry& components) {
    components.Add<SafeArea::UISafeAreaView>("UISafeAreaView");
    components.Add<AdminPanel::AdminPanelButton>("AdminPanelButton");
}

} // namespace Brindle::Platform
