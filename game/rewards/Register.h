/*
 * Declares the function that adds the reward types to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterRewards(Registry& registry);

} // namespace Lexmoor
