#pragma once

namespace Engine {
class ComponentRegistry;
}

namespace Brindle::Platform {

/// Names the components for the templates that use them.
void Register(Engine::ComponentRegistry& components);

} // namespace Brindle::Platform
