/*
 * Declares the hook through which tracking takes a `Registry`.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterTracking(Registry& registry);

} // namespace Lexmoor
