#pragma once

// A test that lets programs die: each is this test again, in a process of its own and with an order.
//
//     TEST(Saves, OutliveAKill) {
//         if (const auto order = OwnProcess::Order())
//             return Play(*order);                              // may end by `_exit`
//         EXPECT_EQ(OwnProcess::Run("three levels"), 0);

#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

namespace Tests {

class OwnProcess {
public:
    /// None in the process that gives the orders.
    static std::optional<std::string> Order() {
        const char* order = std::getenv(kVariable);
        return order ? std::optional<std::string>(order) : std::nullopt;
    }

    /// How it ended: 1 when the test failed there, -1 when it crashed.
    static int Run(const std::string& order) {
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        const std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
        const int process = fork();
        if (process == 0) {
            setenv(kVariable, order.c_str(), 1);
            execl("/proc/self/exe", "test", filter.c_str(), "--gtest_brief=1", nullptr);
            _exit(127);
        }
        int status = 0;
        waitpid(process, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

private:
    static constexpr const char* kVariable = "TEST_ORDER";
};

} // namespace Tests
