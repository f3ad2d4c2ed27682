/*
 * These tests check how the loading manager runs its list of steps: their order, the progress and
 * messages it reports, and what happens on a new start or a failure. A test first sets the source
 * of the game's own steps or binds optional services, then subscribes to the manager's events, and
 * only then calls Load(), because steps may finish during that call. Further Frames() let the
 * manager notice what a test has done to a step.
 */
#include "tests/framework/startup/LoadingTest.h"

#include "framework/startup/steps/WaitLoadingOperation.h"

#include <cmath>

using namespace Tests;

namespace {

class LoadingManagerTest : public LoadingTest {
protected:
    /// The names of the steps in the order in which they finish, without their common beginning.
    std::vector<std::string> FinishedSteps() {
        std::vector<std::string> steps;
        // The text up to and including the first ": " is cut off, so "Loading operation: login"
        // would become "login". Each call loads anew and returns a list of its own.
        const auto subscription = Manager().OperationFinishedEvent().Subscribe(
            [&](const std::string& name) { steps.push_back(name.substr(name.find(": ") + 2)); });
        Load();
        return steps;
    }

    // The action does nothing, so the step stays open until the test calls Finish() on it.
    static std::shared_ptr<LoadingOperation> MakeSlow(std::string name) {
        return std::make_shared<LoadingOperation>(std::move(name), 0, [](LoadingOperation&) {});
    }
};

} // namespace

TEST_F(LoadingManagerTest, RunsTheStepsOfAllServicesThatAreThere) {
    Manager().SetGameOperationsSource([] {
        return ILoadingManager::Operations{std::make_shared<LoadingOperation>("Levels Update"),
                                           std::make_shared<WaitLoadingOperation>("pause", 0.5f, "")};
    });
    using Names = std::vector<std::string>;
    // The game's steps come after the built-in ones, in the order in which the source lists them.
    EXPECT_EQ(FinishedSteps(), (Names{"send crashes", "login", "generic message", "suggested upgrade", "linking",
                                      "Levels Update", "pause"}));
}

TEST_F(LoadingManagerTest, OptionalServicesBringTheirSteps) {
    BindOptionalServices();
    Manager().AddService(&services); // again: still one step
    const std::vector<std::string> all{
        "send crashes", "login",           "generic message", "suggested upgrade",
        "purchases",    "user agreement",  "collect consent", "game loading service (StartupServices)",
        "linking",      "dynamic content", "game manager"};
    EXPECT_EQ(FinishedSteps(), all);

    services.isConsentSupported = false;
    const auto steps = FinishedSteps();
    // One step fewer, together with the search below, shows that the consent alone has dropped
    // out.
    EXPECT_EQ(steps.size(), all.size() - 1);
    EXPECT_EQ(std::ranges::find(steps, "collect consent"), steps.end());
}

TEST_F(LoadingManagerTest, WaitsAfterEachStepWhenAskedTo) {
    Manager().OperationFinishDelay = 0.5f;
    std::vector<int> progress; // of the first step, in percent
    // Five steps share the range from 0 to 1, so one step is 0.2 and times 500 gives its percent:
    // 0.05 becomes 25. Rounding is needed because a float product may lie just below the whole
    // number, which a bare cast would cut down.
    const auto subscription = Manager().ProgressChangedEvent().Subscribe(
        [&](float p) { progress.push_back(static_cast<int>(std::lround(p * 500))); });
    Frames(30); // until the frame time is steady
    Load(6);
    // The figures do not only rise: after 125 comes 100 again, so a listener must accept a step
    // back.
    EXPECT_EQ(progress, (std::vector<int>{25, 50, 75, 100, 125, 100, 125}));
}

TEST_F(LoadingManagerTest, ReportsMessagesAndHowFarItIs) {
    const auto slow = MakeSlow("slow");
    Manager().SetGameOperationsSource([&] { return ILoadingManager::Operations{slow}; });
    std::string message;
    float progress = 0;
    const auto texts = Manager().MessageChangedEvent().Subscribe([&](const std::string& text) { message = text; });
    const auto figures = Manager().ProgressChangedEvent().Subscribe([&](float p) { progress = p; });
    Load();
    slow->SetMessage("nearly there");
    slow->SetProgress(0.5f);
    Frames(1);
    EXPECT_EQ(message, "nearly there");
    // Five built-in steps are done and the sixth is halfway, hence 5.5 of 6.
    EXPECT_FLOAT_EQ(progress, 5.5f / 6);

    slow->Finish();
    Frames(1);
    EXPECT_EQ(message, "");
    EXPECT_EQ(progress, 1);
}

TEST_F(LoadingManagerTest, BeginsAnewWithTheFirstStep) {
    std::vector<std::shared_ptr<LoadingOperation>> made;
    // The source is asked once for each run, so made holds one step per Load().
    Manager().SetGameOperationsSource([&] {
        made.push_back(MakeSlow("slow"));
        return ILoadingManager::Operations{made.back()};
    });
    int loaded = 0;
    const auto subscription = Manager().AllOperationsLoadedEvent().Subscribe([&] { ++loaded; });
    Load();
    Load();
    made.at(0)->Finish(); // nobody waits for this one any more
    Frames(3);
    EXPECT_EQ(loaded, 0);
    made.at(1)->Finish();
    Frames(3);
    EXPECT_EQ(loaded, 1);
}

// The exception of one listener is logged, and the event that takes the screen away must still be
// raised.
TEST_F(LoadingManagerTest, EndsAlsoWhenAListenerFails) {
    container.Resolve<AppEvents::IAppEventsInternal>()->GameWasLoaded().Add([] { throw IoException("no sound"); });
    bool isScreenGone = false;
    const auto screen = Manager().AllOperationsLoadedEvent().Subscribe([&] { isScreenGone = true; });
    const ExpectedLog log("no sound");
    Load();
    EXPECT_TRUE(isScreenGone);
}

TEST_F(LoadingManagerTest, AStepOfTheGameThatFailsCanBeTriedAgain) {
    bool fails = true;
    Manager().SetGameOperationsSource([&] {
        // The flag is captured by reference, so the same step succeeds once the test has changed
        // it.
        return ILoadingManager::Operations{std::make_shared<LoadingOperation>("levels", 0, [&](LoadingOperation& step) {
            if (fails)
                throw IoException("no levels");
            step.Finish();
        })};
    });
    {
        // The block limits the expected log to the failing run, where the error may appear just
        // once.
        const ExpectedLog log("no levels");
        Load();
        EXPECT_EQ(log.Count(), 1);
    }
    EXPECT_EQ(popups.shown, "connection ");
    fails = false;
    // The first button of the connection popup starts the next attempt.
    popups.press(0);
    Frames(20);
    EXPECT_TRUE(IsLoaded());
}
