/*
 * Makes the installer of the default event trackers known to the registry under its class name.
 */
#include "framework/backend/events/Register.h"

#include "framework/backend/events/ServerEventsSupportInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::ServerEvents {

void RegisterServerEvents(Registry& registry) {
    registry.Add<ServerEventsSupportInstaller>("ServerEventsSupportInstaller");
}

} // namespace Brindle::ServerEvents
