#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterGameTutorials(Registry& registry);

// The components of the menus' tutorials, which no code names.
void RegisterMenuTutorialActions(Registry& registry);
void RegisterMenuTutorialTracking(Registry& registry);
void RegisterMenuTutorialTriggers(Registry& registry);

} // namespace Lexmoor
