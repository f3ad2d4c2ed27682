/*
 * Declares the one call that registers the components of the collection events.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterCollections(Registry& registry);

} // namespace Lexmoor
