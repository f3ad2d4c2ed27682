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

void WarningGuard::OnTestStart(const testing::TestInfo&) {
    _listener = Engine::Console::Listen([](std::string_view text, std::string_view, Engine::Console::Kind kind) {
        if (kind == Engine::Console::Kind::Log)
            return;
        std::lock_guard lock(mutex);
        const auto match = std::find_if(expected.begin(), expected.end(), [&](const ExpectedLog* log) {
            return text.find(log->_text) != std::string_view::npos;
        });
        if (match != expected.end())
            ++(*match)->_count;
        else
            ADD_FAILURE() << "Unexpected on the console: " << text;
    });
}

void WarningGuard::OnTestEnd(const testing::TestInfo&) { _listener.Reset(); }

} // namespace Tests
