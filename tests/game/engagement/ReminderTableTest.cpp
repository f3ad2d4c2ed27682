/*
 * Parses small reminder tables and checks how times are moved out of the night and which rows are
 * kept. A helper wraps the rows in the globals of a whole document, as Parse expects, so a test
 * states just its own.
 */
#include "game/engagement/reminders/ReminderTable.h"
#include "game/model/utils/Documents.h"

#include <gtest/gtest.h>

namespace {

using namespace Lexmoor;

ReminderTable Table(const std::string& rows) {
    ReminderTable table;
    table.Parse(Documents::FromJson(R"({"globals": {"notifications": )" + rows + "}}").AsDic());
    return table;
}

TEST(ReminderTableTest, RemindersLeaveTheNightForTheMorningAfterThem) {
    const ReminderTable table =
        Table(R"({"general_notification_data": {"min_hour_to_send": 9, "max_hour_to_send": 22}})");
    const auto moved = [&](int day, int hour, int minute) {
        return table.EnsureQuietHours({2027, 3, day, hour, minute}).ToString("%d %H:%M");
    };
    EXPECT_EQ(moved(1, 12, 30), "01 12:30");
    // Early hours move to nine on the same day, late ones to nine on the next.
    EXPECT_EQ(moved(2, 3, 0), "02 09:00"); // also when it is the evening before
    EXPECT_EQ(moved(1, 22, 10), "02 09:00");
    EXPECT_EQ(moved(1, 9, 30), "02 09:00"); // the first hour counts as night
}

TEST(ReminderTableTest, ARowNeedsATimeAndAMessage) {
    const ReminderTable table = Table(R"([
        {"key": "hint_data_hourly", "value": {"time": 3, "message": "one", "messages": []}},
        {"key": "daily_goal_data", "value": {"time": 18, "message": "one", "messages": ["two", "three"]}},
        {"key": "new_daily_data", "value": {"message": "one"}}])");
    // An empty list falls back on the single message, while a filled one replaces it, so "one" is
    // missing from the second row.
    EXPECT_EQ(table.Find(GameNotificationType::LEVEL_HINT)->Messages, std::vector<std::string>{"one"});
    EXPECT_EQ(table.Find(GameNotificationType::DAILY_GOAL)->Messages, (std::vector<std::string>{"two", "three"}));
    EXPECT_FALSE(table.Find(GameNotificationType::NEW_DAILY_PUZZLE));
}

} // namespace
