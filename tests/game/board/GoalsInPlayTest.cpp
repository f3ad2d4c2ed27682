/*
 * Plays real words and hints and checks that daily goals, an achievement and the player's
 * statistics follow, including a word finished by a letter in flight and a mistake made outside
 * the campaign. Goals come from a config given before the board opens.
 */
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "tests/game/board/BoardTest.h"

namespace Lexmoor {
namespace {

TEST_F(BoardTest, PlayMovesDailyGoalsAndAchievements) {
    GiveConfig(R"({"daily_goals": {"daily_goals": [
        {"id": "words", "type": "complete_word", "require": 9, "duration": 24, "enabled": true},
        {"id": "longest", "type": "complete_longest_word_first", "require": 9, "duration": 24, "enabled": true},
        {"id": "hints", "type": "use_hint", "require": 9, "duration": 24, "enabled": true}]}})");
    Open({Stop()});
    const auto brightIdea = Service<IAchievementsModel>().GetAchievementById("bright_idea");
    // One short of the goal, so the single hint below completes it.
    Player().PlayerStatistics.UseHintPowerUp = brightIdea->GetCurrentGoalProgress()->AmountRequired() - 1;

    Swipe("STOP");
    Swipe("TOP");
    Play("tap hint_button");
    WaitForRest();

    const auto& goals = *Service<DailyGoalManager>().Progress();
    EXPECT_EQ(goals.FindGoal("words")->Progress, 2);
    EXPECT_EQ(goals.FindGoal("longest")->Progress, 1);
    EXPECT_EQ(goals.FindGoal("hints")->Progress, 1);
    EXPECT_TRUE(brightIdea->IsGoalToClaim());

    Board().Reveals().RevealTileAndCheckWords(TileAt(1, 3), HintAction::Hint);
    // POT's last letter is still flying when the board is left, so the word is counted on the way
    // out or on return: 2 + 1 = 3.
    Board().Reveals().HintTile(TileAt(2, 3), Scene().Object(), 0, HintAction::HintAndReveal);
    Leave();
    Push(kLevel);
    WaitForEnd();
    EXPECT_EQ(goals.FindGoal("words")->Progress, 3) << "also a word that is filled while the player leaves";
}

TEST_F(BoardTest, AMissInAnEventsLevelIsNoneInTheCampaign) {
    GiveConfig(R"({"daily_goals": {"daily_goals": [
        {"id": "clean", "type": "complete_level_no_mistake", "require": 9, "duration": 24, "enabled": true}]}})");
    Mode().KeepsLevels = false;
    Open({Stop()});
    Swipe("TSP");
    // The campaign level completes straight after the event's miss, and the goal must still move.
    Player().LevelCompleted(kLevel, 3);
    EXPECT_EQ(Service<DailyGoalManager>().Progress()->FindGoal("clean")->Progress, 1);
}

} // namespace
} // namespace Lexmoor
