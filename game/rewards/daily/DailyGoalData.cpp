/*
 * Turns the daily goals' config into typed goals and the settings around them. Parse first folds
 * the key and value rows of the globals into one dictionary, from which it takes the switches and
 * times, and then reads the goals row by row. Goals are handed out as shared pointers to constant
 * data, so one that is in use outlives the next Parse.
 */
#include "game/rewards/daily/DailyGoalData.h"

#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/IReadFollower.h"

#include <cstdio>

namespace Lexmoor {
namespace {

constexpr int kLongestDuration = 365 * 24; // hours

/// Of two rows with one key the first counts.
AttrDic ParseGlobals(const AttrList& rows) {
    AttrDic globals;
    for (const Attr& row : rows)
        if (const std::string key = row.AsDic().GetValue("key").ToString(); !globals.ContainsKey(key))
            globals.Set(key, row.AsDic()["value"]);
    return globals;
}

/// "06:30:00"; the seconds may be left out.
std::optional<TimeSpan> ParseTimeOfDay(const std::string& text) {
    unsigned hours = 0, minutes = 0, seconds = 0;
    // Two numbers read are enough: "06:30" leaves the seconds at 0 and gives 6 * 3600 + 30 * 60 =
    // 23400 seconds. A negative number wraps to a huge unsigned one and fails the range check.
    if (std::sscanf(text.c_str(), "%2u:%2u:%2u", &hours, &minutes, &seconds) < 2 || hours > 23 || minutes > 59 ||
        seconds > 59) {
        NoteMisread(text, "time of day");
        return std::nullopt;
    }
    return std::chrono::seconds(hours * 3600 + minutes * 60 + seconds);
}

// The duration is only capped from above: 10000 hours become 8760, while 0 or less stays as it is.
// Enable needs both the row's own switch and a fitting app version.
DailyGoalDataPtr ParseGoal(const AttrDic& row) {
    const auto text = [&row](std::string_view key) { return row.GetValue(key).ToString(); };
    const auto goal = std::make_shared<DailyGoalDataModel>(DailyGoalDataModel{
        .Id = text("id"),
        .Type = EnumUtils::FromDescription<DailyGoalType>(text("type")),
        .Require = row.GetValue("require").ToInt(),
        .Duration = std::min(row.GetValue("duration").ToInt(), kLongestDuration),
        .Rewards = ResourcePoolParser::Parse(row["rewards"]),
        .Enable =
            row.GetValue("enabled").ToBool() && VersionUtils::IsAppWithin(text("min_version"), text("max_version")),
        .RequireLevel = row.GetValue("rq_lvl").ToInt(),
        .ExtraData_WordLength = row["extra_data"].AsDic().GetValue("wordLength").ToInt(),
        .TidTitle = text("title"),
        .Desc = text("desc"),
        .Icon = text("icon"),
        .NotiDesc = text("noti_desc"),
    });
    // Words are matched by exact length, so a goal with a length below 1 could never be reached.
    if (goal->Type == DailyGoalType::COMPLETE_X_LETTERS_WORD && goal->ExtraData_WordLength < 1)
        throw FormatException("the goal '" + goal->Id + "' needs 'extra_data' with a 'wordLength'");
    return goal;
}

} // namespace

DailyGoalDataPtr DailyGoalCollectionDataModel::Find(std::string_view id) const {
    // The projection reads Id through the shared pointer, so Goals must not hold a null one.
    const auto found = std::ranges::find(Goals, id, &DailyGoalDataModel::Id);
    return found == Goals.end() ? nullptr : *found;
}

void DailyGoalCollectionDataModel::Parse(const AttrDic& config) {
    const AttrDic table = config["daily_goals"].AsDic();
    const AttrDic globals = ParseGlobals(table["globals"].AsList());
    const auto startTime = ParseTimeOfDay(globals.GetValue("start_time").ToString());
    // The key itself is looked for, since the number read below wouldn't tell that the row is
    // missing. A start time that can't be read switches the feature off as well.
    Enabled = globals.GetValue("enabled").ToBool() && globals.ContainsKey("unlock_level") && startTime;
    UnlockLevel = globals.GetValue("unlock_level").ToInt();
    StartTime = startTime.value_or(TimeSpan());
    GoalsPerDay = globals.GetValue("goals_per_day").ToInt();
    NotiMilestones = globals["notification_milestone"].AsList().ToList<float>();

    Goals.clear();
    ForEachRow("daily_goals", table["daily_goals"], [this](const AttrDic& row) {
        // Find sees the rows taken so far, so a later row with a known id is dropped, though only
        // after it has been parsed in full.
        if (auto goal = ParseGoal(row); !Find(goal->Id))
            Goals.push_back(std::move(goal));
    });
}

} // namespace Lexmoor
