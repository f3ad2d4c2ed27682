/*
 * Plays the campaign across its turning points: the end of a world, the replay of an old level,
 * the last level and the endless run behind it. The tests give a player a level, open the map or
 * the board, swipe the level's words, and then look at the map and the saved progress. Since a
 * level's end and the map's arrival are animated, each step waits for a named object or a settled
 * map before the next one.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/levels/LevelModel.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {
namespace {

class CampaignTest : public MapTest {
protected:
    /// Swipes every word of the level, and gives its number.
    int Win() {
        WaitForWheel();
        BaseBoardController& board = Scene().Board();
        const int level = board.Level().Level;
        // The count is read once, so the loop ends even if a swipe finds nothing.
        for (int left = board.RemainingWords(); left > 0; --left) {
            SwipeOnly(board.OpenWords().front()->Word);
            Play("frames 20");
        }
        return level;
    }
};

} // namespace

TEST_F(CampaignTest, TheEndOfAWorldShowsTheMapAndUnlocksTheNextOneOnce) {
    GivePlayerAtLevel(5);
    Load();
    EXPECT_EQ(Win(), 5);
    Play("expect next_button \"" + Localized("level_complete.next") + "\"\ntap next_button\ngone next_button");
    EXPECT_EQ(Win(), 6);
    Play("tap open\ntap collect");
    Play("wait SwipyMenu\nframes 5");
    EXPECT_EQ(TextOf("map/name"), Localized("world.moor_dawn"));
    // The marker already belongs to level 7 but still stands at level 6; it walks on while the map
    // settles.
    EXPECT_NEAR(XOf("level_7/portrait"), XOf("level_6"), 1);
    WaitForMap();
    EXPECT_NEAR(XOf("level_7/portrait"), XOf("level_7"), 1);
    Play("expect map/name \"" + Localized("world.forest_noon") + "\"");

    // Leaving the page and coming back must not repeat the walk.
    Play("tap looks_tab\nframes 40\ntap map_tab\nframes 40");
    EXPECT_NEAR(XOf("level_7/portrait"), XOf("level_7"), 1);
}

TEST_F(CampaignTest, AnOldLevelIsReplayedAndChangesNoProgress) {
    OpenMapAt(9);
    Play("tap level_8");
    EXPECT_EQ(Win(), 8);
    Play("tap home_button");
    WaitForMap();
    // Winning level 8 again must neither raise the 9 nor set it back.
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 9);
    Play("wait level_9/PlayerNode");
}

TEST_F(CampaignTest, NothingCoversTheEndOfTheRoadWhenItIsReached) {
    GiveGlobals(R"({"rate_min_level": 2001})");
    OpenMapAt(2000);
    Play("tap level_2000");
    EXPECT_EQ(Win(), 2000);
    Play("tap open\ntap collect");
    WaitForMap();
    Play("expect coming_soon \"" + Localized("tid_coming_soon") + "\"\nframes 180");
    // The menu itself on top means that no popup lies over the map.
    EXPECT_EQ(UI::Screens().TopScreen(), Menu().Get<UI::UIScreen>());
    Play("tap looks_tab\nframes 40\ntap map_tab\nwait GUITutorial"); // as always
}

TEST_F(CampaignTest, ALanguageWhoseRoadEndedLongAgoIsNoNews) {
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"de": {"level": 30}}})");
    OpenMapAt(2001);
    Play("tap looks_tab\nframes 40");
    // The language changes while the map is out of sight; its return must end in a stable map
    // without popups.
    Player().SetCampaignLanguage("en");
    Play("tap map_tab");
    PlayUntil([] { return Map().IsStableForTutorial(); }); // as other popups ask
}

TEST_F(CampaignTest, AfterTheLastLevelTheEndlessButtonPlaysOn) {
    OpenMapAt(2001);
    Play("tap endless");
    Win();
    Play("tap next_button\ngone next_button");
    WaitForWheel();
    EXPECT_EQ(Player().CompletedRandomLevels(), 1);
    // Endless levels have a counter of their own and leave the campaign's place at 2001.
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 2001);
}

} // namespace Lexmoor
