/*
 * Declares the entry point that registers the installers for device services.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Hardware {

void RegisterDevice(Registry& registry);

} // namespace Brindle::Hardware
