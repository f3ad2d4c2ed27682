/*
 * Holds the list of announced console texts and compares the console with it during each test. An
 * `ExpectedLog` is in the list exactly as long as it lives. The guard hides announced lines,
 * counts them, and fails the test for others that are more than plain logs.
 */
#include "tests/support/Warnings.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace Tests {
namespace {

std::mutex mutex;
std::vector<ExpectedLog*> expected;

} // namespace

ExpectedLog::ExpectedLog(std::string_view text) : _text(text) {
    std::lock_guard lock(mutex);
    expected.push_back(this);
}

ExpectedLog::~ExpectedLog() {
    std::lock_guard lock(mutex);
    std::erase(expected, this);
    EXPECT_GT(_count, 0) << "The console never said: " << _text;
}

ExpectedLog* WarningGuard::FindExpected(std::string_view text) {
    // The first announced text that fits takes the line. With "error" announced before "error 5",
    // the line "error 5" counts for "error" alone.
    const auto found = std::ranges::find_if(
        expected, [&](const ExpectedLog* log) { return text.find(log->_text) != std::string_view::npos; });
    return found == expected.end() ? nullptr : *found;
}

void WarningGuard::OnTestStart(const testing::TestInfo&) {
    Engine::Console::Hide([](std::string_view text) {
        std::lock_guard lock(mutex);
        return FindExpected(text) != nullptr;
    });
    _listener = Engine::Console::Listen([](std::string_view text, std::string_view, Engine::Console::Kind kind) {
        // Plain logs neither fail a test nor count for an `ExpectedLog`.
        if (kind == Engine::Console::Kind::Log)
            return;
        std::lock_guard lock(mutex);
        if (ExpectedLog* log = FindExpected(text))
            ++log->_count;
        else
            ADD_FAILURE() << "Unexpected on the console: " << text;
    });
}

void WarningGuard::OnTestEnd(const testing::TestInfo&) { _listener.Reset(); }

} // namespace Tests
