#pragma once

#include "framework/Forward.h"

namespace Brindle {

/// The installers of all modules below this folder.
void RegisterCore(Registry& registry);

} // namespace Brindle
