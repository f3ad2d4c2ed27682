/*
 * Declares the one call that registers the features' components.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterFeatures(Registry& registry);

} // namespace Lexmoor
