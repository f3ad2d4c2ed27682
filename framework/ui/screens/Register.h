#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::UI {

/// Names the parts of screens, and the installers, for the files that use them.
void RegisterScreens(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::UI
