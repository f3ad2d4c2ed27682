/*
 * Runs the tutorial manager through whole games and compares the order of its events with an exact
 * trace. A test loads a configuration, plays some seconds in frames of half a second, and takes
 * the trace, which empties it. Progress lives in game.model, which outlasts Restart, so setting or
 * clearing it decides whether a tutorial is resumed, skipped or begun afresh. The configuration is
 * read when the game is loaded, so tests that change it afterwards restart. LateComponent keeps
 * static state, which tests have to set before they use it.
 */
#include "tests/framework/ui/tutorials/TutorialTest.h"
#include "tests/support/Warnings.h"

#include "framework/ui/screens/IBackButtonDelegate.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

// The trigger and the steps "one" and "three" take a second each, "two" takes two. "off" would
// block for good if its action ran, but a disabled step only costs one frame. From loading to the
// end that makes 1 + 1 + 0.5 + 2 + 1 = 5.5 seconds.
constexpr const char* kThreeSteps = R"(
    TutorialConfig {
        name: "a"
        repeatable: false
        trigger: WaitTutorialComponent {}
        steps: [
            { name: "one", action: WaitTutorialComponent {} }
            { name: "off", enabled: false, action: BlockTutorialComponent {} }
            { name: "two", checkpoint: true, action: WaitTutorialComponent { time: 2 } }
            { name: "three", action: WaitTutorialComponent {} }
        ]
    })";

TEST_F(TutorialTest, RunsItsStepsWhenTriggered) {
    const auto* backButton = FindService<UI::IBackButtonDelegate>();
    Load(kThreeSteps);
    EXPECT_EQ(TakeTrace(), "");
    // A tutorial that waits for its trigger leaves the back button alone. It is blocked from the
    // moment the tutorial begins.
    EXPECT_TRUE(backButton->IsBackButtonAllowed());
    Play(1);
    EXPECT_EQ(TakeTrace(), "a! +one ");
    EXPECT_FALSE(backButton->IsBackButtonAllowed());
    Play(1.5);
    // Two frames end "one", the third passes through "off" to "two". The disabled step is still
    // reported, and the checkpoint comes before the start of its step.
    EXPECT_EQ(TakeTrace(), "-one +off -off (two) +two ");
    EXPECT_EQ(game.model.GetTutorialCheckpoint("a"), "two");
    Play(2);
    EXPECT_EQ(TakeTrace(), "-two +three ");
    Play(1);
    EXPECT_EQ(TakeTrace(), "-three a. ");
    EXPECT_FALSE(manager->HasActive());
    EXPECT_TRUE(manager->HasCompletedTutorial("a"));

    Play(5);
    Restart();
    Play(5);
    EXPECT_EQ(TakeTrace(), "") << "what is completed stays so";
}

TEST_F(TutorialTest, GoesOnFromTheLastCheckpointWhenThatIsStillThere) {
    game.model.SetTutorialCheckpoint("a", "two");
    Load(kThreeSteps);
    // A stored checkpoint resumes the tutorial during loading, without its trigger and without a
    // frame being played. The checkpoint is reported again.
    EXPECT_EQ(TakeTrace(), "a! (two) +two ");
    Play(2);
    EXPECT_EQ(TakeTrace(), "-two +three ");

    // A checkpoint that names no step is ignored: the tutorial waits a second for its trigger and
    // begins with the first step.
    game.model.SetTutorialCheckpoint("a", "removed since");
    Restart();
    Play(1);
    EXPECT_EQ(TakeTrace(), "a! +one ");

    // Without saved checkpoints the stored one isn't used, so nothing begins until the trigger has
    // had its second.
    game.config->SaveTutorialCheckpoints = false;
    game.model.SetTutorialCheckpoint("a", "two");
    Restart();
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(TutorialTest, OneTutorialRunsAtATime) {
    Load(R"(
        TutorialConfig { name: "a", repeatable: false, steps: { name: "one", action: WaitTutorialComponent {} } }
        TutorialConfig { name: "b", repeatable: false, steps: { name: "two", action: WaitTutorialComponent {} } }
        TutorialConfig { name: "off", enabled: false, steps: { name: "three", checkpoint: true } }
    )");
    Play(1);
    // Run refuses "b" while "a" is active, but says yes to "a" itself, which goes on undisturbed:
    // the trace shows one beginning.
    EXPECT_FALSE(manager->Run("b"));
    EXPECT_TRUE(manager->Run("a"));
    EXPECT_EQ(TakeTrace(), "a! +one ");
    Play(1);
    EXPECT_EQ(TakeTrace(), "-one a. b! +two ");
    Play(1);
    EXPECT_FALSE(manager->Run("off"));
    EXPECT_FALSE(manager->Run("none"));
    EXPECT_EQ(TakeTrace(), "-two b. ");

    // A checkpoint would resume an enabled tutorial at once.
    game.model.SetTutorialCheckpoint("off", "three");
    Restart();
    EXPECT_FALSE(manager->HasActive()) << "a disabled tutorial would block the others for good";
}

TEST_F(TutorialTest, JumpsBetweenSteps) {
    Load(kThreeSteps);
    // Run needs no trigger. The steps before "three" aren't started, but the checkpoint that is
    // jumped over is still reached, so progress is kept.
    EXPECT_TRUE(manager->Run("a", "three"));
    EXPECT_EQ(TakeTrace(), "a! (two) +three ");
    EXPECT_FALSE(manager->Run("a", "one")) << "back only when it may be repeated";
    EXPECT_FALSE(manager->Run("a", "four"));
    Play(1);
    EXPECT_EQ(TakeTrace(), "-three a. ");
    // A tutorial that isn't repeatable can't be run again once it is completed.
    EXPECT_FALSE(manager->Run("a"));
}

TEST_F(TutorialTest, CodeEndsAndRestartsTutorials) {
    Load(kThreeSteps);
    // Three seconds end in the middle of "two", which began after two and a half.
    Play(3);
    TakeTrace();
    EXPECT_TRUE(manager->ForceComplete("a"));
    // What is active is reset first and then completed, without an end for the step that was
    // running.
    EXPECT_EQ(TakeTrace(), "a? a. ");
    EXPECT_FALSE(manager->HasActive());
    EXPECT_TRUE(manager->HasCompletedTutorial("a"));
    Play(3);
    EXPECT_EQ(TakeTrace(), "");

    // A restart wipes both the completion and the checkpoint. The tutorial then waits for its
    // trigger again instead of beginning at once.
    EXPECT_TRUE(manager->ForceRestart("a"));
    EXPECT_FALSE(manager->HasCompletedTutorial("a"));
    EXPECT_EQ(game.model.GetTutorialCheckpoint("a"), "");
    // One second for the trigger and one for "one"; the frame that would end "off" isn't played.
    Play(2);
    EXPECT_EQ(TakeTrace(), "a? a! +one -one +off ");
    EXPECT_FALSE(manager->ForceComplete("b"));
}

TEST_F(TutorialTest, ARestartForgetsTheStepThatRan) {
    Load(R"(TutorialConfig { name: "a", steps: { name: "one" } })");
    Play(0.5);
    manager->ForceRestart("a");
    Play(0.5);
    // The step has no action and would end in the second frame. There is no "-one", so nothing of
    // the old run is carried over.
    EXPECT_EQ(TakeTrace(), "a! +one a? a! +one ");
}

TEST_F(TutorialTest, ARepeatableTutorialWaitsForItsTriggerAgain) {
    Load(R"(TutorialConfig { name: "a", trigger: WaitTutorialComponent { time: 2 } })");
    Play(2);
    EXPECT_EQ(TakeTrace(), "a. ") << "without steps it never begins";
    // The second round doesn't count from the end of the first: four more frames aren't enough,
    // six are.
    Play(2);
    EXPECT_EQ(TakeTrace(), "");
    Play(1);
    EXPECT_EQ(TakeTrace(), "a. ");
}

TEST_F(TutorialTest, WhatThePlayerKnowsIsDoneUnseenButForWhatIsAlwaysWanted) {
    Load(R"(
        TutorialConfig { name: "a", repeatable: false, trigger: none, known: NoConditionTutorialComponent {}
            steps: { name: "one" } }
        TutorialConfig { name: "b", repeatable: false, known: NoConditionTutorialComponent {}
            steps: [{ name: "two" }, { name: "gift", always: true }, { name: "three" }] }
        TutorialConfig { name: "c", repeatable: false, known: BlockTutorialComponent {}, steps: { name: "four" } }
    )");
    Play(3);
    // "a" is known and completes without beginning. "b" is known too but begins for the sake of
    // "gift", the one step marked "always", and leaves out the others. What "c" asks for isn't
    // known, so it runs as usual.
    EXPECT_EQ(TakeTrace(), "a. b! +gift -gift b. c! +four -four c. ");
    EXPECT_TRUE(manager->HasCompletedTutorial("a"));
}

/// Restarts the game in the middle of everything.
class RestartGame : public TutorialComponent, public Scheduler::IDeltaUpdateable<> {
public:
    // The event is raised from within the update of a running step, so the manager has to drop its
    // active tutorial while it is still updating it.
    void Update(float) override { Service<AppEvents::IAppEventsInternal>().TriggerGameWillRestart(); }
};

TEST_F(TutorialTest, AStepMayRestartTheGame) {
    DataAssetRegistry::Current().Add<RestartGame>("RestartGame");
    Load(R"(TutorialConfig { name: "a", steps: [{ name: "one", action: RestartGame {} }, { name: "two" }] })");
    Play(2);
    // The game isn't loaded again here, so neither the step nor the tutorial is completed, and
    // "two" doesn't begin.
    EXPECT_EQ(TakeTrace(), "a! +one ");
    EXPECT_FALSE(manager->HasActive());
    Play(1);
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(TutorialTest, RefusesBrokenConfigurations) {
    // No configuration has been loaded yet. This direct call throws the error itself; through the
    // loading event, as in Load, it comes as an AggregateException.
    EXPECT_THROW(manager->Start(), InvalidOperationException);
    EXPECT_THROW(Load("TutorialConfig { name: \"a\" }\n TutorialConfig { name: \"a\" }"), AggregateException);
    EXPECT_THROW(Load("TutorialConfig { name: \"\" }"), AggregateException);
    // With the checkpoint the first "a" can be resumed before its double is found, and that must
    // be undone when loading fails.
    game.model.SetTutorialCheckpoint("a", "one");
    EXPECT_THROW(Load(std::string(kThreeSteps) + "\n TutorialConfig { name: \"a\" }"), AggregateException);
    EXPECT_FALSE(manager->HasActive()) << "nobody would update it";
    // Without this the checkpoint would still be there and "a" would skip its trigger.
    game.model = {};
    TakeTrace();
    Load(kThreeSteps);
    Play(1);
    EXPECT_EQ(TakeTrace(), "a! +one ") << "the one that came before the error is dropped";
}

TEST_F(TutorialTest, HoldsThePlayersStateBackWhileItRuns) {
    Load(
        R"(TutorialConfig { name: "a", repeatable: false, steps: { name: "one", action: WaitTutorialComponent {} } })");
    for (const bool autoSync : {true, false}) {
        game.autoSync = autoSync;
        // On the second round "a" is completed and not repeatable, so without the restart it would
        // not run again.
        manager->ForceRestart("a");
        Play(1);
        // Send writes "all " only while autoSync is on. It does so in the round that starts with
        // autoSync off too, so the manager turns it on for sending and off afterwards.
        EXPECT_EQ(std::exchange(game.synced, ""), "all ");
        EXPECT_FALSE(game.autoSync);
        Play(1);
        // The value from before the tutorial comes back, not simply true.
        EXPECT_EQ(game.autoSync, autoSync);
    }
}

TEST_F(TutorialTest, AConfigurationsObserversGoWithIt) {
    // Holds a reference to the count, so the count has to outlive the observer.
    struct Counter : ITutorialObserver {
        int& heard;
        explicit Counter(int& count) : heard(count) {}
        void OnTriggered(ITutorial&) override { ++heard; }
    };
    constexpr const char* kOneStep = "TutorialConfig { name: \"a\", steps: { name: \"one\" } }";
    int first = 0, second = 0;
    Load(kOneStep);
    // Keeps the first configuration and its observer alive. If "first" stays at 1, it is because
    // nobody calls the observer any more and not because it is gone.
    const auto before = game.config;
    before->Observers = {std::make_shared<Counter>(first)};
    Restart();
    Play(0.5);
    EXPECT_EQ(first, 1);

    // Load only raises the loading event, so the running game has to be ended first.
    events->TriggerGameWillRestart();
    Load(kOneStep);
    game.config->Observers = {std::make_shared<Counter>(second)};
    Restart();
    Play(0.5);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 1);
}

TEST_F(TutorialTest, AnObserverMayStopWhatHasJustBegun) {
    struct Stopper : ITutorialObserver {
        void OnTriggered(ITutorial& tutorial) override { tutorial.Reset(); }
    };
    const auto stopper = std::make_shared<Stopper>();
    Load("TutorialConfig { name: \"a\", steps: { name: \"one\" } }");
    game.config->Observers = {stopper};
    Restart();
    Play(2);
    // The fixture hears "a!" before the observer resets the tutorial. The reset takes effect
    // before the first step, so there is no "+one".
    EXPECT_EQ(TakeTrace(), "a! a? ");

    game.config->Observers.clear();
    game.config->Tutorials.Configs[0]->Observers = {stopper};
    Restart();
    Play(2);
    // Placed on the tutorial itself, the observer resets it before the manager passes the
    // beginning on, so "a!" is missing.
    EXPECT_EQ(TakeTrace(), "a? ") << "it hears of it before the manager";
    EXPECT_FALSE(manager->HasActive());
}

/// Darkens the screen, and can't start before its cause is there. It knows where it is.
class LateComponent : public TutorialComponent, public ITutorialAware {
public:
    // The state is static because the instances are made from asset text, where a test can't reach
    // them. It lasts from one test to the next.
    static inline bool hasCause = false;
    static inline bool isDark = false;
    static inline std::string place;

    void Load(ITutorial& tutorial, ITutorialManager&) override { place = tutorial.Name(); }
    void Start() override {
        // The screen is darkened before the error is thrown, so a failed start leaves something to
        // undo. A second Start without a Reset in between fails the test.
        EXPECT_FALSE(std::exchange(isDark, true)) << "twice";
        if (!hasCause)
            throw InvalidOperationException("no cause yet");
        Complete();
    }
    void Reset() override {
        isDark = false;
        TutorialComponent::Reset();
    }
};

TEST_F(TutorialTest, ATriggerOrAStepThatCouldNotStartIsTriedAgain) {
    DataAssetRegistry::Current().Add<LateComponent>("LateComponent");
    // The same lesson fails once in its trigger and once in its step, and the events must come out
    // the same.
    for (const std::string late : {"trigger: LateComponent {}, steps: { name: \"one\" }",
                                   "steps: { name: \"one\", action: LateComponent {} }"}) {
        LateComponent::hasCause = false;
        // Made anew in each round, so its count starts at zero.
        const ExpectedLog error("no cause yet");
        Load("TutorialConfig { name: \"a\", repeatable: false, " + late + " }");
        Play(2);
        // The start is tried again during these two seconds, but the same error is logged once.
        EXPECT_EQ(error.Count(), 1) << "once is enough";
        LateComponent::hasCause = true;
        Play(2);
        EXPECT_TRUE(manager->HasCompletedTutorial("a")) << late;
        EXPECT_EQ(TakeTrace(), "a! +one -one a. ") << late;
        // Ends the game and forgets that "a" was completed, or the next round would have nothing
        // to run.
        events->TriggerGameWillRestart();
        game.model = {};
    }
}

struct HopelessLesson {
    const char* action;
    const char* checkpoint = ""; // where it is resumed at once when the game has loaded
};

// Joins the fixture with parameters: TEST_P needs both, and TestWithParam would bring in
// testing::Test a second time.
class HopelessLessonTest : public TutorialTest, public testing::WithParamInterface<HopelessLesson> {};

TEST_P(HopelessLessonTest, IsGivenUpAndKeepsNobodyFromAnything) {
    DataAssetRegistry::Current().Add<LateComponent>("LateComponent");
    LateComponent::hasCause = false;
    const std::string action = GetParam().action;
    game.model.SetTutorialCheckpoint("a", GetParam().checkpoint);
    const ExpectedLog error("no cause yet"), left("The tutorial 'a' is left out");
    // Only the case with a tutorial inside another names "inner" in the log, so that message is
    // expected for it alone.
    std::optional<ExpectedLog> inner;
    if (action.find("inner") != std::string::npos)
        inner.emplace("The tutorial 'inner'");
    Load(R"(
        TutorialConfig { name: "a", repeatable: false, steps: { name: "one", action: )" +
         action + R"( } }
        TutorialConfig { name: "b", steps: { name: "two" } }
    )");
    // The cause doesn't come at all here. Twenty seconds are enough for the manager to stop trying
    // and to let "b" have its turn.
    Play(20);
    EXPECT_EQ(error.Count(), 1);
    // What comes before this differs from case to case, so only the handover is compared: "a" is
    // reset, not completed, and "b" begins.
    EXPECT_THAT(TakeTrace(), testing::HasSubstr("a? b! +two "));
    EXPECT_FALSE(manager->HasCompletedTutorial("a")) << "the next start may have the cause";
    EXPECT_FALSE(LateComponent::isDark);
    // "b" is repeatable and may be in one of its rounds, so it is ended before the manager is
    // expected to be idle.
    manager->ForceComplete("b");
    EXPECT_FALSE(manager->HasActive());
    EXPECT_TRUE(game.autoSync);
}

// The failure is met at a first start, on resuming from a checkpoint, and inside components that
// hold others. In the sequence it comes only after the wait has ended, long after the step itself
// has started.
INSTANTIATE_TEST_SUITE_P(
    All, HopelessLessonTest,
    testing::Values(
        HopelessLesson{"LateComponent {}"}, HopelessLesson{"LateComponent {}", "one"},
        HopelessLesson{"AllTutorialComponent { tutorialComponents: [WaitTutorialComponent {}, LateComponent {}] }"},
        HopelessLesson{
            "SequenceTutorialComponent { tutorialComponents: [WaitTutorialComponent {}, LateComponent {}] }"},
        HopelessLesson{"RunTutorialTutorialComponent { waitForCompletion: true, tutorial: TutorialConfig { name: "
                       "\"inner\", steps: { action: LateComponent {} } } }"}));

TEST_F(TutorialTest, AnObserversErrorIsNobodyElses) {
    struct Broken : ITutorialObserver {
        void OnTriggered(ITutorial&) override { throw InvalidOperationException("nothing to observe"); }
        void OnCompleted(ITutorial&) override { throw InvalidOperationException("nothing to observe"); }
    };
    const auto broken = std::make_shared<Broken>();
    Load(kThreeSteps);
    events->TriggerGameWillRestart();
    game.config->Observers = {broken};
    // The same observer hears the tutorial directly and through the manager, so it throws twice at
    // the beginning and twice at the end: the 4 errors counted below.
    game.config->Tutorials.Configs.front()->Observers = {broken};
    const ExpectedLog error("nothing to observe");
    Restart();
    Play(1);
    EXPECT_EQ(TakeTrace(), "a! +one ");
    Play(4.5);
    EXPECT_EQ(TakeTrace(), "-one +off -off (two) +two -two +three -three a. ");
    EXPECT_EQ(error.Count(), 4);
    EXPECT_FALSE(manager->HasActive());
}

TEST_F(TutorialTest, ACheckpointIsStoredWithThePlayersStateAsItIsThere) {
    Load(kThreeSteps);
    Play(1);
    EXPECT_EQ(std::exchange(game.synced, ""), "all ");
    // Set after the first sending, when the checkpoint isn't reached yet. From here on it checks
    // that the checkpoint is in the model before the state is sent; stored later, it would miss
    // this sending.
    game.onSend = [this] { EXPECT_EQ(game.model.GetTutorialCheckpoint("a"), "two"); };
    Play(1.5);
    EXPECT_EQ(std::exchange(game.synced, ""), "all ");
    EXPECT_FALSE(game.autoSync) << "what the steps behind it bring waits for the next one";
}

TEST_F(TutorialTest, ComponentsOfATutorialInsideAnotherKnowWhereTheyAre) {
    DataAssetRegistry::Current().Add<LateComponent>("LateComponent");
    Load(R"(TutorialConfig { name: "outer", steps: { name: "one", action: RunTutorialTutorialComponent {
        tutorial: TutorialConfig { name: "inner", steps: { name: "two", action: LateComponent {} } }
    } } })");
    // No frame has been played: components learn their tutorial while loading, and those inside
    // "inner" are given the outer one.
    EXPECT_EQ(LateComponent::place, "outer");
}

TEST_F(TutorialTest, ATutorialInsideAnotherRunsOnceToItsEnd) {
    int finished = 0;
    events->MainTutorialFinished().Add([&] { ++finished; });
    const std::string inner = R"(tutorial: TutorialConfig {
        observers: TriggerMainTutorialFinishedObserver {}
        steps: { action: WaitTutorialComponent {} }
    })";
    const auto load = [&](const std::string& action) {
        Load("TutorialConfig { name: \"outer\", repeatable: false, steps: { action: " + action + " } }");
    };
    // In the first case the outer tutorial ends at once and the inner one has to go on without it.
    // In the second the inner one is done long before the wait of 5 seconds beside it, and must
    // not run again meanwhile.
    for (const std::string& action :
         {"RunTutorialTutorialComponent { " + inner + " }",
          "AllTutorialComponent { tutorialComponents: [RunTutorialTutorialComponent { waitForCompletion: true, " +
              inner + " }, WaitTutorialComponent { time: 5 }] }"}) {
        load(action);
        Play(9);
        EXPECT_EQ(std::exchange(finished, 0), 1) << action;
        EXPECT_FALSE(manager->HasActive());
        // Clears the completion of "outer", which isn't repeatable, so that the next load runs it
        // again.
        manager->ForceRestart("outer");
        events->TriggerGameWillRestart();
    }
    load("RunTutorialTutorialComponent { " + inner + " }");
    Play(1);
    events->TriggerGameWillRestart();
    Play(9);
    EXPECT_EQ(finished, 0) << "it ends with the game";
}

TEST_F(TutorialTest, LessonsThatWereLeftHalfwayGoOnOneAfterAnother) {
    game.model.SetTutorialCheckpoint("a", "two");
    game.model.SetTutorialCheckpoint("b", "four");
    constexpr const char* kLessons = R"(
        TutorialConfig { name: "a", repeatable: false, trigger: WaitTutorialComponent {}, steps: [
            { name: "one" }, { name: "two", checkpoint: true, action: WaitTutorialComponent {} }] }
        TutorialConfig { name: "b", repeatable: false, trigger: BlockTutorialComponent {}, steps: [
            { name: "three" }, { name: "four", checkpoint: true }] }
    )";
    Load(kLessons);
    Play(3);
    // Both are resumed without their triggers, even the one that blocks, but the second waits
    // until the first is completed. The steps before the checkpoints aren't repeated.
    EXPECT_EQ(TakeTrace(), "a! (two) +two -two a. b! (four) +four -four b. ");

    events->TriggerGameWillRestart();
    game.model = {};
    // The events are raised directly below, because Load would replace this configuration.
    game.config->SaveCompletedTutorials = false;
    for (int session = 0; session < 2; ++session) {
        events->TriggerGameWasLoaded();
        Play(4);
        // The second session begins with "one" too, so completing a tutorial also drops its
        // checkpoint. "b" has no checkpoint now and stays blocked.
        EXPECT_EQ(TakeTrace(), "a! +one -one (two) +two -two a. ") << "nobody remembers that it was completed";
        events->TriggerGameWillRestart();
        TakeTrace();
    }
}

TEST(TutorialInstallerTest, AGameWithoutTutorialsBindsNothingForThem) {
    const ManualClock clock;
    const World world;
    const TestServices services([](auto& container) {
        container.template Install<Scheduler::SchedulerInstaller>();
        container.template Install<AppEvents::AppEventsInstaller>();
        container.template Install<TutorialInstaller>();
    });
    // Neither a configuration source nor a model source is bound, so loading has to pass without
    // them and the questions below still get an answer.
    Service<AppEvents::IAppEventsInternal>().TriggerGameWasLoaded();
    EXPECT_TRUE(Service<UI::IBackButtonDelegate>().IsBackButtonAllowed());
    EXPECT_FALSE(Service<ITutorialManager>().HasCompletedTutorial("a"));
}

} // namespace
} // namespace Tests
