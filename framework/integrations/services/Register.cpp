#include "framework/integrations/services/Register.h"

#include "framework/integrations/crash/CrashInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterIntegrations(Registry& registry) { registry.Add<Crash::CrashInstaller>("CrashInstaller"); }

} // namespace Brindle
