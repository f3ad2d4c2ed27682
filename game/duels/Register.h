/*
 * Declares the one call that adds the duels' components to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterDuels(Registry& registry);

} // namespace Lexmoor
