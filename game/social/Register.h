/*
 * Declares the function that enters the social component types in a Registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterSocial(Registry& registry);

} // namespace Lexmoor
