#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::GameLoading {

/// Names the loading screen and the start-up's installers for the files that use them.
void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::GameLoading
