/*
 * Plays the grammar quiz from the map to its reward, with a fake bonus feature and fake analytics
 * in place of the real services. OpenQuiz opens a board with chosen questions and a time limit,
 * Answer taps a right or wrong button, and WaitForQuestion must come between two answers so that
 * the next one meets the new question. The results are read from the gold, the popups and the
 * feature's counter. The later tests set the clock, the last answer and the quit box against each
 * other.
 */
#include "game/minigames/panel/FlexibleGrid.h"
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/minigames/quiz/BonusGameChoicePanels.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "engine/assets/Template.h"
#include "platform/Haptics.h"

namespace Lexmoor {
namespace {

class BonusGames : public Object, public IBonusGameFeature {
public:
    int TimeLeftRedSeconds() const override { return 6; }
    int TimeLeftWarningSfxSeconds() const override { return 4; }
    std::shared_ptr<LevelModel> FindWordSearch(int) override { return nullptr; }
    bool IsPaid(const BonusGameFlowData&) const override { return true; }
    bool TakeReward(const BonusGameFlowData&) override { return true; }
    void OnPlacementCompleted(const BonusGameFlowData&) override {}
    // Tests tell a quiz that was played to its end from one that was cut short by this counter.
    void OnPlacementCompletedToLastQuestion(const BonusGameFlowData&) override { ++Completed; }

    int Completed = 0;
};

class GrammarQuizTest : public MapTest {
protected:
    GrammarQuizTest() {
        GiveService<IBonusGameFeature>(_feature);
        GiveService<ServerEvents::IEventTracker>(_analytics);
        GivePlayer(R"({"resources": {"gold": 100}})");
    }

    // Starts a quiz whose numbers the gold checks rely on: a base reward of 10 and a bonus of 4,
    // on top of the 100 gold the player owns. Returns once the first question can be answered.
    void OpenQuiz(std::vector<int> questions, std::int64_t seconds = 60) {
        OpenMapAt(40);
        BonusGameFlowData flow{.Type = BonusGameFeaturePlacementType::START_LEVEL, .Placement = {}};
        flow.Placement = {.QuestionIds = std::move(questions),
                          .Time = seconds,
                          .BaseReward = {{"gold", 10}},
                          .BonusReward = {{"gold", 4}},
                          .RewardVisualsId = "1",
                          .Level = 40};
        // The callback holds its own copy of the flow, so it doesn't depend on this function's
        // local variable.
        UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [flow](BoardSceneController& scene) {
            const auto makeBoard = [](HintManager& hints, BoardSceneController& board) {
                return std::make_unique<BonusGameChoiceBoardController>(hints, board);
            };
            scene.Init(makeBoard, 0, nullptr, std::make_shared<BonusGameChoiceModeHandlers>(flow));
            scene.HideWheelAndSideButtons();
        });
        WaitForQuestion(0);
    }
    void WaitForQuestion(int number) {
        // FindScene comes first because the board may not be there yet; the other calls need a
        // scene. Questions count from 0.
        PlayUntil([=] { return FindScene() && Scene().HasLevel() && Scene().CurrentLevel() == number; });
        Settle();
        PlayFor(0.6);
    }
    // Taps the first button whose answer is as right or wrong as asked. The question must have
    // such an answer among at most four, since its place picks the button's name: with {wrong,
    // right}, Answer(true) finds place 1 and taps "answers/second".
    void Answer(bool isRight) {
        const auto& question = static_cast<const BonusGameChoiceLevelModel&>(Scene().Board().Level()).Question;
        const auto answer = std::ranges::find(question.Answers, isRight, &BonusGameChoiceAnswerModel::IsValid);
        constexpr const char* kButtons[] = {"first", "second", "third", "fourth"};
        Play("tap answers/" + std::string(kButtons[answer - question.Answers.begin()]));
    }

    inline static BonusGames _feature; // these outlive the game
    inline static Tests::FakeAnalytics _analytics;
};

} // namespace

// The blank is widened towards the longest answer by the same amount on both sides. "the" is two
// characters shorter than "these" and gets one space left and right; "an" and "für" are one
// character longer or shorter than their rivals and stay as they are.
TEST(BonusGameChoicePanel, LeavesARoomThatDoesntTellTheAnswer) {
    const auto blank = [](const std::string& right, const std::string& wrong) {
        return BonusGameChoicePanelController::BlankText(right, {wrong, right});
    };
    EXPECT_EQ(blank("an", "a"), "an");
    EXPECT_EQ(blank("the", "these"), " the ");
    EXPECT_EQ(blank("in", "into"), " in ");
    EXPECT_EQ(blank("für", "fürs"), "für");
}

TEST_F(GrammarQuizTest, PaysForEachRightAnswer) {
    // The feature is static and keeps its count from test to test.
    _feature.Completed = 0;
    OpenQuiz({1, 2, 4});
    EXPECT_EQ(TextOf("sentence").find("{0}"), std::string::npos);
    Answer(true);
    WaitForQuestion(1);
    Answer(false);
    WaitForQuestion(2);
    Answer(true);
    // Two right answers of three: 100 + 10 base + 2 x 4 bonus = 118. The gold is there before the
    // reward animation has been seen.
    EXPECT_EQ(Owned("gold"), 118) << "at once";
    Play("wait RewardsAnimationPopupView\nframes 60");
    // The animation shows the reward and must not pay it a second time.
    EXPECT_EQ(Owned("gold"), 118);
    EXPECT_EQ(_feature.Completed, 1);
    EXPECT_EQ(_analytics.Last("game.level_end")["game"]["choice_question_id"], 2);
    EXPECT_EQ(_analytics.Last("game.level_end")["game"]["level_type"], "bonus_game_choice");
}

TEST_F(GrammarQuizTest, AWrongAnswerIsFeltUnlessVibrationIsOff) {
    std::vector<HapticPattern> felt;
    // The callback writes to felt by reference, so felt is declared first and outlives the
    // subscription.
    const auto listening = Haptics::Played().Subscribe([&](HapticPattern pattern) { felt.push_back(pattern); });
    OpenQuiz({1, 2, 4});
    Answer(false);
    EXPECT_EQ(felt, std::vector{HapticPattern::Failure});
    WaitForQuestion(1);
    // Changed in the middle of the quiz: the setting has to be looked up at the moment of the
    // answer, not when the board opens.
    Player().Settings.VibrationEnabled = false;
    Answer(false);
    EXPECT_EQ(felt.size(), 1u);
}

TEST_F(GrammarQuizTest, EndsWithItsTime) {
    _feature.Completed = 0;
    OpenQuiz({1, 2, 4}, 6);
    Answer(true);
    WaitForQuestion(1);
    // Nobody answers the second question, so the six seconds run out on it.
    Play("wait TimeoutPopup");
    // What was earned before the time ended is kept: 100 + 10 + 4 = 114.
    EXPECT_EQ(Owned("gold"), 114);
    Play("wait RewardsAnimationPopupView\nframes 60");
    EXPECT_EQ(Owned("gold"), 114);
    // A quiz that ends by time pays, but doesn't count as completed.
    EXPECT_EQ(_feature.Completed, 0);
}

TEST_F(GrammarQuizTest, EndsWhenItsTimeRunsOutInTheFrameInWhichAnAnswerCounts) {
    OpenQuiz({1, 2});
    // Calling the clock's handler and the win directly puts both into one frame. A second question
    // is left, yet the quiz goes to its reward instead, and without the timeout box.
    Scene().Board().ShowReplayTimePopup({}, {});
    Scene().Board().LevelWin(); // the sign that the time is up is still on its way
    Play("wait RewardsAnimationPopupView");
    EXPECT_FALSE(IsShown("TimeoutPopup"));
}

TEST_F(GrammarQuizTest, ItsTimeDoesNotEndAfterItsLastAnswer) {
    OpenQuiz({1});
    Answer(false);
    // The last question has been answered, even if wrongly, so the end of the time has nothing
    // left to stop.
    Scene().Board().ShowReplayTimePopup({}, {});
    PlayFor(0.5);
    EXPECT_FALSE(IsShown("TimeoutPopup"));
    Play("wait RewardsAnimationPopupView");
}

TEST_F(GrammarQuizTest, MayHaveNoTime) {
    // Zero seconds means no limit, not a limit that is over at once. The 90 frames after the box
    // has closed give a mistaken timeout the chance to show.
    OpenQuiz({1, 2}, 0);
    Play("tap quit\nwait ConfirmationPopupRedButton\nframes 30\ntap ConfirmationPopupRedButton/two/confirm\ngone "
         "ConfirmationPopupRedButton\nframes 90");
    EXPECT_FALSE(IsShown("TimeoutPopup"));
}

TEST_F(GrammarQuizTest, AsksBeforeItIsLeft) {
    OpenQuiz({1, 2});
    // The confirm button keeps the player in the quiz, and the second button leaves it. Both ways
    // to the box are tried, the quit button and Escape.
    Play("tap quit\nwait ConfirmationPopupRedButton\ntap ConfirmationPopupRedButton/two/confirm\ngone "
         "ConfirmationPopupRedButton");
    EXPECT_TRUE(FindScene());
    Settle();
    Play("key Escape\nwait ConfirmationPopupRedButton\ntap ConfirmationPopupRedButton/two/second");
    WaitForMap();
    // Who leaves gets nothing, not even the base reward of 10.
    EXPECT_EQ(Owned("gold"), 100);
}

TEST_F(GrammarQuizTest, CanBeLeftWhenItHasGoneOnMeanwhile) {
    OpenQuiz({1, 2});
    Play("tap quit\nwait ConfirmationPopupRedButton");
    // The question changes under the open box. Its leave button must still work, although the box
    // was opened for the question before.
    Scene().PlayNextLevel();
    Play("frames 40\ntap ConfirmationPopupRedButton/two/second");
    WaitForMap();
}

} // namespace Lexmoor
