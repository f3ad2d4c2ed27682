#pragma once

namespace Engine {

class ComponentRegistry;

/// Makes the animation components, and the assets they play, known to files.
void RegisterAnimation(ComponentRegistry& registry);

} // namespace Engine
