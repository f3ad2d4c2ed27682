/*
 * Checks the helpers for dates, texts, hashes and enum names, mostly with tables of inputs chosen
 * at their limits. They are plain functions that need no setup, except that the two clocks consult
 * the developers' preferences when such a service is bound.
 */
#include "game/model/dates/DateUtils.h"
#include "game/model/utils/Documents.h"
#include "game/model/utils/LXUtils.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/runtime/platform/admin/DebugDevicePrefs.h"

using namespace Lexmoor;

TEST(DateUtilsTest, WeeksBeginOnMondayAndNeverInDecember) {
    // January 1, 2021 is a Friday and still belongs to week 53 of the year before. December 31,
    // 2024 would be in week 1 by the ISO calendar, but gets 53 here, so a week number does not
    // drop back to 1 before the year ends.
    for (const auto& [date, week] : {std::pair{DateTime(2021, 1, 1), 53},
                                     {DateTime(2021, 1, 4), 1},
                                     {DateTime(2024, 12, 31), 53},
                                     {DateTime(2025, 1, 1), 1},
                                     {DateTime(2023, 1, 1, 23), 52}})
        EXPECT_EQ(DateUtils::GetWeekOfYear(date), week) << DateUtils::DateId(date);

    const DateTime tuesday(2024, 3, 5, 15, 30);
    // Days count from Monday as 1. The date itself qualifies as the previous Tuesday, and its time
    // of day is dropped. For Wednesday the search goes back six days, over February 29.
    EXPECT_EQ(DateUtils::GetPreviousDayOfWeekForDate(2, tuesday), DateTime(2024, 3, 5));
    EXPECT_EQ(DateUtils::DateId(DateUtils::GetPreviousDayOfWeekForDate(3, tuesday)), "20240228");
    EXPECT_EQ(DateUtils::DateId(DateUtils::GetNextDayOfWeekForDate(1, tuesday)), "20240311");
}

TEST(DateUtilsTest, DevelopersMayMoveTheClocks) {
    // Read before any preferences are bound, as the base for the differences below.
    const std::int64_t server = DateUtils::NowServerTimestamp(), local = DateUtils::NowLocalTimestamp();
    AdminPanel::DebugDevicePrefsEmpty prefs;
    prefs.SetFakeTimestampServerOffset(86400);
    prefs.SetFakeTimestampLocalOffset(-86400);
    const Tests::TestServices services(
        [&](auto& container) { container.template Bind<AdminPanel::IDebugDevicePrefs>().ToInstance(&prefs); });
    // The offsets are set but not enabled, so they must not count yet. The 60 seconds of tolerance
    // cover the time the test itself takes.
    EXPECT_NEAR(DateUtils::NowServerTimestamp() - server, 0, 60) << "not yet";
    prefs.SetFakeTimestampEnabled(true);
    EXPECT_NEAR(DateUtils::NowServerTimestamp() - server, 86400, 60);
    EXPECT_NEAR(DateUtils::NowLocalTimestamp() - local, -86400, 60);
}

TEST(DateUtilsTest, AStoredDayIsOneOfTheCalendarOrNone) {
    EXPECT_EQ(YearMonthDay::Parse(YearMonthDay(2024, 2, 29).Serialize()), YearMonthDay(2024, 2, 29));
    // The last two would pass if they were narrowed before being checked: 67560 - 65536 is 2024,
    // and 257 - 256 is 1.
    for (const char* stored : {"{}", R"({"year": 2023, "month": 2, "day": 29})",
                               R"({"year": 67560, "month": 1, "day": 1})", R"({"year": 2024, "month": 257, "day": 1})"})
        EXPECT_FALSE(YearMonthDay::Parse(Documents::FromJson(stored).AsDic())) << stored;
}

TEST(LXUtilsTest, Texts) {
    using namespace LXUtils;
    // The flag drops the hours when they are zero. Hours run on past a day: 90000 seconds are 25
    // hours. INT64_MIN is -8 * 2^60, and its positive counterpart does not fit the type, so plain
    // negation would not do.
    const std::pair<std::string, const char*> cases[] = {
        {GetLocalizedTime(3725, true), "01:02:05"}, {GetLocalizedTime(59, true), "00:59"},
        {GetLocalizedTime(59, false), "00:00:59"},  {GetLocalizedTime(90000, true), "25:00:00"},
        {GetBytesReadable(1023), "1023 B"},         {GetBytesReadable(1536), "1.5 KB"},
        {GetBytesReadable(-2048), "-2 KB"},         {GetBytesReadable(INT64_MIN), "-8 EB"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
    // The 2 comes from {0} and {1:00}; a name in braces and an unclosed brace do not count, nor
    // does a doubled brace below.
    EXPECT_EQ(StringParameters("{0} of {1:00} {x} {2"), 2);
    EXPECT_EQ(StringParameters("{{0}} {0}"), 1);
    EXPECT_EQ(HashCombine(0, 5), 5 + 486187739);
    // With a negative seed the sign must survive both terms: -256 is -4 * 64, and -1 is -4 / 4.
    EXPECT_EQ(HashCombine(-4, 0), -4 ^ (-256 - 1 + 486187739));
}

TEST(LXUtilsTest, AnUnknownNameChangesNothing) {
    const Tests::ExpectedLog error("TryParseEnum<WordValidationResult>");
    WordValidationResult result{};
    EXPECT_TRUE(LXUtils::TryParseEnum(result, "inboard"));
    // Both names are tried, since the first gives false. The value read before stays, and the two
    // failures leave one message.
    EXPECT_FALSE(LXUtils::TryParseEnum(result, "xyz") || LXUtils::TryParseEnum(result, ""));
    EXPECT_EQ(result, WordValidationResult::InBoard);
    EXPECT_EQ(error.Count(), 1);
}
