#pragma once

namespace Engine {

class ComponentRegistry;

/// Lists the components of the user interface under the names that templates use.
void RegisterUi(ComponentRegistry& registry);

} // namespace Engine
