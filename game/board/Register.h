/*
 * Declares the single call that registers the board's classes.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterBoard(Registry& registry);

} // namespace Lexmoor
