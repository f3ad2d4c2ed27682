#pragma once

// When a feature runs, as a row of its table says:
//
//     {"time_mode": "local", "preview_time_seconds": 86400,
//      "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 0, "duration_seconds": 259200}}}
//
// All times are whole seconds since 1970 on the schedule's own clock: the server's, or the device's wall clock.

#include "game/Forward.h"

#include "framework/core/attributes/AttrDic.h"

#include <set>
#include <variant>

namespace Lexmoor {

/// From its start to just before its end.
struct SchedulePeriod {
    std::int64_t Start = 0;
    std::int64_t End = 0;

    bool operator==(const SchedulePeriod&) const = default;
};

/// "timestamps" and "start_duration": once.
struct ScheduleTimestamps {
    SchedulePeriod Period;
};

/// "week_day": every week, or in one week of a cycle. A long one may still run when the next one could begin.
struct ScheduleWeekDayAndDuration {
    /// Sunday is 0.
    int DayOfWeek = 0;
    std::int64_t StartTimeInSeconds = 0;
    std::int64_t DurationInSeconds = 0;
    std::int64_t CooldownInWeeks = 0;
    std::int64_t CooldownInWeeksIndex = 0;
};

/// "active_week_days": from now on one of the days, else from the next one's midnight.
struct ScheduleStartNowWeekPeriod {
    std::set<int> ActiveDays;
    std::int64_t DurationInSeconds = 0;
};

class FeatureSchedule {
public:
    enum class TimeType { Server, Local };

    FeatureSchedule() = default;
    /// What is wrong in the row is logged, and read as its default.
    explicit FeatureSchedule(const AttrDic& entry);

    /// The whole row. What a run looks like and pays stands there, too.
    AttrDic FullData;
    TimeType TimeMode = TimeType::Server;
    std::int64_t PreviewTimeSeconds = 0;
    std::int32_t TimeSettingsHash = 0;

    /// The clock that it goes by.
    std::int64_t Now() const;
    /// The running period, else the next; for one that never recurs, the only one.
    SchedulePeriod GetClosestActivePeriod(std::int64_t now) const;
    /// The last one that is over.
    SchedulePeriod GetPreviousActivePeriod(std::int64_t now) const;

private:
    std::variant<std::monostate, ScheduleTimestamps, ScheduleWeekDayAndDuration, ScheduleStartNowWeekPeriod> _settings;
};

} // namespace Lexmoor
