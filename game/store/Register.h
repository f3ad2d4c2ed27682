/*
 * Declares the one function that registers the store's components.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterStore(Registry& registry);

} // namespace Lexmoor
