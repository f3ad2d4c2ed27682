/*
 * Checks how app events travel from the engine to listeners, and how restarts and quitting build
 * on them. Pausing, low memory and quitting are raised on the shared Application, whereas loading,
 * tutorial and restart are triggered through IAppEventsInternal. Listeners are either found
 * through container bindings or added to an event by hand, and run by priority. A failing handler
 * doesn't keep the others from running; the failures come out together as an AggregateException.
 * Bindings and settings have to be made before Install.
 */
#include "tests/framework/runtime/scenes/TestScenes.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/lifecycle/AppEventsExtension.h"
#include "framework/runtime/lifecycle/AppEventsInstaller.h"
#include "framework/runtime/lifecycle/IBackgroundRestartService.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "platform/LaunchSources.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::AppEvents;

namespace {

/// Writes down every event that it hears of.
class Diary : public Object,
              public IWillGoBackgroundListener,
              public IWasOnBackgroundListener,
              public IGameWasLoadedListener,
              public IAfterGameWasLoadedListener,
              public IMainTutorialFinishedListener,
              public IGameWillRestartListener,
              public IReceivedMemoryWarningListener,
              public IReceivedAppSourceListener,
              public IApplicationQuitListener {
public:
    // Holds one word per event in the order of arrival, so a single comparison checks both which
    // events came and their order.
    std::string text;

    int WillGoBackgroundPriority() const override { return 0; }
    void OnWillGoBackground() override { text += "away "; }
    int WasOnBackgroundPriority() const override { return 0; }
    void OnWasOnBackground() override { text += "back "; }
    // Lies between the handlers that the test adds, one with priority 10 and one without a given
    // priority, so that the order becomes visible.
    int GameWasLoadedPriority() const override { return 5; }
    void OnGameWasLoaded() override { text += "loaded "; }
    int AfterGameWasLoadedPriority() const override { return 0; }
    // Writes one word at once and the other a frame later, which shows whether the routine is
    // allowed to go on.
    Routine AfterGameWasLoaded() override {
        text += "after ";
        co_await NextFrame();
        text += "later ";
    }
    int MainTutorialFinishedPriority() const override { return 0; }
    void OnMainTutorialFinished() override { text += "tutorial "; }
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override { text += "restart "; }
    int ReceivedMemoryWarningPriority() const override { return 0; }
    void OnReceivedMemoryWarning() override { text += "memory "; }
    int ReceviedAppSourcePriority() const override { return 0; }
    void OnReceivedAppSource(const AppSource& source) override { text += EnumName(source.Origin()) + " "; }
    int ApplicationQuitPriority() const override { return 0; }
    void OnApplicationQuit() override { text += "quit "; }
};

class AppEventsTest : public testing::Test {
protected:
    // The scheduler is installed and initialized first because the app events build on it. A test
    // that needs other bindings or settings makes them before this call.
    void Install() {
        const auto scheduler = std::make_shared<Scheduler::SchedulerInstaller>();
        _container.Install(scheduler);
        _container.Install(_installer);
        scheduler->Initialize(_container);
        _installer->Initialize(_container);
        _events = _container.Resolve<IAppEventsInternal>();
    }

    // Plays one engine frame by hand: starts, then updates, then waiting routines, then the end of
    // the frame.
    void Frame() {
        _clock.Advance(0.1);
        _world.RunStarts();
        _world.RunUpdates();
        _world.RunRoutines();
        _world.EndFrame();
    }

    // Time passes between the two signals without a frame, as when the system suspends the game.
    // Exceptions from handlers come out of the Raise calls, which skips whatever is left here.
    void StayAway(double seconds) {
        Application::Current().paused.Raise(true);
        _clock.PassOutsideFrames(seconds);
        Application::Current().paused.Raise(false);
    }

    ManualClock _clock;
    World _world;
    Dependency::DependencyContainer _container;
    std::shared_ptr<AppEventsInstaller> _installer = std::make_shared<AppEventsInstaller>();
    IAppEventsInternal* _events = nullptr;
};

TEST_F(AppEventsTest, AServiceHearsOfEveryEventItListensTo) {
    Diary diary;
    _container.Bind<Diary>().ToInstance(&diary);
    _container.Bind<IWillGoBackgroundListener>().ToLookup<Diary>();
    _container.Bind<IWasOnBackgroundListener>().ToLookup<Diary>();
    _container.Bind<IGameWasLoadedListener>().ToLookup<Diary>();
    _container.Bind<IAfterGameWasLoadedListener>().ToLookup<Diary>();
    _container.Bind<IMainTutorialFinishedListener>().ToLookup<Diary>();
    _container.Bind<IGameWillRestartListener>().ToLookup<Diary>();
    _container.Bind<IReceivedMemoryWarningListener>().ToLookup<Diary>();
    _container.Bind<IReceivedAppSourceListener>().ToLookup<Diary>();
    _container.Bind<IApplicationQuitListener>().ToLookup<Diary>();
    Install();
    _container.Resolve<Diary>();
    // Has no priority of its own and ends up behind the diary's 5, although it was added before
    // the event was triggered with 10.
    _events->GameWasLoaded().Add([&] { diary.text += "low "; });
    _events->GameWasLoaded().Add(10, [&] { diary.text += "high "; });

    _events->TriggerGameWasLoaded();
    _events->TriggerMainTutorialFinished();
    Frame();
    Frame();
    // Higher priorities go first. "after" comes before "tutorial" because the later work begins
    // while TriggerGameWasLoaded is still running, and its second half waits for a frame.
    EXPECT_EQ(std::exchange(diary.text, ""), "high loaded low after tutorial later ");

    // The source is already waiting when the app returns, and it is reported before the return
    // itself: "Shortcut" comes ahead of "back".
    LaunchSources::Add(R"({"origin":"shortcut"})");
    StayAway(1);
    Application::Current().lowMemory.Raise();
    Application::Current().quitting.Raise();
    EXPECT_EQ(std::exchange(diary.text, ""), "away Shortcut back memory quit ");

    _events->TriggerGameWasLoaded();
    // The restart comes before the routine had its next frame, so "later" must not appear any
    // more.
    _events->TriggerGameWillRestart();
    Frame();
    EXPECT_EQ(diary.text, "high loaded low after restart ") << "its later work ends with the run";
}

TEST_F(AppEventsTest, AFailedHandlerKeepsOnlyTheLaterWorkFromBeginning) {
    Install();
    std::string trace;
    // The first handler throws, yet the second still writes "loaded". The work that would follow
    // the loading doesn't start, neither at once nor in the next frame.
    _events->GameWasLoaded().Add([] { throw InvalidOperationException("broken"); });
    _events->GameWasLoaded().Add([&] { trace += "loaded "; });
    _events->AfterGameWasLoaded().Add([&]() -> Routine {
        trace += "after ";
        return {};
    });
    EXPECT_THROW(_events->TriggerGameWasLoaded(), AggregateException);
    Frame();
    EXPECT_EQ(trace, "loaded ");
}

TEST_F(AppEventsTest, ARestartLoadsTheFirstSceneAlsoWhenAHandlerFails) {
    Tests::MakeScenes({"start", "main"});
    Install();
    // Moves away from the first scene, so that finding "start" active afterwards proves that the
    // restart loaded it.
    SceneLoader::Load("main");
    _events->GameWillRestart().Add([] { throw InvalidOperationException("broken"); });
    // With the scale left at 0 the new scene would stand still; the positive delta time below
    // shows that the restart sets it back.
    _clock.SetTimeScale(0); // by a menu that goes with the old scene
    EXPECT_THROW(_container.Resolve<IRestarter>()->RestartGame(), AggregateException);
    EXPECT_EQ(_world.ActiveScene().Name(), "start");

    Frame(); // the old objects are gone, the services still listen
    EXPECT_GT(_clock.DeltaTime(), 0);
    int returns = 0;
    _events->WasOnBackground().Add([&] { ++returns; });
    StayAway(1);
    EXPECT_EQ(returns, 1);
}

// The parameters are the allowed background time, the length of the stay, both in seconds, and the
// expected number of restarts.
class BackgroundRestart : public AppEventsTest, public testing::WithParamInterface<std::tuple<int, int, int>> {
protected:
    /// Bound by the game in place of the framework's.
    struct Restarter : Object, IRestarter {
        int restarts = 0;
        // Counts before it throws, so a failed attempt is still on record.
        void RestartGame() override {
            ++restarts;
            throw InvalidOperationException("the restart failed");
        }
    } _restarter;
};

TEST_P(BackgroundRestart, RestartsOnceAfterALongStay) {
    const auto [allowed, stay, restarts] = GetParam();
    _clock.SetUtcTicks(17'000'000'000'000'000);
    // Set before Install, because whether the restart service exists at all is decided there.
    _installer->Settings = {.AutoRestart = true, .BackgroundTime = allowed};
    _container.Bind<IRestarter>().ToInstance(&_restarter);
    Install();

    Application::Current().paused.Raise(false); // the first return comes without a stay
    EXPECT_EQ(_restarter.restarts, 0);
    // The failed restart comes out of the signal that ended the stay, wrapped like any other
    // handler's failure.
    if (restarts > 0)
        EXPECT_THROW(StayAway(stay), AggregateException);
    else
        StayAway(stay);
    // A second return without a new stay must not try again, even though the first restart failed.
    Application::Current().paused.Raise(false);
    EXPECT_EQ(_restarter.restarts, restarts);
}

// The stay has to be longer than the limit: 120 of 120 seconds does nothing, 121 restarts once. A
// limit of -1 switches the restart off, so 9999 seconds do nothing either.
INSTANTIATE_TEST_SUITE_P(Stays, BackgroundRestart,
                         testing::Values(std::tuple(120, 120, 0), std::tuple(120, 121, 1), std::tuple(-1, 9999, 0)));

TEST_F(AppEventsTest, NothingRestartsByItselfUnlessAskedTo) {
    Install();
    // With the default settings the service isn't bound, and resolving it gives null.
    EXPECT_FALSE(_container.Resolve<IBackgroundRestartService>());
}

TEST_F(AppEventsTest, KillingTheGameEndsTheProcessWhateverFails) {
    Install();
    _events->ApplicationQuit().Add([] { throw InvalidOperationException("could not save"); });
    // Runs in a child process, since KillGame doesn't return. The exit code must be 0 despite the
    // failing handler, whose message still has to reach the error output.
    EXPECT_EXIT(AppEventsExtension::KillGame(*_events), testing::ExitedWithCode(0), "could not save");
}

} // namespace
