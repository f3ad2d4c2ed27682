/*
 * Declares the call that enters the platform's types in a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Platform {

void RegisterPlatform(Registry& registry);

} // namespace Brindle::Platform
