/*
 * Declares the function that enters the engagement components in a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterEngagement(Registry& registry);

} // namespace Lexmoor
