/*
 * Declares the HTTP registration for a DataAssetRegistry, for which a forward declaration is
 * enough.
 */
#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::Network {

void RegisterHttp(Engine::DataAssetRegistry& assets);

} // namespace Brindle::Network
