/*
 * Declares the function that adds the UI classes to a single registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle {

void RegisterComponents(Registry& registry);

} // namespace Brindle
