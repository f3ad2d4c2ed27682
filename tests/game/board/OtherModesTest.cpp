// What the board keeps ready for other modes: the countdown, a duel's tiles and flights.

#include "game/board/flights/TravelingElements.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/messages/ObtainedStarsWidget.h"
#include "game/board/messages/TextFeedback.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/parts/SmallComponents.h"
#include "tests/game/board/BoardTest.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

// Tests what the board offers to modes beyond the plain one: a countdown, a duel's tiles and
// flights, a second board above the first, rules that end with their level, and timed messages.
// Levels and rules go into Mode() before Open or Enter builds a board from them; swipes, scripted
// steps and played time then drive it, and Mode().Results gathers the outcomes. OpenQuiz lays a
// Quiz over the board that is already open, and _quiz turns empty when that screen has closed.
class TimedLevel : public LevelModel {
public:
    using LevelModel::LevelModel;
    std::int64_t Time() const override { return 6; }
};

/// Has neither tiles nor letters: each level is a question.
class Quiz : public NormalBoardController {
public:
    Quiz(HintManager& hints, BoardSceneController& scene) : NormalBoardController(hints, scene, false) {
        CurrentGameType = GameType::BONUS_GAME_CHOICE;
        SetAnimations(std::make_unique<NoTiles>(*this));
    }

    // Runs just the level and then the game mode, as a question has no tiles to build.
    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override {
        SetLevel(std::move(config), std::move(level), std::move(handlers));
        InitGameMode();
    }
    // Goes straight on without a popup; after the last question this closes the quiz.
    void ShowEndLevelPopup(BoardResult) override { BoardScene().PlayNextLevel(); }

private:
    class NoTiles : public BaseBoardAnimationManager {
    public:
        using BaseBoardAnimationManager::BaseBoardAnimationManager;

    private:
        void OnStartGame() override { FinishEntry(); }
        // The pause of a frame lets the call that won the level return before success is reported.
        Routine LevelCompleteSequence() override {
            co_await NextFrame();
            OnLevelFinishedAnimCompleted(BoardResult::Success);
        }
    };

    void TryStartCompleteLevel() override {} // only an answer ends a question
};

// Remembers the board named last, without owning it, so a test can compare whose turn it is.
class Tracker : public Object, public IBoardDataTracker {
public:
    void SetBoardTracker(const IBoardTrackingInfoHelper* board) override { Board = board; }

    const IBoardTrackingInfoHelper* Board = nullptr;
};

class OtherModesTest : public BoardTest {
protected:
    // Opens levels 0 to questions - 1, all without letters or words. The callback sets _quiz, so
    // the wait checks it before asking for the level.
    void OpenQuiz(int questions) {
        for (int number = 0; number < questions; ++number)
            Mode().Levels[number] = std::make_shared<LevelModel>(Level("", {}), 0, number);
        UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [this](BoardSceneController& scene) {
            const auto makeQuiz = [](HintManager& hints, BoardSceneController& board) {
                return std::make_unique<Quiz>(hints, board);
            };
            scene.Init(makeQuiz, 0, nullptr, std::make_shared<TestHandlers>(SharedMode()));
            scene.HideWheelAndSideButtons();
            _quiz = &scene;
        });
        PlayUntil([this] { return _quiz && _quiz->HasLevel() && !_quiz->IsEntering(); });
    }

    inline static Tracker _tracker; // it outlives the game
    Ref<BoardSceneController> _quiz;

    template <class T>
    T& Make(const std::string& path) {
        return *InstantiateElement<T>(&Scene().Object(), Resources::Require<Template>(path));
    }
};

} // namespace

// Of 6 seconds, 2 pass on the board and 5 behind another screen. A countdown that went on would be
// through after 2 + 5 = 7; a paused one has about 4 left.
TEST_F(OtherModesTest, TheCountdownPausesAndIsSaved) {
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(Stop(), 0, kLevel);
    Open({});
    PlayFor(2);
    UI::OpenScreen(StandInScreen::kTemplate);
    PlayFor(5);
    Play("key Escape");
    const std::int64_t left = Player().SavedLevel->RemainingTime;
    EXPECT_NEAR(left, 3, 1);
    Leave();
    Push(kLevel);
    // With 4 seconds left, the used share is 1 - 4 / 6, about 0.33. The margin allows for time
    // that runs while entering.
    EXPECT_NEAR(FindByPath("time_left/used")[0]->Get<Image>()->FillAmount(), 1 - left / 6.0, 0.2);
}

// Time runs out twice: first 10 gold buy 3 more seconds and no result is reported, then the offer
// is declined and the level is lost.
TEST_F(OtherModesTest, MoreTimeIsBoughtOrTheLevelIsLost) {
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(Stop(), 0, kLevel);
    GiveGlobals(R"({"replay_time_level_extra_time": 3, "replay_time_level_gold_cost": 10})");
    Open({});
    const std::int64_t gold = Player().Resources().Get(ResourceType::GOLD);
    PlayFor(6);
    Play("tap panel/pay");
    PlayFor(1);
    EXPECT_EQ(Player().Resources().Get(ResourceType::GOLD), gold - 10);
    Swipe("TOP");
    EXPECT_EQ(Shown(), "sTop/.O.o/.P.t");
    EXPECT_TRUE(Mode().Results.empty());

    Play("tap ReplayLevelPayOrVideoPopup/cancel");
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Failure});
}

// The offer was still unanswered when the game went to the background, so the level ends as a
// failure on return.
TEST_F(OtherModesTest, ALevelThatWasLeftWithoutTimeIsLost) {
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(Stop(), 0, kLevel);
    Open({});
    Play("wait ReplayLevelPayOrVideoPopup\nbackground 1");
    StartGame();
    Push(kLevel);
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Failure});
}

TEST_F(OtherModesTest, ASolvedLevelIsWonAlsoWithoutTime) {
    // Either no time is left, or one second that may run out while the solved level ends.
    for (const int left : {0, 1}) {
        const int level = kLevel + left;
        Mode().Levels[level] = std::make_shared<TimedLevel>(Level("TEA", {"TEA"}), 0, level);
        if (left == 0)
            StartGame();
        Enter(level);
        SwipeOnly("TEA");
        Leave();
        Player().SavedLevel->RemainingTime = left;
        Push(level);
        // Waits for size 1 when left is 0 and size 2 when left is 1. Looking every 0.1 seconds
        // catches an offer that comes and goes.
        while (std::ssize(Mode().Results) <= left) {
            PlayFor(0.1);
            ASSERT_FALSE(IsShown("ReplayLevelPayOrVideoPopup"));
        }
        Leave();
    }
    EXPECT_EQ(Mode().Results, (std::vector{BoardResult::Success, BoardResult::Success}));
}

// The whole word is held for 7 seconds, past the level's 6, so the offer must wait for the finger,
// and the word still wins when it is lifted.
TEST_F(OtherModesTest, WhoSolvesTheLevelAsTheTimeEndsIsSoldNoMore) {
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(Level("TEA", {"TEA"}), 0, kLevel);
    Open({});
    const InputFrame finger = SwipeAndHold("TEA");
    Hold(finger, 7);
    EXPECT_FALSE(IsShown("ReplayLevelPayOrVideoPopup"));
    while (Mode().Results.empty()) {
        PlayFor(0.1);
        ASSERT_FALSE(IsShown("ReplayLevelPayOrVideoPopup"));
    }
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
}

// TE solves nothing, so the finger puts the offer off for a while but not for ever: it is absent
// after 6 + 3 = 9 seconds and there after 9 + 4 = 13.
TEST_F(OtherModesTest, WhoKeepsTheFingerDownHasNoMoreTimeToThink) {
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(Level("TEA", {"TEA"}), 0, kLevel);
    Open({});
    const InputFrame finger = SwipeAndHold("TE");
    Hold(finger, 6 + 3);
    EXPECT_FALSE(IsShown("ReplayLevelPayOrVideoPopup"));
    Hold(finger, 4);
    EXPECT_TRUE(IsShown("ReplayLevelPayOrVideoPopup"));
}

TEST_F(OtherModesTest, AnOpponentsWordIsShownInPlace) {
    Open({Stop()});
    Board().WordValidation().Validate("TOP", false);
    // Upper case marks letters that show. TOP runs down the second column; its T opens at once,
    // the O and P later.
    EXPECT_EQ(Shown(), "sTop/.o.o/.p.t");
    WaitForRest();
    EXPECT_EQ(Shown(), "sTop/.O.o/.P.t");
    EXPECT_EQ(Board().ValidatorTracker().GetValidatedWordsWithResult(WordValidationResult::InBoard), 0);
}

TEST_F(OtherModesTest, ADuelsScoreIsCountedUpOneByOne) {
    Open({Stop()});
    Tile& tile = Make<Tile>("board/Tile");
    tile.InitForPreview(TileAt(0, 0));
    tile.ShowFilled(kWhite, nullptr, 0);
    tile.ShowSemiFilled(kBlack, nullptr, 1);
    Play("wait player_left\nwait opponent_right\nwait right_half");

    std::string log;
    const Ref flight = &Make<TravelingExtraScoreMultiplayer>("board/flights/flying_duel_score");
    flight->OnComplete.Add([&] { log += "done"; });
    // Carries 3 points, so the callback must run three times and completion must come after the
    // last.
    flight->Setup(tile.Background().Object(), 3, tile, kBlack, [&] { log += "+"; });
    flight->TravelTo({1, 1}, false);
    PlayUntil([&] { return !flight; });
    EXPECT_EQ(log, "+++done");
}

TEST_F(OtherModesTest, ATileThatBothPlayersFillShowsBothLooks) {
    Open({Stop()});
    CustomTile kitten;
    kitten.ImageFilled = "tiles/kitten";
    // Fills a tile for the first player, then half fills it with the kitten for the second,
    // pausing so that one change is over before the next.
    const auto fillFirst = [&](const CustomTile* look) -> Tile& {
        Tile& tile = Make<Tile>("board/Tile");
        tile.InitForPreview(TileAt(0, 0));
        tile.ShowFilled(kWhite, look, 0);
        PlayFor(0.5);
        tile.ShowSemiFilled(kWhite, &kitten, 1);
        PlayFor(0.5);
        EXPECT_EQ(tile.Object().Find("right_half")->Get<Image>()->GetSprite()->GetTexture()->Name(), "tiles/kitten");
        return tile;
    };
    const Tile &different = fillFirst(nullptr), &same = fillFirst(&kitten);
    EXPECT_TRUE(different.Object().Find("left_half")->IsActive());
    EXPECT_FALSE(same.Object().Find("left_half")->IsActive()) << "it shows this picture already";
    EXPECT_TRUE(same.Object().Find("filled")->IsActive());
}

TEST_F(OtherModesTest, AQuizGoesFromQuestionToQuestionAndGivesTheBoardBelowBack) {
    GiveService<IBoardDataTracker>(_tracker);
    Open({Stop()});
    Swipe("POT");
    const std::int64_t points = Points();
    OpenQuiz(2);
    // Set while the quiz is on top, so it must not reach the level saved for the board below.
    LXResourcesUtils::SetResource(Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS, 99);
    EXPECT_EQ(Player().SavedLevel->TravelPoints, points);
    EXPECT_EQ(_tracker.Board, &_quiz->Board());
    EXPECT_TRUE(FindByPath("BoardScreen/hint_button").empty()) << "also under animations of the mode's own";
    Screen::Current().Resize({720, 960});
    // Lies in the mode layer, so it must outlast the change from the first question to the second.
    const Ref runTime = InstantiateElement<TimeLeftController>(_quiz->Board().Config.ModeLayer,
                                                               Resources::Require<Template>("board/parts/time_left"));
    runTime->OnBucketLoaded(_quiz->Board(), 60);
    PlayFor(0.1);

    _quiz->Board().LevelWin();
    PlayUntil([this] { return _quiz->CurrentLevel() == 1 && !_quiz->IsEntering(); });
    EXPECT_TRUE(runTime->IsActiveAndEnabled());
    EXPECT_EQ(Mode().Asked, (std::vector{kLevel, 0, 1})) << "once for each question";
    _quiz->Board().LevelWin();
    PlayUntil([this] { return !_quiz; });
    EXPECT_EQ(_tracker.Board, &Board());
    EXPECT_EQ(Points(), points);
    EXPECT_EQ(Player().SavedLevel->TravelPoints, points);
    Swipe("TOP");
    EXPECT_EQ(Shown(), "sToP/.O.O/.P.T");
}

// The hint for the P starts just before the quiz covers the board, so TOP is completed underneath.
// Its point must be saved there and still be counted after the quiz, instead of the older amount.
TEST_F(OtherModesTest, APointThatLandsBelowAnotherBoardIsThereAfterIt) {
    Open({Stop()});
    for (const int row : {0, 1})
        Board().Reveals().RevealTileAndCheckWords(TileAt(row, 1), HintAction::Hint);
    const std::int64_t points = Points();
    Board().Reveals().HintTile(TileAt(2, 1), Scene().Object(), 2, HintAction::HintAndReveal);
    OpenQuiz(1);
    PlayUntil([this] { return Board().WordsFound.size() == 1; });
    EXPECT_EQ(Player().SavedLevel->TravelPoints, points + 1);
    _quiz->Board().LevelWin();
    PlayUntil([this] { return !_quiz; });
    EXPECT_EQ(Points(), points + 1);
}

// Each board gets new rules with one stop action, so leaving by Leave and by Close must add 1
// each; a mode stopped twice would count too high.
TEST_F(OtherModesTest, AModeStopsOnceHoweverItsBoardIsLeft) {
    int stops = 0;
    Mode().MakeRules = [&](BaseBoardController& board) {
        auto rules = std::make_shared<ClassicGameModeManager>(board);
        rules->AddOnStopAction([&] { ++stops; });
        return rules;
    };
    Open({Stop()});
    Leave();
    EXPECT_EQ(stops, 1);
    Enter(kLevel);
    Scene().Close();
    PlayUntil([this] { return !IsOnBoard(); });
    EXPECT_EQ(stops, 2);
}

TEST_F(OtherModesTest, AModesHooksGoWithIt) {
    struct Hook : OnBaseBoardStartInitManager, OnBaseBoardInitializedManager {
        Hook()
            : OnBaseBoardStartInitManager(OnBaseBoardStartInitManagerOrder::PYRAMID),
              OnBaseBoardInitializedManager(OnBaseBoardInitializedManagerOrder::PYRAMID) {}
        void OnStartInit() override { Log += "before "; }
        void OnInitialized() override { Log += "after "; }
        std::string Log;
    } hook;
    Mode().MakeRules = [&](BaseBoardController& board) {
        auto rules = std::make_shared<ClassicGameModeManager>(board);
        // True for the first level's rules alone, since the log fills up as that level opens. An
        // unchanged log after the next level shows that the registration ended with those rules.
        if (hook.Log.empty()) {
            rules->RegisterOnStartInitManager(hook);
            rules->RegisterOnInitializedManager(hook);
        }
        return rules;
    };
    Open({Level("TEA", {"TEA"}), Stop()});
    EXPECT_EQ(hook.Log, "before after ");
    Swipe("TEA");
    WaitForEnd();
    Scene().PlayNextLevel();
    PlayUntil([this] { return Scene().CurrentLevel() == kLevel + 1 && !Scene().IsEntering(); });
    EXPECT_EQ(hook.Log, "before after ");
}

TEST_F(OtherModesTest, ALossMayBeShownAgainAfterAnotherTryWasDeclined) {
    Open({Stop()});
    Board().FailLevel();
    WaitForEnd();
    // A level that is lost already ignores this call, while asking the animations directly,
    // further down, brings a second result.
    Board().FailLevel();
    PlayFor(1);
    EXPECT_EQ(Mode().Results.size(), 1);
    Board().Animations().DoEndLevelFailure();
    WaitForEnd(2);
    EXPECT_EQ(Mode().Results, (std::vector{BoardResult::Failure, BoardResult::Failure}));
}

// The message lasts about 2 seconds: it is there at 1.9 and gone at 1.9 + 0.5 = 2.4, when the
// prompt shows again.
TEST_F(OtherModesTest, ATimedMessageCoversThePromptForItsTime) {
    Open({Stop()});
    BoardTextFeedbackController& feedback = Scene().TextFeedback();
    feedback.ShowSelectPowerUpMessage();
    feedback.ShowForTime("word_blocked");
    PlayFor(1.9);
    EXPECT_EQ(TextOf("feedback"), Localized("word_blocked"));
    PlayFor(0.5);
    EXPECT_EQ(TextOf("feedback"), Localized("select_a_tile"));

    feedback.ShowForTime("word_blocked");
    PlayFor(1);
    feedback.ShowForTime("word_blocked"); // the same again shows that it was heard
    EXPECT_EQ(FindByPath("feedback").at(0)->Get<CanvasGroup>()->Alpha(), 0);
    feedback.HideSelectPowerUpMessage();
    // The repeat started the time over, so the text is still there 1 + 1.9 = 2.9 seconds after the
    // first call; the prompt is withdrawn, so nothing follows it.
    PlayFor(1.9);
    EXPECT_EQ(TextOf("feedback"), Localized("word_blocked"));
    PlayFor(0.5);
    EXPECT_EQ(TextOf("feedback"), "");
}

TEST_F(OtherModesTest, ATimedMessageMakesRoomForTheNextWord) {
    Open({Stop()});
    Scene().TextFeedback().ShowForTime("word_blocked");
    SwipeOnly("TOP");
    // Well before the message's own time of about 2 seconds is up.
    PlayFor(0.4);
    EXPECT_EQ(TextOf("feedback"), "");
}

TEST_F(OtherModesTest, MessagesAndTheStarBannerComeAndGo) {
    Open({Stop()});
    // Fading adds to the 1.5 seconds asked for: the text is there at 2.1 and gone at 2.3.
    Board().ShowMessage("combo_01", kWhite, 1.5f);
    PlayFor(2.1);
    EXPECT_EQ(TextOf("message"), Localized("combo_01"));
    PlayFor(0.2);
    EXPECT_EQ(TextOf("message"), "");
    // The argument is a key too and must be localized before it is filled in.
    Board().ShowMessage("tutorial_force_word", kWhite, 1.5f, {"combo_01"});
    PlayFor(0.1);
    EXPECT_EQ(TextOf("message"), Localized("tutorial_force_word", Localized("combo_01")));

    auto& banner = Make<ObtainedStarsWidget>("board/parts/obtained_stars");
    banner.Init(1, false);
    banner.StarObtained();
    EXPECT_EQ(TextOf("banner/count"), Service<MapModel>().GetCellData(0)->Name() + ": <color=#F83281FF>1</color>");
}

} // namespace Lexmoor
