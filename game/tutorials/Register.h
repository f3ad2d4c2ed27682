#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterGameTutorials(Registry& registry);

} // namespace Lexmoor
