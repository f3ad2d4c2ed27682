#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::GameEvent {

/// Names what raises and hears game events for the files that use it.
void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::GameEvent
