/*
 * Declares the one call that registers this folder's component types.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::EngineExtensions {

void RegisterExtensions(Registry& registry);

} // namespace Brindle::EngineExtensions
