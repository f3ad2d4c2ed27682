#include "engine/base/MainThread.h"
#include "tests/support/Warnings.h"

#include <fnmatch.h>
#include <gtest/gtest.h>

#include <cstdlib>

namespace {

/// The names of the tests that stand in this source, as far as they fit the filter that was given.
std::string TestsIn(std::string_view source) {
    const std::string filter = testing::GTEST_FLAG(filter);
    std::string names;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
            if (source == suite.GetTestInfo(j)->file() && fnmatch(filter.c_str(), name.c_str(), 0) == 0)
                names += name + ":";
        }
    }
    return names;
}

} // namespace

/// Takes the options of its library, and a source to run only the tests in that: tests/game/map/MapTest.cpp
int main(int argc, char** argv) {
    setenv("TZ", "UTC", 1); // days begin and end at the same time everywhere
    Engine::MainThread::Claim();
    testing::InitGoogleTest(&argc, argv);
    if (argc > 1)
        testing::GTEST_FLAG(filter) = TestsIn(argv[1]);
    testing::UnitTest::GetInstance()->listeners().Append(new Tests::WarningGuard);
    return RUN_ALL_TESTS();
}
