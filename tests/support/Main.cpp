#include "tests/support/OwnProcess.h"
#include "tests/support/Warnings.h"

#include "engine/base/MainThread.h"
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <fnmatch.h>
#include <functional>
#include <iostream>

namespace {

/// The names of the tests that stand in this source, as far as they fit the filter that was given.
std::string TestsIn(std::string_view source) {
    const std::string filter = testing::GTEST_FLAG(filter);
    std::string names;
    bool hasTests = false;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            if (!std::string_view(suite.GetTestInfo(j)->file()).ends_with(source)) // told from the build, perhaps
                continue;
            hasTests = true;
            const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
            if (fnmatch(filter.c_str(), name.c_str(), 0) == 0)
                names += name + ":";
        }
    }
    if (!hasTests) {
        std::cerr << "No test stands in " << source << ".\n";
        std::exit(EXIT_FAILURE);
    }
    return names;
}

/// Chance is the same whenever a test runs. TEST_SEED=7 ./test tries another.
class ChosenLuck : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override { std::printf("TEST_SEED=%d\n", _seed); }
    void OnTestStart(const testing::TestInfo&) override {
        // Two games that play with each other draw different numbers.
        const auto process = std::hash<std::string>()(Tests::OwnProcess::Order().value_or(""));
        Engine::Random::Shared().Seed(_seed + static_cast<std::int32_t>(process % 1'000'000));
    }

    const int _seed = std::getenv("TEST_SEED") ? std::atoi(std::getenv("TEST_SEED")) : 1;
};

} // namespace

/// Takes the options of its library, and a source to run only the tests in that: tests/game/map/MapTest.cpp
int main(int argc, char** argv) {
    setenv("TZ", "UTC", 1); // days begin and end at the same time everywhere
    Engine::MainThread::Claim();
    testing::InitGoogleTest(&argc, argv);
    if (argc > 1)
        testing::GTEST_FLAG(filter) = TestsIn(argv[1]);
    auto& listeners = testing::UnitTest::GetInstance()->listeners();
    listeners.Append(new Tests::WarningGuard);
    listeners.Append(new ChosenLuck);
    return RUN_ALL_TESTS();
}
