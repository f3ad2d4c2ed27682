#pragma once

#include "framework/Forward.h"

#include <cstdint>

namespace Brindle::Scheduler {

/// The time that updates in seconds go by.
enum class UpdateableTimeMode : std::int32_t {
    GameTimeScaled = 0,
    GameTimeUnscaled = 1,
    RealTime = 2, // the device's clock, which also runs while the game is away
};

/// The time that updates in whole numbers go by: milliseconds, but for `Ticks` of 100 ns.
enum class UpdateableTimeIntMode : std::int32_t {
    Ticks = 0,
    GameTimeScaled = 1,
    GameTimeUnscaled = 2,
    RealTime = 3,
};

} // namespace Brindle::Scheduler
