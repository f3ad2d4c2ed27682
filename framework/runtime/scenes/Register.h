/*
 * Declares the function that registers the scene classes.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::ScenesManagement {

void RegisterScenes(Registry& registry);

} // namespace Brindle::ScenesManagement
