/*
 * Puts the game on the backend's time: a single offset for the whole process is added to the
 * device's clock, and dates, spans and Unix timestamps are converted into each other. SetOffset
 * stores the offset and announces the change, after which Now and all that builds on it follow at
 * once. NextDeadline deliberately stays on the device's own clock.
 */
#include "framework/core/time/SharedTimeUtils.h"

#include "framework/core/utils/Format.h"

#include "engine/base/Exception.h"

#include <cmath>

namespace Brindle::Time {

using namespace std::chrono;

namespace {

TimeSpan& StoredOffset() {
    static TimeSpan offset{};
    return offset;
}

} // namespace

TimeSpan SharedTimeUtils::Offset() { return StoredOffset(); }

void SharedTimeUtils::SetOffset(TimeSpan value) {
    const TimeSpan change = value - StoredOffset();
    if (change == TimeSpan::zero())
        return;
    // Stored before the event is raised, so that a handler asking for Now already gets the
    // corrected time.
    StoredOffset() = value;
    OffsetChanged().Raise(change);
}

Event<TimeSpan>& SharedTimeUtils::OffsetChanged() {
    // Never destroyed, so that handlers can still be removed while the program shuts down.
    static auto& event = *new Event<TimeSpan>;
    return event;
}

std::int64_t SharedTimeUtils::GetTimestamp(TimeSpan span) { return duration_cast<seconds>(span).count(); }

double SharedTimeUtils::GetTimestampDouble(const DateTime& dt) { return duration<double>(dt.SinceEpoch()).count(); }

std::int64_t SharedTimeUtils::GetTimestampMilliseconds(const DateTime& dt) {
    return duration_cast<milliseconds>(dt.SinceEpoch()).count();
}

DateTime SharedTimeUtils::GetTime(double timestamp) { return (GetDateTime(0) + FromSeconds(timestamp)).ToLocalTime(); }

TimeSpan SharedTimeUtils::FromSeconds(double count) {
    constexpr double kLongest = 1e14; // so that sums with it stay in range
    const double rounded = std::round(count * 1000);
    // NaN fails the comparison and becomes the lower limit, so the cast gets only numbers it can
    // hold. The limit of 1e14 ms is 1e18 ticks of 100 ns, well inside 64 bits.
    return milliseconds(static_cast<std::int64_t>(rounded >= -kLongest ? std::min(rounded, kLongest) : -kLongest));
}

std::string SharedTimeUtils::FormatTime(TimeSpan ts, std::string_view formatString) {
    // 93,784 seconds give 1, 2, 3 and 4: days are counted in full, the others are what the next
    // bigger unit leaves over.
    return Format(formatString, duration_cast<days>(ts).count(), duration_cast<hours>(ts).count() % 24,
                  duration_cast<minutes>(ts).count() % 60, duration_cast<seconds>(ts).count() % 60);
}

std::int32_t SharedTimeUtils::GetSecondsUntilDay(const DateTime& currentDay, int amountOfDays) {
    // At 22:30 with one day this is 24:00 - 22:30, so 5400.
    return static_cast<std::int32_t>(GetTimestamp(days(amountOfDays) - currentDay.TimeOfDay()));
}

DateTime SharedTimeUtils::NextDeadline(float timeOut) {
    return DateTime::UtcNow() + FromSeconds(static_cast<double>(timeOut));
}

Routine SharedTimeUtils::WaitForRealSeconds(double time) {
    const double end = TimestampDouble() + time;
    // The clock is read anew each frame, so an offset set meanwhile shortens or lengthens the
    // wait.
    while (TimestampDouble() < end)
        co_await NextFrame();
}

} // namespace Brindle::Time
