/*
 * Makes the backend's settings and installers known to the engine's registry, each under its class
 * name without the namespace, so `GRPC::GRPCInstaller` goes by `GRPCInstaller`.
 * SessionConnectivityInstaller has no entry here, because BackendServicesInstaller creates it in
 * code.
 */
#include "framework/backend/services/Register.h"

#include "framework/backend/channel/GRPCInstaller.h"
#include "framework/backend/environment/BackendEnvironment.h"
#include "framework/backend/messaging/OstrelNotificationService.h"
#include "framework/backend/services/BackendServicesInstaller.h"
#include "framework/serversync/stats/CrashlyticsCustomKeys.h"

#include "engine/assets/Registry.h"

namespace Brindle::Backend {

void RegisterBackend(Registry& registry) {
    registry.Add<EnvironmentSettings>("EnvironmentSettings");
    registry.Add<BackendEnvironmentsInstaller>("BackendEnvironmentsInstaller");
    registry.Add<GRPC::GRPCInstaller>("GRPCInstaller");
    registry.Add<BackendServicesInstaller>("BackendServicesInstaller");
    registry.Add<Ostrel::OstrelInstaller>("OstrelInstaller");
    registry.Add<Crash::CrashlyticsCustomKeysInstaller>("CrashlyticsCustomKeysInstaller");
}

} // namespace Brindle::Backend
