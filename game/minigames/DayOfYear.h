#pragma once

#include "game/model/dates/DateUtils.h"

namespace Lexmoor {

/// From 1 to 366, in the device's time zone by the server's clock. Saved games keep no more of a date than this.
inline int DayOfYear(int dayDelta = 0) {
    const DateTime day = DateUtils::NowServer().ToLocalTime() + std::chrono::days(dayDelta);
    return std::stoi(day.ToString("%j"));
}

} // namespace Lexmoor
