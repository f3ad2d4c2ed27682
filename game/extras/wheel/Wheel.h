/*
 * Declares the wheel's entry points: one for container bindings, two for registry entries.
 */
#pragma once

#include "game/Forward.h"

namespace Brindle::Dependency {
class IBindingContainer;
}

namespace Lexmoor {

void InstallWheel(Dependency::IBindingContainer& container);
void RegisterWheel(Registry& registry);
void RegisterWheelTutorials(Registry& registry);

} // namespace Lexmoor
