#pragma once

#include "game/contracts/engagement/IReminderSource.h"
#include "game/model/Sections.h"

#include "framework/core/utils/DateTime.h"

#include <map>
#include <string>
#include <vector>

namespace Lexmoor {

/// One row of the table.
struct ReminderRow {
    /// Hours or seconds, as the kind takes them.
    float Time = 0;
    /// One of them is told.
    std::vector<std::string> Messages;
    bool IsEnabled = false;
};

/// The table "notifications" of the globals: when to remind, and in which words.
class ReminderTable : public Object, public IConfigSection {
public:
    std::string Title;
    /// No two players are reminded at the same moment.
    int MaxOffsetSeconds = 0;
    /// Further days on which the daily goals are announced.
    int TotalDailyDays = 0;
    /// Days of absence before the last reminder; none at 0.
    int LastReminderOffsetDays = 0;
    // The hours of the day between which the player is reminded.
    int MinHourToSend = 0;
    int MaxHourToSend = 0;

    /// None for a kind that isn't announced.
    const ReminderRow* Find(GameNotificationType type) const;
    /// Out of the night, to the next morning.
    DateTime EnsureQuietHours(const DateTime& time) const;

    void Parse(const AttrDic& config) override;

private:
    std::map<GameNotificationType, ReminderRow> _rows;
};

} // namespace Lexmoor
