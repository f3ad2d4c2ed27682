/*
 * Declares the function that adds this folder's components to a registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterModes(Registry& registry);

} // namespace Lexmoor
