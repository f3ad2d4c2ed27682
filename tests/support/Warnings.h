#pragma once

// A warning, error or exception on the console fails the test that did not announce it.

#include "engine/base/Console.h"

#include <gtest/gtest.h>

#include <string>
#include <string_view>

namespace Tests {

/// While it lives, console lines that hold `text` are expected; the test fails when none came.
class ExpectedLog {
public:
    explicit ExpectedLog(std::string_view text);
    ~ExpectedLog();
    ExpectedLog(const ExpectedLog&) = delete;

    int Count() const { return _count; }

private:
    friend class WarningGuard;

    std::string _text;
    int _count = 0;
};

class WarningGuard : public testing::EmptyTestEventListener {
    static ExpectedLog* FindExpected(std::string_view text);

    void OnTestStart(const testing::TestInfo&) override;
    void OnTestEnd(const testing::TestInfo&) override;

    Engine::Subscription _listener;
};

} // namespace Tests
