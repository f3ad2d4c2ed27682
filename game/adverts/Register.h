/*
 * Declares the call that adds the advert components to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterAdverts(Registry& registry);

} // namespace Lexmoor
