/*
 * Declares the call that makes the alert components known to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Alert {

void RegisterAlerts(Registry& registry);

} // namespace Brindle::Alert
