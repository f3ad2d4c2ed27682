/*
 * Follows errors from Log to an event tracker by way of the reporter that LogInstaller sets up.
 * The fixture binds a fake Tracker, installs with the settings of the test and then looks at the
 * recorded messages and their handled flags. The tests cover repeats, long texts, other threads
 * and the settings that turn reporting off.
 */
#include "tests/support/Warnings.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/ExceptionReporter.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/reporting/LogInstaller.h"
#include "framework/dependency/DependencyContainer.h"

#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <thread>

using namespace Brindle;
using namespace Brindle::Logging;
using namespace Brindle::ServerEvents;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Behaves as badly as a tracker can: it logs an error while it is being called and returns a
// failed task. The message lists in the tests show that neither is reported in turn.
class Tracker : public Object, public IEventTracker {
public:
    Task<ErrorPtr> Track(const std::string& eventName, const nlohmann::ordered_json& data, TrackOptions options,
                         CancellationToken) override {
        EXPECT_EQ(eventName, "errors.engine_exception");
        EXPECT_EQ(options, TrackOptions::System);
        const auto& exception = data["error"]["engine_exception"];
        // A UUID in text form has 32 hex digits and 4 hyphens.
        EXPECT_THAT(exception["uuid"].get<std::string>(), SizeIs(36));
        messages.push_back(exception["message"]);
        handled.push_back(exception["type"]);
        Log::e("EventTracker", "not ready for event " + std::to_string(messages.size()));
        return Task<ErrorPtr>::FromException(std::make_exception_ptr(IoException("No network")));
    }

    std::vector<std::string> messages;
    std::vector<bool> handled;
};

class ExceptionReporterTest : public testing::Test {
protected:
    // The tracker and the settings have to be in place before InstallBindings, and Initialize
    // comes last.
    void Install(LogInstaller::SettingsData settings = {}) {
        _container.Bind<IEventTracker>().ToInstance(&_tracker);
        _installer.Settings = settings;
        _installer.InstallBindings(_container);
        _installer.Initialize(_container);
    }

    World _world;
    Tracker _tracker;
    LogInstaller _installer;
    // Declared after the tracker and the installer, so it is destroyed before them and its objects
    // don't outlive what they refer to.
    Dependency::DependencyContainer _container;
    Tests::ExpectedLog _expected{""};
};

} // namespace

TEST_F(ExceptionReporterTest, TracksEachErrorOncePerScene) {
    Install();
    Console::Warning("no error");
    Log::e("broken");
    Log::e("broken");
    EXPECT_THAT(_tracker.messages, ElementsAre("broken"));
    // Loading a scene makes the reporter forget what it has sent, so the same text counts as new.
    _world.sceneLoaded.Raise(_world.ActiveScene(), SceneMode::Single);
    Log::e("broken");
    EXPECT_THAT(_tracker.messages, ElementsAre("broken", "broken"));
}

TEST_F(ExceptionReporterTest, TellsHandledErrorsFromOthers) {
    Install();
    Log::e("logged");
    Log::x(std::make_exception_ptr(IoException("uncaught")));
    _container.Resolve<IExceptionReporter>()->ReportHandledException(std::make_exception_ptr(IoException("caught")));
    // A logged error counts as handled, an exception given to Log::x doesn't, and one reported
    // through ReportHandledException does.
    EXPECT_THAT(_tracker.handled, ElementsAre(true, false, true));
    EXPECT_THAT(_tracker.messages[2], testing::StartsWith("IoException: caught\n"));
}

TEST_F(ExceptionReporterTest, CutsLongTextsBetweenCharacters) {
    Install();
    std::string text;
    // 5000 characters of two bytes each in UTF-8, 10000 bytes in all, still go out whole. One more
    // character causes a cut.
    for (int i = 0; i < 5000; ++i)
        text += "é";
    Log::e(text);
    Log::e(text + "1");
    // Differs from the text before only in the part that is cut off, so it counts as a repeat and
    // isn't sent.
    Log::e(text + "2");
    EXPECT_THAT(_tracker.messages, ElementsAre(text, text + "...\n[TRUNCATED]"));
}

TEST_F(ExceptionReporterTest, HearsOtherThreadsInTheNextFrame) {
    Install();
    std::thread([] { Log::e("from afar"); }).join();
    EXPECT_THAT(_tracker.messages, IsEmpty());
    // An error from another thread waits among the posted calls until the main thread runs them.
    MainThread::RunPosted();
    EXPECT_THAT(_tracker.messages, ElementsAre("from afar"));
}

TEST_F(ExceptionReporterTest, ListensOnlyWhereItIsAskedTo) {
    Install({.ErrorLogActive = false, .ShowErrorAlertViewInDevice = false});
    EXPECT_FALSE(_container.Resolve<ExceptionReporter>()->ShowErrorAlertViewInDevice);
    Log::e("error");
    Log::x(std::make_exception_ptr(IoException("uncaught")));
    // With ErrorLogActive off, the logged error is left out but the uncaught exception still
    // arrives.
    EXPECT_THAT(_tracker.handled, ElementsAre(false));
    _container.Clear();
    Log::x(std::make_exception_ptr(IoException("after the end")));
    EXPECT_THAT(_tracker.messages, SizeIs(1));
}

TEST_F(ExceptionReporterTest, ShowsALineToHandlersInTheOrderInWhichTheyCame) {
    Install({.UseEmptyReporter = true});
    std::string calls;
    const LogCallback first = [&](auto&&...) { calls += "first "; };
    const LogCallback second = [&](auto&&...) { calls += "second "; };
    auto& source = *_container.Resolve<ILogSource>();
    // Registering the first handler again neither calls it twice nor moves it behind the second.
    for (const LogCallback& handler : {first, second, first})
        source.RegisterMessageHandler(handler);
    Log::e("x");
    EXPECT_EQ(calls, "first second ");
}

TEST_F(ExceptionReporterTest, CanBeSwitchedOff) {
    // The empty reporter takes the calls and tracks nothing, whether they come from the log or
    // directly.
    Install({.UseEmptyReporter = true});
    Log::e("error");
    _container.Resolve<IExceptionReporter>()->ReportHandledException(std::make_exception_ptr(IoException("caught")));
    EXPECT_THAT(_tracker.messages, IsEmpty());
}
