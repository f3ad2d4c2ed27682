/*
 * Checks how friends and their scores travel between the game and a server, and what the player's
 * document keeps of them. The online tests let a second client post scores as another player, then
 * launch, open or restart the game and play on until the new number arrives. The stored tests need
 * no server: they load a given player, work on FriendsManager directly and compare what it
 * serializes. A given player must be saved before an online launch, and a friend who is already
 * known is written into the player's document as an id with a pair of numbers.
 */
#include "game/contracts/social/SocialData.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/ServerClient.h"
#include "tests/support/Warnings.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "Lexmoor/Rpc/social_service.pb.h"

namespace Tests {
namespace {

using namespace Lexmoor;

// `others` is built on the base fixture's `server`, which exists by then because base classes are
// constructed before members.
class FriendsTest : public OnlineTest {
protected:
    // Posts a whole player record on behalf of `who`, always under the name Ann and at level 9 in
    // English. The outcome is checked here, so a refused post shows up at once and not as a later
    // wait that does not end.
    void Score(const Device& who, int points) {
        lexmoor::rpc::Social::SavePlayerRequest save;
        *save.mutable_context() = who.Context();
        save.mutable_player()->set_id(who.UserId);
        save.mutable_player()->set_name("Ann");
        save.mutable_player()->set_points(points);
        (*save.mutable_player()->mutable_progression())["en"] = 9;
        EXPECT_EQ(others.Call(who, "SocialService/SavePlayer", save).Outcome, "ok");
    }
    // Gives -1 for a friend the game knows nothing about, which no score posted here equals, so
    // "not there yet" and "there" can be told apart.
    static std::int64_t Points(const std::string& friendId) {
        const auto data = Service<FriendsManager>().GetFriend(friendId);
        return data ? data->Points : -1;
    }

    ServerClient others{server};
};

// The window stays open while Ann plays.
TEST_F(FriendsTest, ARankingAndARestartAskHowFarTheyHaveCome) {
    // The three scores 10, 4321 and 5678 differ, so each wait can end only through a fresh answer:
    // first at the launch, then on opening the rankings, then after the restart.
    const Device ann = others.NewPlayer(7);
    Score(ann, 10);
    GivePlayerAtLevel(130);
    GivePlayer(R"({"friends": {"custom_friends": {"7": [0, 0]}, "imported_invited": true}})");
    SaveGivenPlayer();
    Launch();
    PlayUntil([] { return Points("7") == 10; });

    Score(ann, 4321);
    PushPopup(RankingsPopupController::kTemplate);
    PlayUntilShowing("4321");

    // Posted while the rankings are still open. The restart must ask again and not go on with the
    // points it has already fetched.
    Score(ann, 5678);
    Service<Brindle::AppEvents::IRestarter>().RestartGame();
    PlayUntil([] { return Points("7") == 5678; });
}

// On a slow line the answer about friends comes after the map.
TEST_F(FriendsTest, TheyAppearOnTheMapWhenTheServerTellsWhereTheyAre) {
    GivePlayerAtLevel(8);
    GivePlayer(R"({"friends": {"custom_friends": {"7": [0, 0]}, "imported_invited": true}})");
    SaveGivenPlayer();
    Score(others.NewPlayer(7), 10);
    // The first LinkMapping call fails and later ones pass, so the map is up before anything about
    // friends is known.
    server.SetFaults(R"([{"method": "LinkMapping", "times": 1, "error": {"unavailableError": {}}}])");
    Launch();
    Play("wait SwipyMenu/play");
    // Makes sure that the map really came first; otherwise the name might have been drawn together
    // with it and the late update would go untested.
    ASSERT_EQ(Points("7"), -1);
    PlayUntilShowing("Ann");
}

TEST_F(FriendsTest, EachOfAListIsBlockedAndFreedInTurn) {
    GivePlayer(R"({"friends": {"custom_friends": {"7": [0, 0], "8": [0, 0]}, "imported_invited": true}})");
    SaveGivenPlayer();
    for (const int id : {7, 8})
        Score(others.NewPlayer(id), 10);
    Launch();
    auto& friends = Service<FriendsManager>();
    // Takes the first friend until none is left and does not loop over the list, since blocking
    // removes an entry from that very list.
    while (friends.HasFriends())
        friends.BlockUserId(friends.Friends().front().Id, "friends_list");
    // Both ids must have reached the server, each once: "7,8" would become longer if a block were
    // sent twice.
    PlayUntil([this] { return server.Value("SELECT group_concat(blocked_id) FROM blocks") == "7,8"; });
    for (const std::string& id : friends.BlockedUserIds())
        friends.UnBlockUserId(id);
    // Unblocking does more than lift the block: both must be custom friends again, as they were
    // before.
    EXPECT_TRUE(friends.IsCustomFriend("7") && friends.IsCustomFriend("8"));
    PlayUntil([this] { return server.Value("SELECT count(*) FROM blocks") == "0"; });
}

TEST_F(FriendsTest, TheRankingsCatchUpWithWhatWasWonOffline) {
    Launch();
    Service<IGameSocialUserManager>().SaveSocialData(); // from now on the server waits for the game's word
    // The server has to have taken over the player's own record before the game goes offline, or
    // the points could arrive by another way than the one tested.
    PlayUntil([this] { return server.Value("SELECT is_own FROM players WHERE user_id = " + UserId()) == "1"; });
    Launch(Network::Offline);
    LXResourcesUtils::ModifyResourceUntracked(Player(), ResourceType::TRAVEL_POINTS, 70);
    // The expected value is the whole amount owned and not the 70 added, because the server stores
    // totals.
    const std::string points = std::to_string(Owned("travel_points"));
    Launch();
    PlayUntil([&] { return server.Value("SELECT points FROM players WHERE user_id = " + UserId()) == points; });
}

using StoredFriendsTest = LoadedGameTest;

TEST_F(StoredFriendsTest, TheNextPlayerMeetsNoneOfTheLastOnes) {
    GivePlayerAtLevel(8);
    Load();
    const auto ann = std::make_shared<SocialData>();
    ann->Id = "7";
    ann->MaxLevel = 12;
    Service<FriendsManager>().AddNewCustomFriend(ann);
    // The same player comes first, as clearing the stored user cannot be undone within the test.
    // In that round the friend at level 12 is still found after the restart; in the second the
    // lookup must give nothing.
    for (const bool isSamePlayer : {true, false}) {
        if (!isSamePlayer)
            Service<Login::IUserService>().ClearStoredUser();
        // The count is taken before the restart, so the wait ends with a completed new load and
        // not with the one already done.
        const int loads = Loads();
        Service<Brindle::AppEvents::IRestarter>().RestartGame();
        PlayUntil([&] { return Loads() > loads; });
        EXPECT_EQ(Service<SocialUsersManager>().TryGetSocialData(12, "en") != nullptr, isSamePlayer);
    }
}

// The tally starts as 3 and 1, and one loss raises the second number to 2. Emptying the list of
// account friends must not drop the entry, so the document still holds 3 and 2 for when that
// friend is seen again.
TEST_F(StoredFriendsTest, TheTallyAgainstTheAccountsFriendsStays) {
    GivePlayer(R"({"friends": {"imported_invited": true, "account_friends": {"7": ["3", "1"]}}})");
    Load();
    auto& friends = Service<FriendsManager>();
    const auto ben = std::make_shared<SocialData>();
    ben->Id = "7";
    friends.SetFacebookFriends({ben});
    friends.AddLoss("7");
    friends.SetFacebookFriends({}); // signed out
    AttrDic document;
    friends.Serialize(document);
    EXPECT_EQ(Documents::ToJson(document["friends"].AsDic()["account_friends"]), R"({"7":["3","2"]})");
}

TEST_F(StoredFriendsTest, AnIdThatIsNoneIsSaidAndLeftOut) {
    GivePlayer(R"({"friends": {"imported_invited": true, "recorded_friends": ["7", "ann"], "blocked_users": ["bob"],
        "custom_friends": {"7": ["3", "1"], "cid": ["0", "0"]}}})");
    // The messages are expected before Load, because the ids are checked while the document is
    // parsed. Each bad id is dropped alone: "7" stays beside "ann" and beside "cid", and the
    // blocked list is written out with no entries.
    const ExpectedLog recorded("Error trying to add recorded friend. Invalid user id: ann");
    const ExpectedLog blocked("Error trying to block user. Invalid user id: bob");
    const ExpectedLog custom("Invalid friend id: cid, type: custom, source: ");
    Load();
    AttrDic document;
    Service<FriendsManager>().Serialize(document);
    EXPECT_EQ(
        Documents::ToJson(document["friends"]),
        R"({"custom_friends":{"7":["3","1"]},"blocked_users":[],"imported_invited":true,"recorded_friends":["7"]})");
}

} // namespace
} // namespace Tests
