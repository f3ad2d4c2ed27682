#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

namespace Brindle::Hardware {

/// Stands for each function of the iOS plugin in builds for other platforms.
[[noreturn]] inline void OnlyIos() { throw NotImplementedException("Only iOS Supported"); }

} // namespace Brindle::Hardware
