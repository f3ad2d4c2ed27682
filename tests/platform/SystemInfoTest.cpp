#include "tests/support/TestWindow.h"

#include "platform/SystemInfo.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(SystemInfoDeathTest, NamesWhatDrawsTheWindow) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a process that hasn't read them yet
    EXPECT_EXIT(
        {
            const Tests::TestWindow window; // has no graphics processor
            std::fputs(SystemInfo::Current().graphicsApi.c_str(), stderr);
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "software");
}
