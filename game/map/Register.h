/*
 * Declares the call that adds the map's component types to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterMap(Registry& registry);

} // namespace Lexmoor
