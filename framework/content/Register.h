/*
 * Declares the one call that enters the content classes in a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle {

void RegisterContent(Registry& registry);

} // namespace Brindle
