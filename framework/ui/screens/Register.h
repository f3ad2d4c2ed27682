/*
 * Declares the call that adds the screens' classes to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::UI {

void RegisterScreens(Registry& registry);

} // namespace Brindle::UI
