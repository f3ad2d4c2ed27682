/*
 * Parses tutorial components, alone or inside whole configurations, from data asset text and
 * checks when they complete and what they leave behind. The length table and the scene test drive
 * a component by hand with Start, updates or scene loads, and Reset, without a manager. The tests
 * on the TutorialTest fixture go through the game instead: Load hands over a configuration, Play
 * runs frames of half a second, and strings in the fixture tell what was heard. Taking the trace
 * or the tracked string empties it, so an expectation covers what came since the last taking.
 */
#include "tests/framework/runtime/scenes/TestScenes.h"
#include "tests/framework/ui/tutorials/TutorialTest.h"
#include "tests/support/Warnings.h"

#include "framework/config/objects/BaseGameConfig.h"

#include "engine/assets/Registry.h"
#include "engine/assets/SceneLoader.h"

namespace Tests {
namespace {

struct Length {
    const char* component;
    int updates; // of half a second until it completes; 9 for never
};

class ComponentLength : public testing::TestWithParam<Length> {};

TEST_P(ComponentLength, CompletesAfterSoManyUpdates) {
    RegisterTutorials(Registry::Current());
    const auto component = Parse<ITutorialComponent>(GetParam().component);
    for (int round = 0; round < 2; ++round) { // the same again after a reset
        component->Start();
        int updates = 0;
        // Completed is asked before the first update, so 0 means that Start alone was enough. A
        // component that never completes leaves the loop at the bound of 9, which is the 9 of the
        // table.
        for (; !component->Completed() && updates < 9; ++updates)
            UpdateComponent(component.get(), 0.5f);
        EXPECT_EQ(updates, GetParam().updates);
        component->Reset();
    }
}

// A plain wait lasts a second, so two updates. "All" takes as long as its longest part and skips
// an empty entry: a wait of 2 seconds gives 4. "Any" takes as long as its shortest, 2 beside a
// block. A sequence needs one more update to get to its next part: 2 for the wait and 1 for the
// part without a condition make 3. Running a tutorial counts as done at once, even if that
// tutorial blocks, unless waitForCompletion is set.
INSTANTIATE_TEST_SUITE_P(
    All, ComponentLength,
    testing::Values(
        Length{"WaitTutorialComponent {}", 2}, Length{"WaitTutorialComponent { time: 0 }", 0},
        Length{"NoConditionTutorialComponent {}", 0}, Length{"BlockTutorialComponent {}", 9},
        Length{"TrackingDataTutorialComponent {}", 0}, Length{"AllTutorialComponent {}", 0},
        Length{
            "AllTutorialComponent { tutorialComponents: [WaitTutorialComponent {}, none, WaitTutorialComponent { time: "
            "2 }] }",
            4},
        Length{"AnyTutorialComponent {}", 0},
        Length{"AnyTutorialComponent { tutorialComponents: [WaitTutorialComponent {}, BlockTutorialComponent {}] }", 2},
        Length{"NeverTutorialComponent { tutorialComponents: NoConditionTutorialComponent {} }", 9},
        Length{"SequenceTutorialComponent {}", 0},
        Length{"SequenceTutorialComponent { tutorialComponents: [WaitTutorialComponent {}, "
               "NoConditionTutorialComponent {}] "
               "}",
               3},
        Length{"RunTutorialTutorialComponent {}", 0},
        Length{"RunTutorialTutorialComponent { tutorial: TutorialConfig { steps: { action: BlockTutorialComponent {} } "
               "} }",
               0},
        Length{"RunTutorialTutorialComponent { waitForCompletion: true, tutorial: TutorialConfig { steps: { action: "
               "WaitTutorialComponent {} } } }",
               3}));

TEST(SceneChangedTutorialComponent, WaitsForTheScenes) {
    RegisterTutorials(Registry::Current());
    MakeScenes({"start", "map", "level"});
    World world;
    SceneLoader::Load("start");

    const auto fromTo = Parse<ITutorialComponent>(R"(SceneChangedTutorialComponent {
        oldScene: "map"
        newScene: "level"
        checkNewSceneWhenStart: true
    })");
    // The current scene is "start" here, so loading "level" has the right new scene but the wrong
    // old one. Both names have to match when both are given.
    fromTo->Start();
    SceneLoader::Load("level");
    EXPECT_FALSE(fromTo->Completed());
    SceneLoader::Load("map");
    SceneLoader::Load("level");
    EXPECT_TRUE(fromTo->Completed());
    fromTo->Reset();
    EXPECT_FALSE(fromTo->Completed());
    // With checkNewSceneWhenStart the current scene is compared in Start itself, so no further
    // load is needed although nothing comes from "map" now.
    fromTo->Start();
    EXPECT_TRUE(fromTo->Completed()) << "the new scene is there already";
    fromTo->Start();
    EXPECT_FALSE(fromTo->Completed()) << "which counts once";
    fromTo->Reset();

    const auto nowhere = Parse<ITutorialComponent>("SceneChangedTutorialComponent {}");
    nowhere->Start();
    // The log is expected from here on, after Start: a component without scene names starts
    // quietly and complains at the first change of scene.
    ExpectedLog log("at least one scene name");
    SceneLoader::Load("map");
}

TEST_F(TutorialTest, ADialogIsAStep) {
    Load(R"(TutorialConfig {
        name: "a"
        repeatable: false
        steps: { name: "hello", action: AlertTutorialComponent { alertTitle: "Hello", alertMessage: "You!" } }
    })");
    Play(1);
    // No button text is configured, so "Ok" is the default.
    EXPECT_EQ(game.alert, "Hello|You!|Ok");
    // The dialog stays open for another second without a press. The trace is taken at the end
    // only, so it also shows that the step did not complete by itself.
    Play(1);
    game.pressButton(0);
    Play(1);
    EXPECT_EQ(TakeTrace(), "a! +hello -hello a. ");
    // The view writes "hidden" when it is destroyed, so this checks that the component has let go
    // of it.
    EXPECT_EQ(game.alert, "hidden");
}

TEST_F(TutorialTest, TutorialsFollowOneAnother) {
    int finished = 0;
    events->MainTutorialFinished().Add([&] { ++finished; });
    Load(R"(
        TutorialConfig {
            name: "after"
            repeatable: false
            trigger: WhenOtherTutorialCompletesComponent { otherTutorial: "main" }
        }
        TutorialConfig {
            name: "main"
            repeatable: false
            trigger: WaitTutorialComponent {}
            observers: [
                ForceCompleteOtherTutorialObserver { otherTutorial: "old" }
                TriggerMainTutorialFinishedObserver {}
            ]
        }
        TutorialConfig { name: "old", repeatable: false, trigger: BlockTutorialComponent {} }
    )");
    // A reference looks its name up in the configuration that is loaded now and yields that very
    // object, or null for a name that isn't there.
    EXPECT_EQ(ITutorialConfigReference("old").Get(), game.config->Tutorials.Configs.back());
    EXPECT_FALSE(ITutorialConfigReference("unknown").Get());
    Play(1);
    // The observers of "main" hear of its end before the manager's do, so "old" is reset and
    // completed before "main." is written. "old" itself blocks and would not end without that.
    EXPECT_EQ(TakeTrace(), "old? old. main. ");
    EXPECT_EQ(finished, 1);
    Play(1);
    EXPECT_EQ(TakeTrace(), "after. ");
}

TEST_F(TutorialTest, TutorialsThatCompleteEachOtherAreCompletedOnce) {
    // Load can only fill in tutorials, so the configuration with observers of its own is parsed
    // whole and the loading event is raised by hand.
    game.config = Parse<class TutorialManagerConfig>(R"(TutorialManagerConfig {
        observers: [
            ForceCompleteOtherTutorialObserver { otherTutorial: "a" }
            ForceCompleteOtherTutorialObserver { otherTutorial: "b" }
        ]
        tutorials: [
            TutorialConfig { name: "a", repeatable: false, trigger: BlockTutorialComponent {} }
            TutorialConfig { name: "b", repeatable: false, trigger: WaitTutorialComponent {} }
        ]
    })");
    events->TriggerGameWasLoaded();
    Play(1);
    // The end of "b" forces "a" to complete, and the end of "a" would force both again. Each name
    // ends once in the trace, so the circle stops at what is completed already. The fixture was
    // added before these observers and so writes "b." first.
    EXPECT_EQ(TakeTrace(), "b. a? a. ");
    // Forcing what is completed already still counts as success.
    EXPECT_TRUE(manager->ForceComplete("a"));
}

TEST_F(TutorialTest, TheServerCanReplaceAndAddTutorials) {
    using GameData::EngineSerializedConfig;
    struct Root : GameData::BaseGameConfig {
        std::shared_ptr<class TutorialManagerConfig> Lessons;
        std::vector<GameData::PlainObject> Components() const override { return {}; }
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("lessons", Lessons);
            BaseGameConfig::VisitFields(fields);
        }
    } root;
    Load(R"(
        TutorialConfig { name: "a", trigger: BlockTutorialComponent {} }
        TutorialConfig { name: "b", trigger: BlockTutorialComponent {} }
    )");
    // The root shares the game's configuration object, so what LoadFromJson changes in it can be
    // read through game.config below.
    root.Lessons = game.config;
    root.Lessons->Identifier = "lessons";
    root.RegisterAllConfigs();

    // The changes are made to a copy, so the originals can only get them through LoadFromJson.
    const auto lessons = CopyOf(*game.config);
    auto& tutorials = lessons->Tutorials.Configs;
    // The former "a" gets a new identifier and name, and is sent under that identifier as an entry
    // of its own. "b" keeps its identifier and changes in one field.
    tutorials[0]->Identifier = "tutorials/new";
    tutorials[0]->Name = "new";
    tutorials[1]->Repeatable = false;
    root.LoadFromJson({EngineSerializedConfig("lessons", lessons.get()),
                       EngineSerializedConfig("tutorials/b", tutorials[1].get()),
                       EngineSerializedConfig("tutorials/new", tutorials[0].get())},
                      true);
    // Stops the test here if the count is wrong, as the indexes below would be out of range.
    ASSERT_EQ(game.config->Tutorials.Count(), 2u);
    EXPECT_EQ(game.config->Tutorials.Configs[0]->Name, "new");
    EXPECT_FALSE(game.config->Tutorials.Configs[1]->Repeatable);
}

TEST_F(TutorialTest, AStepChangesWhatIsTrackedToTheEnd) {
    Load(R"(TutorialConfig {
        name: "a"
        trigger: WaitTutorialComponent {}
        observers: EventTrackerTutorialObserver {}
        steps: [
            { name: "one", checkpoint: true }
            {
                name: "data"
                action: TrackingDataTutorialComponent {
                    dataSource: StringAdditionalDataSource {
                        onStepStarted: { step: "own" }
                        onStepCompleted: { data: { keyData: ["from"], valueData: ["step"] } }
                    }
                }
            }
            {
                name: "clear"
                action: TrackingDataTutorialComponent {
                    clearAdditionalTrackingData: true
                    dataSource: StringAdditionalDataSource { onStepStarted: { step: "never" } }
                }
            }
        ]
    })");
    Play(1);
    EXPECT_EQ(std::exchange(game.tracked, ""), "tutorial_triggered{} checkpoint_reached{} step_started{} ");
    Play(1.5);
    // The data of a step's action is in place before its start is tracked: "own" replaces
    // "step_started". The completion gives no step name and keeps the usual one, with keys and
    // values paired by position. The last step clears the data, so its own "never" isn't used
    // either.
    EXPECT_EQ(std::exchange(game.tracked, ""), "step_completed{} own{} step_completed{\"from\":\"step\"} "
                                               "step_started{} step_completed{} tutorial_completed{} ");
    // The tutorial is repeatable by default and waits for its trigger again. The second round
    // starts with plain events, without data from the first.
    Play(1.5);
    EXPECT_EQ(std::exchange(game.tracked, ""), "tutorial_triggered{} checkpoint_reached{} step_started{} ");
}

} // namespace
} // namespace Tests
