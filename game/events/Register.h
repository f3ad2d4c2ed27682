/*
 * Declares two free functions that each receive the registry by reference.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterEvents(Registry& registry);
void RegisterEventsTutorials(Registry& registry);

} // namespace Lexmoor
