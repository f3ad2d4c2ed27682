/*
 * Declares the call that adds the tutorial types to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Tutorial {

void RegisterTutorials(Registry& registry);

} // namespace Brindle::Tutorial
