#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::ServerEvents {

/// Names the installer for the files that list it.
void Register(Engine::DataAssetRegistry& assets);

} // namespace Brindle::ServerEvents
