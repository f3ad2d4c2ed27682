// The social page while the server takes its time.

#include "game/services/Clients.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/page/SocialCards.h"
#include "tests/framework/backend/grpc/FakeCallInvoker.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "Lexmoor/Rpc/leaderboard_service.pb.h"

namespace Lexmoor {

/// Outlives the game.
struct SlowServer {
    Tests::FakeCallInvoker backend;
    // The client is built on the backend and so has to be declared after it.
    LeaderboardServiceClient client{backend};
    Tests::FakeSession session;
    Tests::FakeConnectivity connectivity;
    Tests::FakeAnalytics analytics;
};

class SlowSocialPageTest : public SlowServer, public MapTest {
protected:
    // The fakes, the switch and the player are set before OpenPage opens the map, so that the game
    // starts with them.
    SlowSocialPageTest() {
        GiveService<LeaderboardServiceClient>(client);
        GiveService<Connectivity::ISessionWatcher>(session);
        GiveService<Connectivity::IConnectivityWatcher>(connectivity);
        GiveService<ServerEvents::IEventTracker>(analytics);
        SwitchOn("social_screen");
        GivePlayer(R"({"social_screen": {"show_tutorial": false}})");
    }
    // Leaves the card on the page with its request still unanswered, so that each test decides how
    // and when the server replies.
    void OpenPage() {
        OpenMapAt(60);
        Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
        PlayUntil([] { return !Engine::World::Current().FindComponents<SocialRankingsCardController>().empty(); });
        PlayFor(0.5);
    }
};

TEST_F(SlowSocialPageTest, TheRankingsOpenBeforeTheirCardHasItsAnswer) {
    OpenPage();
    // Counts the calls that nobody has taken yet; here the card's own is still open when its
    // button is clicked.
    ASSERT_EQ(backend.Count("Local"), 1);
    Engine::World::Current().FindComponents<SocialRankingsCardController>()[0]->OnButtonClick();
    PlayFor(1);
    EXPECT_FALSE(IsShown("ConfirmationPopup"))
        << TextOf("ConfirmationPopup/title") << ": " << TextOf("ConfirmationPopup/description");
    EXPECT_TRUE(IsShown("RankingsPopup"));
}

TEST_F(SlowSocialPageTest, TheirCardStillSaysThatThereIsNoPlaceWhenTheFriendsChange) {
    OpenPage();
    // The default answer carries position 0, which the card shows as no place.
    backend.Take("Local")->Answer();
    EXPECT_EQ(TextOf("rankings/place/value"), "--");
    // The friends' change makes the card draw itself again, and it must not turn the missing place
    // into a number.
    Service<FriendsManager>().OnFriendListChanged();
    EXPECT_EQ(TextOf("rankings/place/value"), "--");
}

TEST_F(SlowSocialPageTest, TheirCardSaysNothingOfAServerThatIsAwayAndAsksItAgain) {
    OpenPage();
    backend.Take("Local")->Fail(GRPC::StatusCode::Unavailable);
    PlayFor(1);
    EXPECT_FALSE(IsShown("ConfirmationPopup"));
    EXPECT_EQ(analytics.Last("ranking.load_error")["ranking"]["type"], "local");
    // The failed call has been taken, and a second of play has brought no new one: the card does
    // not retry by itself.
    EXPECT_EQ(backend.Count("Local"), 0);
    // Reports the connection as back, which is what makes the card ask again.
    connectivity.ConnectivityChange()(Connectivity::ConnectivityStatus::Connected);
    ASSERT_EQ(backend.Count("Local"), 1);
    lexmoor::rpc::Leaderboard::LocalResponse answer;
    answer.set_position(2);
    backend.Take("Local")->Answer(answer);
    EXPECT_EQ(TextOf("rankings/place/value"), "2");
    EXPECT_TRUE(IsShown("rankings/medals/second"));

    // Another report asks once more, this time to fail. The place 2 and its medal must go, as they
    // would otherwise be shown as current.
    connectivity.ConnectivityChange()(Connectivity::ConnectivityStatus::Connected);
    backend.Take("Local")->Fail(GRPC::StatusCode::Unavailable);
    EXPECT_EQ(TextOf("rankings/place/value"), "--");
    EXPECT_FALSE(IsShown("rankings/medals/second"));
}

} // namespace Lexmoor
