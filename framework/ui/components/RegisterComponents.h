#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle {

/// Input, gestures, the intro and the small UI components, by the names that templates and data assets use.
void RegisterComponents(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle
