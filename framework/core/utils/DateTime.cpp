/*
 * Holds a date as one count of 100 ns since 1970 and a kind, and works out year, month or hour
 * when asked. New counts pass through the private constructor, which accepts kFirst up to, but not
 * including, kEnd. A local date stores the reading already shifted by the zone, so changing the
 * kind means moving the count, which ToLocalTime and ToUniversalTime do with the C library's time
 * zone functions.
 */
#include "framework/core/utils/DateTime.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"

#include <array>
#include <ctime>

namespace Brindle {

using namespace std::chrono;

namespace {

constexpr int kMaxYears = 10000;
constexpr int kMaxMonths = 12 * kMaxYears;

[[noreturn]] void FailOutOfRange() { throw ArgumentOutOfRangeException("The date lies outside the calendar"); }

TimeSpan ReadingOf(int year, int month, int day, int hour, int minute, int second) {
    const year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day)));
    const bool fits =
        year >= 1 && year < kMaxYears && month >= 1 && month <= 12 && day >= 1 && day <= 31; // else they wrap
    // Catches days that the month lacks, such as 30 February. A leap second, 60, is refused too.
    if (!fits || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        FailOutOfRange();
    return sys_days(date).time_since_epoch() + hours(hour) + minutes(minute) + seconds(second);
}

} // namespace

DateTime::DateTime(TimeSpan sinceEpoch, Kind kind) : _sinceEpoch(sinceEpoch), _kind(kind) {
    if (sinceEpoch < kFirst || sinceEpoch >= kEnd)
        FailOutOfRange();
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind)
    : DateTime(ReadingOf(year, month, day, hour, minute, second), kind) {}

DateTime DateTime::UtcNow() { return {TimeSpan(Clock::Current().UtcTicks()), Kind::Utc}; }

DateTime DateTime::FromUnixSeconds(std::int64_t count) {
    // Compared in seconds, because turning a huge count into ticks could overflow before the
    // constructor gets to check it.
    if (count < duration_cast<seconds>(kFirst).count() || count >= duration_cast<seconds>(kEnd).count())
        FailOutOfRange();
    return {seconds(count), Kind::Utc};
}

// Rounds down because counts before 1970 are negative: 1969-12-31 18:00 is -6 hours and belongs to
// day -1, not day 0. TimeOfDay then gives -6 + 24 = 18 hours.
sys_days DateTime::Days() const { return sys_days(floor<days>(_sinceEpoch)); }

TimeSpan DateTime::TimeOfDay() const { return _sinceEpoch - floor<days>(_sinceEpoch); }

int DateTime::Year() const { return int(year_month_day(Days()).year()); }
int DateTime::Month() const { return int(unsigned(year_month_day(Days()).month())); }
int DateTime::Day() const { return int(unsigned(year_month_day(Days()).day())); }
int DateTime::DayOfWeek() const { return int(weekday(Days()).c_encoding()); }
int DateTime::Hour() const { return int(duration_cast<hours>(TimeOfDay()).count()); }
int DateTime::Minute() const { return int(duration_cast<minutes>(TimeOfDay()).count() % 60); }
int DateTime::Second() const { return int(duration_cast<seconds>(TimeOfDay()).count() % 60); }

DateTime DateTime::operator+(TimeSpan span) const {
    // No span longer than the whole calendar can lead to a valid date; refusing it first keeps the
    // sum below from overflowing.
    if (span > kEnd - kFirst || span < kFirst - kEnd)
        FailOutOfRange();
    return {_sinceEpoch + span, _kind};
}

DateTime DateTime::ToLocalTime() const {
    if (_kind == Kind::Local)
        return *this;
    const std::time_t time = floor<seconds>(_sinceEpoch).count();
    std::tm local{};
    tzset(); // the player may have travelled since
    localtime_r(&time, &local);
    // Only the zone's offset is taken from the C library, so fractions of a second survive:
    // 12:00:00.25 with an offset of 3600 becomes 13:00:00.25.
    return {_sinceEpoch + seconds(local.tm_gmtoff), Kind::Local};
}

DateTime DateTime::ToUniversalTime() const {
    if (_kind == Kind::Utc)
        return *this;
    std::tm parts = Parts();
    // mktime knows whole seconds only, so the fraction is set aside and added again afterwards.
    const TimeSpan fraction = _sinceEpoch - floor<seconds>(_sinceEpoch);
    return {seconds(std::mktime(&parts)) + fraction, Kind::Utc};
}

DateTime DateTime::AddMonths(int count) const {
    // Keeps the year within what std::chrono can represent; whether the result lies in the
    // calendar is checked by the constructor.
    if (count < -kMaxMonths || count > kMaxMonths)
        FailOutOfRange();
    year_month_day date = year_month_day(Days()) + months(count);
    // 31 January plus one month is 31 February, which doesn't exist and becomes the 28th or 29th.
    if (!date.ok())
        date = date.year() / date.month() / last;
    return {sys_days(date).time_since_epoch() + TimeOfDay(), _kind};
}

DateTime DateTime::AddYears(int count) const {
    // Checked before the multiplication by 12, which could overflow otherwise.
    if (count < -kMaxYears || count > kMaxYears)
        FailOutOfRange();
    return AddMonths(count * 12);
}

std::tm DateTime::Parts() const {
    std::tm parts{};
    parts.tm_year = Year() - 1900;
    parts.tm_mon = Month() - 1;
    parts.tm_mday = Day();
    parts.tm_wday = DayOfWeek();
    // Counts from zero: 1 January gives 0, 1 February 31.
    parts.tm_yday = int((Days() - sys_days(year_month_day(Days()).year() / 1 / 1)).count());
    parts.tm_hour = Hour();
    parts.tm_min = Minute();
    parts.tm_sec = Second();
    // Lets mktime find out whether summer time applies on that date.
    parts.tm_isdst = -1;
    return parts;
}

std::string DateTime::ToString(const char* format) const {
    std::array<char, 256> text;
    const std::tm parts = Parts();
    // strftime returns 0 if the text with its terminator exceeds the buffer, and the result is
    // then empty.
    return std::string(text.data(), std::strftime(text.data(), text.size(), format, &parts));
}

} // namespace Brindle
