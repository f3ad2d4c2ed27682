/*
 * Entry points that bind the piggy bank's services and register its components.
 */
#pragma once

#include "game/Forward.h"

namespace Brindle::Dependency {
class IBindingContainer;
}

namespace Lexmoor {

void InstallPiggy(Dependency::IBindingContainer& container);
void RegisterPiggy(Registry& registry);

} // namespace Lexmoor
