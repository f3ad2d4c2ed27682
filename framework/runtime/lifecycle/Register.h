#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::AppEvents {

/// Names the installer for the files that list it.
void Register(Engine::DataAssetRegistry& assets);

} // namespace Brindle::AppEvents
