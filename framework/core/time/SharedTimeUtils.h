#pragma once

// The device's clock can't be trusted: after login the difference to the backend's clock is known, and "now" is the
// backend's time. Timestamps count from 1970-01-01 00:00 and are cut to whole units.

#include "framework/core/utils/DateTime.h"

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

#include <string_view>

namespace Brindle::Time {

class SharedTimeUtils {
public:
    /// The backend's clock minus the device's UTC clock.
    static TimeSpan Offset();
    static void SetOffset(TimeSpan value);
    /// Tells by how much the offset has changed.
    static Event<TimeSpan>& OffsetChanged();

    static DateTime Now() { return DateTime::UtcNow() + Offset(); }
    static std::int64_t Timestamp() { return GetTimestamp(Now()); }
    static double TimestampDouble() { return GetTimestampDouble(Now()); }
    static std::int64_t TimestampMilliseconds() { return GetTimestampMilliseconds(Now()); }

    // A local date counts as it stands, without a conversion to UTC.
    static std::int64_t GetTimestamp(const DateTime& dt) { return GetTimestamp(dt.SinceEpoch()); }
    static std::int64_t GetTimestamp(TimeSpan span);
    static double GetTimestampDouble(const DateTime& dt);
    static std::int64_t GetTimestampMilliseconds(const DateTime& dt);

    static DateTime GetDateTime(std::int64_t ts) { return DateTime::FromUnixSeconds(ts); }
    /// In the device's time zone.
    static DateTime ToDateTime(std::int64_t timestamp) { return GetDateTime(timestamp).ToLocalTime(); }
    /// In the device's time zone, to the millisecond.
    static DateTime GetTime(double timestamp);

    /// To the millisecond, and 3,000 years at most.
    static TimeSpan FromSeconds(double seconds);

    /// Fills {0} with the span's days, {1} with its hours, {2} with its minutes and {3} with its seconds.
    static std::string FormatTime(TimeSpan ts, std::string_view formatString);

    /// Whole seconds until the midnight that begins the day `amountOfDays` later.
    static std::int32_t GetSecondsUntilDay(const DateTime& currentDay, int amountOfDays);

    /// The device's own time in `timeOut` seconds.
    static DateTime NextDeadline(float timeOut = 60);

    /// Ends once so much time of the backend's clock has passed. Routines of a scene better await `RealSeconds`.
    static Routine WaitForRealSeconds(double time);
};

} // namespace Brindle::Time
