/*
 * Declares the one call that registers the kit's components.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterGameUi(Registry& registry);

} // namespace Lexmoor
