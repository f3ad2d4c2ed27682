/*
 * Declares the call that adds the model's types to the registry.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterModel(Registry& registry);

} // namespace Lexmoor
