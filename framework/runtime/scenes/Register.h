#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::ScenesManagement {

/// Names groups of scenes and what loads them for the files that use them.
void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::ScenesManagement
