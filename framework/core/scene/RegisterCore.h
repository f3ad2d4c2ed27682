#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle {

/// The components and installers of the framework's core, by the names that templates and data assets use.
void RegisterCore(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle
