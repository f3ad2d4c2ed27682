#pragma once

#include "game/Forward.h"

namespace Lexmoor {

/// The conditions, steps and observers that tutorials about achievements and daily goals are made of.
void RegisterAchievementTutorials(Registry& registry);

} // namespace Lexmoor
