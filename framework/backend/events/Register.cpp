#include "framework/backend/events/Register.h"

#include "framework/backend/events/ServerEventsSupportInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::ServerEvents {

void Register(Engine::DataAssetRegistry& assets) {
    assets.Add<ServerEventsSupportInstaller>("ServerEventsSupportInstaller");
}

} // namespace Brindle::ServerEvents
