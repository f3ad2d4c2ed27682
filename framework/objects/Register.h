/*
 * Lets callers register these components without including their headers.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle {

void RegisterObjects(Registry& registry);

} // namespace Brindle
