#include "game/map/bottom_bar/BottomBar.h"
#include "tests/game/map/MenusTest.h"

namespace Lexmoor {
namespace {

using BottomBarTest = MenusTest;

TEST_F(BottomBarTest, TheLevelAtTheFirstLookDecidesWhoIsAnOldPlayer) {
    const auto isOld = [] {
        BottomBarOldPlayerTutorialTrigger trigger;
        trigger.Start();
        return trigger.Completed();
    };
    GivePlayerAtLevel(6); // the last one of the first world
    Load();
    EXPECT_FALSE(isOld());
    Player().SetHighestLevelNotCompleted(12);
    Relaunch();
    EXPECT_FALSE(isOld());

    End();
    std::filesystem::remove(Folder() + "/local_user.json");
    OpenMapAt(7);
    EXPECT_TRUE(isOld());
}

TEST_F(BottomBarTest, ItsStepsTurnThePageAndGiveTheRewardOnce) {
    GiveGlobals(R"({"default_compensation_reward": {"gold": 70}})", "economy");
    OpenMapAt(12);
    const auto gold = Owned("gold");
    BottomBarRewardTutorialStep reward;
    reward.Start();
    Play("expect \"" + Localized("bottom_bar_old_player_reward_title") + "\"\nhidden BottomBarRewardPopup/close");
    EXPECT_FALSE(reward.Completed());
    EXPECT_EQ(Owned("gold"), gold);
    Play("tap one/confirm");
    EXPECT_TRUE(reward.Completed());
    EXPECT_EQ(Owned("gold"), gold + 70) << "in the step that is done now";
    Play("wait RewardFeedbackImagePopup\ngone RewardFeedbackImagePopup");
    EXPECT_EQ(Owned("gold"), gold + 70);

    BottomBarPageSwitchTutorialStep page(ItemIdentifier::Events);
    page.Start();
    PlayUntil([&] { return page.Completed(); });
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::Events);
    page.Reset();
    Menu().GoToImmediateAllowSame(ItemIdentifier::Events);
    EXPECT_FALSE(page.Completed());
}

} // namespace
} // namespace Lexmoor
