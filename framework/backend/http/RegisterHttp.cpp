/*
 * Adds HttpClientInstaller to the engine's data assets, where its class name serves as the key.
 */
#include "framework/backend/http/RegisterHttp.h"

#include "framework/backend/http/HttpClientInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Network {

void RegisterHttp(Engine::DataAssetRegistry& assets) { assets.Add<HttpClientInstaller>("HttpClientInstaller"); }

} // namespace Brindle::Network
