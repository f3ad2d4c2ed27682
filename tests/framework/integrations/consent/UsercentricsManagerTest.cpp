/*
 * Checks when the consent banner is shown, when saved answers are restored and when the step
 * passes without asking. The manager is the real one, injected by Launch with fakes of the client,
 * the device and the user; these and the volatile storage stay while the manager is replaced, so a
 * new Launch acts as a restart of the program. Collect returns the calls made to the client as one
 * string, which makes their order part of each expectation.
 */
#include "tests/framework/integrations/IntegrationTest.h"
#include "tests/framework/login/FakeUserService.h"

#include "framework/integrations/consent/UsercentricsManager.h"
#include "framework/login/AdTrackingConsent.h"

#include "platform/services/ConsentClient.h"

namespace {

using namespace Brindle;
using namespace Brindle::CMP;
using AdTracking::StatusType;

class UsercentricsManagerTest : public Tests::IntegrationTest {
protected:
    /// Answers at once and writes down what it is asked.
    struct Client : Object, IConsentClient {
        bool IsSupported() const override { return true; }
        bool IsInitialized() const override { return isInitialized; }
        void Init(const std::string& settingsId, const std::string&, std::function<void(bool)> ready,
                  Failed failed) override {
            calls += "init" + settingsId + " ";
            // On an error the client stays uninitialized and `ready` is not called.
            if (!initError.empty())
                return failed(initError);
            isInitialized = true;
            ready(shouldCollect);
        }
        void DenyAll() override { calls += "deny "; }
        void ShowFirstLayer(Done dismissed) override {
            calls += "banner ";
            // Keeps the banner open until the test calls this.
            dismiss = std::move(dismissed);
        }
        void ShowSecondLayer(Done) override { calls += "settings "; }
        std::string ControllerId() const override { return "id"; }
        void RestoreUserSession(const std::string& id, Done restored, Failed failed) override {
            calls += "restore " + id + " ";
            // "known" is the one session that can be restored; any other id fails.
            id == "known" ? restored() : failed("unknown");
        }
        void Reset() override {
            isInitialized = false;
            // Nothing else in this fake turns asking back on, so a banner after a test has set it
            // to false tells of a reset.
            shouldCollect = true;
        }

        std::string calls, initError;
        bool isInitialized = false, shouldCollect = true;
        Done dismiss;
    };
    struct Device : Object, AdTracking::IAdTrackingConsent {
        StatusType Status() const override { return status; }
        Task<> Request(CancellationToken) override { return {}; }
        StatusType status = StatusType::NotDetermined;
    };

    UsercentricsManagerTest() {
        // Launch takes the volatile storage from these services, so they are installed first.
        Install({});
        Launch();
    }

    void Launch() {
        // Shows up in the calls as "init-7".
        manager.emplace().SettingsID = "-7";
        client.isInitialized = false;
        Dependency::DependencyContainer container;
        container.Bind<IJsonStorage>(Storage::VolatileTag).ToInstance(FindService<IJsonStorage>(Storage::VolatileTag));
        container.Bind<IConsentClient>().ToInstance(&client);
        container.Bind<AdTracking::IAdTrackingConsent>().ToInstance(&device);
        container.Bind<Login::IUserService>().ToInstance(&user);
        container.Inject(*manager);
    }

    /// What the service is asked; then a "1" when the step is over.
    std::string Collect(bool forceShow = false) {
        // The task is kept, since it may end later, when the banner is dismissed.
        task = manager->CollectConsent(forceShow);
        // No digit at the end means that the step still waits; "1" and "0" are its result. Taking
        // the calls empties them for the next step.
        return std::exchange(client.calls, "") + (task.IsOver() ? std::to_string(task.Result()) : "");
    }

    Client client;
    Device device;
    Login::FakeUserService user;
    std::optional<UsercentricsManager> manager;
    Task<bool> task = Task<bool>::FromResult(false);
};

TEST_F(UsercentricsManagerTest, TheBannerComesOnceAndTheStepWaitsForIt) {
    EXPECT_EQ(manager->PlatformUserId(), "");
    EXPECT_EQ(Collect(), "init-7 banner ");
    client.dismiss();
    EXPECT_TRUE(task.Result());
    EXPECT_EQ(manager->PlatformUserId(), "id");
    // Even when forced, an initialized client is neither started again nor asked to show a second
    // banner.
    EXPECT_EQ(Collect(true), "1");

    manager->SetPlatformUserId("known");
    // Drops the session id set just above as well: the banner comes, and no "restore known".
    manager->OnStoredUserCleared();
    EXPECT_EQ(Collect(), "init-7 banner ") << "a deleted player's answers are nobody else's";
}

TEST_F(UsercentricsManagerTest, AfterAChangeOfAccountTheNewPlayersAnswersCount) {
    Collect();
    client.dismiss();
    // Another player with a known session: the client is started again and the answers are
    // restored, so no banner is needed.
    ++user.userId;
    manager->SetPlatformUserId("known");
    EXPECT_EQ(Collect(), "init-7 restore known 1");
    ++user.userId;
    // Another player without a session has nothing to restore and is asked.
    manager->SetPlatformUserId("");
    EXPECT_EQ(Collect(), "init-7 banner ");
    client.dismiss();

    manager->SetPlatformUserId("known");
    EXPECT_EQ(Collect(), "1") << "the same player, who may have changed the answers since the last save";

    Launch();
    client.shouldCollect = false;
    EXPECT_EQ(Collect(), "init-7 1");
    // The change happens between two runs, so the new manager can notice it just by what the last
    // one stored.
    ++user.userId; // and the program ended before this player was asked
    Launch();
    EXPECT_EQ(Collect(), "init-7 banner ");
}

TEST_F(UsercentricsManagerTest, SomePlayersAreNotAsked) {
    manager->Enabled = false;
    // Switched off, the step succeeds without touching the client, even when forced.
    EXPECT_EQ(Collect(true), "1");
    manager->Enabled = true;
    // The device has already refused for the player, so the manager denies everything and shows no
    // banner.
    for (const StatusType status : {StatusType::Denied, StatusType::Restricted}) {
        device.status = status;
        EXPECT_EQ(Collect(), "init-7 deny 1");
        // Makes the next round go through Init again.
        client.isInitialized = false;
    }
    device.status = StatusType::Authorized;
    client.shouldCollect = false;
    EXPECT_EQ(Collect(), "init-7 1");
    client.isInitialized = false;
    manager->SetPlatformUserId("known");
    EXPECT_EQ(Collect(true), "init-7 restore known 1");
}

TEST_F(UsercentricsManagerTest, FailuresLeadOn) {
    {
        const Tests::ExpectedLog log("no network");
        client.initError = "no network";
        // The step ends with false instead of waiting or throwing.
        EXPECT_EQ(Collect(), "init-7 0");
        client.initError.clear();
    }
    const Tests::ExpectedLog log("Failed restoring user session id strange with error unknown");
    manager->SetPlatformUserId("strange");
    // When the session cannot be restored the player is asked instead, and the step waits for the
    // banner.
    EXPECT_EQ(Collect(), "init-7 restore strange banner ");
}

} // namespace
