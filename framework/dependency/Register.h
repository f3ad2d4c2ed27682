#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::Dependency {

/// Names the configurers and build settings for the files that use them.
void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::Dependency
