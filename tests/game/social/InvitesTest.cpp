/*
 * Follows an invitation from the shared link to the friendship and reward it brings to both sides.
 * The link is read from the clipboard and handed to another device as its launch address; opening
 * it makes a friend at once, even offline, and leaves letters for the sender that go out with the
 * command queue. The online tests change devices, kill the game or put rows into the server's
 * inbox to see that nothing is lost or counted twice. The tests without a server cover which links
 * are refused and in what order milestones can be claimed.
 */
#include "game/model/player/PlayerServices.h"
#include "game/rewards/achievements/AchievementConditions.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/sharing/ShareController.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/ServerClient.h"

#include "engine/ui/input/Clipboard.h"

namespace Tests {
namespace {

using namespace Lexmoor;

class InvitesTest : public OnlineTest {
protected:
    static InviteManager& Invites() { return Service<InviteManager>(); }
    // Flushes and sends what the game has queued, so that the letters caused by a link can show up
    // on the server.
    static void Deliver() {
        Service<Brindle::ServerSync::ICommandQueue>().Flush();
        Service<Brindle::ServerSync::ICommandQueue>().Send();
    }
};

TEST_F(InvitesTest, ALinkMakesFriendsAndItsInstallPaysTheFirstMilestoneOnce) {
    Launch();
    const std::string ada = UserId();
    Service<ShareController>().Share(ShareType::ALL);
    // Sharing finishes some frames after the call, so the clipboard is polled. Waiting for the
    // scheme also guarantees that the cut below finds a place to start.
    PlayUntil([] { return Engine::Clipboard::Current().read().find("lexmoor://") != std::string::npos; });
    const std::string text = Engine::Clipboard::Current().read();
    const std::string link = text.substr(text.find("lexmoor://"));
    Sync();

    ChangeDevice("second");
    Engine::Application::Current().launchUrl = link;
    // The second player starts offline, so the friendship has to be made from the link alone and
    // its letters must wait for the next launch.
    Launch(Network::Offline);
    PlayUntil([&] { return Service<FriendsManager>().IsCustomFriend(ada); });
    Invites().ReferredInstall("77"); // the first one counts
    // Cleared so that the next launch does not open the same link again; the letters it then
    // delivers stem from the offline session.
    Engine::Application::Current().launchUrl.clear();
    const std::string ben = UserId();
    Launch();
    Deliver();
    // Two letters wait on the server. After the next launch the first device knows the friend and
    // counts one invited player.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM inbox") == "2"; });

    ChangeDevice("first");
    Launch();
    EXPECT_TRUE(Service<FriendsManager>().IsCustomFriend(ben));
    EXPECT_EQ(Invites().InvitedPlayersCount(), 1);
    const auto gold = Owned("gold");
    // One invited player reaches milestone 1, which pays 100 gold a single time. Milestone 3 is
    // refused, as two more players are missing.
    EXPECT_TRUE(Invites().ClaimMilestone(1));
    EXPECT_FALSE(Invites().ClaimMilestone(1));
    EXPECT_FALSE(Invites().ClaimMilestone(3));
    EXPECT_EQ(Owned("gold"), gold + 100);
}

TEST_F(InvitesTest, WhoseLinkWasOpenedOfflineHearsOfItThoughAnotherDeviceWins) {
    // Player 7 is made known to the server first, since the link names them as its sender and the
    // letter is addressed to them.
    ServerClient(server).NewPlayer(7);
    Launch();
    Sync();
    ShareWithDevice("second");
    Engine::Application::Current().launchUrl = "lexmoor://invite?sender-id=7";
    Launch(Network::Offline);
    PlayUntil([] { return Service<FriendsManager>().IsCustomFriend("7"); });
    Engine::Application::Current().launchUrl.clear();

    ChangeDevice("second");
    Launch();
    // The win puts the second device's document ahead, so the first device's loses when it comes
    // back online. The letter that was still unsent there must nevertheless reach player 7.
    WinLevels(1);
    Sync();
    ChangeDevice("first");
    Launch();
    Deliver();
    PlayUntil([this] { return server.Value("SELECT kind FROM inbox WHERE receiver_id = 7") == "FRIENDSHIP"; });
}

TEST_F(InvitesTest, AnInvitationCountsAfterAKillToo) {
    Launch();
    // The letter is put straight into the server's table, which saves playing the invited side.
    server.Value("INSERT INTO inbox VALUES (" + UserId() +
                 R"(, 'a-letter', 7, 'INVITE', 1, '{"message_type": "INVITE", "invited_user_id": "7"}'))");
    Service<InboxManager>().ForceUpdate();
    // Delivery is repeated with each check, because the command that clears the letter is queued
    // only once the letter has arrived and been handled.
    PlayUntil([this] {
        Deliver();
        return server.Value("SELECT count(*) FROM inbox WHERE payload IS NOT NULL") == "0";
    });
    EXPECT_EQ(Service<IAchievementsModel>().GetAchievementById("host")->GetGoalsCompletedNum(), 1);
    End(); // a kill
    Launch();
    // The payload is gone from the server by now, so the invitation can no longer come from there:
    // it must have been stored with the player before the kill.
    EXPECT_EQ(Invites().InvitedPlayersCount(), 1);
}

TEST_F(InvitesTest, AFriendWhoComesWithTheStartCountsForTheAchievement) {
    Launch();
    // Inserted while the game runs, then followed by End and Launch, so the friendship arrives as
    // part of the start. The achievement must already be counting then and show 1.
    server.Value("INSERT INTO inbox VALUES (" + UserId() +
                 R"(, 'a-letter', 7, 'FRIENDSHIP', 1, '{"message_type": "FRIENDSHIP", "friend_user_id": "7"}'))");
    End();
    Launch();
    EXPECT_TRUE(Service<FriendsManager>().IsCustomFriend("7"));
    const auto achievement = Service<IAchievementsModel>().GetAchievementById("good_company");
    EXPECT_EQ(achievement->GetCurrentGoalProgress()->CurrentAmountToDisplay(), 1);
}

class InviteLinksTest : public LoadedGameTest {};

// Refused are the player's own id, the same number with a leading zero, a negative number and a
// name. The last link has a usable id but a capital in its action, which is compared exactly.
TEST_F(InviteLinksTest, OnesOwnLinkAndWhatIsNoIdAreIgnored) {
    Load();
    const std::string own = Service<IPlayerData>().Id();
    for (const std::string& id : {own, "0" + own, std::string("-1"), std::string("Ada"), std::string()})
        Service<InviteManager>().HandleDeepLink({.Action = "invite", .Parameters = {{"sender-id", id}}});
    Service<InviteManager>().HandleDeepLink({.Action = "Invite", .Parameters = {{"sender-id", "7"}}});
    EXPECT_FALSE(Service<FriendsManager>().HasFriends());
}

TEST_F(InviteLinksTest, MilestonesAreClaimedInTurnAlsoWhenTheyHaveChanged) {
    GiveGlobals(
        R"({"invite_friends_milestones": [{"amount": 1, "reward": {"gold": 1}}, {"amount": 2, "reward": {"gold": 1}},
        {"amount": 5, "reward": {"gold": 1}}, {"amount": 6, "reward": {"gold": 1}}]})");
    std::string invited;
    // Six invited players, 11 to 16, reach every configured amount, so a refusal below can be due
    // only to the order of claims.
    for (int id = 11; id <= 16; ++id)
        invited += R"({"player_id": ")" + std::to_string(id) + R"(", "payload": {}},)";
    invited.pop_back();
    // The last claimed milestone, 3, is no longer among the configured amounts 1, 2, 5 and 6.
    // Claiming must go by its value: 2 lies behind it and 6 is not next, so both are refused, and
    // then 5 and 6 succeed in turn.
    GivePlayer(R"({"invited_players": {"last_reward_milestone": 3, "invited_players": [)" + invited + "]}}");
    Load();
    auto& invites = Service<InviteManager>();
    EXPECT_FALSE(invites.ClaimMilestone(2) || invites.ClaimMilestone(6));
    EXPECT_TRUE(invites.ClaimMilestone(5) && invites.ClaimMilestone(6));
}

TEST_F(InviteLinksTest, TheAddressThatTheConfigurationNamesMayHaveOtherBraces) {
    GiveGlobals(R"({"share_config_link_enabled": true, "share_link": "https://lexmoor.test/{way}/{0}"})");
    Load();
    // Emptied first, so that the wait below ends with the newly shared text and not with something
    // left over.
    Engine::Clipboard::Current().write({});
    Service<ShareController>().Share(ShareType::ALL);
    PlayUntil([] { return !Engine::Clipboard::Current().read().empty(); });
    // Only {0} is filled in, here with a text that begins "af?"; the {way} in the configured
    // address is passed on unchanged.
    EXPECT_THAT(Engine::Clipboard::Current().read(), testing::HasSubstr("https://lexmoor.test/{way}/af?"));
}

} // namespace
} // namespace Tests
