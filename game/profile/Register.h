/*
 * Declares one registration function that works on the caller's registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterProfile(Registry& registry);

} // namespace Lexmoor
