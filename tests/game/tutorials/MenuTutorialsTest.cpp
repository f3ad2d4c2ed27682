/*
 * Runs tutorials from trigger to completion and checks what they leave on the screen, in the
 * limiter and in the player's document. Some tests use the game's own map tutorial; most others
 * write lessons as template text, which Teach turns into a config and hands to a restarted
 * manager. From there Play scripts wait for the overlay GUITutorial, tap through the steps, and
 * WaitForEnd checks that nothing stays behind. The fixture's fakes are shared with the running
 * game, so they must be in place before it loads. The last two tests need no game and only parse
 * and write player sections.
 */
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "game/contracts/events/Events.h"
#include "game/tutorials/GUITutorialInstaller.h"
#include "game/tutorials/menu/GUITutorialController.h"
#include "game/tutorials/progress/TutorialProgress.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/tutorials/TutorialTest.h"
#include "tests/support/Warnings.h"

#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialManager.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/scene/LayoutDump.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/GraphicRaycaster.h"

namespace Lexmoor {
namespace {

constexpr const char* kMapTutorial = "saga_map_tutorial";

// The tests rely on this layout: a and b are buttons, while sign has no button but a canvas of its
// own with order 5. Highlighting must bring that 5 back, and the button step must refuse sign.
constexpr const char* kScreen = R"(
object lesson {
    anchor: stretch
    UIScreen
    BlockableClosePopupController { closeObject: row/b }
    object row {
        position: 100 -300
        use a "widgets/button" { position: 0 200 }
        use b "widgets/button"
        object sign { Canvas { order: 5 } }
    }
})";

/// Lets a template hold tutorials.
struct Lessons : Component {
    // The name of the field must match the key that Teach writes into its template text.
    void VisitFields(FieldVisitor& fields) override { fields.Field("config", Config); }
    std::shared_ptr<Tutorial::TutorialManagerConfig> Config;
};

class Tournament : public Object, public IEventsModel {
public:
    // Null while no tournament runs. The pointer leads into Running, so it is valid only until
    // that is reset or filled anew.
    const EventModel* CurrentEvent(bool) const override { return Running ? &*Running : nullptr; }
    std::optional<EventModel> Running;
};

class MenuTutorialsTest : public TutorialTest {
protected:
    // Stops the game before the fakes below are destroyed, since members go only after this body
    // has run.
    ~MenuTutorialsTest() override { End(); }

    static Tutorial::ITutorialManager& Tutorials() { return Service<Tutorial::ITutorialManager>(); }
    static TutorialLimiterManager& Limiter() { return Service<TutorialLimiterManager>(); }

    /// In place of the game's, and on a screen of the test's own. They begin to wait now.
    void Teach(const std::string& tutorials) {
        // An empty list comes first, so that Load starts the game without any of its own tutorials
        // getting in the way. The source must be given before Load for this to work.
        _source.Tutorials = std::make_shared<Tutorial::TutorialManagerConfig>();
        GiveService<Tutorial::ITutorialManagerConfigSource>(_source);
        GivePlayerAtLevel(20);
        Load();
        ReplaceScreens(std::make_shared<Template>("lesson", kScreen));
        // The holder's text names this component, so it has to be registered before the template
        // is instantiated.
        Registry::Current().Add<Lessons>("Lessons");
        Template holder("holder", "object holder {\nLessons {\nconfig: TutorialManagerConfig {\ntutorials: [\n" +
                                      tutorials + "\n]\n}\n}\n}");
        // The config is shared, so it outlives the holder, which is gone when this method returns.
        // The source was handed over by reference and needs no second GiveService.
        _source.Tutorials = holder.Instantiate().Get<Lessons>()->Config;
        // The manager already started with the empty list during Load. It is taken down and
        // started again to pick up the new lessons.
        Service<Tutorial::TutorialManager>().Dispose();
        Tutorials().Start();
    }
    // Puts the actions into a single lesson, with steps named "0", "1" and so on in the given
    // order. The lesson has to be called "lesson", because WaitForEnd asks for that name. The
    // spawner among its observers is what brings the overlay.
    void TeachSteps(const std::vector<std::string>& actions) {
        std::string steps;
        for (size_t i = 0; i < actions.size(); ++i)
            steps += "{ name: \"" + std::to_string(i) + "\", action: " + actions[i] + " }\n";
        Teach("TutorialConfig {\nname: \"lesson\"\nrepeatable: false\nobservers: GUITutorialSpawner { }\nsteps: [\n" +
              steps + "]\n}");
    }
    /// A tutorial without steps: it is done as soon as its trigger holds.
    static std::string Waiting(const std::string& name, const std::string& trigger) {
        return "TutorialConfig { name: \"" + name + "\", repeatable: false, trigger: " + trigger + " }\n";
    }
    // Completion alone is not enough, as the overlay may still be leaving. After settling, only
    // the test's own screen may be on the stack, so a lesson that leaves a popup open can't end
    // with this.
    void WaitForEnd() {
        PlayUntil([] { return Tutorials().HasCompletedTutorial("lesson"); });
        Settle();
        EXPECT_EQ(UI::Screens().StackSize(), 1);
        EXPECT_FALSE(GUITutorialController::Instance());
    }
    static SceneObject& Named(const std::string& name) { return *Ref(World::Current().FindObject(name)); }

    // The game holds these by reference, and tests change them while it runs, so they belong to
    // the fixture rather than to a local scope.
    GUITutorialInstaller::SettingsData _source;
    Tournament _tournament;
    Tests::FakeAnalytics _analytics;
};

TEST_F(MenuTutorialsTest, TheMapIsTaughtOnceAndLeadsIntoTheLevel) {
    // Clears the finished tutorials, so that the map's own lesson is pending again.
    GivePlayer(R"({"tutorial": null})");
    GivePlayerAtLevel(7);
    Load();
    Play("wait GUITutorial/arrow\nframes 10\nkey Escape\nframes 10");
    // Escape must not dismiss the lesson, and a running one already occupies the limit for this
    // level.
    EXPECT_TRUE(Tutorials().HasActive());
    EXPECT_TRUE(Limiter().IsLimitActive(TutorialLimiterType::EndLevel));

    Play("tap PlayerNode\nwait wheel\nframes 90");
    EXPECT_TRUE(Tutorials().HasCompletedTutorial(kMapTutorial));
    EXPECT_EQ(Board().Level().Level, 7);
    Play("key Escape");
    WaitForMap();
    EXPECT_EQ(UI::Screens().StackSize(), 1);
    Play("wait SagaMapPage/PlayerNode\nbackground 1");

    // A second start reads the player's progress again. The lesson must be known as finished, so
    // 30 frames on the map pass without one.
    Load();
    WaitForMap();
    Play("frames 30");
    EXPECT_FALSE(Tutorials().HasActive());
}

TEST_F(MenuTutorialsTest, TheMapsLessonIsTrackedAndEndsTheMainTutorial) {
    GiveService<ServerEvents::IGameEventTracker>(_analytics);
    GivePlayer(R"({"tutorial": null})");
    GivePlayerAtLevel(7);
    Load();
    bool isFinished = false;
    // Has to be added after Load, once the service runs, and before the tap that ends the lesson.
    Service<AppEvents::IAppEvents>().MainTutorialFinished().Add([&] { isFinished = true; });
    Play("wait GUITutorial/arrow\nframes 10\ntap PlayerNode\nwait wheel");
    EXPECT_TRUE(isFinished);

    // Gathers the funnel into one line for each operation, as "step tutorial_step". Operations
    // without a tutorial step get an empty one, which is why "tutorial_triggered " ends in a
    // space.
    std::string steps;
    for (const ServerEvents::FunnelOperation& operation : _analytics.Funnel)
        if (operation.Type == "tutorial") {
            const auto& data = *operation.AdditionalData;
            EXPECT_EQ(data["tutorial"], kMapTutorial);
            steps += operation.Step + " " + data.value("tutorial_step", "") + "\n";
        }
    // Only the beginning and the end are compared, so steps between "ready" and "play" can change
    // without breaking the test.
    EXPECT_TRUE(steps.starts_with("tutorial_triggered \nstep_started ready\nstep_completed ready\n")) << steps;
    EXPECT_TRUE(steps.ends_with("step_completed play\ntutorial_completed \n")) << steps;
}

TEST_F(MenuTutorialsTest, StepsThatDrawWaitForTheOverlay) {
    TeachSteps(
        {R"(TextTutorialComponent { key: "tutorial_force_word", parameters: "quit", size: 0.5 0.25, hideOnClick: true })",
         R"(HideElementsTutorialComponent { hideText: true, autoComplete: true })",
         R"(TextWithButtonCondition { key: "tutorial_force_word", parameters: "tutorial_hint_title", size: 0.9 0.3 })"});
    Play("wait GUITutorial/text/box");
    EXPECT_NE(TextOf("GUITutorial/text/box").find(">quit<"), std::string::npos);
    // The size is given as a share of the canvas: 0.5 of 1080 is 540 and 0.25 of 1920 is 480.
    EXPECT_EQ(Named("box").GetTransform().SizeDelta(), (Vector2{540, 480}));

    // One tap is enough to reach the button, since the step between completes by itself.
    Play("tap anywhere\nexpect got_it \"" + Localized("tutorial_got_it_button") + "\"");
    EXPECT_NE(TextOf("text_with_button/words").find(Localized("tutorial_hint_title")), std::string::npos);
    Play("tap got_it");
    WaitForEnd();
}

TEST_F(MenuTutorialsTest, ATextLiesAtTheSamePlaceHoweverManyPixelsThereAre) {
    Screen::Current().Resize({2160, 3840});
    TeachSteps({R"(TextTutorialComponent { key: "quit", position: 0 0.3, hideOnClick: true })"});
    Play("wait GUITutorial/text/box");
    // 0.3 of the canvas height of 1920 is 576. Measured in the screen's 3840 pixels it would be
    // 1152, so the place must come from canvas units.
    EXPECT_EQ(Named("box").GetTransform().AnchoredPosition(), (Vector2{0, 576}));
}

TEST_F(MenuTutorialsTest, ATapLeadsOnFromWhatStandsFreeOrAtAnObject) {
    // The first step waits for the overlay, because the next one moves sign into it. The tap at 20
    // 20 hits neither sign nor a button, yet it must lead on.
    TeachSteps({"TutorialUIReadyCondition { }", R"(UIElementCondition { objectName: "sign", hideOnClick: true })",
                R"(TextWithButtonCondition { key: "quit", hideOnClick: true })",
                R"(TextTutorialComponent { key: "quit", showPin: true, anchorObject: "a", hideOnClick: true })"});
    Play("wait GUITutorial/sign\nframes 30\ntap 20 20\nwait got_it\nframes 30\ntap got_it\n"
         "wait GUITutorial/text/box\nframes 30\ntap anywhere");
    WaitForEnd();
}

TEST_F(MenuTutorialsTest, AStepBlocksTheScreenAndAnotherOpensOne) {
    TeachSteps({"BlockerActiveTutorialComponent { active: true, autoComplete: true }",
                R"(TextTutorialComponent { key: "quit", hideOnClick: true })",
                "BlockerActiveTutorialComponent { autoComplete: true }",
                R"(InstantiateViewTutorialComponent { viewTemplate: "ConfirmationPopup" })"});
    Play("wait GUITutorial/blocker\nwait GUITutorial/text/box\ntap anywhere\nwait ConfirmationPopup");
    // WaitForEnd would fail here, since the last step leaves its popup open on the stack.
    EXPECT_TRUE(Tutorials().HasCompletedTutorial("lesson"));
}

TEST_F(MenuTutorialsTest, StepsExplainAnEventAndNoteIt) {
    SwitchOn("rediz_feature");
    TeachSteps({R"(FeatureShowPopupTutorialComponent { feature: "rediz_feature" })",
                R"(FeatureSaveTutorialHashIdComponent { feature: "rediz_feature" })"});
    auto& cat = Service<RedizFeature>();
    // Waiting for a schedule id other than zero keeps the comparison at the end from passing with
    // two zeros.
    PlayUntil([&cat] { return cat.LastScheduleHashId != 0; });
    Play("wait PopupTutorial_RedizFeatureVariant");
    PlayUntil([] { return Tutorials().HasCompletedTutorial("lesson"); });
    EXPECT_EQ(cat.LastTutorialHashId, cat.LastScheduleHashId);
}

TEST_F(MenuTutorialsTest, WhatIsBorrowedComesBackToItsPlace) {
    // With fullClick a tap beside the button also counts, which is why the script can tap at 20 20
    // while a or b is lifted out.
    TeachSteps({"TutorialUIReadyCondition { }", R"(ButtonTutorialComponent { objectName: "a", fullClick: true })",
                R"(UIElementCondition { objectName: "sign", worldPositionStays: true })",
                R"(ButtonTutorialComponent { objectName: "b", worldPositionStays: true, fullClick: true })"});
    SceneObject& row = Named("row");
    row.Child(1).SetActive(true);
    // Must be taken before Play lets the overlay borrow anything, since it is the measure for what
    // comes back.
    const std::string before = DumpLayout(row);

    // After the first tap a is back in its row while b and sign are in the overlay. Dummy_b keeps
    // the place of b in the row until it returns.
    Play("wait GUITutorial/a\nframes 30\ntap 20 20\nwait GUITutorial/b\nwait GUITutorial/sign\nwait row/a\n"
         "wait row/Dummy_b\ntap 20 20");
    WaitForEnd();
    EXPECT_EQ(DumpLayout(row), before);
}

TEST_F(MenuTutorialsTest, StepsWhoseObjectsAreMissingAreLoggedAndPassed) {
    // These have to exist before the lesson runs, since its steps log while WaitForEnd plays.
    const Tests::ExpectedLog noButton("can not find the desired button on the scene: nothing"),
        notAButton("Tutorial button error: sign  does not have a button component"),
        noElement("cannot find the desired element on the scene: nothing"),
        noReward("RewardPopupTutorialComponent with spot OnOpenMap has failed"),
        noFeature("There is no feature 'nothing' to teach.");
    TeachSteps(
        {R"(ButtonTutorialComponent { objectName: "nothing" })", R"(ButtonTutorialComponent { objectName: "sign" })",
         R"(UIElementCondition { objectName: "nothing", hideOnClick: true })",
         R"(ArrowTutorialComponent { objectName: "nothing" })", R"(HighlightObjectCondition { objectName: "nothing" })",
         "RewardPopupTutorialComponent { spot: OnOpenMap }",
         R"(FeatureShowPopupTutorialComponent { feature: "nothing" })"});
    // No tap is played, so even the step with hideOnClick must pass by itself when its object is
    // missing.
    WaitForEnd();
}

TEST_F(MenuTutorialsTest, AnOverlayThatComesTooLateGoesAgain) {
    // The only step completes at once, so the lesson can be over before its overlay has arrived.
    // WaitForEnd then checks that no controller is left and that the stack holds one screen.
    TeachSteps({"BlockClosePopupTutorialComponent { show: true, autoComplete: true }"});
    WaitForEnd();
}

TEST_F(MenuTutorialsTest, TheArrowFollowsItsObjectAndAHighlightEndsWithIt) {
    TeachSteps({R"(HighlightObjectCondition { objectName: "sign", orderInLayer: 20 })",
                R"(HighlightObjectCondition { objectName: "a", orderInLayer: 20, addRaycast: true })",
                R"(ArrowTutorialComponent { objectName: "a", followObject: true, hideOnClick: true })"});
    Play("wait GUITutorial/arrow");
    SceneObject &row = Named("row"), &a = Named("a"), &sign = Named("sign");
    // Moves the row after the arrow has come, so an arrow placed only once would now point at the
    // old spot.
    row.GetTransform().SetAnchoredPosition({-200, 100});
    Play("frames 2");
    EXPECT_LT((Named("turned").GetTransform().Position() - a.GetTransform().Position()).XY().Length(), 0.001f);
    // The two highlights differ: sign has its own canvas and is raised from 5 to 20, while a has
    // none and gets a canvas and a raycaster for the time being.
    EXPECT_EQ(sign.Get<Canvas>()->SortingOrder(), 20);
    EXPECT_TRUE(a.Get<Canvas>() && a.Get<GraphicRaycaster>());

    // No frame plays before the checks, so the highlight must be undone at the moment its object
    // is switched off. The order of sign goes back to 5, and the parts added to a are removed.
    row.SetActive(false);
    EXPECT_EQ(sign.Get<Canvas>()->SortingOrder(), 5);
    EXPECT_FALSE(a.Get<Canvas>() || a.Get<GraphicRaycaster>());
}

TEST_F(MenuTutorialsTest, TheyTeachThePlayersScreenNotOneBelowThatHasPartsOfTheSameName) {
    GivePlayerAtLevel(20);
    Load();
    const auto screen = std::make_shared<Template>("lesson", kScreen);
    ReplaceScreens(screen);
    // The same template now lies on the stack twice, so its names are found twice. The overlay
    // goes on top by hand, without a lesson.
    UI::Screens().PushAndShow(screen);
    UI::Screens().PushAndShow(Resources::Require<Template>(GUITutorialController::kTemplate));
    Settle();
    const auto signs = FindByPath("lesson/row/sign");
    // Stops the test here if the signs are not found, as the loop below would pass with none.
    ASSERT_EQ(signs.size(), 2u);
    GUITutorialController::SetHighlightObject({.ObjectName = "sign", .OrderInLayer = 20});
    for (const SceneObject* sign : signs)
        EXPECT_EQ(sign->Get<Canvas>()->SortingOrder(),
                  sign->GetInParents<UI::UIScreen>() == UI::Screens().GetScreenFromStack(1) ? 20 : 5);
}

TEST_F(MenuTutorialsTest, OneLimitedTutorialFollowsEachLevel) {
    // The trigger asks the limiter for leave and the observer reports to it, so the three lessons
    // compete for one slot although they are ready together.
    const auto limited = [](const std::string& name) {
        return "TutorialConfig { name: \"" + name + "\", repeatable: false, trigger: TutorialLimitComponent { }, " +
               "observers: TutorialLimitObserver { }, steps: { name: \"only\" } }\n";
    };
    Teach(limited("first") + limited("second") + limited("third"));
    Play("frames 10");
    EXPECT_TRUE(Tutorials().HasCompletedTutorial("first"));
    EXPECT_FALSE(Tutorials().HasCompletedTutorial("second"));
    Limiter().OnLimitedTutorialUnblockCondition(TutorialLimiterType::EndLevel);
    PlayUntil([] { return Tutorials().HasCompletedTutorial("second"); });

    // The level's end frees the slot, but a tutorial on the board takes it again before a frame
    // plays. The third lesson therefore has to wait for the next unblocking.
    Limiter().OnLimitedTutorialUnblockCondition(TutorialLimiterType::EndLevel);
    Limiter().OnTutorialStarted(); // on the board
    Play("frames 10");
    EXPECT_FALSE(Tutorials().HasCompletedTutorial("third"));
    Limiter().OnLimitedTutorialUnblockCondition(TutorialLimiterType::EndLevel);
    PlayUntil([] { return Tutorials().HasCompletedTutorial("third"); });
}

TEST_F(MenuTutorialsTest, Triggers) {
    // An empty version key, an unknown bool key and a version that can't be parsed are logged, and
    // each counts as inactive.
    const Tests::ExpectedLog unset("[IS TUTORIAL ACTIVE] Global version key is not set up"),
        missing("[IS TUTORIAL ACTIVE] Global bool key typo is not in config"), slip("This is no version: 1.0b");
    // Teach puts the player at level 20, so "here" at 20 is just reached and "ahead" at 21 is not.
    // The versions are chosen far below and far above the game's own.
    GiveGlobals(
        R"({"on": true, "off": false, "old": "0.0.1", "future": "999.0", "slip": "1.0b", "here": 20, "ahead": 21})",
        "tutorials");
    const auto active = [](const std::string& on, const std::string& version) {
        return "IsTutorialActiveTutorialComponent { globalBoolKey: \"" + on + "\", globalVersionKey: \"" + version +
               "\" }";
    };
    const std::vector<std::pair<std::string, bool>> cases = {
        {active("on", "old"), true},
        {active("off", "old"), false},
        {active("on", "future"), false},
        {active("on", "slip"), false},
        {active("on", ""), false},
        {active("typo", "old"), false},
        {R"(NodeReachedTutorialComponent { globalKey: "here" })", true},
        {R"(NodeReachedTutorialComponent { globalKey: "ahead" })", false},
        {"PlayerAtMaxLevelTutorialComponent { }", false},
        {"PlayerAtMaxLevelTutorialComponent { inverse: true, preventOnFastPlay: true }", true},
        {R"(PlayerAtStableScreenTutorialComponent { screen: "ScoreVariant" })", true},
        {R"(PlayerAtStableScreenTutorialComponent { screen: "lesson" })", false}, // it is covered
    };
    std::string tutorials;
    // The index is the lesson's name, which lets the loop at the end find the expected result
    // again.
    for (size_t i = 0; i < cases.size(); ++i)
        tutorials += Waiting(std::to_string(i), cases[i].first);
    Teach(tutorials);
    // Opened straight after Teach, with no frame played between, or the lesson screen would be
    // uncovered for a while and its case could come true.
    UI::OpenScreen("Tutorials/PopupTutorialScoreVariant");
    Settle();
    // Gives the triggers that should stay false a few frames in which they could wrongly fire.
    Play("frames 3");
    for (size_t i = 0; i < cases.size(); ++i)
        EXPECT_EQ(Tutorials().HasCompletedTutorial(std::to_string(i)), cases[i].second) << cases[i].first;
}

TEST_F(MenuTutorialsTest, TheTopBarsPointsAreExplained) {
    GiveService<IEventsModel>(_tournament);
    OpenLevel(2, {});
    Scene().TopBar().OnScorePressed();
    Play("expect \"" + Localized("tutorial_score_title") + "\"\ntap got_it\ngone PopupTutorialScoreVariant");

    Scene().TopBar().OnEventPressed();
    Settle();
    // CurrentEvent returns null here, so the press must open nothing and leave the level on top.
    EXPECT_EQ(UI::Screens().TopScreen(), &Scene().UiScreen()) << "no tournament runs";

    // The reference leads into the fake itself, so the texts filled in below are what the next
    // press finds.
    EventModel& event = _tournament.Running.emplace();
    event.TutoTitleTid = "tutorial_coins_title";
    event.TutoSubtitleTids = {"tutorial_hint_title", "", ""};
    event.TutoExplanationsTids = {"tutorial_super_hint", "", ""};
    event.TutoImages = {"", "", ""};
    Scene().TopBar().OnEventPressed();
    Play("expect \"" + Localized("tutorial_coins_title") + "\"\nexpect first \"" + Localized("tutorial_hint_title") +
         "\"\nhidden second/title\ntap got_it\ngone PopupTutorialTournamentVariant");
}

// Parses a document into the section and writes it into an empty one, so the result holds just
// what the section itself puts out. Taking an rvalue lets the tests pass a fresh section.
std::string Rewritten(IPlayerSection&& section, const std::string& json) {
    section.Parse(Documents::FromJson(json).AsDic());
    AttrDic document;
    section.Serialize(document);
    return Documents::ToJson(document);
}

TEST(TutorialProgressTest, OlderDocumentsHaveOneCheckpoint) {
    const std::string now = R"({"tutorial":{"finished_tutorials":["a","a"],"tutorial_checkpoints":{"b":"shop"}}})";
    // The current form must come back unchanged, and the repeated "a" shows that finished
    // tutorials are not reduced to unique names.
    EXPECT_EQ(Rewritten(TutorialPlayerModel(), now), now);
    // The older pair of active tutorial "b" and checkpoint "shop" turns into the single entry "b":
    // "shop", and the old keys are not written again.
    EXPECT_EQ(
        Rewritten(
            TutorialPlayerModel(),
            R"({"tutorial": {"finished_tutorials": ["a", "a"], "active_tutorial": "b", "last_checkpoint": "shop"}})"),
        now);
}

TEST(TutorialProgressTest, ThePopupsHistoryKeepsEachIdOnce) {
    const Tests::ExpectedLog log("Duplicated popup id in history: b");
    // Of the five entries the first "b" and "a" stay, in the order they came. The empty id and the
    // entry without one are dropped, and the second "b" accounts for the one message counted
    // below.
    EXPECT_EQ(Rewritten(TutorialPopupsHistoryModel(), R"({"tutorial_popups_history": {"visited_tutorial_popups":
                            [{"id": "b"}, {"id": ""}, {}, {"id": "a"}, {"id": "b"}]}})"),
              R"({"tutorial_popups_history":{"visited_tutorial_popups":[{"id":"b"},{"id":"a"}]}})");
    EXPECT_EQ(log.Count(), 1);
}

} // namespace
} // namespace Lexmoor
