/*
 * Declares the one call that registers the three features' types.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterExtras(Registry& registry);

} // namespace Lexmoor
