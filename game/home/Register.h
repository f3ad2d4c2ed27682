/*
 * Declares the function that enters the home components in a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterHome(Registry& registry);

} // namespace Lexmoor
