#pragma once

// Points in time as a calendar shows them. Spans between them are `std::chrono` durations:
//
//     const DateTime deadline = DateTime::UtcNow() + std::chrono::hours(3);
//     const TimeSpan left = deadline - DateTime::UtcNow();

#include "framework/Forward.h"

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>

namespace Brindle {

/// Counts of 100 ns.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

/// A clock reading from year 1 to 9999, in UTC or in the device's time zone. Comparing and subtracting take the
/// readings as they stand, whatever their kinds. Leaving the range raises an `ArgumentOutOfRangeException`.
class DateTime {
public:
    enum class Kind { Utc, Local };

    /// The first day of year 1: no date at all.
    DateTime() = default;
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::Utc);

    /// The device's clock.
    static DateTime UtcNow();
    static DateTime Now() { return UtcNow().ToLocalTime(); }
    static DateTime FromUnixSeconds(std::int64_t seconds);

    /// What has passed since 1970-01-01 00:00 on the same clock.
    TimeSpan SinceEpoch() const { return _sinceEpoch; }

    int Year() const;
    int Month() const;
    int Day() const;
    /// Sunday is 0.
    int DayOfWeek() const;
    int Hour() const;
    int Minute() const;
    int Second() const;

    /// The same day at 00:00.
    DateTime Date() const { return *this - TimeOfDay(); }
    TimeSpan TimeOfDay() const;

    DateTime ToLocalTime() const;
    DateTime ToUniversalTime() const;

    /// Where the month is too short, its last day.
    DateTime AddMonths(int months) const;
    DateTime AddYears(int years) const;

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(const DateTime& other) const { return _sinceEpoch - other._sinceEpoch; }
    std::strong_ordering operator<=>(const DateTime& other) const { return _sinceEpoch <=> other._sinceEpoch; }
    bool operator==(const DateTime& other) const { return _sinceEpoch == other._sinceEpoch; }

    /// By the signs of `std::strftime`, with English names: "%Y-%m-%d %H:%M:%S".
    std::string ToString(const char* format) const;

private:
    DateTime(TimeSpan sinceEpoch, Kind kind);

    static constexpr TimeSpan kFirst = std::chrono::sys_days(std::chrono::year(1) / 1 / 1).time_since_epoch();
    static constexpr TimeSpan kEnd = std::chrono::sys_days(std::chrono::year(10000) / 1 / 1).time_since_epoch();

    std::chrono::sys_days Days() const;
    std::tm Parts() const;

    TimeSpan _sinceEpoch = kFirst;
    Kind _kind = Kind::Utc;
};

} // namespace Brindle
