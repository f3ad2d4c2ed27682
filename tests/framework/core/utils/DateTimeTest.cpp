/*
 * Checks dates from year 1 to 9999: their fields, month and year steps, conversion to the device's
 * zone, and the limits. Results outside the calendar throw instead of wrapping round. The zone
 * test changes the TZ variable of the whole process through a guard object, so it must not run
 * beside other threads that read the local time.
 */
#include "framework/core/utils/DateTime.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <limits>
#include <optional>

using namespace Brindle;
using namespace std::chrono_literals;

namespace {

/// The device's time zone for the length of a test.
class TimeZone {
public:
    explicit TimeZone(const char* rule) {
        // Copied into a string, because the pointer from getenv may no longer be valid once setenv
        // has run.
        if (const char* zone = std::getenv("TZ"))
            _previous = zone;
        Set(rule);
    }
    // A variable that was not set is removed again, which is not the same as leaving it empty.
    ~TimeZone() { Set(_previous ? _previous->c_str() : nullptr); }

private:
    static void Set(const char* zone) { zone ? setenv("TZ", zone, 1) : unsetenv("TZ"); }

    std::optional<std::string> _previous;
};

const char* const kIso = "%Y-%m-%d %H:%M:%S";

} // namespace

TEST(DateTime, ReadsTheCalendarAlsoBefore1970) {
    // Half a second before 1970 is a negative span, so the fields must be rounded down; cutting
    // towards zero would show 1 January 1970.
    const auto date = DateTime(1969, 12, 31, 23, 59, 59) + 500ms;
    EXPECT_EQ(date.SinceEpoch(), TimeSpan(-500ms));
    EXPECT_EQ(date.ToString("%A, %d %B %Y %H:%M:%S %p"), "Wednesday, 31 December 1969 23:59:59 PM");
    EXPECT_EQ(date.Date(), DateTime(1969, 12, 31));
    // Counted from Sunday as 0, so Wednesday is 3.
    EXPECT_EQ(date.DayOfWeek(), 3);
    EXPECT_EQ(DateTime().Year(), 1);
    EXPECT_EQ(DateTime::FromUnixSeconds(1'709'164'800), DateTime(2024, 2, 29));
}

TEST(DateTime, MonthsAndYearsEndAtTheLastDay) {
    EXPECT_EQ(DateTime(2023, 1, 31, 8).AddMonths(1), DateTime(2023, 2, 28, 8));
    // Thirteen months back is February 2022, where the 31st becomes the 28th.
    EXPECT_EQ(DateTime(2023, 3, 31).AddMonths(-13), DateTime(2022, 2, 28));
    EXPECT_EQ(DateTime(2024, 2, 29).AddYears(1), DateTime(2025, 2, 28));
}

TEST(DateTime, KnowsTheDevicesTimeZone) {
    // A POSIX rule, which needs no zone database. Its sign is reversed: "-1" means one hour ahead
    // of UTC. Summer time runs from the last Sunday in March to the last in October.
    const TimeZone zone("CET-1CEST,M3.5.0,M10.5.0/3");
    const DateTime winter(2024, 1, 1, 12), summer(2024, 7, 1, 23, 30);
    EXPECT_EQ(winter.ToLocalTime().ToString(kIso), "2024-01-01 13:00:00");
    EXPECT_EQ(summer.ToLocalTime().ToString(kIso), "2024-07-02 01:30:00");
    EXPECT_EQ(summer.ToLocalTime().ToUniversalTime(), summer);
    // Subtraction compares the clock readings, so the same moment in two zones differs by 2 hours.
    EXPECT_EQ(summer.ToLocalTime() - summer, 2h);
    // A date knows that it is local; converting it again must not add the offset twice.
    EXPECT_EQ(summer.ToLocalTime().ToLocalTime(), summer.ToLocalTime());
}

TEST(DateTime, RefusesWhatNoCalendarShows) {
    EXPECT_THROW(DateTime(2023, 2, 29), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(10000, 1, 1), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime() - 1s, ArgumentOutOfRangeException);
    // Extreme arguments must throw as well, not overflow on the way to the range check.
    EXPECT_THROW(DateTime() + TimeSpan::max(), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(2023, 1, 1).AddYears(std::numeric_limits<int>::min()), ArgumentOutOfRangeException);
}
