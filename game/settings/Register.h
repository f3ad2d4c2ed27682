/*
 * Declares the one call that registers the settings' components by name.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterSettings(Registry& registry);

} // namespace Lexmoor
