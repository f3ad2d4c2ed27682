/*
 * Declares the call that adds a never-unlocking button lock to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterAbsent(Registry& registry);

} // namespace Lexmoor
