/*
 * Declares the function that makes the game event classes known to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::GameEvent {

void RegisterEvents(Registry& registry);

} // namespace Brindle::GameEvent
