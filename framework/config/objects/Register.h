/*
 * Declares the function that enters config classes in a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::GameData {

void RegisterConfigObjects(Registry& registry);

} // namespace Brindle::GameData
