/*
 * Checks how notifications are prepared when the app goes to the background, and how the start of
 * the game waits for permission to show them. The fixture installs the real bindings and drives
 * them through fake app events, simulated permission answers and a simulated Android host. A
 * separate test checks the range of a notification's delay without any services.
 */
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"

#include "framework/dependency/Service.h"
#include "framework/notifications/NotificationManager.h"
#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/BackgroundWork.h"
#include "engine/base/MainThread.h"
#include "platform/HostRuntime.h"
#include "platform/Permissions.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Brindle;

namespace {

struct InAMinute : Notifications::BaseNotificationProvider {
    std::vector<Notifications::Notification> CreateNotifications() override {
        ++asked;
        Notifications::Notification reminder(60);
        reminder.Params = {{"goal", "daily"}};
        return {reminder};
    }
    int asked = 0;
};

class NotificationInstallerTest : public testing::Test {
protected:
    Tests::FakeAppEvents appEvents;
    InAMinute reminder;

private:
    // The installer, the events and the reminder come before the services, whose constructor
    // already uses them.
    Notifications::NotificationInstaller _installer;
    const Tests::TestServices _services{[this](Dependency::IBindingContainer& container) {
        container.Bind<AppEvents::IAppEvents>().ToInstance(&appEvents);
        container.Bind<Platform::IAndroidPermissionsService>().ToSingle<Platform::AndroidPermissionsService>();
        // The same provider bound twice, as two installers might do; it should still be asked
        // once.
        for (int installer = 0; installer < 2; ++installer)
            container.Bind<Notifications::INotificationProvider>().ToInstance(&reminder);
        _installer.InstallBindings(container);
    }};
};

} // namespace

TEST_F(NotificationInstallerTest, WhoIsBackIsRemindedOfNothing) {
    // Resolved only so that the manager exists before the first event.
    Service<Notifications::NotificationManager>();
    appEvents.TriggerWillGoBackground();
    EXPECT_FALSE(Engine::BackgroundWork::Run()) << "no game is loaded yet";
    appEvents.TriggerGameWasLoaded();
    appEvents.TriggerWillGoBackground();
    EXPECT_EQ(reminder.asked, 1) << "though it is bound twice";
    EXPECT_TRUE(Engine::BackgroundWork::Run()) << "something is due";
    appEvents.TriggerWasOnBackground();
    EXPECT_FALSE(Engine::BackgroundWork::Run());
}

TEST(Notification, MayComeSomewhatSoonerOrLater) {
    using Notifications::Notification;
    // The offset can differ each time, so one try would prove little.
    for (int i = 0; i < 100; ++i) {
        Notification later(100, Notification::OffsetType::Positive);
        // A value equals its own clamp only if it lies in the range, here 100 to 100 + 7200.
        EXPECT_EQ(later.FireDelay(), std::clamp<std::int64_t>(later.FireDelay(), 100, 7300));
        later.SetMaxOffset(2);
        // From here the delay may be at most 200 + 2.
        later.SetFireDelay(200);
        EXPECT_EQ(later.FireDelay(), std::clamp<std::int64_t>(later.FireDelay(), 200, 202));
        EXPECT_LE(Notification(100, Notification::OffsetType::Negative).FireDelay(), 100);
    }
    EXPECT_EQ(Notification(100).FireDelay(), 100);

    // The default is static, so it is put back below for the tests that follow.
    Notification::SetDefaultMaxOffset(0);
    EXPECT_EQ(Notification(100, Notification::OffsetType::Positive).FireDelay(), 100);
    Notification::SetDefaultMaxOffset(7200);
}

TEST_F(NotificationInstallerTest, TheStartWaitsForThePlayersAnswer) {
    Engine::Permissions::Simulate(Engine::PermissionAnswer::Granted);
    const auto& notifications = Service<Notifications::INotificationServices>();
    const auto asked = Service<GameLoading::IGameLoadingService>().Load();
    EXPECT_FALSE(asked.IsCompleted());
    // The answer arrives as work posted to the main thread, so loading stays pending until that
    // work runs.
    Engine::MainThread::RunPosted();
    EXPECT_TRUE(asked.IsCompleted());
    EXPECT_EQ(notifications.AuthorizationStatus(), Notifications::AuthorizationStatusType::Authorized);
    // The simulated answer would otherwise carry over into other tests.
    Engine::Permissions::Simulate({});
}

TEST_F(NotificationInstallerTest, AnOlderPhoneNeedsNoAnswer) {
    Engine::HostRuntime phone;
    // Android asks the player about notifications from API level 33 on, so at 32 the request is
    // complete at once.
    phone.Class("android.os.Build$VERSION").Statics().Field("SDK_INT", 32);
    EXPECT_TRUE(Service<Notifications::INotificationServices>().RequestPermissions().IsCompleted());
}
