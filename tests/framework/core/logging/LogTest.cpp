/*
 * Checks that a line given to Log reaches the added loggers and the console, and how the two
 * differ in wording. A Recorder stands in for a logger and keeps what it hears as "kind message"
 * lines, which the tests compare in order.
 */
#include "tests/support/Warnings.h"

#include "framework/core/logging/DefaultLogger.h"
#include "framework/core/logging/Log.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Logging;
using testing::ElementsAre;

namespace {

// Adds itself to Log when built and removes itself when destroyed. Log holds its plain address, so
// it has to leave before it dies.
class Recorder : public ILogger {
public:
    Recorder() { Log::AddLogger(this); }
    ~Recorder() override { Log::RemoveLogger(this); }

    void Log(std::string_view message, const Object*) override { Add("info", message); }
    void LogBreadcrumb(std::string_view message, const Object*) override { Add("breadcrumb", message); }
    void LogWarning(std::string_view message, const Object*) override { Add("warning", message); }
    void LogError(std::string_view message, const Object*) override { Add("error", message); }
    void LogException(const std::exception_ptr& e, const Object*) override { Add("exception", MessageOf(e)); }

    std::vector<std::string> lines;
    // Makes each call throw before anything is recorded.
    bool isBroken = false;

private:
    void Add(const std::string& kind, std::string_view message) {
        if (isBroken)
            throw IoException("No space left");
        lines.push_back(kind + " " + std::string(message));
    }
};

} // namespace

TEST(Log, ReachesEveryLoggerAndTheConsole) {
    Recorder first, second;
    // The constructor has already added this logger; adding it again must not record its lines
    // twice.
    Log::AddLogger(&first);
    {
        // The console puts the exception's type before its message, while the recorders get the
        // message alone through MessageOf.
        const Tests::ExpectedLog error("[Store] no price"), exception("InvalidOperationException: lost");
        Log::b("Net", "up");
        Log::e("Store", "no price");
        Log::x(std::make_exception_ptr(InvalidOperationException("lost")));
    }
    const auto lines = ElementsAre("breadcrumb [Net] up", "error [Store] no price", "exception lost");
    EXPECT_THAT(first.lines, lines);
    EXPECT_THAT(second.lines, lines);
}

TEST(Log, TheConsoleNamesTheObjectThatALineIsAbout) {
    struct Button : EngineObject {
        std::string_view LogName() const override { return "buy"; }
    } const button;
    // A plain Object without a LogName, so "closed" is printed with no name after it.
    struct Shop : Object {
    } const shop;
    const Tests::ExpectedLog exception("torn (buy)");
    const Tests::ExpectedLog warning("low (buy)");
    std::vector<std::string> lines;
    const Subscription listening = Console::Listen([&](auto text, auto, auto) { lines.emplace_back(text); });
    Log::b("Net", "up", &button);
    DefaultLogger().LogException(std::make_exception_ptr(FormatException("torn")), &button);
    Log::b("closed", &shop);
    DefaultLogger().Log("open", &button);
    DefaultLogger().LogWarning("low", &button);
    EXPECT_THAT(lines,
                ElementsAre("[Net] up (buy)", "FormatException: torn (buy)", "closed", "open (buy)", "low (buy)"));
}

TEST(Log, ABrokenLoggerStopsNobody) {
    // The broken logger was added first, so the line reaches the next one only if the loop goes on
    // after the exception.
    Recorder broken, next;
    broken.isBroken = true;
    EXPECT_NO_THROW(Log::b("still here"));
    EXPECT_THAT(next.lines, ElementsAre("breadcrumb still here"));
}

TEST(Log, ARemovedLoggerHearsNothing) {
    Recorder logger;
    Log::RemoveLogger(&logger);
    // Removing an unknown logger does nothing; the destructor will do it a third time.
    Log::RemoveLogger(&logger);
    Log::b("gone");
    EXPECT_TRUE(logger.lines.empty());
}
