/*
 * Puts load and bad manners on a real server: oversized packed bytes, requests that never end, a
 * document with 100,000 members and events from callers who haven't logged in. The helpers build
 * such input or time a piece of work, and the tests compare the outcome of a call with what the
 * database or the next login shows. Time limits are taken relative to a second measurement, so
 * that they hold on slow machines too.
 */
#include "tests/server/ServerTest.h"

#include "BR/Rpc/Cindral/track_service.pb.h"

#include <arpa/inet.h>

#include <sys/socket.h>
#include <unistd.h>

namespace Tests {
namespace {

using namespace std::chrono_literals;

class StrangersTest : public ServerTest {
protected:
    /// Somebody who begins to ask for a file, and takes their time.
    int BeginToAsk() const {
        // Four bytes are no whole request, so the server goes on waiting for the rest. The caller
        // owns the descriptor and has to close it.
        const int connection = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(server.HttpPort()));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        EXPECT_GT(write(connection, "GET ", 4), 0);
        return connection;
    }

    static std::chrono::duration<double> TimeOf(const std::function<void()>& work) {
        const auto begin = std::chrono::steady_clock::now();
        work();
        return std::chrono::steady_clock::now() - begin;
    }

    static Track::UnauthorizedRequest EventsOf(const Device& device, const std::string& prefix, int count) {
        // The context in the request names the device's user, whoever makes the call. Ids count
        // from 0: "old" and 10 give old0 to old9.
        Track::UnauthorizedRequest request;
        *request.mutable_context() = device.Context();
        for (int i = 0; i < count; ++i) {
            Track::Event& event = *request.add_events();
            event.set_id(prefix + std::to_string(i));
            event.set_type("game.start");
        }
        return request;
    }
};

TEST_F(StrangersTest, WhatIsPackedIsReadUnlessItIsTooLarge) {
    const Device device = NewPlayer(1);
    const std::string document = R"({"name": "Ada", "pad": ")" + std::string(1 << 20, 'x') + "\"}";
    Packet::Response answer;
    EXPECT_EQ(CallWithBytes(device, "cindral.PacketService/Packet",
                            Gzip(SyncRequest(device, document).SerializeAsString()), answer),
              "ok");
    EXPECT_EQ(server.Value("SELECT document FROM users"), document);

    // 100 MiB of zeros pack into a small fraction of that, so a limit on the bytes received would
    // let them pass; what counts is the size once unpacked.
    const std::string bomb = Gzip(std::string(100 << 20, '\0'));
    EXPECT_EQ(CallWithBytes(device, "cindral.PacketService/Packet", bomb, answer), "rpc_error");
    EXPECT_EQ(CallWithBytes(Device(), "cindral.PingService/Ping", bomb, answer), "rpc_error");
    // These 25 MiB come without a session, and the outcome speaks of the session rather than of
    // the size.
    EXPECT_EQ(CallWithBytes(Device(), "cindral.PacketService/Packet", std::string(25 << 20, 'x'), answer),
              "session_lost_error")
        << "and nobody has read it";
}

TEST_F(StrangersTest, SlowOnesHoldUpNeitherOthersNorTheEnd) {
    std::vector<int> connections;
    for (int i = 0; i < 20; ++i)
        connections.push_back(BeginToAsk());
    EXPECT_EQ(Http("/deploy/lexmoor/mobile/production/version.pb.bin").Status, 200);
    // The connections must still be open here, or the measurement would say nothing about them.
    const auto end = TimeOf([this] { server.Stop(); });
    for (const int connection : connections)
        close(connection);
    // Stopping a second time needs a running server. If that takes 0.1 s without connections, the
    // first stop may take 2.5 s.
    server.Start();
    EXPECT_LT(end, 2s + 5 * TimeOf([this] { server.Stop(); })) << "nobody is there now";
}

TEST_F(StrangersTest, ADocumentWithManyMembersIsReadAtOnceAndKeepsTheirOrder) {
    Device device = NewPlayer(1);
    std::string document = "{";
    // The names run downwards from 100000 to 1, so a container that sorts them would change the
    // text that is searched for below.
    for (int i = 100'000; i > 0; --i)
        document += '"' + std::to_string(i) + "\":1,";
    document += R"("language_progression":{"en":{"level":7}}})";
    const auto sync = TimeOf([&] { Sync(device, document); });
    Answer<User::Login::Response> login;
    EXPECT_LT(TimeOf([&] { login = Login(device); }), 100 * sync); // a minute when each is compared with all before it
    EXPECT_NE(login->game_data().data().value().find(document), std::string::npos);
}

TEST_F(StrangersTest, OnlyTheLatestEventsWithoutALoginAreKept) {
    const Device device = NewPlayer(1);
    const auto track = [&](const std::string& prefix, int count) {
        return Call(Device(), "cindral.TrackService/UnauthorizedTrack", EventsOf(device, prefix, count)).Outcome;
    };
    EXPECT_EQ(track("old", 10), "ok");
    // 10 and 995 events make 1005; 1000 stay, so the five oldest go, old0 to old4.
    EXPECT_EQ(track("new", 995), "ok");
    EXPECT_EQ(server.Value("SELECT count(*) FROM events"), "1000");
    EXPECT_EQ(server.Value("SELECT min(id) FROM events WHERE id LIKE 'old%'"), "old5");

    EXPECT_EQ(server.Value("SELECT count(*) FROM events WHERE user_id NOT NULL"), "0") << "anybody may name anybody";
    User::Remove::Request remove;
    *remove.mutable_request_context() = device.BasicContext();
    // No row carries a user id, yet the events that named this player must go with the account.
    EXPECT_EQ(Call(device, "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    EXPECT_EQ(server.Value("SELECT count(*) FROM events"), "0");
}

} // namespace
} // namespace Tests
