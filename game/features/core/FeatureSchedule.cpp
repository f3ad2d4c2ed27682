/*
 * Reads when a feature runs from one row of its table and works out its periods around a given
 * moment. The constructor turns the row's setting into one alternative of a variant, and the two
 * period methods visit it and pick the matching overload of Closest or Previous. These overloads
 * are pure arithmetic on whole seconds and keep no state. The moment passed in should come from
 * Now, since the periods are on that same clock.
 */
#include "game/features/core/FeatureSchedule.h"

#include "game/model/dates/DateUtils.h"
#include "game/model/utils/LXMathUtils.h"
#include "game/model/utils/LXUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"

#include <limits>

namespace Lexmoor {
namespace {

constexpr std::int64_t kSecondsInADay = 24 * 60 * 60;
constexpr std::int64_t kSecondsInAWeek = 7 * kSecondsInADay;
// The largest value, so that std::min prefers a real start to it.
constexpr std::int64_t kNever = std::numeric_limits<std::int64_t>::max();

// --- Reading ---------------------------------------------------------------------------------------------------------

std::optional<int> DayOfWeek(const std::string& id) {
    const auto& days = DateUtils::ConfigDayOfWeeksIds();
    const auto day = days.find(id);
    return day == days.end() ? std::nullopt : std::optional(day->second);
}

ScheduleTimestamps ReadTimestamps(const AttrDic& data) {
    return {{data.GetValue("start_timestamp").ToLong(), data.GetValue("end_timestamp").ToLong()}};
}

// A start of 1000 with a duration of 600 gives the period from 1000 to 1600.
ScheduleTimestamps ReadStartAndDuration(const AttrDic& data) {
    const std::int64_t start = data.GetValue("start_timestamp").ToLong();
    return {{start, start + data.GetValue("duration_seconds").ToLong()}};
}

ScheduleWeekDayAndDuration ReadWeekDay(const AttrDic& data) {
    const std::string id = data.GetValue("start_week_day").ToString();
    const auto day = DayOfWeek(id);
    // An unknown day is logged and then read as 0, which is Sunday, so the schedule still runs.
    if (!day)
        Log::e("ERROR: Invalid day of week in config. Found invalid day: " + id);
    std::int64_t startTime = data.GetValue("start_time_seconds").ToLong();
    // Valid times are 0 to 86399, within one day. Others are replaced by midnight.
    if (startTime < 0 || startTime >= kSecondsInADay) {
        Log::e("ERROR: Invalid start time in config. Found invalid hour: " + std::to_string(startTime));
        startTime = 0;
    }
    return {.DayOfWeek = day.value_or(0),
            .StartTimeInSeconds = startTime,
            .DurationInSeconds = data.GetValue("duration_seconds").ToLong(),
            .CooldownInWeeks = data.GetValue("cooldown_weeks").ToLong(),
            .CooldownInWeeksIndex = data.GetValue("cooldown_weeks_index").ToLong()};
}

ScheduleStartNowWeekPeriod ReadActiveWeekDays(const AttrDic& data) {
    ScheduleStartNowWeekPeriod settings{.ActiveDays = {},
                                        .DurationInSeconds = data.GetValue("duration_seconds").ToLong()};
    for (std::string id : data["days"].AsList().ToList<std::string>()) {
        // Days match in upper or lower case. The letter is taken as unsigned char because
        // std::tolower is undefined for negative values.
        std::ranges::transform(id, id.begin(), [](unsigned char letter) { return std::tolower(letter); });
        // One bad name is skipped and the other days still count.
        if (const auto day = DayOfWeek(id))
            settings.ActiveDays.insert(*day);
        else
            Log::e("ERROR: Invalid day of week rule. Found invalid day: " + id);
    }
    return settings;
}

// --- Periods ---------------------------------------------------------------------------------------------------------

std::int64_t Midnight(int dayOfWeek, std::int64_t onOrBefore) {
    // The day of onOrBefore counts too, so the result can be the midnight of that same day.
    return TimeUtils::GetTimestamp(
        DateUtils::GetPreviousDayOfWeekForDate(dayOfWeek, DateTime::FromUnixSeconds(onOrBefore)));
}

// Rounds down where plain division rounds towards zero: -1 by 7 gives -1, not 0. Latest and
// Previous need this for values below zero.
std::int64_t FloorDiv(std::int64_t value, std::int64_t by) { return value / by - (value % by < 0 ? 1 : 0); }

std::int64_t WeeksInCycle(const ScheduleWeekDayAndDuration& week) {
    // A cooldown of 0 means every week, and 2 means one week in three. At least 1, as the callers
    // divide by it.
    return std::max<std::int64_t>(week.CooldownInWeeks + 1, 1);
}

/// The last one that has begun by then.
SchedulePeriod Latest(const ScheduleWeekDayAndDuration& week, std::int64_t now) {
    std::int64_t start = Midnight(week.DayOfWeek, now) + week.StartTimeInSeconds;
    // On the day itself but before the hour, the start still lies ahead. For Monday 10:00, asked
    // on Monday at 09:00, the start is that of a week ago.
    if (start > now)
        start -= kSecondsInAWeek;
    const std::int64_t cycle = WeeksInCycle(week);
    // Weeks are counted from 1970, so the cycle does not depend on when it is asked for. With a
    // cooldown of 2 and an index of 1, a start in week 2900 gives 2899, which is 1 more than a
    // multiple of 3. The start therefore moves back one week, to 2899.
    const std::int64_t late = FloorDiv(start, kSecondsInAWeek) - week.CooldownInWeeksIndex;
    start -= (late - FloorDiv(late, cycle) * cycle) * kSecondsInAWeek;
    return {start, start + week.DurationInSeconds};
}

SchedulePeriod Later(const SchedulePeriod& period, std::int64_t seconds) {
    return {period.Start + seconds, period.End + seconds};
}

SchedulePeriod Closest(const ScheduleWeekDayAndDuration& week, std::int64_t now) {
    const SchedulePeriod latest = Latest(week, now);
    // The end is exclusive: at End itself the next period is given, one whole cycle later.
    return now < latest.End ? latest : Later(latest, WeeksInCycle(week) * kSecondsInAWeek);
}

SchedulePeriod Previous(const ScheduleWeekDayAndDuration& week, std::int64_t now) {
    const SchedulePeriod latest = Latest(week, now);
    const std::int64_t cycle = WeeksInCycle(week) * kSecondsInAWeek;
    // Goes back by as many cycles as it takes to reach one that is over. With a weekly cycle and a
    // duration of 10 days, one day after the start is 9 days before the end. That rounds down to
    // -2 cycles, as the period one week back is still running too.
    return now < latest.End ? Later(latest, FloorDiv(now - latest.End, cycle) * cycle) : latest;
}

SchedulePeriod StartingAt(std::int64_t start, const ScheduleStartNowWeekPeriod& days) {
    // Adding a duration to kNever would overflow, so a period that never comes has kNever at both
    // ends.
    return {start, start == kNever ? kNever : start + days.DurationInSeconds};
}

SchedulePeriod Closest(const ScheduleStartNowWeekPeriod& days, std::int64_t now) {
    const DateTime today = DateTime::FromUnixSeconds(now);
    // On an active day the period begins at the moment asked about, so its start moves with each
    // call.
    if (days.ActiveDays.contains(today.DayOfWeek()))
        return StartingAt(now, days);
    // The nearest of the coming days wins. With no active days this stays kNever.
    std::int64_t start = kNever;
    for (const int day : days.ActiveDays)
        start = std::min(start, TimeUtils::GetTimestamp(DateUtils::GetNextDayOfWeekForDate(day, today)));
    return StartingAt(start, days);
}

SchedulePeriod Previous(const ScheduleStartNowWeekPeriod& days, std::int64_t now) {
    std::int64_t start = kNever;
    for (const int day : days.ActiveDays)
        start = std::min(start, Midnight(day, now));
    return StartingAt(start, days);
}

// The moment plays no part for a schedule that runs once: both give the same period, whether it is
// ahead, running or over. The caller has to compare the times itself.
SchedulePeriod Closest(const ScheduleTimestamps& once, std::int64_t) { return once.Period; }
SchedulePeriod Previous(const ScheduleTimestamps& once, std::int64_t) { return once.Period; }
// std::visit needs an overload for the empty alternative too. A schedule without settings gets a
// period from 0 to 0, which contains no moment.
SchedulePeriod Closest(std::monostate, std::int64_t) { return {}; }
SchedulePeriod Previous(std::monostate, std::int64_t) { return {}; }

} // namespace

FeatureSchedule::FeatureSchedule(const AttrDic& entry)
    : FullData(entry), PreviewTimeSeconds(entry.GetValue("preview_time_seconds").ToLong()) {
    const std::string mode = entry.GetValue("time_mode").ToString();
    // A missing mode means the server's clock and is not logged. Any other unknown text is logged
    // and keeps the server's clock as well.
    if (mode == "local")
        TimeMode = TimeType::Local;
    else if (!mode.empty() && mode != "server")
        Log::e("Typo in time mode for schedule: Server");

    for (const auto& [key, value] : entry["settings"].AsDic()) {
        // Index 0 is the empty alternative, so this asks whether a setting has been read already.
        // The first valid one is kept. An unknown key leaves the index at 0, and the next key
        // still gets its chance.
        if (_settings.index()) {
            Log::e("ERROR: Schedule with more than one setting: " + entry.ToString());
            break;
        }
        const AttrDic data = value.AsDic();
        if (key == "timestamps")
            _settings = ReadTimestamps(data);
        else if (key == "start_duration")
            _settings = ReadStartAndDuration(data);
        else if (key == "week_day")
            _settings = ReadWeekDay(data);
        else if (key == "active_week_days")
            _settings = ReadActiveWeekDays(data);
        else
            Log::e("ERROR: Schedule with invalid settings. Key found: " + std::string(key));
    }
    if (!_settings.index())
        Log::e("Error: Invalid settings for feature schedule " + entry.ToString());

    // The settings stay out of it: the hashes in players' documents are made so.
    TimeSettingsHash = LXUtils::HashCombine(LXUtils::HashCombine(0, static_cast<std::int32_t>(TimeMode)), 0);
}

std::int64_t FeatureSchedule::Now() const {
    return TimeMode == TimeType::Local ? DateUtils::NowLocalTimestamp() : DateUtils::NowServerTimestamp();
}

SchedulePeriod FeatureSchedule::GetClosestActivePeriod(std::int64_t now) const {
    // The lambda is generic, so the overload is chosen by the type of the setting held. A new kind
    // of setting needs its own Closest and Previous, or this won't compile.
    return std::visit([now](const auto& settings) { return Closest(settings, now); }, _settings);
}

SchedulePeriod FeatureSchedule::GetPreviousActivePeriod(std::int64_t now) const {
    return std::visit([now](const auto& settings) { return Previous(settings, now); }, _settings);
}

} // namespace Lexmoor
