#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Lexmoor {

void RegisterHome(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Lexmoor
