/*
 * Checks when the social page is open and what its cards show, from the switch, the configuration,
 * the player's document and the inbox. Most tests set these first, then open the map and move to
 * the page, because the game reads them as it loads. Later changes go straight to the services,
 * and the open page is expected to follow.
 */
#include "game/contracts/social/InboxMessages.h"
#include "game/rewards/wheel/SpinningWheelManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/invites/InviteHistory.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/page/SocialCards.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {

using SocialPageTest = MapTest;

TEST_F(SocialPageTest, ACardOfALaterVersionDoesNotKeepTheOthersAway) {
    SwitchOn("social_screen");
    GivePlayer(R"({"social_screen": {"show_tutorial": false}})");
    // The unknown type comes first in the display order, so a failure on it would keep the share
    // card from being made.
    GiveConfig(R"({"social_screen": {"cards": [
        {"id": "guilds", "type": "guilds", "enabled": true, "display_order": 1},
        {"id": "share", "type": "share", "enabled": true, "display_order": 2}]}})");
    OpenMapAt(60);
    Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
    PlayUntil([] { return !Engine::World::Current().FindComponents<SocialShareCardController>().empty(); });
    // The offer to connect is not in the configuration, yet the page still has exactly one.
    EXPECT_EQ(Engine::World::Current().FindComponents<SocialFacebookConnectOfferCardController>().size(), 1u);
}

TEST_F(SocialPageTest, WhatIsOpenStaysSoInAnotherPuzzleLanguage) {
    SwitchOn("social_screen");
    // The puzzle language in use is only at level 2, while English is at 100. Both features stay
    // open because of the further language.
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"en": {"level": 100}, "de": {"level": 2}}})");
    Load();
    EXPECT_TRUE(Service<SocialScreenModel>().IsOpen());
    EXPECT_TRUE(Service<SpinningWheelManager>().IsPremiumWheelUnlocked());
}

TEST_F(SocialPageTest, ItsReminderWaitsNoLongerThoughTheClockWasAhead) {
    GiveConfig(R"({"globals": {"globals": {"instagram_reminder_min_level": 1}}})");
    // A time far ahead, as a wrong clock would have left it. Simply subtracting it from now would
    // give a negative wait that never reaches the interval.
    GivePlayer(R"({"last_time_instagram_reminder_show": 4000000000})");
    OpenMapAt(60);
    Play("wait InstagramReminderPopup");
}

TEST_F(SocialPageTest, OneThatIsSwitchedOffPromisesNoLevel) {
    // The switch is left off here, unlike in the other tests. The locked area must then say that
    // it is closed and name no level to reach.
    OpenMapAt(60);
    Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
    PlayUntil([] { return IsShown("SocialPage/area/locked"); });
    EXPECT_EQ(TextOf("SocialPage/area/locked/about"), Localized("social.closed"));
}

TEST_F(SocialPageTest, TheLastMilestoneIsCollectedOnItsCard) {
    SwitchOn("social_screen");
    GivePlayer(R"({"social_screen": {"show_tutorial": false}})");
    OpenMapAt(60);
    auto& invited = Service<InviteHistoryModel>();
    // Ten different ids, 11 to 20, so that none is dropped as a repeat and the last reward is due.
    for (int id = 11; id <= 20; ++id) {
        InviteInboxMessage message(std::to_string(id));
        invited.AddInviteData(message);
    }
    invited.LastRewardMilestone = 5;
    // This letter holds the no_ads item and is not opened, so the count of 0 below shows that
    // collecting the milestone does not hand it out directly.
    Service<InboxManager>().SendToSelf(
        {"inbox_purchase_title", "inbox_purchase_body", "tid_accept", "store", {{"no_ads", 1}}}, {"PURCHASE"});
    Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
    Play("wait SocialPage/invite_friends\nframes 60\ntap invite_friends/body/act\nwait RewardFeedbackPopup\n"
         "gone RewardFeedbackPopup\nframes 30");
    // With the last reward collected no step is left, and the button goes from the card.
    EXPECT_TRUE(Service<InviteManager>().InvitationsCompleted());
    EXPECT_EQ(Owned("no_ads"), 0) << "a letter brings them";
    EXPECT_FALSE(IsShown("invite_friends/body/act"));
}

TEST_F(SocialPageTest, WhatTheInboxBringsShowsOnTheOpenPage) {
    SwitchOn("social_screen");
    // The player owns no_ads from the start, which the milestones' rewards have to take into
    // account below.
    GivePlayer(R"({"social_screen": {"show_tutorial": false}, "resources": {"no_ads": 1}})");
    OpenMapAt(60);
    Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
    Play("wait SocialPage/invite_friends\nframes 30");
    EXPECT_FALSE(IsShown("SocialPage/inbox"));
    // The first message gives the inbox something to show; the second names an invited player and
    // raises the count to 1.
    Service<InboxManager>().ParseMessages(Documents::FromJson(R"([
        {"message_id": "a", "payload": {"message_type": "COMMUNICATION"}},
        {"message_id": "b", "payload": {"invited_user_id": "7"}}])")
                                              .AsList());
    Play("frames 2");
    EXPECT_TRUE(IsShown("SocialPage/inbox"));
    EXPECT_EQ(Service<InviteManager>().InvitedPlayersCount(), 1);
    for (const InviteReward& milestone : Service<InviteRewardConfig>().InviteMilestoneRewards())
        EXPECT_EQ(milestone.Reward.Get(ResourceType::NO_ADS), 0) << "the player has that";

    // Closing the tutorial must not bring back the page as it was before the messages.
    Play("tap top_bar/info\nwait PopupTutorial_SocialScreenVariant/ok\nframes 30\n"
         "tap PopupTutorial_SocialScreenVariant/ok\ngone PopupTutorial_SocialScreenVariant");
    EXPECT_TRUE(IsShown("SocialPage/inbox"));
}

TEST_F(SocialPageTest, AConfigurationWithoutItsTableLeavesItAsItWas) {
    SwitchOn("social_screen");
    GivePlayerAtLevel(100);
    Load();
    auto& page = Service<SocialScreenModel>();
    // Taken after the load, so it is the number of cards that the page works with before the
    // incomplete table arrives.
    const size_t cards = page.SocialCards.size();
    // The inner table is missing altogether. Reading that as an empty one would close the page or
    // take its cards away.
    page.Parse(Json(R"({"globals": {}})"));
    EXPECT_TRUE(page.IsOpen());
    EXPECT_EQ(page.SocialCards.size(), cards);
}

} // namespace Lexmoor
