// Purchases against the real server, by programs that die on the way. Each run is a process of its own and shares only
// the disk with the next one.

#include "tests/framework/purchase/PurchaseTest.h"
#include "tests/support/OwnProcess.h"
#include "tests/support/TestServer.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/login/services/Clients.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"

#include "engine/base/Network.h"

#include "BR/Rpc/Cindral/json.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <sstream>
#include <unistd.h>

namespace {

using namespace Tests;

/// How a run ends.
enum End { kDone = 0, kDied = 3, kStuck = 4 };

/// When a run dies: at one of these moments, or so many frames after the player has paid.
struct Death {
    // The field hides the enumeration of the same name, which is why other places have to write
    // enum Death::Moment.
    enum Moment { Never, Paid, Validated, Granted, Confirmed, Settled, AfterFrames } Moment = Never;
    int Frames = 0;
};

/// Goods come to the player at once, remembered by their order, or as a letter that travels with the confirmation.
enum class Way { Direct, Letter };

// One run of the game. It uses the fixture only for its helpers and is itself the granter, so that
// it can die inside a grant. A death is an _exit, which skips destructors and exit handlers, so
// nothing gets saved or tidied on the way out.
class Program : PurchaseTest, public IPurchaseGranter {
public:
    Program(const TestServer& server, const std::string& folder, Way way, Death death)
        : _folder(folder), _way(way), _death(death) {
        // The fixture's own folder is removed and replaced by the run's folder. Only then are the
        // preferences read again, so that they come from what the previous run left.
        std::filesystem::remove_all(std::exchange(Application::Current().persistentFolder, folder));
        Preferences::Reload();
        ServerOptions::Current() = {true, "127.0.0.1", server.Port(), server.HttpPort()};
        isFaked = false;
        store = SandboxStore::AddTo(
            phone, {.products = [] { return std::vector<SandboxProduct>{{"coins", "Coins", 990'000, ""}}; },
                    .showSheet =
                        [this](const SandboxProduct&, const auto& answered) {
                            answered(SandboxAnswer::GetIt);
                            DieAt(Death::Paid);
                            // Starts the frame count that AfterFrames needs; -1 until here means
                            // that nothing was paid.
                            _framesSincePaid = 0;
                        }});
    }
    // GoogleTest declares this pure virtual; without an override no Program could be created.
    void TestBody() override {}

    /// Buys, or only settles what is open.
    void Run(bool buys) {
        Install();
        LogIn();
        Service<ServerSync::ICommandQueue>().CommandResponse().Add(
            [this](const ServerSync::Command& command, const auto&) {
                if (command.Name() == "purchase")
                    DieAt(Death::Confirmed);
            });
        app->TriggerGameWasLoaded();
        Until([] { return StateOf(kCoins) == "Available"; });
        if (buys)
            PurchaseServiceExtensions::PurchaseCallback(Purchases(), kCoins, nullptr);
        // Before the sheet is answered there are no open orders either, so a run that buys must
        // also have paid before it counts as settled.
        const auto isSettled = [&] { return OpenOrders() == 0 && (!buys || _framesSincePaid >= 0); };
        while (!isSettled()) {
            int frames = 0;
            Until([&] { return isSettled() || ++frames > 100; });
            app->TriggerWasOnBackground(); // an order that stayed open is looked at again
        }
        DieAt(Death::Settled);
        // Settling may take fewer frames than the death asks for. This wait has no other end than
        // the exits inside Until.
        if (_death.Moment == Death::AfterFrames)
            Until([] { return false; });
    }

    Task<GrantResult> GrantPurchase(ProductId, std::string orderId, PurchaseContext, bool) override {
        DieAt(Death::Validated);
        const std::filesystem::path file = _folder + "/player.txt";
        std::string player = ReadWholeFile(file).value_or("");
        // A letter isn't remembered on this side, so a repeated grant queues another one with a
        // new id. It counts as a reward once it is in the server's inbox.
        if (_way == Way::Letter) {
            nlohmann::ordered_json letter = {{"receiver_user_id", std::to_string(user.userId)},
                                             {"message_id", RandomUtils::GetUuid()},
                                             {"payload", {{"message_type", "reward"}}}};
            Service<ServerSync::ICommandQueue>().Add(
                std::make_shared<ServerSync::CustomCommand>("inbox.message.add",
                                                            GRPC::JsonObjectGrpcExtensions::ToAny(letter),
                                                            ServerSync::Command::Atomic::No),
                nullptr);
        } else if (player.find(orderId) != std::string::npos) {
            // An earlier grant wrote this order's line already. Saying so keeps the reward single
            // while the order can still be settled.
            return Task<GrantResult>::FromResult(GrantResult::AlreadyGranted);
        } else {
            WriteWholeFile(file, player + orderId + "\n");
        }
        DieAt(Death::Granted);
        return Task<GrantResult>::FromResult(GrantResult::Granted);
    }

private:
    // PurchaseTest::BindMore isn't called here: login and sync talk to the server, buyer only
    // supplies the product ids, and grants go to this object.
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Install<AppEvents::AppEventsSubscriber>();
        container.Install<ServerSync::ServerSyncInstaller>();
        GRPC::BindGrpcClient<Login::UserServiceClient>(container);
        container.Bind<IPurchaseProductIdProvider>().ToInstance(&buyer);
        container.Bind<IPurchaseGranter>().ToInstance(static_cast<IPurchaseGranter*>(this));
        container.Install(installer);
    }

    void LogIn() {
        br::rpc::cindral::User::Login::Request request;
        request.set_user_id(user.userId);
        request.set_security_token(user.securityToken);
        const auto login = Service<Login::UserServiceClient>().LoginAsync(request);
        Until([&] { return login.IsOver(); });
        user.user->SessionId = login.Result().generic_data().user().session_id();
    }

    // Runs frames until the condition holds. A frame lasts 0.25 s of game time but sleeps only
    // half a millisecond of real time, in which the server can answer; after 20,000 frames the run
    // gives up as stuck. With Frames at 4 the counter reads 0, 1, 2, 3 and then 4, so death comes
    // after four full frames. In a run without AfterFrames the match does nothing, as DieAt
    // compares the moment.
    void Until(const std::function<bool()>& isSo) {
        for (int frame = 0; !isSo(); ++frame) {
            if (frame > 20'000)
                _exit(kStuck);
            if (_framesSincePaid >= 0 && _framesSincePaid++ == _death.Frames)
                DieAt(Death::AfterFrames);
            Pass(0.25);
            usleep(500);
        }
    }

    void DieAt(enum Death::Moment moment) const {
        if (_death.Moment == moment)
            _exit(kDied);
    }

    std::string _folder;
    Way _way;
    Death _death;
    int _framesSincePaid = -1;
};

class KillTest : public testing::TestWithParam<Way> {
protected:
    int Run(const std::string& folder, Death death) const {
        std::ostringstream order;
        // Obey reads the three values back in this order, split at blanks, so the folder's path
        // must not contain one.
        order << folder << ' ' << death.Moment << ' ' << death.Frames;
        return OwnProcess::Run(order.str());
    }
    /// In the process that shall die.
    void Obey(const std::string& order) const {
        std::string folder;
        int moment = 0, frames = 0;
        std::istringstream(order) >> folder >> moment >> frames;
        const Death death{static_cast<enum Death::Moment>(moment), frames};
        // Only a run that is to die buys; the one after it just settles what was left.
        Program(server, folder, GetParam(), death).Run(death.Moment != Death::Never);
        _exit(kDone);
    }

    /// What the player has got, wherever it is.
    int Rewards(const std::string& folder) const {
        const std::string player = ReadWholeFile(folder + "/player.txt").value_or("");
        return static_cast<int>(std::ranges::count(player, '\n')) +
               std::stoi(server.Value("SELECT count(*) FROM inbox"));
    }

    void BuyAndDie(Death death) {
        const TemporaryFolder folder;
        // Letters of earlier rounds stay in the server's inbox, so only the difference counts.
        const int before = Rewards(folder.Path());
        EXPECT_EQ(Run(folder.Path(), death), kDied);
        EXPECT_EQ(Run(folder.Path(), {}), kDone);
        EXPECT_EQ(Rewards(folder.Path()) - before, 1);
        EXPECT_EQ(server.Value("SELECT count(*) FROM orders WHERE NOT is_synced"), "0");
    }

    TestServer server;
};

TEST_P(KillTest, EveryPaidOrderGivesItsRewardOnce) {
    // The child process enters this same test body. Obey ends in _exit, so the rounds below run
    // only in the parent.
    if (const auto order = OwnProcess::Order())
        return Obey(*order);
    for (const auto moment : {Death::Paid, Death::Validated, Death::Granted, Death::Confirmed, Death::Settled}) {
        SCOPED_TRACE(moment);
        BuyAndDie({moment});
    }
    // Counting frames also hits points between the named moments, which have no hook of their own.
    for (const int frames : {1, 2, 4, 8, 16}) {
        SCOPED_TRACE(frames);
        BuyAndDie({Death::AfterFrames, frames});
    }
}

TEST_P(KillTest, LostAnswersCostNobodyAnything) {
    if (const auto order = OwnProcess::Order())
        return Obey(*order);
    for (const char* method : {"Validation", "Packet"}) {
        SCOPED_TRACE(method);
        server.SetFaults(R"([{"method": ")" + std::string(method) + R"(", "times": 1, "drop": true}])");
        // Dying at Settled means that the run got through in spite of the fault set above.
        BuyAndDie({Death::Settled});
    }
}

INSTANTIATE_TEST_SUITE_P(All, KillTest, testing::Values(Way::Direct, Way::Letter),
                         [](const auto& info) { return info.param == Way::Direct ? "Direct" : "Letter"; });

} // namespace
