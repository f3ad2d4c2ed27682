#pragma once

#include "framework/Forward.h"

namespace Brindle {

/// The wrappers of all outside services.
void RegisterIntegrations(Registry& registry);

} // namespace Brindle
