#pragma once

#include "framework/Forward.h"

namespace Brindle::GameData {

/// The whole pipeline: its installers and the assets that they read.
void RegisterGameData(Registry& registry);

} // namespace Brindle::GameData
