#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::Platform {

/// Names the components and installers for the files that use them.
void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::Platform
