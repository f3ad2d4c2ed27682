/*
 * Checks ISO 8601 durations: reading them, writing them back in a carried-over form, multiplying
 * them and adding them to dates.
 */
#include "framework/core/time/IsoDuration.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;
using Time::IsoDuration;

TEST(IsoDuration, ReadsAndWritesItsText) {
    const std::pair<const char*, const char*> cases[] = {
        {"P1Y2M3W4DT5H6M7S", "P1Y2M3W4DT5H6M7S"},
        {"P", "P"},
        {"P14M", "P1Y2M"},
        {"PT90M", "PT1H30M"},
        {"PT1.5S", "PT5S"},
        {"PT86399S", "PT23H59M59S"},
        {"P7D", "P7D"},
    };
    for (const auto& [text, written] : cases)
        EXPECT_EQ(IsoDuration::FromString(text)->ToString(), written) << text;
    EXPECT_EQ(IsoDuration::FromString(""), std::nullopt);
    // The count is one more than a 32-bit int can hold.
    EXPECT_THROW(IsoDuration::FromString("P2147483648D"), FormatException);
}

TEST(IsoDuration, MultipliesAndMovesDates) {
    // Fifteen months carry over into 1 year and 3 months, but 6 days stay days.
    EXPECT_EQ((IsoDuration(0, 5, 1, 2) * 3).ToString(), "P1Y3M3W6D");
    EXPECT_EQ(DateTime(2023, 1, 31) + IsoDuration(0, 1, 0, 0), DateTime(2023, 2, 28));
    // The order of the steps shows here: adding years, months, days and then the hour would pass
    // 29 February and end on 9 March.
    EXPECT_EQ(DateTime(2023, 1, 30, 23) + IsoDuration(1, 1, 1, 1, 1), DateTime(2024, 3, 8));
    // These texts can be read; it is the addition that throws.
    for (const char* tooLong : {"P21350398D", "P400000000W", "PT2147483647H"})
        EXPECT_THROW(DateTime(2023, 1, 1) + *IsoDuration::FromString(tooLong), ArgumentOutOfRangeException) << tooLong;
}
