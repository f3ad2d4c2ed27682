/*
 * Plays the weekly trivia event with a clock that the tests set: its screen, the runs of
 * questions, the points and goals they bring, and the turns of the prize wheel. A test gives its
 * config, questions and date first, then opens the map, and GiveProgress comes after that because
 * it changes the state of the running feature. OpenEvent, BeginRun and Answer lead from the map to
 * the board and on through its questions. Much of it is about moments that meet: an event that
 * ends under a run or a popup, or time that runs out while a word flies.
 */
#include "game/board/collectibles/ICollectible.h"
#include "game/board/hints/BoardReveals.h"
#include "game/board/tiles/Tile.h"
#include "game/minigames/panel/QuestionTexts.h"
#include "game/minigames/trivia/TriviaBoardController.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/trivia/TriviaMainScreenController.h"
#include "game/model/offers/OfferRecords.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/Unicode.h"

#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

/// Says that one plays, and leaves it to the test whether it comes.
class Interstitials : public Object, public IInterstitialAdsManager {
public:
    AdPermission CanVideoBePlayed(AdsSource, InterstitialAdSpot, bool) override { return {}; }
    void LoadVideo(AdsSource) override {}
    // Claims that an advert is on its way after a trivia round. Nothing follows until a test calls
    // Become.
    bool PlayVideo(AdsSource source, InterstitialAdSpot, ScreenCallback) override {
        return source == AdsSource::PushLevelEndTrivia;
    }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return _state; }

    // The new state is stored before the listeners are told, so one that asks for the state
    // meanwhile gets the same answer. They receive the old state first, then the new.
    void Become(AdTypeState state) { OnVideoAdsStateUpdate(std::exchange(_state, state), state); }

private:
    AdTypeState _state = AdTypeState::Idle;
};

/// On a Wednesday: trivia runs from Monday to Saturday.
class TriviaTest : public MapTest {
protected:
    // The tutorial counts as seen, so that it doesn't cover the event's screen. The 100 gold is
    // the base of the sums in the tests.
    TriviaTest() {
        SetDate("2027-03-03T12:00");
        GiveService<ServerEvents::IEventTracker>(_analytics);
        SwitchOn("feature_trivia");
        GivePlayer(R"({"resources": {"gold": 100}, "trivia": {"showed_tutorial": true}})");
        // The analytics are static, so they still hold the events of the test before.
        _analytics.Events.clear();
    }

    // One question with the answer CAT. As it is the only one, a test can swipe fixed letters.
    static constexpr const char* kCat =
        R"([{"level_id": 1, "data": {"letters": ["A", "C", "T"], "board": [["C", "A", "T"]]},
        "trivia_type": "NORMAL", "trivia_difficulty": 1, "time": 45, "question": "question_en_picture"}])";

    static TriviaFeature& Trivia() { return Service<TriviaFeature>(); }
    static TriviaMainScreenController* EventScreen() {
        return UI::UIScreenManagerExtension::GetStackedComponent<TriviaMainScreenController>(&UI::Screens());
    }
    // Saves the feature's state, changes two numbers and loads it again, so the rest of the
    // progress stays as it was. More points than have been claimed leave something to collect.
    static void GiveProgress(int points, int claimedGoal) {
        AttrDic player;
        Trivia().Serialize(player);
        AttrDic data = player["trivia"].AsDic();
        data.SetValue("milestone_points", points);
        data.SetValue("milestone_goal_claimed", claimedGoal);
        Trivia().Parse(player);
    }
    /// The only questions of all, one a run.
    void GiveQuestions(const std::string& type, const std::string& rows) {
        // Replaces the shipped English questions. With one bucket of one difficulty a single right
        // answer ends the run, and the only goal, 1, is reached by it. The type must be that of
        // the rows.
        WriteWholeFile(Folder() + "/language_english_v3_trivia_dataV2.json", rows);
        GiveConfig(R"({"feature_trivia": {
            "schedule": [{"time_mode": "local", "milestones": [1], "card_config": "cards_default",
                "cost_continue": {"gold": 25}, "levels_info": {"en": {"bucket": "bucket_levels_0", "letters": 7}},
                "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 0,
                                          "duration_seconds": 518400}}}],
            "bucket_levels_0": [{"id": "1", "level_difficulties": [1], "trivia_types": [")" +
                   type + R"("]}]}})");
    }
    /// In every other week.
    static std::string EventOf(int week, const std::string& milestones,
                               const std::string& buckets = "bucket_levels_1") {
        // The event lasts 518400 seconds, six days from Monday 0:00, so it ends as Sunday begins.
        // The preview of 86400 seconds is one day and fills that Sunday. Events 0 and 1 take turns
        // by week.
        return R"({"time_mode": "local", "preview_time_seconds": 86400, "card_config": "cards_default",
            "cost_continue": {"gold": 25}, "levels_info": {"en": {"letters": 7, "bucket": ")" +
               buckets +
               R"("}}, "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 0,
                "duration_seconds": 518400, "cooldown_weeks": 1, "cooldown_weeks_index": )" +
               std::to_string(week) + R"(}}, "milestones": )" + milestones + "}";
    }
    void OpenEvent() {
        Trivia().OpenMainPopup("test");
        PlayUntil([] { return EventScreen(); });
        Settle();
    }
    void BeginRun() {
        PlayUntil([] { return IsShown("buttons/play"); });
        Play("tap buttons/play");
        WaitForWheel();
    }
    /// Over the event's screen.
    void BeginRunThatOutlivesTheEvent() {
        // The run starts one minute before the event ends, and then the clock jumps over midnight.
        // The second that is played afterwards lets the game notice.
        SetDate("2027-03-06T23:59");
        OpenMapAt(75);
        PlayFor(1);
        OpenEvent();
        BeginRun();
        SetDate("2027-03-07T00:01");
        PlayFor(1);
    }
    static TriviaBoardController& Board() { return TriviaBoardController::Of(Scene().Board()); }
    // Waits until the word has flown, but not for the next question; a caller that needs it waits
    // for CurrentLevel itself.
    void Answer() {
        WaitForWheel();
        // LevelInPlay and not Level, because a question with several gaps goes on with another one
        // in the same place.
        SwipeOnly(Board().LevelInPlay().Words().at(0).Word);
        PlayUntil([] { return !Board().WordFoundAnimPlaying(); });
    }
    void AnswerAll() {
        while (!IsShown("TriviaEndLevelPopup")) {
            Answer();
            // The loop may go on only when the letters can be swiped again or the round is over;
            // in between lie the animations.
            PlayUntil([] { return IsShown("TriviaEndLevelPopup") || Scene().LetterSelector().Enabled(); });
        }
    }
    /// The event is over, and its screen closes with the prize.
    void TakeLastTurn() {
        Play("wait prize/buttons/collect\nframes 60\ntap prize/buttons/collect\ngone TriviaMainScreen");
        EXPECT_EQ(Owned("trivia_ticket"), 0);
    }
    void RunOutOfTime() {
        // Plays the question's full time, even if some of it has passed, so the box is due in any
        // case.
        PlayFor(Board().Level().Time());
        Play("wait TriviaPayOrVideoPopup\nframes 30");
    }

    inline static Tests::FakeAnalytics _analytics; // it outlives the game
};

} // namespace

TEST_F(TriviaTest, WithoutMilestonesItsScreenOpensWithoutAWheel) {
    GiveConfig(R"({"feature_trivia": {"schedule": [{"time_mode": "local", "milestones": [],
        "card_config": "cards_default", "cost_continue": {"gold": 25}, "settings": {"week_day":
        {"start_week_day": "mon", "start_time_seconds": 0, "duration_seconds": 518400}},
        "levels_info": {"en": {"bucket": "bucket_levels_1", "letters": 7}}}]}})");
    // The empty list of goals is reported in the log. The test expects that message and checks
    // that the screen opens nevertheless.
    const Tests::ExpectedLog log("Trying to get current milestone progress with wrong data");
    OpenMapAt(75);
    OpenEvent();
    EXPECT_FALSE(IsShown("wheel/lock"));
    EXPECT_TRUE(FindByPath("TriviaMainScreen/room").at(0)->Get<RawImage>()->GetTexture()) << "the row names none";
}

TEST_F(TriviaTest, ARunLeadsToATurnOfTheWheel) {
    OpenMapAt(75);
    Play("tap TriviaWidget/face");
    PlayUntil([] { return EventScreen(); });
    BeginRun();
    EXPECT_EQ(Scene().Board().Level().Letters.size(), 7u);
    AnswerAll();
    // A run brings one point, however many questions it had; here they were five.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 1);
    EXPECT_EQ(_analytics.Last("trivia.questions_bucket_completed")["trivia"]["question_ids"].size(), 5u);
    Play("tap TriviaEndLevelPopup/collect");
    // The point reaches the first goal, which gives a ticket, and a ticket is one turn of the
    // wheel.
    PlayUntil([] { return Owned("trivia_ticket") == 1; });
    EXPECT_EQ(Trivia().Milestones().Progress().MilestoneGoalClaimed, 1);
    PlayUntil([] { return IsShown("buttons/spin"); });
    Play("tap buttons/spin");
    PlayUntil([] { return Owned("trivia_ticket") == 0; });
    // Spinning must be reported last, after the events of the run.
    EXPECT_EQ(_analytics.NamesStartingWith("trivia.").back(), "trivia.wheel_spin");
}

TEST_F(TriviaTest, EscapeAndTheArrowCollectTheWheelsPrize) {
    GivePlayer(R"({"resources": {"trivia_ticket": 2}})");
    OpenMapAt(75);
    const auto offers = [] { return Service<OfferPopupSpotPlayerData>().DailyEventOpen; };
    // The first of the two turns shows its prize without a tap on spin. Escape collects it. The
    // second is spun by hand and collected with the arrow, whose next tap closes the screen.
    Play("tap TriviaWidget/face\nwait prize/buttons/collect\nframes 60");
    // The counter of opened daily events stays at 0 while the prize is shown and goes up once it
    // has been collected, so offers wait for that.
    EXPECT_EQ(offers(), 0) << "they would cover the wheel";
    Play("key Escape\ngone prize/buttons/collect");
    EXPECT_EQ(offers(), 1);
    Play("wait buttons/spin\nframes 30\ntap buttons/spin\nwait prize/buttons/collect\nframes 60\n"
         "tap TriviaMainScreen/back\ngone prize/buttons/collect\nframes 60\n"
         "tap TriviaMainScreen/back\ngone TriviaMainScreen");
}

TEST_F(TriviaTest, ItsButtonOnTheMapNamesTheEvent) {
    OpenMapAt(75);
    EXPECT_EQ(TextOf("TriviaWidget/title"), Localized("trivia_title"));
    Player().SetCampaignLanguage("fr"); // has no questions
    // The map is open already, so the widget has to follow the change of language by itself.
    PlayFor(0.1);
    EXPECT_FALSE(IsShown("TriviaWidget"));
}

TEST_F(TriviaTest, ItsScreenClosesWithTheEvent) {
    SetDate("2027-03-06T23:59"); // the last day
    OpenMapAt(75);
    PlayFor(1);
    OpenEvent();
    EventScreen()->ShowInfo();
    // Starts at 23:59, so 70 seconds lead past midnight with ten to spare.
    PlayFor(70);
    EXPECT_FALSE(EventScreen()) << "also under its tutorial";

    SetDate("2027-03-13T23:59");
    PlayFor(1);
    OpenEvent();
    // A notice on top is left alone: the screen beneath stays until the player has closed it, and
    // then closes too.
    ConfirmationPopupController::SpawnNotice("trivia_title", "trivia_screen", "no_thanks_button");
    PlayFor(70);
    ASSERT_TRUE(EventScreen());
    Play("key Escape\ngone ConfirmationPopup\nframes 30");
    EXPECT_FALSE(EventScreen()) << "once nothing lies over it";
}

TEST_F(TriviaTest, ItsScreenClosesWithWhatLayOverItAsTheEventEnded) {
    BeginRunThatOutlivesTheEvent();
    // Leaving the board brings back the event's screen, whose event is over by now.
    Scene().QuitLevel(false, true);
    PlayFor(3);
    EXPECT_FALSE(EventScreen()) << "a board";

    SetDate("2027-03-13T23:59");
    PlayFor(1);
    // Six points with 4 claimed leave a prize, so that the reward box is open when the clock
    // passes midnight.
    GiveProgress(6, 4);
    OpenEvent();
    Play("wait RewardsAnimationPopupView");
    SetDate("2027-03-14T00:01");
    PlayUntil([] { return IsShown("RewardsAnimationPopupView/collect"); });
    Play("frames 60\ntap RewardsAnimationPopupView/collect");
    PlayFor(3);
    EXPECT_FALSE(EventScreen()) << "a box";
}

TEST_F(TriviaTest, OnTheEveOfTheNextOneAllThatWasLeftIsCollected) {
    OpenMapAt(75);
    PlayFor(1);
    // Two points and nothing claimed: two goals wait when the event is over.
    GiveProgress(2, 0);
    SetDate("2027-03-07T12:00");
    PlayFor(1);
    // On Sunday the card offers what is left before it announces the next event.
    EXPECT_EQ(Trivia().CardState(), FeatureCardState::CollectInactive);
    Trivia().OnPressCard();
    // Opening the screen from the card claims both goals. They bring more than one turn, so one is
    // spun here and the last in TakeLastTurn.
    PlayUntil([] { return Trivia().Milestones().Progress().MilestoneGoalClaimed == 2; });
    Play("wait buttons/spin\nframes 60\ntap buttons/spin");
    TakeLastTurn();
    // With nothing left to collect, the card changes to the preview.
    EXPECT_EQ(Trivia().CardState(), FeatureCardState::Preview);
}

/// Its goals go on beyond those of the last one, whose progress is kept until it starts.
TEST_F(TriviaTest, OnTheEveOfTheNextOneItsOwnPrizesWait) {
    // This week has three goals and the next has four, so the size of the list tells which event
    // the feature goes by.
    GiveConfig(R"({"feature_trivia": {"schedule": [)" + EventOf(0, "[1, 2, 3]") + "," + EventOf(1, "[1, 2, 3, 4]") +
               "]}}");
    OpenMapAt(75);
    PlayFor(1);
    ASSERT_EQ(Trivia().Milestones().Milestones.size(), 3u);
    GiveProgress(6, 4);
    SetDate("2027-03-07T12:00");
    PlayFor(1);
    ASSERT_EQ(Trivia().CardState(), FeatureCardState::Preview);
    // The goals are the next event's already, while the six points are still those of the last
    // one. Measured against each other they must not yield a prize, so the gold stays at 100.
    EXPECT_EQ(Trivia().Milestones().Milestones.size(), 4u);
    EXPECT_FALSE(Trivia().IsRewardToCollect());
    OpenEvent();
    PlayFor(3);
    EXPECT_EQ(Owned("gold"), 100);
}

TEST_F(TriviaTest, ARunBelongsToTheEventInWhichItBegan) {
    GiveConfig(R"({"feature_trivia": {"schedule": [)" + EventOf(0, "[1, 2, 3]") + "," + EventOf(1, "[1, 2, 3, 4]") +
               "]}}");
    BeginRunThatOutlivesTheEvent();
    // Midnight has passed, but the run goes on by the goals of its own event. The next one's list
    // is taken over after the board is left.
    EXPECT_EQ(Trivia().Milestones().Milestones.size(), 3u);
    Scene().QuitLevel(false, true);
    PlayFor(3);
    EXPECT_EQ(Trivia().Milestones().Milestones.size(), 4u) << "the next one has been announced";
}

TEST_F(TriviaTest, ItsScreenStaysWhenTheNextEventHasBegunAboveIt) {
    BeginRunThatOutlivesTheEvent();
    // On Monday the next event runs, so the screen under the board has a running event again and
    // doesn't close.
    SetDate("2027-03-08T00:01");
    PlayFor(1);
    Scene().QuitLevel(false, true);
    PlayFor(3);
    EXPECT_TRUE(EventScreen());
}

TEST_F(TriviaTest, TheGameMayBeClosedWhileItShowsAPrize) {
    OpenMapAt(75);
    PlayFor(1);
    // One of two goals is unclaimed, so opening the screen shows a reward. Ending the game in the
    // middle of that is the test; it expects no result beyond getting through.
    GiveProgress(2, 1);
    Trivia().OpenMainPopup("test");
    Play("wait RewardFeedbackPopup");
    End();
}

TEST_F(TriviaTest, TheGameMayBeClosedWhileAnotherScreenHidesAnEndedEvent) {
    SetDate("2027-03-06T23:59");
    OpenMapAt(75);
    OpenEvent();
    // The popup hides the event's screen as the event ends, so the screen still waits to be closed
    // when the game ends.
    UI::OpenScreen("SettingsPopup");
    Play("wait SettingsPopup");
    SetDate("2027-03-07T00:01");
    PlayFor(1);
    End();
}

/// The window was minimized in that moment.
TEST_F(TriviaTest, ItsScreenCanBeLeftAlsoWhenAnotherWeekBeginsWhileItCollects) {
    OpenMapAt(75);
    PlayFor(1);
    GiveProgress(2, 1);
    Trivia().OpenMainPopup("test");
    PlayUntil([] { return EventScreen(); });
    // Seven days bring the same weekday of the following week while the screen is busy with the
    // old event's prizes. Escape must not stay blocked by that.
    LetDaysPass(7);
    PlayFor(3);
    Play("key Escape\ngone TriviaMainScreen");
}

TEST_F(TriviaTest, ASecondTryCostsMoreEachTimeAndMayBeDeclined) {
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    Answer();
    PlayUntil([] { return Scene().CurrentLevel() == 1; });
    // The lost question's id is kept, to see that the second try asks a different one.
    const int lost = Board().Level().Level;
    RunOutOfTime();
    Play("tap TriviaPayOrVideoPopup/pay");
    WaitForWheel();
    // The first try costs 25, which leaves 75 of 100.
    EXPECT_EQ(Owned("gold"), 75);
    EXPECT_EQ(Scene().CurrentLevel(), 1);
    EXPECT_NE(Board().Level().Level, lost);
    RunOutOfTime();
    Play("tap TriviaPayOrVideoPopup/pay");
    WaitForWheel();
    // The second try costs 50, twice the first, and leaves 25.
    EXPECT_EQ(Owned("gold"), 25);
    RunOutOfTime();
    Play("tap TriviaPayOrVideoPopup/cancel");
    PlayUntil([] { return !FindScene(); });
    EXPECT_TRUE(EventScreen());
    // Declining gives up the run: one question was answered, but points come from whole rounds.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 0);
    EXPECT_EQ(_analytics.Last("trivia.question_time_out")["trivia"]["player_action"], "Close");
}

TEST_F(TriviaTest, TheMenusWayToTheMapAsksAsTheBackKeyDoes) {
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    Answer();
    PlayUntil([] { return Scene().CurrentLevel() == 1; });
    WaitForWheel();
    // Home in the menu opens the same question box as the back key, and its confirm button leads
    // to the event's screen.
    Play("tap top_bar/home\nwait MoreButtonPopup/home\nframes 30\ntap MoreButtonPopup/home\ngone MoreButtonPopup\n"
         "expect \"" +
         Localized("trivia_question_exit_confirmation_title") + "\"\ntap ConfirmationPopup/confirm");
    PlayUntil([] { return !FindScene(); });
    EXPECT_TRUE(EventScreen());
}

TEST_F(TriviaTest, OneSecondTryARoundIsFreeForAVideo) {
    static Tests::FakeRewardedAds ads; // it outlives the game
    // One fake serves both interfaces, so what it says about a placement fits the video it plays.
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(ads);
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    RunOutOfTime();
    ads.Become(PlacementState::Ready);
    Play("tap TriviaPayOrVideoPopup/watch");
    ads.Approve();
    WaitForWheel();
    // The second try was paid with the video, so no gold is gone. The next time the box comes
    // without the button for it.
    EXPECT_EQ(Owned("gold"), 100);
    RunOutOfTime();
    EXPECT_FALSE(IsShown("TriviaPayOrVideoPopup/watch"));
}

TEST_F(TriviaTest, ARoundEndsAfterItsAdvertOrWithoutIt) {
    static Interstitials ads; // it outlives the game
    GiveService<IInterstitialAdsManager>(ads);
    // Goes through a round twice, once with an advert and once without. Progress is set back each
    // time, so that the saved point is from this round.
    for (const bool comes : {true, false}) {
        OpenMapAt(75);
        PlayFor(1);
        GiveProgress(0, 0);
        OpenEvent();
        BeginRun();
        while (Scene().CurrentLevel() < 4) {
            const int question = Scene().CurrentLevel();
            Answer();
            // A question with a further gap stays at the same number, so it is enough that the
            // letters can be swiped again.
            PlayUntil([=] { return Scene().CurrentLevel() > question || Scene().LetterSelector().Enabled(); });
        }
        Answer();
        PlayFor(4);
        EXPECT_FALSE(IsShown("TriviaEndLevelPopup"));
        // The point is saved while the end popup still waits for the advert, so closing the game
        // now doesn't lose it.
        EXPECT_EQ(SavedPlayer()["trivia"].AsDic().GetValue("milestone_points").ToInt(), 1) << "it counts already";
        if (comes) {
            ads.Become(AdTypeState::Showing);
            // As long as the advert shows, the end popup stays away. It comes after the state has
            // gone back to Idle.
            PlayFor(5);
            EXPECT_FALSE(IsShown("TriviaEndLevelPopup"));
            ads.Become(AdTypeState::Idle);
        } else {
            // No advert comes and a notice opens instead. After ten seconds in total the end popup
            // still waits, until the notice is closed.
            ConfirmationPopupController::SpawnNotice("trivia_title", "trivia_screen", "no_thanks_button");
            PlayFor(6);
            EXPECT_FALSE(IsShown("TriviaEndLevelPopup")) << "what came in its place is read first";
            Play("key Escape\ngone ConfirmationPopup");
        }
        Play("wait TriviaEndLevelPopup");
    }
}

TEST_F(TriviaTest, AWordThatFliesIsFasterThanTheClock) {
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    SwipeOnly(Board().Level().Words().at(0).Word);
    // Calls the clock's handler directly, while the right word is still on its way to the board.
    // The run goes on to question 1 and no second try is offered.
    Board().ShowReplayTimePopup({}, {});
    PlayUntil([] { return Scene().CurrentLevel() == 1; });
    EXPECT_FALSE(IsShown("TriviaPayOrVideoPopup"));
}

TEST_F(TriviaTest, AWordUnderTheFingerIsJudgedBeforeTheTimeIsOver) {
    GiveQuestions("NORMAL", kCat);
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    // Holds the button down and moves over one letter per frame, then lets the time end with the
    // finger still on the glass. The button is not released here, so the word is judged in the
    // frames that follow the call.
    const auto swipeAsTheTimeEnds = [this](const char* word) {
        InputFrame finger;
        finger.buttons[InputFrame::Left] = true;
        for (const std::string& letter : SplitCharacters(word)) {
            const Transform& box = Scene().LetterSelector().FindLetterBox(letter)->GetTransform();
            // The mouse is given in pixels, the letter's position in the world of the scene.
            finger.mouse = Screen::Current().ToPixel(box.Position());
            Frame(finger);
        }
        Board().ShowReplayTimePopup({}, {});
        for (int frame = 0; frame < 60; ++frame)
            Frame(finger);
        // After a second or so the swipe must still be alive, and not cut off by the end of the
        // time.
        EXPECT_TRUE(Scene().LetterSelector().IsListening());
    };
    // TAC uses the right letters but isn't the answer, so the second try is offered. CAT then
    // wins, although the time was over before it was let go.
    swipeAsTheTimeEnds("TAC");
    Play("wait TriviaPayOrVideoPopup\nframes 30\ntap TriviaPayOrVideoPopup/pay");
    WaitForWheel();
    swipeAsTheTimeEnds("CAT");
    Play("wait TriviaEndLevelPopup");
}

TEST_F(TriviaTest, TheNextQuestionComesBehindAScreenThatHidesTheBoard) {
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    Answer();
    // The board is hidden while it moves on to the next question, which must not depend on being
    // seen.
    PushAlone("SettingsPopup");
    PlayUntil([] { return Scene().CurrentLevel() == 1; });
    Answer(); // the last one's end has closed what lay above
    PlayUntil([] { return Scene().CurrentLevel() == 2; });
}

TEST_F(TriviaTest, AQuestionReadsOnlyWhatItsTypeShows) {
    // Each row has the fields of several types filled, so what stays empty was left out because of
    // the type alone. The type is also read in small letters.
    const auto read = [](const char* type) {
        AttrDic row = Json(R"({"data": {"letters": ["a"], "board": [["a"]]}, "extra_data": {"picture_bundle": "owl",
            "relate_words": ["hen"], "gap_index": [4, 9], "trivia_extra_question": [501], "final_text": "end"}})");
        row.SetValue("trivia_type", type);
        return TriviaLevelModel(row, 0);
    };
    const TriviaLevelModel gaps = read("fill_the_gaps");
    EXPECT_EQ(gaps.GapsIndex, (std::vector{4, 9}));
    EXPECT_EQ(gaps.NextQuestions, std::vector{501});
    EXPECT_EQ(gaps.FinalTextTid, "end");
    // The row names "owl", but a question with gaps has no picture to show.
    EXPECT_EQ(gaps.PictureBundle, "");
    EXPECT_EQ(gaps.WordRelated, std::vector<std::string>());

    const TriviaLevelModel picture = read("IDENTIFY_PICTURE");
    EXPECT_EQ(picture.PictureBundle, "owl");
    EXPECT_EQ(picture.FinalTextTid, "");
    EXPECT_EQ(picture.NextQuestions, std::vector<int>()) << "or others would follow it";
}

TEST_F(TriviaTest, AQuestionWhosePictureCantBeHadBecomesAnother) {
    const std::string rest = R"("data": {"letters": ["A", "C", "T"], "board": [["C", "A", "T"]]},
        "trivia_difficulty": 1, "time": 45, "question": "question_en_picture")";
    // The bucket asks for pictures alone and the only one names a picture that doesn't exist. So
    // the second question, of another type, has to take its place.
    GiveQuestions("IDENTIFY_PICTURE", R"([{"level_id": 1, "trivia_type": "IDENTIFY_PICTURE",
        "extra_data": {"picture_bundle": "trivia/nowhere"}, )" +
                                          rest + R"(},
        {"level_id": 2, "trivia_type": "NORMAL", )" +
                                          rest + "}]");
    const Tests::ExpectedLog log("trivia/nowhere_png not present");
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    PlayUntil([] { return Board().Level().Level == 2; });
    Answer();
    Play("wait TriviaEndLevelPopup");
    // The replaced question doesn't spoil the run: its one answer still brings the point.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 1);
}

TEST_F(TriviaTest, AProverbMayHaveTwoGaps) {
    GiveQuestions("FILL_THE_GAPS", R"([{"level_id": 1, "data": {"letters": ["A", "C", "T"], "board": [["C", "A", "T"]]},
        "trivia_type": "FILL_THE_GAPS", "trivia_difficulty": 1, "time": 45, "question": "question_en_135_0",
        "extra_data": {"trivia_extra_question": [1001], "question_title": "question_en_gaps"}}])");
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    // The level's address is kept, and a different one later shows that the second gap has come.
    // CurrentLevel wouldn't tell, since both gaps belong to one question.
    const LevelModel& first = Board().LevelInPlay();
    Answer();
    Board().Settle();
    // The first gap alone doesn't finish the question, so it brings no point yet.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 0);
    PlayUntil([&] { return &Board().LevelInPlay() != &first; });
    EXPECT_EQ(TextOf("card/parts/text"),
              Service<QuestionTexts>().Get(static_cast<const TriviaLevelModel&>(Board().LevelInPlay()).QuestionTid));
    WaitForWheel();
    SwipeOnly(Board().LevelInPlay().Words().at(0).Word);
    Board().Settle();
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 1) << "its last letters still fly";
    Play("wait TriviaEndLevelPopup");
    // Settling gave the point early, and the end of the animation must not give it again.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 1);
}

TEST_F(TriviaTest, NoArrowPointsAtAGapThatTheTextLacks) {
    GiveQuestions("FILL_THE_GAPS", R"([{"level_id": 1, "data": {"letters": ["A", "C", "T"], "board": [["C", "A", "T"]]},
        "trivia_type": "FILL_THE_GAPS", "trivia_difficulty": 1, "time": 45, "question": "question_en_135_0",
        "extra_data": {"gap_index": [999], "question_title": "question_en_gaps"}}])");
    OpenMapAt(75);
    OpenEvent();
    // Index 999 lies far beyond the text. The failed lookup is logged, and the question is shown
    // without an arrow instead of breaking off.
    const Tests::ExpectedLog log("out_of_range");
    BeginRun();
    PlayFor(3);
    EXPECT_FALSE(IsShown("card/arrow"));
}

TEST_F(TriviaTest, AGapMayHaveSeveralWordsAndSomethingOnItsTiles) {
    // CAT lies across, and ACT goes down from its A through the middle column. The hint sits in
    // row 0, column 2, on the T.
    GiveQuestions("FILL_THE_GAPS", R"([{"level_id": 1, "data": {"letters": ["A", "C", "T"],
            "board": [["C", "A", "T"], ["", "C", ""], ["", "T", ""]]},
        "trivia_type": "FILL_THE_GAPS", "trivia_difficulty": 1, "time": 45, "question": "question_en_135_0",
        "extra_data": {"trivia_extra_question": [1001], "question_title": "question_en_gaps"},
        "collectibles": [{"power_up": {"type": "hint_power_up", "pos": [0, 2]}}]}])");
    OpenMapAt(75);
    OpenEvent();
    BeginRun();
    const Tile& corner = *Board().GetTileFromPosition({0, 2});
    ASSERT_TRUE(corner.HasCollectible());
    // The collectible must lie on its tile's centre, to within one unit.
    const Vector2 distance = CentreOf(corner.Collectible()->Object()) - CentreOf(corner.Object());
    EXPECT_NEAR(distance.x, 0, 1);
    EXPECT_NEAR(distance.y, 0, 1);

    const LevelModel& first = Board().LevelInPlay();
    SwipeOnly("CAT");
    // The second word is swiped before the first has landed. Both are needed, and the next gap may
    // start only once neither is on its way.
    SwipeOnly("ACT"); // both fly
    PlayUntil([&] { return &Board().LevelInPlay() != &first; });
    PlayFor(2);
    EXPECT_FALSE(Board().WordFoundAnimPlaying());
    // The next gap's board has a tile at the same place, which must not inherit the hint.
    EXPECT_FALSE(Board().GetTileFromPosition({0, 2})->HasCollectible()) << "it was the first gap's";
}

/// As it does with a hint that is bought in the last second.
TEST_F(TriviaTest, AHintThatFliesIsFasterThanTheClock) {
    GiveQuestions("NORMAL", kCat);
    OpenMapAt(75);
    OpenEvent();
    // Lets the given number of letters fly from the scene's object to the board. CAT needs three.
    const auto hint = [](size_t letters) { Board().Reveals().HintLetters(Scene().Object(), letters); };
    BeginRun();
    hint(1);
    // One letter isn't enough to win, so the box comes, and by then the whole word is open on the
    // board.
    Board().ShowReplayTimePopup({}, {});
    Play("wait TriviaPayOrVideoPopup\nframes 30");
    EXPECT_TRUE(std::ranges::all_of(Board().TileList, [](const Ref<Tile>& tile) { return tile->IsLetterRevealed(); }));
    Play("tap TriviaPayOrVideoPopup/pay");
    WaitForWheel();
    // Two letters have landed before the time ends, and the third is in the air. It completes the
    // word, so the round ends as won instead of offering another try.
    hint(2);
    PlayFor(2);
    hint(1);
    Board().ShowReplayTimePopup({}, {});
    Play("wait TriviaEndLevelPopup"); // the last letter has won it
}

TEST_F(TriviaTest, WhatWasLeftIsPaidInThePreview) {
    OpenMapAt(75);
    PlayFor(1);
    GiveProgress(2, 1);
    LetDaysPass(4); // to Sunday
    // What was left has to survive closing the game, so it is reopened from its save before the
    // event's screen is opened.
    Reopen();
    WaitForMap();
    PlayFor(1);
    EXPECT_TRUE(Trivia().Schedule.IsScheduleInPreview());
    OpenEvent();
    PlayUntil([] { return Owned("gold") > 100; });
    const std::int64_t paid = Owned("gold");
    // Lets the screen finish paying before the game is closed; it may have closed by itself or
    // gone over to the preview.
    PlayUntil([] { return !EventScreen() || EventScreen()->State() == TriviaScreenState::Preview; });
    Reopen();
    WaitForMap();
    // The payment was saved together with its claim, so it isn't made again.
    EXPECT_EQ(Owned("gold"), paid);
    LetDaysPass(1);
    PlayFor(2);
    EXPECT_TRUE(Trivia().Schedule.IsScheduleRunning());
    // Monday's event starts from zero.
    EXPECT_EQ(Trivia().Milestones().MilestonePoints(), 0);
}

/// From Monday on it would be one of the next event's first wheel.
TEST_F(TriviaTest, ATurnThatWasLeftIsTakenInThePreview) {
    // Four goals now and a single one next week, so the list's size shows whose wheel is used.
    GiveConfig(R"({"feature_trivia": {"schedule": [)" + EventOf(0, "[1, 2, 3, 4]") + "," + EventOf(1, "[1]") + "]}}");
    OpenMapAt(75);
    PlayFor(1);
    GiveProgress(4, 2);
    SetDate("2027-03-07T12:00");
    PlayFor(1);
    Trivia().OnPressCard();
    // Leaves the screen while a turn is waiting. It stays the player's, also after the restart
    // below.
    Play("wait buttons/spin\nframes 60\nkey Escape\ngone TriviaMainScreen");
    Reopen();
    WaitForMap();
    PlayFor(1);
    EXPECT_EQ(Trivia().CardState(), FeatureCardState::CollectInactive);
    EXPECT_EQ(Trivia().Milestones().Milestones.size(), 4u) << "the wheel is that of the event that gave the turn";
    Trivia().OnPressCard();
    TakeLastTurn();
    // Once the last turn is taken, nothing holds the old event and the next one's single goal
    // takes over.
    EXPECT_EQ(Trivia().Milestones().Milestones.size(), 1u);
}

TEST_F(TriviaTest, ARunThatOutlivesTheEventBringsItsTurn) {
    GiveQuestions("NORMAL", kCat);
    BeginRunThatOutlivesTheEvent(); // and its first question
    // The jump of the clock has used up the first question's time, so a second try is paid for. It
    // works although the event is over.
    Play("wait TriviaPayOrVideoPopup\nframes 30\ntap TriviaPayOrVideoPopup/pay");
    Answer();
    // The point of the late run reaches the goal and brings turns, which can still be taken on the
    // event's screen.
    Play("wait TriviaEndLevelPopup\nframes 30\ntap TriviaEndLevelPopup/collect\n"
         "wait buttons/spin\nframes 60\ntap buttons/spin");
    TakeLastTurn();
}

TEST_F(TriviaTest, TheQuestionsGoOnWhereTheyWere) {
    OpenMapAt(75);
    PlayFor(1);
    const TriviaKind kind{1, TriviaType::NORMAL};
    const auto draw = [&] { return Trivia().GenerateLevelWithDifficulty(kind)->Level; };
    // Three questions before the restart and five after it: eight different ones, the whole stock
    // of this kind. The ninth draw has to repeat one.
    std::set<int> questions{draw(), draw(), draw()};
    Reopen();
    WaitForMap();
    for (int i = 3; i < 8; ++i)
        EXPECT_TRUE(questions.insert(draw()).second) << "one comes again before all were asked";
    EXPECT_FALSE(questions.insert(draw()).second);
}

TEST_F(TriviaTest, WithoutFurtherRunsNoneBegins) {
    OpenMapAt(75);
    PlayFor(1);
    GiveProgress(6, 6);
    OpenEvent();
    EXPECT_EQ(EventScreen()->State(), TriviaScreenState::Completed);
    // Called directly, as there may be no button to tap: the request itself must be refused when
    // the goals are all done.
    EventScreen()->PlayQuestions();
    PlayFor(0.5);
    EXPECT_FALSE(FindScene());
}

namespace {

// A base class of its own, named before TriviaTest: bases are built in that order and destroyed in
// reverse, so the session exists before the game's set-up and after its end.
struct Online {
    Tests::FakeSession Session;
};

class TriviaWithAdvertsTest : protected Online, public TriviaTest {
protected:
    TriviaWithAdvertsTest() {
        GiveService<Connectivity::ISessionWatcher>(Session);
        // No offers, so that none opens over the board during the test.
        GiveConfig(R"({"store_v11": {"offers_spots": []}})");
    }
    // Ends the game here, while the session it uses still exists.
    ~TriviaWithAdvertsTest() override { End(); }

    /// "0:27"
    static int SecondsLeft() {
        // Takes what follows the colon, so the time must be under a minute: "1:05" would read as
        // 5.
        const std::string text = TextOf("time_left");
        return std::stoi(text.substr(text.find(':') + 1));
    }
};

} // namespace

TEST_F(TriviaWithAdvertsTest, TheCountdownStandsStillDuringAVideo) {
    OpenMapAt(75);
    PlayFor(1);
    OpenEvent();
    BeginRun();
    auto& videos = Service<IRewardedAdsManager>();
    videos.LoadRewardedVideo(AdsSource::HintBubble);
    PlayUntil([&] { return videos.IsVideoLoaded(AdsSource::HintBubble); });
    // The video reports its reward through this callback. The test has no use for the reward, so
    // it does nothing.
    videos.OnRewardApproved = [] {};
    PlayFor(5);
    const int before = SecondsLeft();
    videos.PlayRewardedVideo(AdsSource::HintBubble);
    Play("wait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 90");
    // The 90 frames after the video and the taps around it may cost up to three seconds. A clock
    // that ran on during the video would lose more.
    EXPECT_GE(SecondsLeft(), before - 3);
    EXPECT_LT(SecondsLeft(), before) << "it goes on afterwards";
}

} // namespace Lexmoor
