/*
 * Supplies server and local time, calendar arithmetic on week days, and a plain date that can be
 * saved and read back. Both clocks go through FakeTime, so an enabled debug offset reaches
 * everything built on them. The week functions share DaysFrom, which counts forward from one week
 * day to another.
 */
#include "game/model/dates/DateUtils.h"

#include "game/model/utils/LXMathUtils.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/admin/DebugDevicePrefs.h"

namespace Lexmoor {
namespace {

using std::chrono::days;

/// None unless a developer has moved the clocks.
const AdminPanel::IDebugDevicePrefs* FakeTime() {
    const auto* prefs = FindService<AdminPanel::IDebugDevicePrefs>();
    return prefs && prefs->FakeTimestampEnabled() ? prefs : nullptr;
}

// The difference can be negative: from Friday, 5, to Monday, 1, it is -4, and the result has to be
// 3 days.
int DaysFrom(int dayOfWeek, int toDayOfWeek) { return LXMathUtils::MathMod(toDayOfWeek - dayOfWeek, 7); }

/// The Monday of the week that holds 4 January.
DateTime FirstWeekOf(int year) { return DateUtils::GetPreviousDayOfWeekForDate(1, DateTime(year, 1, 4)); }

} // namespace

std::int64_t DateUtils::NowServerTimestamp() {
    const auto* fake = FakeTime();
    // The offset is added to the running clock, so faked time still moves on.
    return TimeUtils::Timestamp() + (fake ? fake->FakeTimestampServerOffset() : 0);
}

DateTime DateUtils::NowServer() { return DateTime::FromUnixSeconds(NowServerTimestamp()); }

std::int64_t DateUtils::NowLocalTimestamp() {
    const auto* fake = FakeTime();
    return TimeUtils::GetTimestamp(DateTime::Now()) + (fake ? fake->FakeTimestampLocalOffset() : 0);
}

DateTime DateUtils::NowLocal() { return DateTime::FromUnixSeconds(NowLocalTimestamp()); }

std::string DateUtils::DateId(const DateTime& date) {
    // Month and day are padded to two digits, so ids with years of four digits sort as text in the
    // order of their dates.
    return Format("{0}{1:00}{2:00}", date.Year(), date.Month(), date.Day());
}

int DateUtils::GetWeekOfYear(const DateTime& date) {
    DateTime first = FirstWeekOf(date.Year());
    // The first days of January can belong to the last week of the year before. 1 January 2023
    // lies before Monday, 2 January, so it is counted from 3 January 2022: 363 days, week 52.
    if (date < first)
        first = FirstWeekOf(date.Year() - 1);
    // Late December keeps counting from its own year: 30 December 2024 is 364 days after the first
    // Monday, 1 January, and gives week 53.
    return static_cast<int>((date - first) / days(7)) + 1;
}

DateTime DateUtils::GetPreviousDayOfWeekForDate(int dayOfWeek, const DateTime& date) {
    // Counts from the wanted day up to the date, then goes back as far. For Monday and Thursday, 7
    // March 2024, that is 3 days, so 4 March.
    return date.Date() - days(DaysFrom(dayOfWeek, date.DayOfWeek()));
}

DateTime DateUtils::GetNextDayOfWeekForDate(int dayOfWeek, const DateTime& date) {
    // Here the count runs from the date to the wanted day: from Thursday, 7 March 2024, to Monday
    // it is 4 days, so 11 March.
    return date.Date() + days(DaysFrom(date.DayOfWeek(), dayOfWeek));
}

const std::map<std::string, int, std::less<>>& DateUtils::ConfigDayOfWeeksIds() {
    static const std::map<std::string, int, std::less<>> ids{{"sun", 0}, {"mon", 1}, {"tue", 2}, {"wed", 3},
                                                             {"thu", 4}, {"fri", 5}, {"sat", 6}};
    return ids;
}

AttrDic YearMonthDay::Serialize() const {
    AttrDic data;
    data.SetValue("year", Year());
    data.SetValue("month", Month());
    data.SetValue("day", Day());
    return data;
}

std::optional<YearMonthDay> YearMonthDay::Parse(const AttrDic& data) {
    // Only a date out of range, such as 30 February, becomes none. Other exceptions from reading
    // the values go on to the caller.
    try {
        return YearMonthDay(data.GetValue("year").ToInt(), data.GetValue("month").ToInt(),
                            data.GetValue("day").ToInt());
    } catch (const ArgumentOutOfRangeException&) {
        return {};
    }
}

std::string YearMonthDay::ToString() const { return Format("YearMonthDay: {0}/{1}/{2}", Year(), Month(), Day()); }

} // namespace Lexmoor
