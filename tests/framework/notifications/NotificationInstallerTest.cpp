#include "framework/notifications/NotificationManager.h"

#include "framework/dependency/Service.h"
#include "framework/startup/steps/IGameLoadingService.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"

#include "engine/base/BackgroundWork.h"
#include "engine/base/MainThread.h"
#include "platform/Permissions.h"

#include <gtest/gtest.h>

using namespace Brindle;

namespace {

struct InAMinute : Engine::Object, Notifications::INotificationProvider {
    std::vector<Notifications::Notification> Notifications() override {
        Notifications::Notification reminder;
        reminder.FireDelay = 60;
        return {reminder};
    }
};

class NotificationInstallerTest : public testing::Test {
protected:
    Tests::FakeAppEvents appEvents;

private:
    InAMinute _reminder;
    Notifications::NotificationInstaller _installer;
    const Tests::TestServices _services{[this](Dependency::IBindingContainer& container) {
        container.Bind<AppEvents::IAppEvents>().ToInstance(&appEvents);
        container.Bind<Platform::IAndroidPermissionsService>().ToSingle<Platform::AndroidPermissionsService>();
        container.Bind<Notifications::INotificationProvider>().ToInstance(&_reminder);
        _installer.InstallBindings(container);
    }};
};

} // namespace

TEST_F(NotificationInstallerTest, WhoIsBackIsRemindedOfNothing) {
    Service<Notifications::NotificationManager>();
    appEvents.TriggerWillGoBackground();
    EXPECT_TRUE(Engine::BackgroundWork::Run()) << "something is due";
    appEvents.TriggerWasOnBackground();
    EXPECT_FALSE(Engine::BackgroundWork::Run());
}

TEST_F(NotificationInstallerTest, TheStartWaitsForThePlayersAnswer) {
    Engine::Permissions::Simulate(Engine::PermissionAnswer::Granted);
    const auto& notifications = Service<Notifications::INotificationServices>();
    const auto asked = Service<GameLoading::IGameLoadingService>().Load();
    EXPECT_FALSE(asked.IsCompleted());
    Engine::MainThread::RunPosted();
    EXPECT_TRUE(asked.IsCompleted());
    EXPECT_EQ(notifications.AuthorizationStatus(), Notifications::AuthorizationStatusType::Authorized);
    Engine::Permissions::Simulate({});
}
