// The grammar quiz and trivia, with their longest questions.

#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/minigames/trivia/TriviaBoardController.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/trivia/TriviaMainScreenController.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {
namespace {

class GrammarQuiz : public Gallery<MapTest> {
protected:
    // Fills in the flow data by hand and opens the quiz screen over the map. The questions are
    // played in the order given, and the tests follow them by CurrentLevel, which counts from 0.
    // The player's language is set before the map opens.
    void Open(std::vector<int> questions, std::int64_t seconds = 60) {
        GivePlayer(R"({"campaign_language": "de"})");
        OpenMapAt(60);
        BonusGameFlowData flow;
        flow.Placement.QuestionIds = std::move(questions);
        flow.Placement.Time = seconds;
        flow.Placement.BaseReward = {{"gold", 10}};
        flow.Placement.BonusReward = {{"gold", 3}};
        flow.Placement.RewardVisualsId = "1";
        flow.Placement.Level = 60;
        // The flow is captured by value, so the callback has its own copy and doesn't depend on
        // the local variable of Open, whenever the screen calls it.
        UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [flow](BoardSceneController& scene) {
            // The scene gets a recipe rather than a finished board, because the board controller
            // needs the hints and the scene itself, which are handed in when the recipe is called.
            const auto makeBoard = [](HintManager& hints, BoardSceneController& board) {
                return std::make_unique<BonusGameChoiceBoardController>(hints, board);
            };
            scene.Init(makeBoard, 0, nullptr, std::make_shared<BonusGameChoiceModeHandlers>(flow));
            scene.HideWheelAndSideButtons();
        });
        // Waits for the panel and then lets 60 more frames pass, so that the tests don't look or
        // tap in the very frame in which it appears.
        Play("wait GrammarPanel\nframes 60");
    }
};

TEST_F(GrammarQuiz, Questions) {
    Open({217, 663, 3});
    Look("longest");
    // Only ten frames pass after the tap, so the look catches the marked answer before the scene
    // moves on to the next question.
    Play("tap answers/first\nframes 10");
    Look("answered", 0.1);
    // Level 1 is the second question, 663. Waiting for the level to change keeps the next tap from
    // landing on the question just answered.
    PlayUntil([] { return Scene().CurrentLevel() == 1; });
    Play("frames 60\ntap answers/second\nframes 10");
    Look("next", 0.1);
    PlayUntil([] { return Scene().CurrentLevel() == 2; });
    Play("frames 60\ntap answers/first");
    Play("wait RewardsAnimationPopupView");
    Look("reward", 3);
}

TEST_F(GrammarQuiz, TimeIsUp) {
    // Nothing is tapped here, so the 4 seconds run out and bring up the popup.
    Open({1, 2}, 4);
    Play("wait TimeoutPopup");
    Look("over", 1);
}

class Trivia : public Gallery<MapTest> {
protected:
    // Date, switch and player are all set before a test opens the map. The two tutorials are
    // marked as seen, so they don't come up by themselves over the screens to be looked at; Event
    // opens one on purpose.
    Trivia() {
        SetDate("2027-03-03T12:00"); // a Wednesday
        SwitchOn("feature_trivia");
        GivePlayer(R"({"campaign_language": "de", "trivia": {"showed_tutorial": true}, "tutorial_popups_history":
            {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    }

    static TriviaFeature& Feature() { return Service<TriviaFeature>(); }
    // Changes the progress by a round trip: the feature writes out its state, two values are
    // replaced, and the feature reads it back. The rest stays as the running game made it. This
    // has to happen before the main popup opens, so that the popup starts from the new numbers.
    // OpenAt(5, 4), for example, means 5 points with goal 4 as the last claimed.
    void OpenAt(int points, int claimedGoal) {
        OpenMapAt(80);
        PlayFor(1);
        AttrDic player;
        Feature().Serialize(player);
        player["trivia"].AsDic().SetValue("milestone_points", points);
        player["trivia"].AsDic().SetValue("milestone_goal_claimed", claimedGoal);
        Feature().Parse(player);
        Feature().OpenMainPopup("test");
        Play("wait TriviaMainScreen\nframes 30");
    }
    static TriviaBoardController& Board() { return TriviaBoardController::Of(Scene().Board()); }
    // Solves the question in play by swiping its first word, once the wheel is ready to take a
    // swipe.
    void Answer() {
        WaitForWheel();
        SwipeOnly(Board().LevelInPlay().Words().at(0).Word);
    }
};

TEST_F(Trivia, Event) {
    OpenAt(2, 2);
    Look("rounds", 1);
    Play("tap info\nwait PopupTutorial_FeatureVariant");
    Look("tutorial", 1);
}

TEST_F(Trivia, BigReward) {
    // The claimed goal is one behind the points here and in Ticket, while Event and Completed have
    // the two equal.
    OpenAt(5, 4);
    Look("big", 1);
}

TEST_F(Trivia, Ticket) {
    OpenAt(1, 0);
    PlayUntil([] { return IsShown("buttons/spin"); });
    Look("spin", 1);
}

TEST_F(Trivia, Completed) {
    OpenAt(6, 6);
    Look("completed", 1);
}

TEST_F(Trivia, PreviewAndCard) {
    // Replaces the Wednesday from the constructor and must come before OpenAt. The same OpenAt(0,
    // 0) on the Wednesday leads to a play button, as the tests below use it.
    SetDate("2027-03-07T12:00"); // a Sunday
    OpenAt(0, 0);
    Look("preview", 1);
    Play("key Escape\ntap events_tab\nwait EventFeatureCard");
    Look("card", 1);
}

TEST_F(Trivia, Questions) {
    OpenAt(0, 0);
    Play("tap buttons/play");
    for (int number = 0; number < 5; ++number) {
        // The order of the conditions matters: && stops at the first false one, so the scene isn't
        // asked for its level before there is a scene that has one.
        PlayUntil([=] { return FindScene() && Scene().HasLevel() && Scene().CurrentLevel() == number; });
        WaitForWheel();
        Look("question", 0.6);
        Answer();
        // One look at an answered question is enough; it is taken at the third, before the fourth
        // comes up.
        if (number == 2)
            Look("answered", 0.3);
    }
    Play("wait TriviaEndLevelPopup");
    Look("won", 1);
}

TEST_F(Trivia, Crossword) {
    // A single level on a board of three rows and five columns: ROSE along the top, ROTE along the
    // bottom from the second column, and EST running down the fourth column through both.
    WriteWholeFile(Folder() + "/language_german_v3_trivia_dataV2.json",
                   R"([{"level_id": 1, "data": {"letters": ["R", "O", "S", "E", "T"],
            "board": [["R", "O", "S", "E", ""], ["", "", "", "S", ""], ["", "R", "O", "T", "E"]]},
        "trivia_type": "NORMAL", "trivia_difficulty": 1, "time": 45, "question": "question_de_135_0"}])");
    // Language de points to bucket_levels_0, whose one entry has the id, difficulty and type of
    // the level written above. They have to agree, and both must be in place before OpenAt.
    GiveConfig(R"({"feature_trivia": {"schedule": {"levels_info": {"de": {"bucket": "bucket_levels_0"}}},
        "bucket_levels_0": [{"id": "1", "level_difficulties": [1], "trivia_types": ["NORMAL"]}]}})");
    OpenAt(0, 0);
    Play("tap buttons/play");
    WaitForWheel();
    Look("question", 0.6);
}

TEST_F(Trivia, Gaps) {
    OpenAt(1, 1);
    Play("tap buttons/play");
    // Answers levels 0 to 2 without looking, only to reach level 3, the one with the gap.
    for (int number = 0; number < 3; ++number) {
        PlayUntil([=] { return FindScene() && Scene().HasLevel() && Scene().CurrentLevel() == number; });
        Answer();
    }
    PlayUntil([] { return Scene().CurrentLevel() == 3; });
    WaitForWheel();
    Look("gap", 0.6);
    Answer();
    Look("filled", 1);
    // The popup may come straight away or after level 4 has begun, so this wait ends on either.
    // Nobody answers level 4, and the next wait plays on until the popup is there.
    PlayUntil([] { return IsShown("TriviaPayOrVideoPopup") || Scene().CurrentLevel() == 4; });
    PlayUntil([] { return IsShown("TriviaPayOrVideoPopup"); });
    Look("retry", 1);
}

} // namespace
} // namespace Lexmoor
