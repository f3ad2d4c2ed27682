/*
 * Checks that progress, events and pushes cross between game and server exactly once, through lost
 * connections, restarts and repeated packets. The tests stop, kill or disturb the server, play on,
 * and then read its tables, where the number of arrivals tells a repeated delivery from a single
 * one. Connectivity and being online are separate states: a server that answers again makes the
 * status Connected, but the session goes online only after a new login. The last fixture does the
 * same for encrypted connections, with a second server that has its own certificate.
 */
#include "tests/game/OnlineTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/channel/GRPCInstaller.h"
#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/backend/messaging/IOstrelNotificationService.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/serversync/commands/CommandQueue.h"

#include <nlohmann/json.hpp>

namespace {

using namespace Brindle;
using Connectivity::ConnectivityStatus;
using ServerEvents::TrackOptions;

class SyncTest : public Tests::OnlineTest {
protected:
    /// One event that goes as a command, and one that goes by request.
    static void TrackBoth() {
        for (const TrackOptions options : {TrackOptions::None, TrackOptions::System})
            Service<ServerEvents::IEventTracker>().Track("test.event", nullptr, options);
    }

    std::string Events(const std::string& type = "test.event") const {
        return server.Value("SELECT count(*) FROM events WHERE type = '" + type + "'");
    }

    // Waits for a status of the connection, which says nothing yet about a login. The
    // using-declaration below keeps the overloads of the base visible, which this one would hide.
    void PlayUntil(ConnectivityStatus status) {
        PlayUntil([&] { return Service<Connectivity::IConnectivityWatcher>().Connectivity() == status; });
    }
    using OnlineTest::PlayUntil;
};

TEST_F(SyncTest, EachOfflineEventArrivesOnce) {
    for (int run = 0; run < 2; ++run) {
        Launch(Network::Offline);
        for (int i = 0; i < 12; ++i)
            TrackBoth();
    }
    Launch();
    // Two runs of 12 rounds with two events each make 48. There were three starts, two of them
    // offline.
    PlayUntil([&] { return Events() == "48" && Events("game.start") == "3" && Events("game.offline_session") == "2"; });
    Sync();
    Play("frames 120");
    EXPECT_EQ(server.Value("SELECT max(arrivals) FROM events"), "1");

    Launch();
    Play("frames 120");
    // The sum of arrivals would grow if this launch sent stored events again, even where the
    // server kept just one row for each.
    EXPECT_EQ(server.Value("SELECT sum(arrivals) FROM events WHERE type = 'test.event'"), "48");
}

TEST_F(SyncTest, AServerThatIsKilledGetsTheSamePacketWhenItIsBack) {
    Launch();
    Sync();
    auto& queue = Service<ServerSync::CommandQueue>();
    // With nothing on its way, the next packet is sure to be the last id plus one.
    PlayUntil([&] { return !queue.Sending(); });
    const std::int64_t packet = queue.LastPacketId();

    // The server does the packet's work, and dies before it can say so.
    server.SetFaults(R"([{"method": "Packet", "times": 1, "delay": 60}])");
    TrackBoth();
    WinLevels(1);
    // Empty until the callback runs, so a callback that never came is not taken for a failed send.
    std::optional<bool> wasSent;
    queue.Send([&](bool success) { wasSent = success; });
    // Level 2 in the server's table proves that the packet was stored. Its answer is still held
    // back by the delay when the server is killed.
    PlayUntil([&] { return LevelOnServer() == "2"; });
    server.Kill();
    server.SetFaults("[]");

    // More work piles up behind the packet whose fate the game does not know.
    TrackBoth();
    WinLevels(1);
    PlayUntil(ConnectivityStatus::Disconnected);
    Play("frames 1300"); // another regular send
    EXPECT_EQ(wasSent, false);
    // Still the id after the first one: the unanswered packet is tried again under its own number,
    // and the newer work waits.
    EXPECT_EQ(queue.LastPacketId(), packet + 1);
    EXPECT_TRUE(queue.IsRunning()) << "an error has stopped it";
    EXPECT_TRUE(FindByPath("ConfirmationPopup").empty());

    server.Start();
    // One by one: each waits for its own turn, and on a busy machine their frames together outlast one wait.
    PlayUntil(ConnectivityStatus::Connected);
    PlayUntil([&] { return LevelOnServer() == "3"; });
    PlayUntil([&] { return Events() == "4"; });
    Play("frames 120");
    // Two rounds of two events. The first two reached the server before it died, and sending their
    // packet again must not count them twice.
    EXPECT_EQ(Events(), "4");
    EXPECT_EQ(Loads(), 1);
}

TEST_F(SyncTest, AnOfflineSessionGoesOnlineAfterAWhileInTheBackground) {
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    server.Stop();
    Open();
    Play("wait PlayerNode");
    PlayUntil(ConnectivityStatus::Disconnected);
    EXPECT_FALSE(IsOnline());
    WinLevels(2);
    TrackBoth();

    server.Start();
    PlayUntil(ConnectivityStatus::Connected);
    // A connection alone leaves the session offline, as TwoReasonsToRestartMakeOneRestart also
    // relies on. It is the return from the background that brings the new login.
    Play("background 130");
    // The progress made offline comes along: 8 + 2 levels, and both events.
    PlayUntil([&] { return LevelOnServer() == "10" && Events() == "2"; });
    EXPECT_TRUE(IsOnline());
}

TEST_F(SyncTest, OneTapOnTheOfflineSignGoesOnlineOnceTheServerIsThere) {
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    server.Stop();
    Open();
    // Tapped while the server is away, so this attempt comes to nothing. It must not be remembered
    // and reload the game later.
    Play("wait PlayerNode\nframes 120\ntap offline\nframes 120");
    int loads = 0;
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add([&] { ++loads; });
    server.Start();
    PlayUntil(ConnectivityStatus::Connected);
    Play("frames 60");
    EXPECT_EQ(loads, 0) << "that tap is over";

    server.Stop();
    PlayUntil(ConnectivityStatus::Disconnected);
    server.Start();
    // No frame has run since the server started, so the game still takes itself for disconnected
    // when the tap comes.
    Play("tap offline");
    PlayUntil([&] { return loads > 0; });
    EXPECT_TRUE(IsOnline());
}

TEST_F(SyncTest, TwoReasonsToRestartMakeOneRestart) {
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    // Only the login fails, so the session is offline with a server that answers. Both reasons for
    // a restart can then meet on one return from the background.
    server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
    Open();
    Play("wait PlayerNode");
    PlayUntil(ConnectivityStatus::Connected);
    int restarts = 0, loads = 0;
    Service<AppEvents::IAppEvents>().GameWillRestart().Add([&] { ++restarts; });
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add([&] { ++loads; });
    Play("background 4000"); // long enough for the offline session, and for any
    PlayUntil([&] { return loads == 1; });
    EXPECT_TRUE(IsOnline());
    EXPECT_EQ(restarts, 1);
}

TEST_F(SyncTest, AServerWhoseStoreFailsCountsAsAway) {
    SaveGivenPlayer();
    Launch();
    Quit();
    // Points the sessions table at a page far beyond the end of the file, so queries on it fail
    // while the server itself still runs and answers. The new schema version makes open
    // connections read the schema again.
    server.Value("PRAGMA writable_schema = ON; PRAGMA schema_version = 1000;"
                 "UPDATE sqlite_schema SET rootpage = 100000 WHERE name = 'sessions'");

    Open();
    // Matches "Error" as well as "error". Either outcome ends the wait, so a message on the screen
    // is reported by the next line and not as a timeout.
    PlayUntil([] { return !FindByPath("wheel").empty() || Showing("rror"); });
    EXPECT_FALSE(Showing("rror"));
    EXPECT_FALSE(IsOnline());
}

TEST_F(SyncTest, APushIsHandledOnceAndAcknowledged) {
    Launch();
    std::string gifts;
    Service<ServerSync::ICommandReceiver>().RegisterCommand("gift", [&](const ServerSync::STCCommand& push) {
        // Appended, not assigned, so a push that is handled twice would show as two objects.
        gifts += GRPC::AnyExtensions::ToJsonObject(push.Data()).dump();
    });
    server.SetFaults(R"([{"method": "Packet", "times": 1, "push": {"name": "gift", "data": {"gold": 5}}}])");
    // The push travels with the answer to a packet, so one has to be sent. The next Send carries
    // the acknowledgement, after which the server drops its row.
    Service<ServerSync::ICommandQueue>().Send();
    PlayUntil([&] { return !gifts.empty(); });
    Service<ServerSync::ICommandQueue>().Send();
    PlayUntil([&] { return server.Value("SELECT count(*) FROM pushes") == "0"; });
    EXPECT_EQ(gifts, R"({"gold":5})");
    EXPECT_EQ(Service<Ostrel::IOstrelNotificationService>().SubscribedTopics(), std::vector{"user/" + UserId()});
}

/// The server proves to be "api.lexmoor.invalid" and "api.elsewhere.invalid".
class TlsTest : public Tests::OnlineTest {
protected:
    TlsTest() {
        for (const auto& installer : Dependency::GlobalDependencyConfigurer::Load()->Installers)
            if (const auto found = std::dynamic_pointer_cast<GRPC::GRPCInstaller>(installer))
                _installer = found;
        // The installer is shared by the whole process, so its settings are kept here and put back
        // in the destructor.
        _shipped = _installer->Settings;

        const std::string certificate = server.Folder() / "certificate.pem", key = server.Folder() / "key.pem";
        // A self-signed certificate is its own authority, so the same text can serve as the root
        // that the game trusts.
        EXPECT_EQ(
            0, std::system(("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -subj /CN=test "
                            "-addext subjectAltName=DNS:api.lexmoor.invalid,DNS:api.elsewhere.invalid -keyout " +
                            key + " -out " + certificate + " 2>/dev/null")
                               .c_str()));
        _authority = ReadWholeFile(certificate).value();
        secure.emplace(std::vector<std::string>{"--certificate", certificate, "--key", key});
    }
    ~TlsTest() override {
        // The game ends before the settings change back, so no session is running on them at that
        // moment.
        End();
        _installer->Settings = _shipped;
    }

    // The certificate and its hash have to be replaced together, as the hash is that of the
    // certificate's text.
    void TrustTheServersAuthority() {
        _installer->Settings.RootCertificate = std::make_shared<TextAsset>(_authority);
        _installer->Settings.RootCertificateSHA256 = CryptographyUtils::SHA256(_authority);
    }

    // Connects to the local machine in each case. The name only tells which host the certificate
    // has to prove, so a refusal is about trust and not about the address.
    bool LogsInAt(const std::string& name) {
        ServerOptions::Current() = {.isAllowed = true, .host = "127.0.0.1", .port = secure->Port(), .tlsName = name};
        Load();
        Play("frames 90");
        return IsOnline();
    }

    std::optional<Tests::TestServer> secure;

private:
    std::shared_ptr<GRPC::GRPCInstaller> _installer;
    GRPC::GRPCInstaller::SettingsData _shipped;
    std::string _authority;
};

TEST_F(TlsTest, OnlyTheRightAuthorityAndTheRightNameHearAnything) {
    {
        // The refused connections are expected to log. The scope closes before the last attempt,
        // whose errors would count as errors.
        const Tests::ExpectedLog log("[GRPC]");
        // The name is right, but the authority is not trusted yet.
        EXPECT_FALSE(LogsInAt("api.lexmoor.invalid"));
        TrustTheServersAuthority();
        EXPECT_FALSE(LogsInAt("other.lexmoor.invalid"));
        // The authority is trusted and the certificate does carry this name, so the refusal has to
        // come from the game's own rule about names.
        EXPECT_FALSE(LogsInAt("api.elsewhere.invalid"));
    }
    // No user and no event: the refused attempts gave the server nothing to store.
    EXPECT_EQ(secure->Value("SELECT (SELECT count(*) FROM users) + (SELECT count(*) FROM events)"), "0");

    EXPECT_TRUE(LogsInAt("api.lexmoor.invalid"));
    EXPECT_EQ(secure->Value("SELECT id FROM users"), UserId());
}

} // namespace
