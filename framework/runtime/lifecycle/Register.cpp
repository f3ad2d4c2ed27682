/*
 * Adds the installer type to the given registry under the name "AppEventsInstaller".
 */
#include "framework/runtime/lifecycle/Register.h"

#include "framework/runtime/lifecycle/AppEventsInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::AppEvents {

void RegisterLifecycle(Registry& registry) { registry.Add<AppEventsInstaller>("AppEventsInstaller"); }

} // namespace Brindle::AppEvents
