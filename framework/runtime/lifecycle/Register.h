/*
 * Declares the function that adds the app events installer to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::AppEvents {

void RegisterLifecycle(Registry& registry);

} // namespace Brindle::AppEvents
