/*
 * Checks when the push token is reported to the backend and when it is withheld. The manager hands
 * its commands to a queue that writes them down as text and answers at once with an error the test
 * has chosen. Reports are prompted by the token's arrival and by the game having loaded, and what
 * was reported is remembered per user beyond a restart. The queue and the user service live in the
 * fixture, so they carry on while End and Install replace everything else.
 */
#include "tests/framework/integrations/IntegrationTest.h"
#include "tests/framework/login/FakeUserService.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/integrations/push/IPushNotificationsServices.h"
#include "framework/integrations/push/PushNotificationsManager.h"
#include "framework/integrations/push/PushNotificationsServices.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::PushNotifications;
using testing::ElementsAre;
using testing::IsEmpty;

class PushNotificationsTest : public Tests::IntegrationTest {
protected:
    /// Answers each command at once.
    struct Queue : Object, ServerSync::ICommandQueue {
        void Add(std::shared_ptr<ServerSync::Command> command, ServerSync::CommandFinished finished) override {
            const auto& data = command->Cmd().push_enabled_command();
            // Yields texts such as "push_enabled old off", which the tests compare whole.
            commands.push_back(command->Name() + " " + data.token() + (data.enabled() ? " on" : " off"));
            // Called before Add returns. A null error means success, so the manager knows the
            // outcome before its next step.
            finished(nullptr, error);
        }
        // Empties the list, so each expectation sees only the commands added since the Take
        // before.
        std::vector<std::string> Take() { return std::exchange(commands, {}); }

        // From here to Send the methods only satisfy the interface: they return fixed values or do
        // nothing, and the events are not raised by the queue.
        int SendInterval() const override { return 0; }
        void SetSendInterval(int) override {}
        bool PingEnabled() const override { return false; }
        void SetPingEnabled(bool) override {}
        void SetAutoSync(ServerSync::SyncDelegate) override {}
        bool AutoSyncEnabled() const override { return false; }
        void SetAutoSyncEnabled(bool) override {}
        Event<const ErrorPtr&>& GeneralError() override { return general; }
        Event<const ServerSync::Command&, const ErrorPtr&, const GRPC::AnyPtr&>& CommandError() override {
            return errors;
        }
        Event<const ServerSync::Command&, const GRPC::AnyPtr&>& CommandResponse() override { return responses; }
        void Start() override {}
        void Stop() override {}
        void Reset() override {}
        int Remove(const FilterDelegate&) override { return 0; }
        void Flush() override {}
        void Send(std::function<void(bool)>) override {}

        std::vector<std::string> commands;
        ErrorPtr error;
        Event<const ErrorPtr&> general;
        Event<const ServerSync::Command&, const ErrorPtr&, const GRPC::AnyPtr&> errors;
        Event<const ServerSync::Command&, const GRPC::AnyPtr&> responses;
    };

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<Login::IUserService>().ToInstance(&user);
        container.Bind<ServerSync::ICommandQueue>().ToInstance(&queue);
    }

    // Restarts the game as far as the manager can tell. The closing frame gives the token time to
    // arrive.
    void Start() {
        End();
        Install({std::make_shared<PushNotificationsInstaller>()});
        Frame();
    }

    Login::FakeUserService user;
    Queue queue;
};

TEST_F(PushNotificationsTest, TheBackendLearnsOfEveryChangeOnce) {
    std::vector<std::string> tokens;
    const auto note = [&](const std::string& token) { tokens.push_back(token); };
    Install({std::make_shared<PushNotificationsInstaller>()});
    Service<IPushNotificationsServices>().RegisterForRemoteToken(note);
    // The game is loaded before any frame has passed, so there is no token to report and nothing
    // may be sent.
    app->TriggerGameWasLoaded();
    EXPECT_THAT(queue.Take(), IsEmpty()) << "the token is not there yet";

    // Set before the frame in which the token arrives, so the very first report fails and has to
    // be repeated.
    queue.error = std::make_shared<Error>("offline");
    Frame();
    Service<IPushNotificationsServices>().RegisterForRemoteToken(note);
    // One token came from the early registration during the frame, the other from the late one,
    // which is answered without a further frame.
    ASSERT_EQ(tokens.size(), 2);
    const std::string report = "push_enabled " + tokens[0] + " on";
    EXPECT_THAT(queue.Take(), ElementsAre(report));

    queue.error = nullptr;
    app->TriggerGameWasLoaded();
    EXPECT_THAT(queue.Take(), ElementsAre(report)) << "again after a failure";
    app->TriggerGameWasLoaded();
    // The same token and user after a restart must send nothing, so the successful report has to
    // be stored outside the objects that End removes.
    Start();
    app->TriggerGameWasLoaded();
    EXPECT_THAT(queue.Take(), IsEmpty()) << "also at the next start";

    // The token is unchanged, but a report counts only for the user it was made for.
    user.userId = 2;
    app->TriggerGameWasLoaded();
    EXPECT_THAT(queue.Take(), ElementsAre(report));
}

TEST_F(PushNotificationsTest, AnEmptyTokenTakesTheReportedOneBack) {
    struct Installer : Dependency::Installer {
        void InstallBindings(Dependency::IBindingContainer& container) override {
            // Bound alongside the services of PushNotificationsInstaller; the test depends on this
            // empty one being chosen.
            container.Bind<IPushNotificationsServices>({}, 2).ToSingle<EmptyPushNotificationsServices>();
        }
    };
    // Plays one whole run, from installation to the loaded game, and returns only the commands of
    // that run.
    const auto start = [&] {
        End();
        Install({std::make_shared<Installer>(), std::make_shared<PushNotificationsInstaller>()});
        app->TriggerGameWasLoaded();
        return queue.Take();
    };
    EXPECT_THAT(start(), IsEmpty());
    // Written between two runs, as if an earlier one had reported this token.
    Preferences::SetText(PushNotificationsManager::PushTokenKey, "old");
    EXPECT_THAT(start(), ElementsAre("push_enabled old off"));
    // The withdrawal succeeded in the run before, so the stored token is gone and is not taken
    // back twice.
    EXPECT_THAT(start(), IsEmpty());
}

} // namespace
