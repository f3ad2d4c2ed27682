/*
 * Declares the call that takes the registry for the cosmetics.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterCosmetics(Registry& registry);

} // namespace Lexmoor
