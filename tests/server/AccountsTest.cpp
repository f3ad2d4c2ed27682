/*
 * Plays clients against a running server and checks what they may do with accounts. The tests read
 * the outcome of a call, then its answer, and often what the server has kept, through SQL or the
 * files in its folder. A Device carries a user id, a token and a session: Login renews the session
 * in it, and the calls of a player need all three to match. Linking takes two calls,
 * LinkTestAccount and then Decide, with the confirm token from the first answer handed to the
 * second.
 */
#include "tests/server/ServerTest.h"

#include "engine/base/Files.h"

#include "BR/Rpc/Cindral/legal_agreement_service.pb.h"
#include "BR/Rpc/Cindral/offline_service.pb.h"
#include "BR/Rpc/Ostrel/notification_service.pb.h"
#include "Lexmoor/Rpc/account_merge.pb.h"
#include "Lexmoor/Rpc/inbox_service.pb.h"
#include "Lexmoor/Rpc/leaderboard_service.pb.h"

#include <future>

namespace Tests {
namespace {

using namespace lexmoor::rpc;
namespace ostrel = br::rpc::ostrel;
using Link = User::Link;

class AccountsTest : public ServerTest {
protected:
    using ServerTest::ServerTest;

    // Tells by who last updated the app data whether the client has to drop its own document and
    // take the server's.
    static bool IsForced(const Answer<User::Login::Response>& login) {
        return login->generic_data().app_data_updated_by() == User::BACKEND;
    }

    // The first link of "tester" goes through with the default token, and a later one with another
    // token is refused. The wanted response travels along in each request, so the same helper
    // shows both that a usual server ignores it and that one started for test links returns it.
    Answer<Link::Response> LinkTestAccount(const Device& device, const std::string& accessToken = "secret") {
        Link::Request request;
        *request.mutable_context() = device.Context();
        request.mutable_engine()->set_external_id("tester");
        request.mutable_engine()->set_access_token(accessToken);
        Link::Response& wanted = *request.mutable_engine()->mutable_response(); // only a server for tests obeys it
        wanted.set_type(Link::LINKED_TO_LOOSE);
        wanted.set_confirm_link_token("ticket");
        return Call<Link::Response>(device, "cindral.UserService/Link", request);
    }

    // Answers the question that LinkTestAccount has brought. The token belongs to the device that
    // was asked: another player who sends it gets an error.
    Answer<Link::Confirm::Response> Decide(const Device& device, const std::string& token, Link::Decision decision) {
        Link::Confirm::Request request;
        *request.mutable_context() = device.Context();
        request.set_confirm_link_token(token);
        request.set_decision(decision);
        return Call<Link::Confirm::Response>(device, "cindral.UserService/LinkConfirm", request);
    }

    // The user of the topic is given apart from the device, so that a test can ask for the topics
    // of somebody else.
    static ostrel::SubscribeRequest Subscription(const Device& device, std::uint64_t topicsUser) {
        ostrel::SubscribeRequest request;
        *request.mutable_request_context() = device.BasicContext();
        request.add_topics("user/" + std::to_string(topicsUser));
        return request;
    }
};

TEST_F(AccountsTest, AnAccountBelongsToItsTokenAndOutlivesAPowerCut) {
    // The id has its top bit set, so as a signed 64-bit integer, the kind that SQLite stores, it
    // is negative. The account must be found under it all the same, also after the restart.
    Device device{0xFFFF'0000'0000'0001, "my own token"};
    const auto first = Login(device);
    EXPECT_TRUE(first->generic_data().user().is_ngu());
    EXPECT_FALSE(IsForced(first)) << "it would wipe what was played offline";
    EXPECT_EQ(Sync(device, R"({"name": "Ada"})").Outcome, "ok");

    // Other tests end the server with Stop. Here it gets no orderly end, so whatever was answered
    // with "ok" has to be in the store by then, the session included.
    server.Kill();
    server.Start();
    EXPECT_EQ(Sync(device, R"({"name": "Ada L."})").Outcome, "ok") << "sessions go on";
    Device thief{device.UserId, "another token"};
    EXPECT_EQ(Login(thief).Outcome, "invalid_security_token_error");

    // Login writes the new session into the device, hence the copy: it keeps the old session,
    // which the second login puts to an end.
    const Device before = device;
    const auto second = Login(device);
    EXPECT_FALSE(second->generic_data().user().is_ngu());
    EXPECT_EQ(GameOf(second.Message)["user"]["name"], "Ada L.");
    EXPECT_EQ(Sync(before, "{}").Outcome, "session_lost_error");
    // A part of the token is enough to find it if the column held it as plain text.
    EXPECT_EQ(server.Value("SELECT count(*) FROM devices WHERE token_hash LIKE '%own token%'"), "0");
}

TEST_F(AccountsTest, OneUserCannotReadOrChangeAnothersData) {
    Device victim = NewPlayer(1);
    const Device thief = NewPlayer(2);
    Sync(victim, R"({"name": "Ada"})");

    // The messages reach for the victim in different ways: remove and sync carry the victim's own
    // context, while save, inbox, agreement and subscribe carry the thief's context next to the
    // victim's id or topic. The block messages name just the user id.
    User::Remove::Request remove;
    *remove.mutable_request_context() = victim.BasicContext();
    Social::SavePlayerRequest save;
    *save.mutable_context() = thief.Context();
    save.mutable_player()->set_id(victim.UserId);
    Social::BlockUserRequest block;
    block.set_user_id(victim.UserId);
    block.set_blocked_user_id(thief.UserId);
    Social::BlockedUsersRequest blocked;
    blocked.set_user_id(victim.UserId);
    Inbox::Messages::Request inbox;
    *inbox.mutable_context() = thief.Context();
    inbox.set_user_id(victim.UserId);
    LegalAgreement::Request agreement;
    *agreement.mutable_context() = thief.Context();
    agreement.set_user_id(victim.UserId);
    const Packet::Request sync = SyncRequest(victim, "{}");
    const ostrel::SubscribeRequest subscribe = Subscription(thief, victim.UserId);

    const std::map<std::string, const google::protobuf::Message*> attempts{
        {"cindral.PacketService/Packet", &sync},    {"cindral.UserService/RemoveUser", &remove},
        {"SocialService/SavePlayer", &save},        {"SocialService/BlockUser", &block},
        {"SocialService/UnblockUser", &block},      {"SocialService/BlockedUsers", &blocked},
        {"InboxService/GetMessages", &inbox},       {"cindral.LegalAgreementService/Send", &agreement},
        {"ostrel.Subscriber/Subscribe", &subscribe}};
    // Three callers try each of the nine methods, 27 calls in all: a thief who is properly logged
    // in, one who puts the victim's id beside the thief's token and session, and one without any
    // login. The same outcome for all of them gives away nothing about which part was wrong.
    for (const Device& caller : {thief, Device{victim.UserId, thief.Token, thief.SessionId}, Device()})
        for (const auto& [method, request] : attempts)
            EXPECT_EQ(Call(caller, method, *request).Outcome, "session_lost_error") << method;
    // Here the id and the session are right and the token alone is wrong, so knowing a session is
    // not enough.
    EXPECT_EQ(Sync({victim.UserId, thief.Token, victim.SessionId}, "{}").Outcome, "session_lost_error");

    // A device with a foreign token gets into the account when the login brings the operator's
    // token. That login does not bind the device to the account, so the next one without the
    // operator's token is refused again. The document is forced on it, since the device has none
    // of the victim's.
    Device support{victim.UserId, thief.Token};
    EXPECT_EQ(Login(support, "a guess").Outcome, "access_restricted_error");
    const auto opened = Login(support, TestServer::OperatorToken);
    EXPECT_TRUE(IsForced(opened));
    EXPECT_EQ(GameOf(opened.Message)["user"]["name"], "Ada");
    EXPECT_EQ(Login(support).Outcome, "invalid_security_token_error") << "the link lasts for one run";
}

TEST_F(AccountsTest, BadRequestsChangeNothing) {
    Device device = NewPlayer(1);
    Sync(device, R"({"name": "Ada"})");

    // One document nests 50,000 arrays, which would exhaust the stack of a parser that recurses
    // without a limit, and the other holds a string of 5 MiB.
    const std::string deep = R"({"a":)" + std::string(50'000, '[') + std::string(50'000, ']') + "}";
    const std::string large = R"({"a":")" + std::string(5 << 20, 'x') + "\"}";
    // The call itself succeeds for these documents; the failure stands in the response of the one
    // command, where the client can match it to what it sent.
    for (const std::string& document : {std::string(), std::string("[]"), std::string("{"), deep, large})
        EXPECT_TRUE(Sync(device, document)->data(0).commands(0).response().Is<Packet::Command::Error>());

    // The first command is good and would replace the document with an empty one; the second is
    // blank. The packet has to be refused as a whole, for if the first were carried out, the name
    // would be missing from the login at the end.
    Packet::Request halfGood = SyncRequest(device, "{}");
    halfGood.mutable_data()->add_commands();
    EXPECT_EQ(Call(device, "cindral.PacketService/Packet", halfGood).Outcome, "rpc_error");
    User ignored;
    // Both bytes have the continuation bit set, so the message ends in the middle of a varint and
    // cannot be parsed.
    EXPECT_EQ(CallWithBytes(device, "cindral.PacketService/Packet", "\xFF\xFF", ignored), "rpc_error");
    EXPECT_NE(CallWithBytes(device, "cindral.PingService/Ping", std::string(31 << 20, '\0'), ignored), "ok");
    // In gRPC, status 12 stands for a method that is not implemented.
    EXPECT_EQ(CallWithBytes(device, "cindral.UserService/Nothing", "", ignored), "status 12");
    EXPECT_EQ(GameOf(Login(device).Message)["user"]["name"], "Ada");
}

TEST_F(AccountsTest, AnEventKeepsItsPlaceInItsRun) {
    const Device device = NewPlayer(1);
    Track::AuthorizedRequest request;
    *request.mutable_context() = device.Context();
    Track::Event& event = *request.add_events();
    event.set_id("now");
    event.set_type("game.start");
    event.set_num(7);
    EXPECT_EQ(Call(device, "cindral.TrackService/Track", request).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT num FROM events"), "7");
    // SQLite gives integers back as signed, so a session id with its top bit set is printed as a
    // negative number. The cast makes the expected text follow suit.
    EXPECT_EQ(server.Value("SELECT session_id FROM events"),
              std::to_string(static_cast<std::int64_t>(device.SessionId)));

    // Events that are sent later name the session in which they happened, here 5, and are kept
    // under that and not under the session of the call. The copy needs an id of its own, because
    // an event with a known id is not stored again.
    OfflineEvent::TrackEventsRequest late;
    *late.mutable_context() = device.Context();
    *late.add_events()->mutable_event() = event;
    late.mutable_events(0)->mutable_event()->set_id("earlier");
    late.mutable_events(0)->mutable_common_data()->set_session_id(5);
    EXPECT_EQ(Call(device, "cindral.OfflineService/SendTrackEvents", late).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT session_id FROM events WHERE id = 'earlier'"), "5");
}

TEST_F(AccountsTest, CallsWithoutALoginAreSmall) {
    // Anyone can make this call, so its size is bounded: 1000 events pass, and one more makes the
    // server refuse them.
    Track::UnauthorizedRequest request;
    for (int i = 0; i < 1000; ++i) {
        request.add_events()->set_id(std::to_string(i));
        request.mutable_events(i)->set_type("game.start");
    }
    EXPECT_EQ(Call(Device(), "cindral.TrackService/UnauthorizedTrack", request).Outcome, "ok");
    request.add_events();
    EXPECT_EQ(Call(Device(), "cindral.TrackService/UnauthorizedTrack", request).Outcome, "rpc_error");
    // The answer speaks of the missing login although the message is not even of the kind that
    // this method takes.
    EXPECT_EQ(Call(Device(), "cindral.PacketService/Packet", request).Outcome, "session_lost_error");

    // Login, too, is open to anyone, and a token of 2 MiB is refused there.
    Device device{1, std::string(2 << 20, 'x')};
    EXPECT_EQ(Login(device).Outcome, "rpc_error");
}

TEST_F(AccountsTest, NothingIsKeptOfADeletedPlayer) {
    Device device = NewPlayer(1);
    Sync(device, R"({"name": "Ada Lovelace"})");
    const Device other = NewPlayer(2);
    // Gives user 2 a second device row with the token hash of user 1. One token now opens both
    // accounts, and removing user 2 through it has to take user 1 along.
    server.Value("INSERT INTO devices SELECT 2, token_hash, 1 FROM devices WHERE user_id = 1"); // as by a link
    device.UserId = 2;
    Login(device);
    EXPECT_EQ(server.Value("SELECT count(*) FROM users"), "2");
    User::Remove::Request remove;
    *remove.mutable_request_context() = device.BasicContext();
    EXPECT_EQ(Call(device, "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT count(*) FROM users"), "0") << "the guest that the device was before goes, too";
    // Searches the raw bytes, because SQLite can leave the content of deleted rows in free pages,
    // where a query would not show it. The name must be gone from the files beside the store as
    // well.
    for (const auto& file : std::filesystem::directory_iterator(server.Folder()))
        if (file.is_regular_file())
            EXPECT_EQ(Engine::ReadWholeFile(file)->find("Ada Lovelace"), std::string::npos) << file;
}

TEST_F(AccountsTest, WhatIsSentAgainCountsOnceAndPushesRepeatUntilAcknowledged) {
    const Device device = NewPlayer(1);
    // The first packet is carried out but its answer gets lost, as on a bad connection. The client
    // cannot tell this from a packet that never arrived, so it sends the same command again later.
    server.SetFaults(R"([{"method": "Packet", "times": 1, "drop": true, "push": {"name": "gift"}}])");
    EXPECT_EQ(Sync(device, R"({"n": 1})", "first").Outcome, "status 14");
    // The push was queued with the lost answer and has to come with the next one. It is looked for
    // at the end, as other pushes may stand before it.
    EXPECT_EQ(Sync(device, R"({"n": 2})")->push().commands().rbegin()->name(), "gift");
    // By now the store holds n = 2. The repeated command "first" gets an answer with its own id
    // but is not carried out again, or it would put the older n = 1 back.
    const auto again = Sync(device, R"({"n": 1})", "first");
    EXPECT_EQ(again->data(0).pid(), 7);
    EXPECT_EQ(again->data(0).commands(0).id(), "first");
    EXPECT_EQ(server.Value("SELECT document FROM users"), R"({"n": 2})");

    // Acknowledges the pushes of the last answer by their ids. Until then they come with each
    // answer; afterwards there is none left to send.
    Packet::Request acknowledgement = SyncRequest(device, "{}");
    for (const auto& push : again->push().commands())
        acknowledgement.add_acks(push.id());
    EXPECT_FALSE(Call<Packet::Response>(device, "cindral.PacketService/Packet", acknowledgement)->has_push());

    OfflineEvent::TrackEventsRequest copies;
    *copies.mutable_context() = device.Context();
    // Two events with one id in the same call stand for a repeat, and one row is stored.
    for (int i = 0; i < 2; ++i) {
        Track::Event& event = *copies.add_events()->mutable_event();
        event.set_id("the same");
        event.set_type("game.start");
    }
    EXPECT_EQ(Call(device, "cindral.OfflineService/SendTrackEvents", copies).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT count(*) FROM events"), "1");
}

TEST_F(AccountsTest, ADeviceThatChangesItsAccountTakesTheServersDocumentUntilItHasSynced) {
    const Device owner = NewPlayer(1);
    // The question about linking later sums this document up as level 9 and gold 70: the level is
    // that of the more advanced language, not the sum 11.
    Sync(owner, R"({"resources": {"gold": 70}, "language_progression": {"en": {"level": 9}, "de": {"level": 2}}})");
    // The account was linked to nobody, so there is nothing to ask; the second time it is found
    // linked to this same user. Neither answer is the one that the request wishes for.
    EXPECT_EQ(LinkTestAccount(owner)->type(), Link::NONE);
    EXPECT_EQ(LinkTestAccount(owner)->type(), Link::LINKED_TO_SAME);

    Device second = NewPlayer(2);
    EXPECT_EQ(LinkTestAccount(second, "a guess").Outcome, "invalid_link_provider_token_error");
    // This device has an account of its own while "tester" belongs to user 1, so the server
    // changes nothing yet and asks, with a summary of the other account and a token for the
    // answer.
    const auto question = LinkTestAccount(second);
    EXPECT_EQ(question->type(), Link::LOOSE_TO_LINKED);
    AccountMerge::UserInfo info;
    ASSERT_TRUE(question->info().data().UnpackTo(&info));
    EXPECT_EQ(info.ShortDebugString(), "level: 9 gold: 70");

    const std::string token = question->confirm_link_token();
    EXPECT_EQ(Decide(NewPlayer(3), token, Link::CHANGE).Outcome, "invalid_link_data_error");
    // The answer names the account to go on with. The device keeps its own token and must take
    // over the new user id itself.
    second.UserId = Decide(second, token, Link::CHANGE)->user_id();
    EXPECT_EQ(second.UserId, owner.UserId);
    EXPECT_TRUE(IsForced(Login(second)));
    // A login whose answer is lost must not use up the order to take the server's document. It
    // stands until a sync shows that the client goes on from there.
    EXPECT_TRUE(IsForced(Login(second)));
    Sync(second, "{}");
    EXPECT_FALSE(IsForced(Login(second)));

    User::Remove::Request remove;
    *remove.mutable_request_context() = second.BasicContext();
    EXPECT_EQ(Call(second, "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT count(*) FROM links"), "0");
    // The ids 1 to 3 are taken by the players above, so this one starts a new account with no
    // earlier document to replace.
    second.UserId = 4;
    EXPECT_FALSE(IsForced(Login(second))) << "it has begun anew by itself";
    // This device still holds the id and the progress of the account that the other one has
    // deleted. Its login begins an empty account under the old id, and the document is forced so
    // that the deleted progress does not come back.
    Device unaware = owner;
    EXPECT_TRUE(IsForced(Login(unaware)));
    EXPECT_TRUE(IsForced(Login(unaware)));
    Sync(unaware, "{}");
    EXPECT_FALSE(IsForced(Login(unaware)));
}

// Starts the server with the option that makes it return the response wished for in
// LinkTestAccount.
struct TestLinksTest : AccountsTest {
    TestLinksTest() : AccountsTest({"--obey-test-links"}) {}
};

TEST_F(TestLinksTest, DictateTheAnswerWhenTheServerIsToldSo) {
    const Device device = NewPlayer(1);
    // The debug text lists the fields that are set, so the comparison also shows that nothing was
    // added to the wanted response.
    EXPECT_EQ(LinkTestAccount(device)->ShortDebugString(), "type: LINKED_TO_LOOSE confirm_link_token: \"ticket\"");
    // KEEP leaves the device with its own user id and moves the link to it.
    EXPECT_EQ(Decide(device, "ticket", Link::KEEP)->user_id(), device.UserId);
    EXPECT_EQ(server.Value("SELECT external_id FROM links"), "tester");
}

TEST_F(AccountsTest, PlayersAreRankedAndBlocked) {
    std::vector<Device> devices;
    for (const int points : {10, 30, 20}) {
        // The reference is good for this round only: the next emplace_back may move the devices to
        // other memory.
        const Device& device = devices.emplace_back(NewPlayer(devices.size() + 1));
        Social::SavePlayerRequest save;
        *save.mutable_context() = device.Context();
        save.mutable_player()->set_id(device.UserId);
        save.mutable_player()->set_points(points);
        EXPECT_EQ(Call(device, "SocialService/SavePlayer", save).Outcome, "ok");
    }
    Leaderboard::LocalRequest ask;
    *ask.mutable_context() = devices[0].Context();
    ask.set_limit(2);
    // By points the order is 2 (30), 3 (20), 1 (10), and the limit keeps the first two. Places in
    // the list count from 0, which is not printed as it is the default. The position after the
    // list fits the asker's third place, counted from 1, although the asker is not listed.
    EXPECT_EQ(Call<Leaderboard::LocalResponse>(devices[0], "LeaderboardService/Local", ask)->ShortDebugString(),
              "players { social_player { id: 2 points: 30 } } "
              "players { social_player { id: 3 points: 20 } position: 1 } position: 3");

    Social::BlockUserRequest block;
    block.set_user_id(1);
    block.set_blocked_user_id(3);
    // Sends the block request where other tests send a BlockedUsersRequest. Protobuf knows fields
    // by number, so this works as long as user_id has the same number in both.
    const auto blocked = [&] {
        return Call<Social::BlockedUsersResponse>(devices[0], "SocialService/BlockedUsers", block)->ShortDebugString();
    };
    Call(devices[0], "SocialService/BlockUser", block);
    EXPECT_EQ(blocked(), "blocked_users { id: 3 points: 20 }");
    Call(devices[0], "SocialService/UnblockUser", block);
    EXPECT_EQ(blocked(), "");
}

TEST_F(AccountsTest, ListenersGetWhatTheOperatorPublishesAndAreToldToComeBack) {
    const Device device = NewPlayer(1);
    ostrel::PublishRequest publish;
    publish.mutable_notification()->set_topic("user/1");
    Device publisher;
    Social::UsersStatusRequest status;
    status.add_users(1);

    // A future from std::async waits in its destructor. Kept out here, it lets the callback return
    // while the server stops; as a local of the callback it would hold up the very listener that
    // the server has to part with.
    std::future<void> stopped;
    const auto onMessage = [&](const std::string& message) {
        // An empty message comes first, once the subscription stands. The checks and the
        // publishing below happen in that call, when a listener is certain to be there, and the
        // published notification then arrives as a second message, which stops the server.
        if (!message.empty()) {
            stopped = std::async([&] { server.Stop(); });
            return true;
        }
        EXPECT_TRUE(
            Call<Social::UsersStatusResponse>(device, "SocialService/UsersStatus", status)->users_status().at(1));
        EXPECT_EQ(Call(device, "ostrel.Publisher/Publish", publish).Outcome, "access_restricted_error");
        // The publisher has no login at all; the operator's token in the header is what allows the
        // call.
        publisher.Authorization = std::string("Bearer ") + TestServer::OperatorToken;
        EXPECT_EQ(Call(publisher, "ostrel.Publisher/Publish", publish).Outcome, "ok");
        return true;
    };
    EXPECT_EQ(Listen(device, "ostrel.Subscriber/Subscribe", Subscription(device, 1), onMessage), "status 14");
    EXPECT_TRUE(stopped.valid());
}

TEST_F(AccountsTest, FaultsComeAsOftenAsAsked) {
    Device device{1, "token"};
    // Faults for one method are used up in order: two logins fail, the third is delayed by 0.2 s,
    // loses its game data and gains an upgrade hint, and the fourth is normal again.
    server.SetFaults(R"([{"method": "Login", "times": 2, "error": {"maintenanceError": {"title": "Später"}}},
                         {"method": "Login", "times": 1, "delay": 0.2, "without": "game_data",
                          "answer": {"genericData": {"suggestedUpgrade": {"version": "2"}}}}])");
    EXPECT_EQ(Login(device).Outcome, "maintenance_error");
    EXPECT_EQ(Login(device).Outcome, "maintenance_error");
    // Taken after the two failures, so that it times the delayed login alone. There is no upper
    // bound, as a busy machine may take longer.
    const auto start = std::chrono::steady_clock::now();
    const auto spoiled = Login(device);
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(200));
    EXPECT_FALSE(spoiled->has_game_data());
    EXPECT_EQ(spoiled->generic_data().suggested_upgrade().version(), "2");
    EXPECT_TRUE(Login(device)->has_game_data());

    server.SetFaults(R"([{"method": "Login", "odd": 1}])"); // each field
    EXPECT_FALSE(Login(device)->has_game_data());
}

TEST_F(AccountsTest, ASecondServerDoesNotShareThePort) {
    // Sockets can be set up to share a port on some systems, and clients would then land on either
    // server. Each of the two ports has to make the second server fail at its start.
    EXPECT_THROW(TestServer({"--port", std::to_string(server.Port())}), std::runtime_error);
    EXPECT_THROW(TestServer({"--http-port", std::to_string(server.HttpPort())}), std::runtime_error);
}

} // namespace
} // namespace Tests
