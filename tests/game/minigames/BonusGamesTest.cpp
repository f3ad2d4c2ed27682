/*
 * Plays the word search and the quiz that come between levels, and the daily quiz with its streak.
 * Tests on the fixture prepare the date, player, config or videos and then open the map; a Play
 * script or a direct call to Feature() starts a game, and WaitForWordSearch or AnswerQuiz takes
 * over once its board is there. Results are read from the gold owned, the streak's progress and
 * the level that follows. Days are counted within the year, so many numbers below depend on the
 * date that was set.
 */
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/minigames/DayOfYear.h"
#include "game/minigames/bonus_games/BonusGameFeature.h"
#include "game/minigames/bonus_games/BonusGameIntroPopupController.h"
#include "game/minigames/bonus_games/DailyGrammarStreak.h"
#include "game/minigames/bonus_games/RidoZudBoardController.h"
#include "game/minigames/bonus_games/RidoZudLevelModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/Unicode.h"

#include "engine/audio/Audio.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {
namespace {

class BonusGamesTest : public MapTest {
protected:
    BonusGamesTest() {
        // The 61st day of the year: 31 in January, 28 in February and 2 in March. The players'
        // last_played_day values are chosen against it.
        SetDate("2027-03-02T10:00");
        SwitchOn("feature_bonus_game");
        GivePlayer(R"({"bonus_game": {"daily_grammar_tutorial_shown": true}})");
    }

    static BonusGameFeature& Feature() { return Service<BonusGameFeature>(); }
    void WinLevel() {
        Map().PlayNextLevel();
        WaitForWheel();
        // Swipes the first open word until none remains. A failure ends the loop too, or a swipe
        // that isn't taken would repeat for ever.
        while (Scene().Board().RemainingWords() > 0 && !HasFailure()) {
            SwipeOnly(Scene().Board().OpenWords().front()->Word);
            Play("frames 70");
        }
        Play("wait next_button\nframes 60\ntap next_button");
    }
    RidoZudBoardController& OpenWordSearch(Callback<> onFinish = {}) {
        // Starts the word search at once, without a level, an intro or a configured placement. Its
        // rewards are 10 gold for the run and 2 for each word, so one word brings 12.
        BonusGameFlowData flow{BonusGameFeaturePlacementType::END_LEVEL,
                               {.LevelType = LevelType::RIDOZUD,
                                .QuestionIds = {1, 1}, // one grid is a run
                                .Time = 90,
                                .BaseReward = {{"gold", 10}},
                                .BonusReward = {{"gold", 2}},
                                .RewardVisualsId = "1"}};
        Feature().LaunchBonusGame(flow, onFinish);
        return WaitForWordSearch();
    }
    RidoZudBoardController& WaitForWordSearch() {
        // The check of the game type is what makes the cast below valid. The reference lasts no
        // longer than the scene's board.
        PlayUntil([] {
            return FindScene() && Scene().HasLevel() && !Scene().IsEntering() &&
                   Scene().Board().CurrentGameType == GameType::RIDOZUD;
        });
        Settle();
        return static_cast<RidoZudBoardController&>(Scene().Board());
    }
    /// Some answers are right, and some aren't.
    void AnswerQuiz() {
        for (int question = 0; question < 5; ++question) {
            // Waits for the question's own number, so that no tap falls on the one before it. A
            // quiz must have five questions to be answered by this loop.
            PlayUntil([question] {
                return FindScene() && Scene().HasLevel() && Scene().CurrentLevel() == question &&
                       Scene().Board().CurrentGameType == GameType::BONUS_GAME_CHOICE;
            });
            Settle();
            PlayFor(0.6);
            Play("tap answers/first");
        }
    }
    void TakeReward() {
        Play("wait RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/open\ntap "
             "RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView");
    }
    void PlayQuiz() {
        AnswerQuiz();
        TakeReward();
    }
    /// To the achievements, by a tapped banner. Nothing may begin behind them.
    void LeaveByBanner() {
        // Takes a quiz as well as a word search, since it asks only that the board isn't a common
        // level.
        PlayUntil([] {
            return FindScene() && Scene().HasLevel() && !Scene().IsEntering() &&
                   Scene().Board().CurrentGameType != GameType::SAGA_MAP;
        });
        Settle();
        ShowBanner();
        // The 180 frames at the end give a level or game that was wrongly started time to show
        // itself in the checks below.
        Play(std::string("frames 60\ntap ") + kBanner + "\nwait ConfirmationPopup\nframes 20\n" +
             "tap ConfirmationPopup/confirm\nwait AchievementsScreen\nframes 180");
        EXPECT_FALSE(FindScene());
        EXPECT_EQ(UI::Screens().StackSize(), 2);
        EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu");
    }
    static void Write(const RidoZudBoardController& board, const std::string& word, GridPosition from,
                      GridPosition step) {
        // Each cell on the way must hold a tile, as the pointer isn't checked. GHOST from {1, 0}
        // with the step {1, 0} fills rows 1 to 5 of column 0.
        for (const char letter : word) {
            board.GetTileFromPosition(from)->SetLetter(std::string(1, letter));
            from = {from.Row + step.Row, from.Column + step.Column};
        }
    }
    static void ExpectTilesOnTheirCells(const RidoZudBoardController& board) {
        // Cells without a tile are passed over, so this says where tiles lie but not that the
        // field is full.
        for (int row = 0; row < 7; ++row)
            for (int column = 0; column < 7; ++column)
                if (const Tile* tile = board.GetTileFromPosition({row, column}))
                    EXPECT_EQ(tile->GetTransform().AnchoredPosition(), board.Generator().CellPosition({row, column}))
                        << row << " " << column;
    }
    void StrokeWord(const RidoZudBoardController& board) {
        // Joins the names of the found word's tiles into one swipe, with the path before the first
        // and blanks between the rest. The board itself chooses the word.
        std::string way;
        for (const Ref<Tile>& tile : board.FindBoardWord())
            way += (way.empty() ? "swipe tiles/" : " ") + tile->Object().Name();
        Play(way);
    }

    inline static Tests::FakeRewardedAds _videos; // outlives the game
};

} // namespace

TEST(DailyGrammarStreak, SaysWhatIsToBeDone) {
    // The days are numbers within a year. MissedDays is compared only where missed is above 0, so
    // the rows with 0 or -1 leave it open.
    const struct {
        int lastPlayed, progress, today;
        const char* what;
        int missed;
    } cases[] = {
        {0, 0, 61, "play", 60},  {60, 3, 61, "play", 0},   {61, 4, 61, "done", -1}, {59, 3, 61, "video", 1},
        {57, 3, 61, "video", 3}, {61, 7, 61, "claim", -1}, {364, 3, 2, "video", 2}, // from one year to the next
        {365, 3, 1, "play", 0},
    };
    for (const auto& [lastPlayed, progress, today, what, missed] : cases) {
        // The year before has 365 days here, so yesterday is 365 on day 1. Last played on 364 and
        // asked on day 2, the streak has missed days 365 and 1, which makes 2.
        const DailyGrammarStreak streak{.LastPlayed = lastPlayed,
                                        .Progress = progress,
                                        .GoalDays = 7,
                                        .Today = today,
                                        .Yesterday = today == 1 ? 365 : today - 1,
                                        .LastDayOfLastYear = 365};
        // The same streak without videos must let the player go on where a video would have been
        // asked for. With 59 as the last day and 61 as today, video turns into play.
        DailyGrammarStreak offline = streak;
        offline.HasVideos = false;
        EXPECT_EQ(offline.PlayToday(), streak.PlayToday() || streak.WatchVideoToPlayOldLevel()) << "it is forgiven";
        EXPECT_FALSE(offline.WatchVideoToPlayOldLevel());
        // The order matters: in the row with progress 7 the player has also finished today, and
        // the claim has to come before that.
        EXPECT_STREQ(streak.ReadyToClaim()               ? "claim"
                     : streak.PlayToday()                ? "play"
                     : streak.FinishedToday()            ? "done"
                     : streak.WatchVideoToPlayOldLevel() ? "video"
                                                         : "",
                     what)
            << lastPlayed << " " << today;
        if (missed > 0)
            EXPECT_EQ(streak.MissedDays(), missed) << lastPlayed << " " << today;
    }
}

TEST_F(BonusGamesTest, AWordSearchComesOnceAfterItsLevelAndPaysForEachWord) {
    GiveConfig(
        R"({"feature_bonus_game": {"placements": {"basic_reward": {"gold": 10}, "bonus_reward": {"gold": 2}}}})");
    OpenMapAt(38);
    PlayFor(1);
    WinLevel();
    Play("wait BonusGameIntroPopup\nframes 30\ntap BonusGameIntroPopup/play");
    RidoZudBoardController& board = WaitForWordSearch();
    // Read before the first word, so that the sum below covers the whole run: 10 for the search
    // and 3 times 2 for its words.
    const std::int64_t gold = Owned("gold");
    for (int words = 1; words <= 3; ++words) {
        StrokeWord(board);
        EXPECT_EQ(board.Score(), words);
        // Gives the tiles time to land before the board is searched for the next word.
        PlayFor(1.6);
    }
    ExpectTilesOnTheirCells(board);
    board.ShowReplayTimePopup({}, {});
    // Paid already within the call above. The second look, with the popup open, makes sure that
    // showing the reward doesn't pay it again.
    EXPECT_EQ(Owned("gold"), gold + 16);
    Play("wait RewardsAnimationPopupView");
    EXPECT_EQ(Owned("gold"), gold + 16);
    Play("tap RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/collect");
    PlayUntil([] { return FindScene() && Scene().HasLevel() && Scene().Board().Level().Level == 39; });

    // Level 38 is remembered as done, so asking for its bonus game directly is refused.
    EXPECT_FALSE(Feature().TryTriggerEndLevelBonusGame(38, {})) << "not when the level is played again";
    AttrDic document;
    Feature().Serialize(document);
    EXPECT_EQ(document["bonus_game"].AsDic().GetValue("last_end_level_placement_completed").ToInt(), 38);
}

TEST_F(BonusGamesTest, AWordSearchDoesNotComeAgainInAnotherLanguage) {
    // Has the same key that the test above finds in the saved document. The level is won again,
    // but its word search counts as played in whatever language it was.
    GivePlayer(R"({"language_progression": {"es": {"level": 39}},
                   "bonus_game": {"last_end_level_placement_completed": 38}})");
    OpenMapAt(38);
    PlayFor(1);
    WinLevel();
    PlayUntil([] { return FindScene() && Scene().HasLevel() && Scene().Board().Level().Level == 39; });
}

TEST_F(BonusGamesTest, NoTapThatWasMeantForTheNextLevelSkipsOne) {
    OpenMapAt(38);
    PlayFor(1);
    Map().PlayNextLevel();
    WaitForWheel();
    // Wins without swiping a word, as only what follows the level matters here.
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 60");
    // The point is kept, not the button, so the later taps fall on whatever has taken its place.
    // There are nine in all, ten frames apart, and the word search must still come.
    const std::string tap = TapStep(CentreOf(*FindByPath("next_button").at(0)));
    Play(tap);
    for (int time = 0; time < 8; ++time)
        Play("frames 10\n" + tap);
    WaitForWordSearch();
}

TEST_F(BonusGamesTest, OneBeforeALevelWaitsForTheOfferAfterTheLast) {
    OpenMapAt(62);
    PlayFor(1);
    Map().PlayNextLevel();
    WaitForWheel();
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 60");
    // Puts a popup between the won level and the next, and the bonus game's intro has to wait for
    // it.
    Scene().TryAddExternalPopup([](ScreenCallback onCreated) {
        PushPopup("ConfirmationPopup", std::move(onCreated));
        return true;
    });
    Scene().PlayNextLevel();
    Play("wait ConfirmationPopup\nframes 120");
    EXPECT_FALSE(IsShown("BonusGameIntroPopup"));
    // Laid on top before the popup below it is hidden, so that at no moment is the way free for
    // the intro.
    PushPopup("PurchaseBlocker"); // to which the offer gives way
    Play("frames 30");
    UI::Screens().Hide(FindByPath("ConfirmationPopup").at(0)->Get<UI::UIScreen>(), true, true);
    Play("frames 60");
    EXPECT_FALSE(IsShown("BonusGameIntroPopup"));
    // With the blocker gone nothing holds the intro back any more. Cancelling it must lead to
    // level 63, not past it.
    UI::Screens().HideTop(true, true);
    Play("wait BonusGameIntroPopup\ntap BonusGameIntroPopup/cancel");
    WaitForWheel();
    EXPECT_EQ(Scene().Board().Level().Level, 63);
}

TEST_F(BonusGamesTest, WhoLeavesOneByABannerBeginsNoLevel) {
    // Here the bonus game comes before its level is played, and in the second half after a level
    // is won. Both are left in the same way.
    OpenMapAt(63);
    PlayFor(1);
    Map().PlayNextLevel();
    Play("wait BonusGameIntroPopup\nframes 30\ntap BonusGameIntroPopup/play");
    LeaveByBanner();
    // Ends the first game, so that the second half starts from a newly opened one.
    End();

    OpenMapAt(38);
    PlayFor(1);
    WinLevel();
    Play("wait BonusGameIntroPopup\nframes 30\ntap BonusGameIntroPopup/play");
    LeaveByBanner();
}

TEST_F(BonusGamesTest, AFieldWithoutWordsIsLaidOutAnew) {
    OpenMapAt(40);
    PlayFor(1);
    RidoZudBoardController& board = OpenWordSearch();
    ASSERT_FALSE(board.FindBoardWord().empty());
    // A field that still has a word can be shuffled, and must have one afterwards as well.
    ASSERT_TRUE(board.Shuffle());
    EXPECT_FALSE(board.FindBoardWord().empty());
    PlayFor(1.5);
    // With the same letter on all tiles there is no word left to find.
    for (const Ref<Tile>& tile : board.TileList)
        tile->SetLetter("Q");
    EXPECT_TRUE(board.FindBoardWord().empty());
    // Changes the level that the feature itself holds, so the next shuffle works with this list.
    // Its single word has one letter more than the field has rows, and Shuffle has to report that
    // it found no layout.
    auto& level = static_cast<RidoZudLevelModel&>(*Feature().FindWordSearch(1));
    level.BaseWords = {std::string(level.Rows + 1, 'Q')}; // too long for the field
    EXPECT_FALSE(board.Shuffle());

    Write(board, "CAT", {0, 0}, {0, 1});
    const std::int64_t gold = Owned("gold");
    StrokeWord(board);
    // One word pays its 2 gold and, as no other can follow, the 10 for the run at the same time.
    EXPECT_EQ(Owned("gold"), gold + 12) << "with the last word";
    Play("wait RewardsAnimationPopupView");
}

TEST_F(BonusGamesTest, ATileMayFallAgainBeforeItHasLanded) {
    OpenMapAt(40);
    PlayFor(1);
    RidoZudBoardController& board = OpenWordSearch();
    // Clears the field of chance words, so that the three written below are the ones to be found.
    for (const Ref<Tile>& tile : board.TileList)
        tile->SetLetter("Q");
    Write(board, "GHOST", {1, 0}, {1, 0}); // the tile above it falls for a second
    Write(board, "CAT", {6, 0}, {0, 1});
    Write(board, "DOG", {6, 4}, {0, 1}); // goes on
    // No pause is left between the two strokes, unlike in the test of the whole run. Column 0
    // loses tiles to GHOST and to CAT, so what lies above them has to start again while it is
    // still moving.
    StrokeWord(board);
    StrokeWord(board);
    EXPECT_EQ(board.Score(), 2);
    PlayFor(1.6);
    // A fall that was interrupted could leave a tile between two cells, which would show here.
    ExpectTilesOnTheirCells(board);
}

TEST_F(BonusGamesTest, TheIntrosBoxShakesEachTime) {
    OpenMapAt(40);
    PlayFor(1);
    // The second round is the one that counts, as the popup has then been opened and closed
    // before.
    for (int time = 0; time < 2; ++time) {
        PushPopup<BonusGameIntroPopupController>(
            BonusGameIntroPopupController::kTemplate,
            [](BonusGameIntroPopupController& intro) { intro.Init({.RewardVisualsId = "1"}); });
        Play("wait BonusGameIntroPopup\nframes 40");
        const auto* box = FindByPath("BonusGameIntroPopup/panel/box").at(0)->GetInChildren<Figure>();
        // A missing box gives an empty clip, so the test fails with a message instead of reading
        // through a null pointer.
        EXPECT_EQ(box ? box->Clip() : "", "idle") << time;
        Play("tap BonusGameIntroPopup/cancel\ngone BonusGameIntroPopup\nframes 10");
    }
}

TEST_F(BonusGamesTest, OneWithoutQuestionsGivesWayToTheGame) {
    // A placement that exists but has nothing to ask.
    GiveConfig(R"({"feature_bonus_game": {"placements": [{"placement_type": "gdpr", "question_ids": []}]}})");
    OpenMapAt(40);
    PlayFor(1);
    bool isOver = false;
    // It is taken as triggered and its callback must still run, or whoever waits for the end of
    // the game would wait for ever. The flag is captured by reference and outlives the wait.
    EXPECT_TRUE(Feature().TryTriggerGdprBonusGame([&isOver] { isOver = true; }));
    PlayFor(1);
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(FindScene());
    EXPECT_FALSE(Feature().TryTriggerGdprBonusGame({})) << "nor does it come again";
}

TEST_F(BonusGamesTest, AWordSearchWithoutAFieldIsNone) {
    // Written before the game is loaded. The first entry lacks its rows and is dropped by itself,
    // while the second stays usable.
    WriteWholeFile(Folder() + "/language_english_v3_ridozud_dataV2.json",
                   R"([{"level_id": 1, "words": ["CAT"], "columns": 5},
                       {"level_id": 2, "words": ["CAT"], "columns": 5, "rows": 5}])");
    // Set up before the map opens, so that it is there when loading gives the warning.
    const Tests::ExpectedLog log("The word search 1 has no rows, or no columns");
    OpenMapAt(38);
    EXPECT_FALSE(Feature().FindWordSearch(1));
    EXPECT_TRUE(Feature().FindWordSearch(2));
}

TEST_F(BonusGamesTest, ASkippedQuizDoesNotComeBack) {
    OpenMapAt(63);
    PlayFor(1);
    Map().PlayNextLevel();
    Play("wait BonusGameIntroPopup\nframes 30\ntap BonusGameIntroPopup/cancel");
    WaitForWheel();
    EXPECT_EQ(Scene().Board().Level().Level, 63);
    // Skipping must be remembered across a new start of the game, not just while this one runs.
    Reopen();
    WaitForMap();
    Map().PlayNextLevel();
    WaitForWheel();
    EXPECT_FALSE(IsShown("BonusGameIntroPopup"));
}

TEST_F(BonusGamesTest, TheDailyQuizLeadsBackToItsPage) {
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30\ntap DailyGrammarChallengePopup/play");
    PlayQuiz();
    EXPECT_EQ(Feature().DailyGoalProgress(), 1);
    // Today's quiz is done, so this button starts no other run and leads back to the map.
    Play("wait DailyGrammarChallengePopup\nframes 120\ntap DailyGrammarChallengePopup/play");
    WaitForMap(); // and no level has begun
}

TEST_F(BonusGamesTest, TheFirstRunOfADaysQuizPaysAlsoWhenItsTimeRunsOut) {
    OpenMapAt(65);
    PlayFor(1);
    const std::int64_t gold = Owned("gold");
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30\ntap DailyGrammarChallengePopup/play");
    // Nobody answers, and the quiz's time runs out within these frames.
    Play("frames 3000\nwait TimeoutPopup/missed_day");
    TakeReward();
    const std::int64_t paid = Owned("gold");
    EXPECT_GT(paid, gold);
    // The reward was paid, but a quiz that wasn't played to its end adds no day to the streak.
    EXPECT_EQ(Feature().DailyGoalProgress(), 0);

    PlayUntil([] { return IsShown("DailyGrammarChallengePopup/play"); });
    PlayFor(1);
    Play("tap DailyGrammarChallengePopup/play");
    // Without TakeReward, as the second run of the day brings none. It does count for the streak
    // once it is finished.
    AnswerQuiz();
    Play("wait DailyGrammarChallengePopup");
    EXPECT_EQ(Owned("gold"), paid);
    EXPECT_EQ(Feature().DailyGoalProgress(), 1);
}

TEST_F(BonusGamesTest, AVideoMakesUpForAMissedDay) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    // Day 366. With 364 as the last day played, 365 is the one that was missed.
    SetDate("2028-12-31T10:00"); // the leap year's last
    GivePlayer(R"({"bonus_game": {"last_played_day": 364, "daily_goal_progress": 2}})");
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
    // As long as the missed day is open, today's quiz can't be begun.
    EXPECT_FALSE(IsShown("DailyGrammarChallengePopup/play"));
    _videos.Become(PlacementState::Ready);
    Play("frames 30\ntap DailyGrammarChallengePopup/watch");
    _videos.Approve();
    PlayQuiz();
    // The video's quiz stands for day 365 and lifts the progress from 2 to 3. Today's own then
    // makes it 4.
    EXPECT_EQ(Feature().DailyGoalProgress(), 3);
    PlayUntil([] { return IsShown("DailyGrammarChallengePopup/play"); }); // now today's
    PlayFor(1);
    Play("tap DailyGrammarChallengePopup/play");
    PlayQuiz();
    EXPECT_EQ(Feature().DailyGoalProgress(), 4);
}

TEST_F(BonusGamesTest, OneVideoOpensAMissedDayUntilItsQuizIsDone) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    // Day 60 is missed, as today is the 61st.
    GivePlayer(R"({"bonus_game": {"last_played_day": 59, "daily_goal_progress": 1}})");
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
    _videos.Become(PlacementState::Ready);
    Play("frames 30\ntap DailyGrammarChallengePopup/watch");
    _videos.Approve();
    PlayUntil([] { return FindScene() && Scene().HasLevel(); });
    Settle();
    // Leaves the quiz in the middle. The video was watched already, so the page now offers to play
    // and asks for no other.
    Play("key Escape\nwait ConfirmationPopupRedButton\ntap ConfirmationPopupRedButton/two/second\n"
         "wait DailyGrammarChallengePopup/play\nhidden DailyGrammarChallengePopup/watch");
    // The opened day has to survive a new start of the game as well.
    Reopen();
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30\ntap DailyGrammarChallengePopup/play");
    PlayQuiz();
    EXPECT_EQ(Feature().DailyGoalProgress(), 2);
    // The finished quiz belonged to the missed day, so it is 60 that is stored and not 61. Today's
    // can still be played.
    EXPECT_EQ(Feature().LastPlayedDaily(), 60);
}

TEST_F(BonusGamesTest, TheTooltipOfAMissedDayPointsAtIt) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    GivePlayer(R"({"bonus_game": {"last_played_day": 59, "daily_goal_progress": 1}})");
    OpenMapAt(65);
    PlayFor(1);
    for (const char* language : {"en", "ar"}) {
        Speak(language);
        Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
        // One day is done, so the missed one is the second on the page. Arabic, which is read from
        // right to left, is looked at too.
        EXPECT_NEAR(XOf("DailyGrammarChallengePopup/pointer"), XOf("DailyGrammarChallengePopup/day_2"), 1) << language;
        Play("key Escape\ngone DailyGrammarChallengePopup");
    }
}

TEST_F(BonusGamesTest, AVideoMakesUpForAMissedDayAlsoWhenAnotherBegins) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    SetDate("2027-03-02T23:59");
    GivePlayer(R"({"bonus_game": {"last_played_day": 59, "daily_goal_progress": 1}})");
    OpenMapAt(65);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
    _videos.Become(PlacementState::Ready);
    Play("frames 30\ntap DailyGrammarChallengePopup/watch");
    // Midnight passes between the start of the video and its approval. Today is now day 62, yet
    // the quiz must still make up for day 60 and not end the streak.
    SetDate("2027-03-03T00:01");
    PlayFor(1);
    _videos.Approve();
    PlayQuiz();
    EXPECT_EQ(Feature().DailyGoalProgress(), 2);
}

TEST_F(BonusGamesTest, AStreakEndsWithTheSecondMissedDay) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    // Days 59 and 60 are both missed, one more than a video can make up for.
    GivePlayer(R"({"bonus_game": {"last_played_day": 58, "daily_goal_progress": 3}})");
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait ConfirmationPopup\nexpect \"" + Localized("daily_challenge_missed_popup_title") +
         "\"\nframes 30\ntap ConfirmationPopup/confirm\n" + "gone ConfirmationPopup");
    // Back to nothing once the popup is confirmed, and today's quiz can be begun without a video.
    EXPECT_EQ(Feature().DailyGoalProgress(), 0);
    EXPECT_TRUE(IsShown("DailyGrammarChallengePopup/play"));
}

TEST_F(BonusGamesTest, AStreakGoesOnWhereItIsStillTheDayBefore) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    GivePlayer(R"({"bonus_game": {"last_played_day": 62, "daily_goal_progress": 3}})"); // today is the 61st
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
    EXPECT_EQ(Feature().DailyGoalProgress(), 3);
    // A last day ahead of today counts as today, so the streak neither breaks nor takes a second
    // quiz.
    EXPECT_TRUE(Feature().WasPlayedToday());
}

TEST_F(BonusGamesTest, AMissedDayWithoutAQuizIsForgiven) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    // Day 60 lies between the last day played and today, but has nothing to ask. It isn't held
    // against the player, so play is offered and no video.
    GiveConfig(R"({"feature_bonus_game": {"daily_levels": [{"day": 60, "question_ids": []},
                                                           {"day": 61, "question_ids": [1], "time": 60}]}})");
    GivePlayer(R"({"bonus_game": {"last_played_day": 59, "daily_goal_progress": 3}})");
    const Tests::ExpectedLog log("The daily quiz of day 60 has no questions");
    OpenMapAt(65);
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup/play\nhidden DailyGrammarChallengePopup/watch");
}

/// Without a row, or with a question that nobody knows.
TEST_F(BonusGamesTest, DaysOnWhichNobodyCouldPlayLeaveTheStreak) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(_videos);
    // Days 59 and 60 have no row and the question of day 58 isn't known, so of the days before
    // today only 57 could be played.
    GiveConfig(R"({"feature_bonus_game": {"daily_levels": [{"day": 57, "question_ids": [1], "time": 60},
        {"day": 58, "question_ids": [987654321], "time": 60}, {"day": 61, "question_ids": [1], "time": 60}]}})");
    for (const int lastPlayed : {57, 56}) {
        GivePlayer(R"({"bonus_game": {"daily_goal_progress": 3, "last_played_day": )" + std::to_string(lastPlayed) +
                   "}}");
        OpenMapAt(65);
        PlayFor(1);
        Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30");
        EXPECT_EQ(Feature().DailyGoalProgress(), 3);
        // Who last played on 57 missed nothing that could be played, and goes on at once. Who last
        // played on 56 missed day 57, so the streak stays at 3 but play isn't offered yet.
        EXPECT_EQ(IsShown("DailyGrammarChallengePopup/play"), lastPlayed == 57);
    }
}

TEST_F(BonusGamesTest, TheDailyQuizGoesOnForDecades) {
    // The last day of a leap year has the number 366, and the later date lies many years on. Both
    // need a quiz.
    for (const char* date : {"2028-12-31T10:00", "2045-06-01T10:00"}) {
        SetDate(date);
        OpenMapAt(65);
        EXPECT_TRUE(Feature().IsDailyUnlocked()) << date;
    }
}

TEST_F(BonusGamesTest, SevenDaysAcrossNewYearFillTheBox) {
    // The seven days run from 28 December to 3 January, in numbers from 362 to 365 and then from 1
    // to 3.
    SetDate("2026-12-28T10:00");
    OpenMapAt(65);
    for (int day = 1; day <= 7; ++day) {
        ASSERT_TRUE(Feature().IsDailyUnlocked()) << day;
        EXPECT_FALSE(Feature().WasPlayedToday());
        // Reports the day's quiz as finished without playing it. The placement is looked up again
        // in each round, as the day has changed.
        Feature().OnPlacementCompletedToLastQuestion(
            {BonusGameFeaturePlacementType::DAILY, *Feature().DailyPlacement(DayOfYear())});
        EXPECT_TRUE(Feature().WasPlayedToday());
        // The seventh day doesn't pass, so the box is opened on the day that filled it.
        if (day < 7) {
            LetDaysPass(1);
            PlayFor(1);
            WaitForMap();
        }
    }
    // Read after the seven days, so that the difference is what the box alone pays.
    const std::int64_t gold = Owned("gold");
    PlayFor(1);
    Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup\nframes 30\ntap DailyGrammarChallengePopup/play");
    Play("wait RewardsAnimationPopupView");
    EXPECT_EQ(Owned("gold"), gold + 100);
    // Claiming the box starts the streak from the beginning.
    EXPECT_EQ(Feature().DailyGoalProgress(), 0);
}

} // namespace Lexmoor
