// One call is lost, and everything works again a moment later.

#include "game/contracts/store/Store.h"
#include "game/events/model/EventsModel.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/ServerClient.h"

namespace Lexmoor {
namespace {

// Each test first brings the player of the constructor into a working session, then makes one
// exchange with the server fail, and plays on without touching the failed part again. The wait
// afterwards gives the game time to recover by itself.
class LostCallsTest : public Tests::OnlineTest {
protected:
    LostCallsTest() {
        GivePlayer(R"({"name": "Ann", "resources": {"gold": 100}, "multiplayer": {"game_count": 5},
            "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_multiplayer_tutorial_popup"}]}})");
        GivePlayerAtLevel(60);
        GiveConfig(R"({"store_v11": {"offers_config": []}})");
        SaveGivenPlayer();
    }
    // The fault is spent after one call of the method, so a repeated call gets its normal answer.
    // SetFaults takes the whole list, and this one replaces what was set before.
    void Lose(const std::string& method) {
        server.SetFaults("[{\"method\": \"" + method + R"(", "times": 1, "error": {"unavailableError": {}}}])");
    }
    static FriendsManager& Friends() { return Service<FriendsManager>(); }
    // Launches the game itself and returns once the friend is loaded, so a test may use him at
    // once. The 7 of NewPlayer and the "7" given to the friends manager have to stay the same id.
    void BefriendBen() {
        const Tests::Device ben = others.NewPlayer(7);
        others.Sync(ben, R"({"name": "Ben", "language_progression": {"en": {"level": 12}}})");
        Launch();
        Friends().AddCustomFriendId("7");
        PlayUntil([] { return Friends().GetFriend("7") != nullptr; });
    }

    Tests::ServerClient others{server};
};

/// "If you have paid, your goods come by letter."
TEST_F(LostCallsTest, APaidOrdersLetterComesInTheSameSession) {
    constexpr int kCoins = 101;
    Launch();
    PlayFor(12);
    const auto& products = Service<IGameProductProvider>();
    PlayUntil([&] { return products.Find(kCoins) != nullptr; });
    Service<IGameStorePurchaseHandler>().StartPurchase(products.Find(kCoins)->Item,
                                                       GameStoreTrackingSource::StorePopup);
    Play("wait payment");
    // The panel is already up, so the server is gone just before the tap that pays.
    server.Kill();
    Play("tap payment/panel/buttons/buy\ngone PurchaseBlocker\nwait ConfirmationPopup");
    server.Start();
    PlayFor(300);
    EXPECT_FALSE(Service<InboxManager>().Messages().empty());
}

TEST_F(LostCallsTest, WhomThePlayerUnblocksOfflineStaysUnblocked) {
    BefriendBen();
    Friends().BlockUserId("7", "friends_list");
    // The server must know of the block before the game goes offline. Otherwise there would be
    // nothing that the next online start could bring back.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM blocks") == "1"; });
    Launch(Network::Offline);
    Friends().UnBlockUserId("7");
    PlayFor(1);
    Launch();
    PlayFor(3);
    EXPECT_TRUE(Friends().BlockedUserIds().empty());
    EXPECT_TRUE(Friends().HasFriends());
}

TEST_F(LostCallsTest, FriendsAreListedOnceTheConnectionIsBack) {
    BefriendBen();
    // Set only after BefriendBen, whose own launch could use up the single fault.
    Lose("LinkMapping");
    Launch();
    PlayFor(120);
    EXPECT_TRUE(Friends().GetFriend("7"));
}

TEST_F(LostCallsTest, ATournamentIsJoinedOnceTheConnectionIsBack) {
    // Set before the launch, so the session begins on this date and not on the day the test is
    // run.
    SetDate("2027-01-06T12:00");
    Lose("IsPlayerRegistered");
    Launch();
    PlayFor(120);
    EXPECT_TRUE(Service<EventsModel>().RunningEvent<TournamentEventModel>());
}

} // namespace
} // namespace Lexmoor
