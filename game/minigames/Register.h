/*
 * Declares the one call that enters the minigames' components in a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterMinigames(Registry& registry);

} // namespace Lexmoor
