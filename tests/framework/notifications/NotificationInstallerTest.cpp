#include "framework/notifications/NotificationManager.h"

#include "framework/dependency/Service.h"
#include "framework/startup/steps/IGameLoadingService.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"

#include "engine/base/MainThread.h"
#include "platform/Permissions.h"

#include <gtest/gtest.h>

using namespace Brindle;

TEST(NotificationInstallerTest, TheStartWaitsForThePlayersAnswer) {
    Engine::Permissions::Simulate(Engine::PermissionAnswer::Granted);
    Tests::FakeAppEvents appEvents;
    Notifications::NotificationInstaller installer;
    const Tests::TestServices services([&](Dependency::IBindingContainer& container) {
        container.Bind<AppEvents::IAppEvents>().ToInstance(&appEvents);
        container.Bind<Platform::IAndroidPermissionsService>().ToSingle<Platform::AndroidPermissionsService>();
        installer.InstallBindings(container);
    });
    const auto& notifications = Service<Notifications::INotificationServices>();
    const auto asked = Service<GameLoading::IGameLoadingService>().Load();
    EXPECT_FALSE(asked.IsCompleted());
    Engine::MainThread::RunPosted();
    EXPECT_TRUE(asked.IsCompleted());
    EXPECT_EQ(notifications.AuthorizationStatus(), Notifications::AuthorizationStatusType::Authorized);
    Engine::Permissions::Simulate({});
}
