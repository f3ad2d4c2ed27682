/*
 * Declares the function that adds the HUD's components to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterHud(Registry& registry);

} // namespace Lexmoor
