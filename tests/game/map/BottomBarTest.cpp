/*
 * Tests the tutorial parts that belong to the bottom bar: the trigger that tells old players from
 * new ones, and the steps that give a reward, turn the page or lock the buttons. Each is created
 * by itself and started by hand, without a whole tutorial around it. What counts is when it
 * reports itself completed and what has changed in the menu or the player by then.
 */
#include "game/map/bottom_bar/BottomBar.h"
#include "tests/game/map/MenusTest.h"

#include "engine/assets/language/DataAssetReader.h"

namespace Lexmoor {
namespace {

class BottomBarTest : public MenusTest {
protected:
    /// As a tutorial's definition names it.
    static std::shared_ptr<Tutorial::TutorialComponent> Step(const std::string& definition) {
        // The cast gives null if the definition makes something else, and the callers use the
        // result without asking.
        return std::dynamic_pointer_cast<Tutorial::TutorialComponent>(ParseDataAsset("step", definition));
    }
};

TEST_F(BottomBarTest, TheLevelAtTheFirstLookDecidesWhoIsAnOldPlayer) {
    // Takes a new trigger each time, so an answer that stays the same must come from what the
    // player's data keeps.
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

    // Ended before its file is removed, so the next start finds no earlier decision. At level 7
    // the first look then says old.
    End();
    std::filesystem::remove(Folder() + "/local_user.json");
    OpenMapAt(7);
    EXPECT_TRUE(isOld());
}

TEST_F(BottomBarTest, ItsStepsTurnThePageAndGiveTheRewardOnce) {
    GiveGlobals(R"({"default_compensation_reward": {"gold": 70}})", "economy");
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    OpenMapAt(12);
    const auto gold = Owned("gold");
    BottomBarRewardTutorialStep reward;
    reward.Start();
    Play("expect \"" + Localized("bottom_bar_old_player_reward_title") + "\"\nhidden BottomBarRewardPopup/close");
    EXPECT_FALSE(reward.Completed());
    EXPECT_EQ(Owned("gold"), gold);
    // The gold and the completion come with this tap, before the feedback popup. The check after
    // that popup makes sure it does not pay a second time.
    Play("tap one/confirm");
    EXPECT_TRUE(reward.Completed());
    EXPECT_EQ(Owned("gold"), gold + 70) << "in the step that is done now";
    Play("wait RewardFeedbackImagePopup\ngone RewardFeedbackImagePopup");
    EXPECT_EQ(Owned("gold"), gold + 70);

    const auto page = Step("BottomBarPageSwitchTutorialStep { pageId: Events }");
    page->Start();
    PlayUntil([&] { return page->Completed(); });
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::Events);
    page->Reset();
    // Going to the page that is already open is no page change, so the reset step stays open.
    Menu().GoToImmediateAllowSame(ItemIdentifier::Events);
    EXPECT_FALSE(page->Completed());

    const auto locking = Step("BottomBarButtonsEnableTutorialStep { buttonState: Disable }");
    locking->Start();
    EXPECT_TRUE(locking->Completed());
    Play("frames 60\n" + TapStep(CentreOf(*FindByPath("map_tab").at(0))) + "frames 60");
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::Events);
    // Without a buttonState the step enables the buttons, so the same tab that ignored the tap
    // before now turns the page.
    Step("BottomBarButtonsEnableTutorialStep {}")->Start();
    Play("tap map_tab\nframes 30");
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::SagaMap);
}

} // namespace
} // namespace Lexmoor
