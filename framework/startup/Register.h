/*
 * Declares the single function that is given the start-up's registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::GameLoading {

void RegisterStartup(Registry& registry);

} // namespace Brindle::GameLoading
