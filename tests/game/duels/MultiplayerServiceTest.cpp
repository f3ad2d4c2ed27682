// The game's door to the server, with nobody behind it.

#include "game/duels/friends/MultiplayerFriendsController.h"
#include "game/duels/online/MultiplayerService.h"
#include "game/model/player/PlayerServices.h"
#include "game/services/Clients.h"
#include "tests/framework/backend/BackendTest.h"

#include "framework/backend/grpc/BindGrpcClient.h"

#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace {

using namespace Lexmoor;
using GRPC::StatusCode;
using lexmoor::rpc::MultiPlayer;

// Tests take a waiting call out of the fake backend by its method name and end it by hand, with
// Answer or Fail, so nothing happens between client and server that the test hasn't ordered. What
// the service reports is appended to news, so comparing one string checks which events came and in
// what order.
class MultiplayerServiceTest : public Tests::BackendTest {
protected:
    struct Player : Object, IPlayerData {
        std::string Id() const override { return "5"; }
        std::uint64_t IdAsULong() const override { return 5; }
        std::string Name() const override { return "Ann"; }
        int Level() const override { return 60; }
    };

    void SetUp() override {
        Install();
        Duels().ServiceStarted.Add([this] { news += "started "; });
        Duels().NotificationReceived.Add([this](const auto&) {
            news += "item ";
            // The word is appended before the throw, so news still shows that the message arrived.
            throw InvalidOperationException("a listener's fault");
        });
        Duels().NotificationError.Add([this](const auto&) { news += "error "; });
    }
    // The body runs before the members are destroyed, so player, whose address the container
    // holds, and news, which the listeners write to, still exist while End() runs.
    ~MultiplayerServiceTest() override { End(); }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<IPlayerData>().ToInstance(&player);
        GRPC::BindUncompressedGrpcClient<MultiPlayerServiceClient>(container);
        container.Bind<MultiplayerService>().ToSingle();
    }
    static MultiplayerService& Duels() { return Service<MultiplayerService>(); }
    // The returned handle plays the server's side: the test streams messages through it, fails it
    // or asks whether the client has cancelled it.
    std::shared_ptr<Tests::FakeCallInvoker::Waiting> OpenStream() {
        app->TriggerGameWasLoaded();
        Pass(0.25);
        return backend->Take("Notifications");
    }

    Player player;
    std::string news;
};

TEST_F(MultiplayerServiceTest, TheStreamOutlivesItsListenersFaultsAndComesBackAfterItsOwn) {
    auto stream = OpenStream();
    EXPECT_EQ(stream->RequestAs<MultiPlayer::Notification::NotificationRequest>().user_id(), 5);
    EXPECT_TRUE(stream->call.Options.NoCompress);
    {
        // The braces end this expectation before the stream itself fails, so it covers just the
        // two messages whose listener throws.
        const Tests::ExpectedLog log("a listener's fault");
        stream->Stream(MultiPlayer::Notification());
        stream->Stream(MultiPlayer::Notification());
    }
    stream->Fail(StatusCode::Unavailable);
    EXPECT_EQ(news, "started item item error ");
    // Nothing at 4.5 seconds and a call by 5.5: the retry waits for its delay and doesn't follow
    // the failure at once.
    Pass(4.5);
    EXPECT_EQ(backend->Count("Notifications"), 0);
    Pass(1);
    stream = backend->Take("Notifications");

    // Registering again replaces the open stream. With the reconnection above, that makes the two
    // further "started" at the end of news.
    Duels().RegisterForNotifications();
    EXPECT_TRUE(stream->IsCancelled()) << "there is one at a time";
    stream = backend->Take("Notifications");
    app->TriggerGameWillRestart();
    EXPECT_TRUE(stream->IsCancelled());
    // A stream cancelled by the restart may still deliver. Neither its message nor its failure may
    // reach news, and ten seconds, well over the delay, bring no new call.
    stream->Stream(MultiPlayer::Notification());
    stream->Fail(StatusCode::Unavailable);
    Pass(10);
    EXPECT_EQ(backend->Count("Notifications"), 0);
    EXPECT_EQ(news, "started item item error started started ");
}

TEST_F(MultiplayerServiceTest, TheStreamComesBackWithTheConnection) {
    OpenStream()->Fail(StatusCode::Unavailable);
    EXPECT_EQ(backend->Count("Notifications"), 0);
    // No time passes between the failure and this answer, so it is the ping that reopens the
    // stream and not the delay.
    backend->Take("Ping")->Answer();
    EXPECT_EQ(backend->Count("Notifications"), 1);
}

TEST_F(MultiplayerServiceTest, CallsReportTheirEndUnlessTheyWereCancelled) {
    // A null error means success.
    const auto report = [this](const PlatformError* error) { news += error ? "failed " : "done "; };
    const CancellationSource source;
    Duels().JoinCompetitive("table", report, source.Token());
    const auto join = backend->Take("JoinCompetitive");
    EXPECT_EQ(join->RequestAs<MultiPlayer::Competitive::JoinRequest>().table(), "table");
    // The token is cancelled before the call ends, so the report stays silent even though the call
    // then fails.
    source.Cancel();
    join->Fail(StatusCode::Cancelled);
    EXPECT_EQ(news, "");

    Duels().ResolveWord("m", "STOP", 3, report);
    const auto claim = backend->Take("ResolveWord");
    EXPECT_EQ(claim->RequestAs<MultiPlayer::Match::ResolveWordRequest>().extra_points(), 3);
    claim->Answer();
    Duels().DeclineFriendlyMatch("r", report);
    backend->Take("DeclineFriendlyMatch")->Fail(StatusCode::Unavailable);
    EXPECT_EQ(news, "done failed ");
}

/// Or the opponent would play on alone.
TEST_F(MultiplayerServiceTest, AMatchIsLeftUntilTheServerHearsItOrTheStreamEnds) {
    Duels().RegisterForNotifications();
    Duels().LeaveMatch("m");
    backend->Take("LeaveMatch")->Fail(StatusCode::Unavailable);
    // Six seconds are enough for the failed call to be sent again with the same match id.
    Pass(6);
    const auto again = backend->Take("LeaveMatch");
    EXPECT_EQ(again->RequestAs<MultiPlayer::Match::LeaveRequest>().match_id(), "m");
    again->Fail(StatusCode::Unavailable);
    // A new stream ends the repetition: after this second failure ten seconds pass without another
    // try.
    Duels().RegisterForNotifications();
    Pass(10);
    EXPECT_EQ(backend->Count("LeaveMatch"), 0);
}

TEST(FriendsListTest, FriendsWhoAreOnlineComeFirstEachGroupByName) {
    const auto row = [](const char* name, bool isOnline) {
        auto player = std::make_shared<SocialData>();
        player->Name = name;
        return MultiplayerFriendCellData{.UserData = player, .IsOnline = isOnline};
    };
    const auto arrange = [](std::vector<MultiplayerFriendCellData> friends) {
        std::string text;
        // A title is a row of its own, and its IsOnline tells which group it heads.
        for (const auto& each : MultiplayerFriendsListController::Arrange(std::move(friends)))
            text += (each.IsTitle() ? each.IsOnline ? "online:" : "offline:" : each.UserData->Name) + " ";
        return text;
    };
    // Carl precedes bob, as in plain byte order, where 'C' is 67 and 'b' is 98.
    EXPECT_EQ(arrange({row("bob", true), row("Alice", false), row("Carl", true)}), "online: Carl bob offline: Alice ");
    // A group without friends gets no title, so an empty list stays empty.
    EXPECT_EQ(arrange({row("bob", false)}), "offline: bob ");
    EXPECT_EQ(arrange({}), "");
}

} // namespace
