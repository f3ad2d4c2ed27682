/*
 * Checks reward boxes and the popups around them: that the reward is paid when given, that
 * showing, skipping or closing adds nothing, and that a video doubles it once. Most tests build a
 * RewardsAnimationConfig, hand it to the animation manager and drive the popup by a script of
 * waits, taps and expected texts. Closes and Claims record the callbacks, so a test can tell a box
 * that closed from one that closed twice. Ads and Session are set by hand to decide whether
 * doubling is offered. The last tests need no popup: they cover the stacks that rewards are drawn
 * from and the layout of the grid.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/box/RewardInProgressBarController.h"
#include "game/rewards/box/RewardsAppearanceAnimationController.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "game/rewards/granting/RewardStacks.h"
#include "game/rewards/granting/Rewarder.h"
#include "tests/game/rewards/RewardsTest.h"

#include "engine/assets/Template.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/Figure.h"

namespace Tests {
namespace {

// The player starts with 100 gold, so the default box of 50 leaves 150 and a doubled one 200.
class RewardBoxTest : public RewardsTest {
protected:
    // The callback holds this fixture and counts in Closes, so a config made here must not outlive
    // the test.
    RewardsAnimationConfig Box(ResourcePool reward = {{"gold", 50}}, const std::string& look = "1") {
        return {reward, look, "map", "chest", [this] { ++Closes; }};
    }
    // Naming a placement for the video is what makes a box a candidate for doubling; without it
    // CanDouble is false whatever the state of the ads.
    RewardsAnimationConfig BoxToDouble() {
        auto box = Box();
        box.DoubleRewardConfig = {AdsSource::DoubleRewardDefault};
        return box;
    }
    static void Give(const RewardsAnimationConfig& box) { Service<IRewardsAnimationManager>().GiveReward(box); }

    // Hangs the box under the top screen, so call it after Load. A claim reports the index 7 given
    // here, which is how a test recognises it in Claims.
    RewardInProgressBarController& PutBarBox(float delay) {
        auto& box = *Resources::Require<Template>("RewardInProgressBarView")
                         ->Instantiate(&UI::Screens().TopScreen()->Object())
                         .Get<RewardInProgressBarController>();
        box.Init(7, "3", [this](int index) { Claims.push_back(index); }, false, delay, {});
        return box;
    }

    // Counts over the whole test and is not reset between boxes, so later expectations include
    // earlier closes.
    int Closes = 0;
    std::vector<int> Claims;
};

TEST_F(RewardBoxTest, PaysAtOnceAndNeverAgain) {
    Load();
    Give(Box({{"gold", 50}, {"hint_power_up", 2}}));
    // Paid before the popup has played a single frame; the popup merely shows what the player
    // already owns.
    EXPECT_EQ(Owned("gold"), 150);

    // Escape must not dismiss an unopened box, so the button to open it is still there to tap
    // afterwards.
    Play("wait open\nkey Escape\nframes 5\ntap open\nexpect stage/rewards/1 50\nexpect stage/rewards/2 2\ntap "
         "collect\ngone collect");
    EXPECT_EQ(Owned("gold"), 150);
    EXPECT_EQ(Closes, 1);
    EXPECT_EQ(Analytics.Economy.back().Subcategory, "chest");
}

TEST_F(RewardBoxTest, IsKeptWhenTheGameEndsBeforeItShows) {
    Load();
    Give(Box());
    // The restart comes before the popup is shown, so the gold can only come from what was saved
    // when the box was given.
    Reopen();
    EXPECT_EQ(Owned("gold"), 150);
}

TEST_F(RewardBoxTest, EarlyTapsLeaveNoButtonBehind) {
    Load();
    Give(Box({{"gold", 5}, {"hint_power_up", 1}, {"select_power_up", 1}}));
    // Both taps come while things are still appearing. Five frames later the third reward is
    // already there, so the skip took effect.
    Play("tap open_area\ntap skip\nframes 5");
    EXPECT_TRUE(IsShown("stage/rewards/3"));
    // Time enough for a leftover animation to bring the buttons back, which it must not do.
    Play("frames 60");
    EXPECT_FALSE(IsShown("open"));
    EXPECT_FALSE(IsShown("skip_text"));
    EXPECT_EQ(TextOf("top/title"), Localized("reward_popup_default_title_rewards"));
}

TEST_F(RewardBoxTest, AnotherTapToSkipNeitherClosesItNorPlaysTheVideo) {
    GiveVideos();
    Load();
    Ads.Become(PlacementState::Ready);
    auto box = Box({{"gold", 5}, {"hint_power_up", 1}, {"select_power_up", 1}});
    for (const bool canDouble : {false, true}) {
        if (canDouble)
            box.DoubleRewardConfig = {AdsSource::DoubleRewardDefault};
        Give(box);
        // The same point is tapped twice: first it skips, then it lands where a button is about to
        // appear. That second tap must neither collect nor start a video.
        const std::string tapBelow = "tap 540 190\n"; // where the text to skip is, and then the lower button
        Play("tap open\nwait skip\n" + tapBelow + "frames 15\n" + tapBelow + "frames 60\nwait collect");
        // The 1 in the second round is the close of the first box, not of the current one.
        EXPECT_EQ(Closes, canDouble ? 1 : 0);
        EXPECT_EQ(Ads.Plays, 0);
        Play("tap collect\ngone collect");
    }
}

TEST_F(RewardBoxTest, EveryBuiltInBoxHasAFigureAndOpensByItself) {
    Load();
    for (const auto& [id, look] : Service<RewardsVisualsModel>().RewardsVisuals) {
        auto box = Box({{"gold", 1}}, id);
        box.OpenBoxAutomatically = true;
        Give(box);
        Play("wait collect");
        // The box opened without a tap, and its figure must really have played the opening clip
        // rather than just have been passed over.
        EXPECT_EQ(FindByPath("stage/box").at(0)->GetInChildren<Figure>()->Clip(), "open") << id;
        Play("tap collect\ngone collect");
    }
}

// Two ways to be without a figure: the look names files that do not exist, or the table has no
// such look at all. Both are logged, and the player can still open the box and collect.
TEST_F(RewardBoxTest, OpensWithoutAFigure) {
    GiveConfig(R"({"rewards_visuals": {"rewards_config": [
        {"id": "1", "skeletal_asset": {"json": "lost", "atlas": "lost", "textures": ["lost"]}}]}})");
    Load();
    const ExpectedLog lost("lost");
    Give(Box());
    Play("tap open\ntap collect\ngone collect");

    // Emptied after Load, so that the lookup itself fails and not the loading of the files.
    Service<RewardsVisualsModel>().RewardsVisuals.clear();
    const ExpectedLog noTable("no figure for box");
    auto box = Box();
    box.OpenBoxAutomatically = true;
    Give(box);
    Play("tap collect\ngone collect");
    EXPECT_EQ(Closes, 2);
}

TEST_F(RewardBoxTest, ShowsTheAnswersOfABonusGameAndTheRankOfATournament) {
    Load();
    auto bonus = Box();
    // Three right answers at 10 each make the +30 expected below.
    bonus.BonusGameAnswers = {{true, false, true, true}};
    bonus.BonusReward = 10;
    Give(bonus);
    Play("expect coins/amount +30\ntap open\ntap collect\ngone collect");

    auto prize = Box();
    // First place shows the winner's title and a medal in place of the number.
    prize.TournamentRankingData = {.UserData = {}, .Position = 1, .PositionIcon = {}, .PositionFrame = {}};
    Give(prize);
    Play("expect tournament/rank \"" + Localized("tournament_reward_winner") +
         "\"\nwait tournament/medal\nhidden tournament/place");
}

// With 3 pieces owned and 3 more won, 6 meet a need of 5. The bar stops at 5/5, and the pieces are
// exchanged when the player collects, which leaves 1.
TEST_F(RewardBoxTest, LastPiecesUnlockTheirCosmeticAtTheClose) {
    GiveConfig(
        R"({"vanity": {"wheels": [{"id": "wheel_oak", "unlock_type": "unlock_by_pieces", "unlock_value": 5}]}})");
    GivePlayer(R"({"resources": {"wheel_oak_piece": 3}})");
    Load();
    Give(Box({{"gold", 5}, {"wheel_oak_piece", 3}}));
    Play("tap open\nexpect stage/rewards/1/bar 5/5\nwait collect");
    EXPECT_EQ(Owned("wheel_oak"), 0);
    Play("tap collect\nwait VanityItemUnlockPopup\nframes 40");
    EXPECT_EQ(Owned("wheel_oak"), 1);
    EXPECT_EQ(Owned("wheel_oak_piece"), 1);
    // The box reports its close only after the unlock popup on top has gone, so whatever waits for
    // the callback does not run beneath it.
    EXPECT_EQ(Closes, 0);
    Play("tap later\ngone VanityItemUnlockPopup");
    PlayUntil([this] { return Closes == 1; });
}

/// Left from a time when it had pieces.
TEST_F(RewardBoxTest, PiecesOfACosmeticThatIsSoldBuyNothing) {
    // The unlock value is a price here and not a number of pieces. The pieces must not unlock the
    // wheel, nor may the price be taken from the 100 gold.
    GiveConfig(
        R"({"vanity": {"wheels": [{"id": "wheel_oak", "unlock_type": "unlock_by_purchase", "unlock_value": {"gold": 5}}]}})");
    Load();
    Give(Box({{"wheel_oak_piece", 3}}));
    Play("tap open\ntap collect\ngone collect");
    EXPECT_EQ(Owned("wheel_oak"), 0);
    EXPECT_EQ(Owned("gold"), 100);
}

TEST_F(RewardBoxTest, ManyRewardsScrollUnlessTheyAreSkipped) {
    Load();
    // No resources, just things to show: such a box goes through ShowReward, which displays it
    // without a grant.
    RewardsAnimationConfig box(std::nullopt, "1", "map", "chest");
    for (int i = 0; i < 15; ++i)
        box.AddFakeReward("icons/gem", "tid_avatar", true);
    const auto height = [] { return FindByPath("stage/rewards").at(0)->GetTransform().LocalPosition().y; };
    for (const bool skips : {true, false}) {
        Service<IRewardsAnimationManager>().ShowReward(box);
        Play("wait stage/rewards\ntap open\nwait skip");
        // Measured before scrolling starts. Left alone, the list moves up by 100 to reveal the
        // lower rows; when skipped, it stays where it was.
        const float before = height();
        Play(skips ? "tap skip\nwait collect" : "wait collect");
        EXPECT_NEAR(height() - before, skips ? 0 : 100, 1);
        Play("tap collect\ngone collect");
    }
}

TEST_F(RewardBoxTest, AVideoDoublesItOnce) {
    GiveVideos();
    Load();
    Give(BoxToDouble());
    const auto heightOf = [](const char* button) { return FindByPath(button).at(0)->GetTransform().Position().y; };
    // No video is ready yet, so the button to double shows that it is loading, below the one to
    // collect.
    Play("tap open\nwait double/loading\nwait collect");
    const float placeOfClosing = heightOf("double");
    EXPECT_LT(placeOfClosing, heightOf("collect"));
    Ads.Become(PlacementState::Ready);
    Play("tap double");
    // A failed video pays nothing, puts the button back in its place and drops the callback, so a
    // late approval can not reach this box.
    Ads.OnError();
    EXPECT_FLOAT_EQ(heightOf("double"), placeOfClosing);
    EXPECT_FALSE(Ads.OnRewardApproved);
    EXPECT_EQ(Owned("gold"), 150);

    Ads.Become(PlacementState::Ready);
    Play("tap double");
    // Copied first, because the box may clear the stored callback on the first call. The second
    // call must still reach it and change nothing.
    const Callback<> approve = Ads.OnRewardApproved;
    approve();
    approve();
    // With doubling used up, the button to collect moves down into the place it leaves.
    EXPECT_FLOAT_EQ(heightOf("collect"), placeOfClosing);
    Play("expect stage/rewards/1 100\nhidden double\ntap collect");
    EXPECT_EQ(Owned("gold"), 200);
    EXPECT_EQ(Analytics.Economy.back().Category, "double_reward");
    EXPECT_EQ(Analytics.Economy.back().Subcategory, "double_reward_default");
}

// The player has 2 tile pieces and the box brings the last 2 of the 4 needed. Doubling would bring
// 2 more that are of no use, so 30 gold comes instead and is shown as a third reward, while the
// hint doubles from 1 to 2.
TEST_F(RewardBoxTest, ADoubledPieceThatIsNotNeededBringsWhatADrawGivesInItsPlace) {
    GiveVideos();
    GivePlayer(R"({"resources": {"tile_heather_piece": 2}})");
    Load();
    Ads.Become(PlacementState::Ready);
    const auto needed = Service<VanityManager>().Config.AllVanityItems.Find("tile_heather")->UnlockIntValue();
    // The numbers below rest on the built-in table, so the test stops here if that need ever
    // changes.
    ASSERT_EQ(needed, 4);
    auto box = Box({{"tile_heather_piece", 2}, {"hint_power_up", 1}});
    box.DoubleRewardConfig = {AdsSource::DoubleRewardDefault};
    Give(box);
    Play("tap open\ntap double");
    Ads.Approve();
    EXPECT_EQ(Owned("tile_heather_piece"), needed);
    EXPECT_EQ(Owned("hint_power_up"), 2);
    EXPECT_EQ(Owned("gold"), 130);
    Play("expect stage/rewards/1/bar 4/4\nexpect stage/rewards/2 2\nexpect stage/rewards/3 30\ntap collect");
}

TEST_F(RewardBoxTest, TheDoublingButtonGrowsAndShrinks) {
    GiveVideos();
    Load();
    Give(BoxToDouble());
    Play("tap open\nwait double");
    auto& button = *FindByPath("double").at(0)->Get<DoubleRewardsButtonController>();
    // Taken while the button is at rest; showing it again has to end at exactly this size.
    const Vector3 size = button.GetTransform().LocalScale();
    button.Hide();
    PlayFor(0.35);
    EXPECT_FALSE(IsShown("double"));
    button.Show();
    PlayFor(0.25);
    EXPECT_TRUE(IsShown("double"));
    // Partway through growing it already counts as shown but is still smaller. Hiding and showing
    // must therefore not be judged by visibility alone.
    EXPECT_LT(button.GetTransform().LocalScale().x, size.x);
    PlayFor(0.3);
    EXPECT_EQ(button.GetTransform().LocalScale(), size);
}

TEST_F(RewardBoxTest, TheDoublingButtonLeavesTheCallbackOfOthersAlone) {
    GiveVideos();
    Load();
    Ads.Become(PlacementState::Ready);
    Give(BoxToDouble());
    Play("tap open\ntap double");
    // Another user of the ads takes over the callback after the tap. Neither the error nor the
    // closing of the box may clear what is no longer its own.
    Ads.OnRewardApproved = [] {};
    Ads.OnError();
    Play("tap collect\ngone collect\nframes 3");
    EXPECT_TRUE(Ads.OnRewardApproved);
}

// Turns off one condition at a time and restores it before the next, so each refusal has a single
// cause. The player is at level 1, so a minimum of 2 is enough to refuse.
TEST_F(RewardBoxTest, DoublingNeedsLevelVideosSwitchAndNetwork) {
    GiveVideos();
    Load();
    EXPECT_TRUE(BoxToDouble().CanDouble());
    EXPECT_FALSE(Box().CanDouble());

    Ads.MinLevel = 2;
    EXPECT_FALSE(BoxToDouble().CanDouble());
    Ads.MinLevel = 1;
    Ads.IsCapped = true;
    EXPECT_FALSE(BoxToDouble().CanDouble());
    Ads.IsCapped = false;
    Session.Mode = Connectivity::SessionMode::Offline;
    EXPECT_FALSE(BoxToDouble().CanDouble());
    Session.Mode = Connectivity::SessionMode::Online;
    // Without its config the switch for doubling is off, even though level, ads and network all
    // allow it.
    Service<RewardsVisualsModel>().Parse({});
    EXPECT_FALSE(BoxToDouble().CanDouble());
}

TEST_F(RewardBoxTest, WhatCanNotBeGrantedIsLogged) {
    Load();
    RewardsAnimationConfig nothing(std::nullopt, "1", "map", "chest");
    {
        const ExpectedLog log("Error giving reward map::chest. Resources were null and empty fake rewards");
        Rewarder::GiveReward(&Player(), nothing);
    }
    nothing.AddFakeReward("icons/gem", "tid_avatar", true);
    // With something to show, missing resources are no longer an error, so no log is expected
    // here.
    Rewarder::GiveReward(&Player(), nothing);

    const ExpectedLog made("expected at least 1 but found 0. Feature TrackCategory: map");
    const ExpectedLog granted("Error giving reward map::chest. Resources were empty");
    // The braces pass an empty pool; they do not fall back on the default of 50 gold.
    Give(Box({}));
    Settle();
    EXPECT_FALSE(IsShown("RewardsAnimationPopupView")) << "there is nothing in it";
    // The callback runs although no window opened, as otherwise a caller waiting for the close
    // would hang.
    EXPECT_EQ(Closes, 1);

    DefaultLevelRewardProvider none;
    const ExpectedLog reward("Cannot give reward for invalid game mode 7");
    EXPECT_FALSE(none.GetReward(7));
    const ExpectedLog model("Cannot provide LevelRewardModel id for invalid game mode 7");
    EXPECT_FALSE(none.GetRewardModel(7));
}

TEST_F(RewardBoxTest, FeedbackPopupsCloseByThemselves) {
    Load();
    const Callback<> onClose = [this] { ++Closes; };
    Service<IRewardsAnimationManager>().GiveRewardSimple(
        {ResourcePool{{"gold", 7}, {"no_ads", 1}}, "map", "", onClose});
    // The simple way pays at once too. The two popups further down are opened directly and merely
    // display, so the gold is still 107 at the end.
    EXPECT_EQ(Owned("gold"), 107);
    Play("expect +7\nexpect \"" + Localized("no_ads_title") + "\"");
    PlayUntil([this] { return Closes == 1; });

    RewardInstantPopupController::SpawnPopup([&](RewardInstantPopupController& popup) { popup.Init(404, onClose); });
    PlayUntil([this] { return Closes == 2; });

    RewardImagePopupController::SpawnPopup(
        [&](RewardImagePopupController& popup) { popup.Init({{"gold", 9}}, {}, onClose, true); });
    // This popup keeps its contents hidden until it is tapped, however long it is left alone.
    Play("wait all/collect\nframes 100\nhidden all/grid\ntap all/collect\nexpect all/grid 9");
    PlayUntil([this] { return Closes == 3; });
    EXPECT_EQ(Owned("gold"), 107);
}

// Several calls to Claim, before and after the box is ready, lead to one report. It comes between
// 85 and 95 frames after the first claims, and Claimed turns true later still, so the report and
// the finished state are two separate moments.
TEST_F(RewardBoxTest, ABoxOnABarIsClaimedOnce) {
    Load();
    auto& box = PutBarBox(0.5f);
    box.SetFeedbackText("Not yet");
    box.Claim();
    box.ReadyToClaim();
    box.Claim();
    Play("frames 85");
    box.Claim();
    EXPECT_TRUE(Claims.empty());
    Play("frames 10");
    EXPECT_THAT(Claims, testing::ElementsAre(7));
    EXPECT_FALSE(box.Claimed());
    Play("frames 65");
    EXPECT_TRUE(box.Claimed());
    // The way that skips the check for readiness must not report a second time either.
    box.SetReadyAndClaim();
    Play("frames 100");
    EXPECT_THAT(Claims, testing::ElementsAre(7));
}

TEST_F(RewardBoxTest, ABoxOnABarReportsItsClaimWhenItIsDestroyed) {
    Load();
    auto& box = PutBarBox(0);
    box.SetReadyAndClaim();
    // Destroyed in the middle of its claim, for instance when its screen closes. The index must
    // still be reported, and once, or the reward behind it would be lost.
    box.Object().Destroy();
    Play("frames 100");
    EXPECT_THAT(Claims, testing::ElementsAre(7));
}

TEST_F(RewardBoxTest, AStackGivesEachRewardBeforeAnyComesAgain) {
    GiveConfig(R"({"multiplayer": {"rewards": [{"id": 1}, {"id": 2}, {"id": 3, "rewards": {"gold": 3}}]}})");
    // Reward 2 is already claimed, so the first two draws yield 1 and 3 in either order. Then the
    // round is complete, and the next three yield all of them again.
    GivePlayer(R"({"reward_stack_states": [{"stack_name": "multiplayer_reward", "claimed_list": [2]}]})");
    Load();
    const auto draw = [] {
        const auto reward = RewardStackHelper::GetNextReward("multiplayer_reward", Player(), Game()).value();
        // GetNextReward picks and this call records the claim, so leaving it out would let the
        // same reward come again within the round.
        RewardStackHelper::OnRewardClaimed("multiplayer_reward", reward, Player());
        return reward.Id;
    };
    const int first = draw();
    // The first claim has to be in the saved state, or the second draw might repeat it.
    Reopen();
    EXPECT_THAT((std::vector{first, draw()}), testing::UnorderedElementsAre(1, 3));
    EXPECT_THAT((std::vector{draw(), draw(), draw()}), testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_FALSE(RewardStackHelper::GetNextReward("unknown", Player(), Game()));
}

// The first number is how many pieces lead the list, the second how many rewards there are. With 3
// of 4, two pieces share a row centred at 0.5, the third sits alone at column 0.5 of the next
// double row at 2.5, and the plain reward follows alone at 4.5.
TEST(RewardsGrid, PiecesTakeDoubleRowsAndWhatIsAloneIsCentred) {
    const std::pair<RewardsGrid, std::vector<Vector2>> cases[] = {
        {{0, 1}, {{0.5f, 0}}},
        {{0, 5}, {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5f, 2}}},
        {{1, 3}, {{0.5f, 0.5f}, {0, 2.5f}, {1, 2.5f}}},
        {{3, 4}, {{0, 0.5f}, {1, 0.5f}, {0.5f, 2.5f}, {0.5f, 4.5f}}},
        {{0, 2, 2}, {{0, 2}, {1, 2}}},
    };
    for (const auto& [grid, cells] : cases)
        for (int i = 0; i < grid.Count; ++i)
            EXPECT_EQ(grid.CellOf(i), cells[i]) << i << " of " << grid.Count;
    // What has the space to itself is drawn larger: a single plain reward at 2, and a lone piece
    // above two others at 3.
    EXPECT_EQ((RewardsGrid{0, 1}.ScaleOf(0)), 2);
    EXPECT_EQ((RewardsGrid{1, 3}.ScaleOf(0)), 3);
}

} // namespace
} // namespace Tests
