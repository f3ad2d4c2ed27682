/*
 * Reads the reminder settings from the globals into general limits and one row for each kind that
 * has both a time and words. Find then looks up a row by kind, and EnsureQuietHours moves a moment
 * into the permitted hours of the day.
 */
#include "game/engagement/reminders/ReminderTable.h"

#include "game/model/config/ConfigParser.h"

namespace Lexmoor {
namespace {

constexpr int kMostDailyDays = 365;

} // namespace

void ReminderTable::Parse(const AttrDic& config) {
    const AttrDic rows = ConfigParser::ParseGlobalJson(config["globals"].AsDic()["notifications"]);
    const AttrDic general = rows["general_notification_data"].AsDic();
    Title = general.GetValue("title").ToString();
    MaxOffsetSeconds = general.GetValue("max_offset_seconds").ToInt();
    TotalDailyDays = std::clamp(general.GetValue("total_daily_days").ToInt(), 0, kMostDailyDays);
    LastReminderOffsetDays = general.GetValue("total_time_to_relax_days").ToInt();
    MinHourToSend = general.GetValue("min_hour_to_send").ToInt();
    MaxHourToSend = general.GetValue("max_hour_to_send").ToInt();

    // Needed when the config is parsed again: emplace leaves an existing key alone, so old rows
    // would win over new ones.
    _rows.clear();
    for (const auto& entry : EnumEntries<GameNotificationType>()) {
        const AttrDic data = rows[entry.description].AsDic();
        ReminderRow row{
            .Time = data.GetValue("time").ToFloat(), .Messages = {}, .IsEnabled = data.GetValue("enabled").ToBool()};
        for (const Attr& message : data["messages"].AsList())
            row.Messages.push_back(message.AsValue().ToString());
        // The single "message" counts only when the list "messages" gave nothing.
        if (row.Messages.empty() && data.ContainsKey("message"))
            row.Messages.push_back(data.GetValue("message").ToString());
        // A disabled row is stored too, so whoever finds it must still look at IsEnabled.
        if (data.ContainsKey("time") && !row.Messages.empty())
            _rows.emplace(entry.value, std::move(row));
    }
}

// The pointer leads into the table and is invalid after the next Parse.
const ReminderRow* ReminderTable::Find(GameNotificationType type) const {
    const auto row = _rows.find(type);
    return row == _rows.end() ? nullptr : &row->second;
}

DateTime ReminderTable::EnsureQuietHours(const DateTime& time) const {
    const int hour = time.Hour();
    // With limits 9 and 21, 12:30 stays, 03:00 becomes 09:00 of the same day, and 21:00 or 23:00
    // becomes 09:00 of the next.
    if (MinHourToSend < hour && hour < MaxHourToSend)
        return time;
    const int days = hour < MinHourToSend ? 0 : 1;
    return time.Date() + std::chrono::days(days) + std::chrono::hours(MinHourToSend);
}

} // namespace Lexmoor
