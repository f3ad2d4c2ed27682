#pragma once

// The game's two clocks. Server time is for schedules and cooldowns; local time, the device's wall clock, is for
// "today". Both count whole seconds.

#include "game/model/Forward.h"

#include "framework/core/utils/DateTime.h"

#include <map>
#include <optional>

namespace Lexmoor {

/// Week days are numbered from Sunday, 0.
class DateUtils {
public:
    static std::int64_t NowServerTimestamp();
    static DateTime NowServer();
    static std::int64_t NowLocalTimestamp();
    static DateTime NowLocal();

    /// "20240307"
    static std::string DateId(const DateTime& date);
    /// Weeks begin on Monday, the first one has four days or more; December is never in week 1.
    static int GetWeekOfYear(const DateTime& date);
    // At midnight; the date's own day counts.
    static DateTime GetPreviousDayOfWeekForDate(int dayOfWeek, const DateTime& date);
    static DateTime GetNextDayOfWeekForDate(int dayOfWeek, const DateTime& date);

    /// "sun" to "sat".
    static const std::map<std::string, int, std::less<>>& ConfigDayOfWeeksIds();
};

class YearMonthDay {
public:
    YearMonthDay() = default;
    YearMonthDay(int year, int month, int day) : _date(year, month, day) {}

    static YearMonthDay FromDateTime(const DateTime& date) { return {date.Year(), date.Month(), date.Day()}; }
    static YearMonthDay NowServer() { return FromDateTime(DateUtils::NowServer()); }
    static YearMonthDay NowLocal() { return FromDateTime(DateUtils::NowLocal()); }

    int Year() const { return _date.Year(); }
    int Month() const { return _date.Month(); }
    int Day() const { return _date.Day(); }
    const DateTime& Midnight() const { return _date; }

    auto operator<=>(const YearMonthDay&) const = default;

    AttrDic Serialize() const;
    /// None for what is no day of the calendar.
    static std::optional<YearMonthDay> Parse(const AttrDic& data);
    std::string ToString() const;

private:
    DateTime _date;
};

} // namespace Lexmoor
