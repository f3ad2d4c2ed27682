#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterEvents(Registry& registry);

} // namespace Lexmoor
