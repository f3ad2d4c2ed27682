/*
 * Declares the call that enters the loading components in a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterLoading(Registry& registry);

} // namespace Lexmoor
