/*
 * These tests run the loading as LoadingInstaller wires it, with fakes for the alerts, the user,
 * the event tracker and the first scenes. Install() fills the global services, ShowScreen() adds
 * the controller to a new object, and Frames() moves a manual clock and the world so that the
 * steps make progress. Install() has to come first, because the controller and the Service lookups
 * depend on what it binds. What the tests look at are the screen, the scenes, the measured time
 * and the tracked steps.
 */
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/login/FakeUserService.h"
#include "tests/framework/runtime/scenes/TestScenes.h"
#include "tests/support/Warnings.h"

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/device/monitoring/EngineTrace.h"
#include "framework/runtime/lifecycle/AppEventsInstaller.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scenes/SceneGroup.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"
#include "framework/startup/LoadingController.h"
#include "framework/startup/LoadingInstaller.h"
#include "framework/startup/LoadingManager.h"
#include "framework/startup/LoadingTimeHandler.h"
#include "framework/startup/errors/GlobalErrorHandler.h"
#include "framework/startup/steps/IInitialGameSceneGroupProvider.h"
#include "framework/startup/steps/WaitLoadingOperation.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::GameLoading;
using Dependency::Services;

namespace {

/// The loading screen over the installed loading, without a backend.
class LoadingInstallerTest : public testing::Test {
protected:
    // One object is both the user and the tracker, so a test can change whether the player has
    // registered and read what was tracked in the same place.
    struct Analytics : Login::FakeUserService, ServerEvents::IGameEventTracker {
        // The player counts as new by default; with true, the last loading of
        // TellsHowFarNewPlayersGet tracks nothing.
        Analytics() { hasRegistered = false; }
        Task<ErrorPtr> TrackFunnel(const ServerEvents::FunnelOperation& operation, CancellationToken) override {
            steps.push_back(operation.Step + " " + operation.Description);
            // A null error in a completed task means success, so tracking never holds up the
            // loading.
            return Task<ErrorPtr>::FromResult(nullptr);
        }
        Task<ErrorPtr> TrackLevelUp(int, const nlohmann::ordered_json&, CancellationToken) override {
            return Task<ErrorPtr>::FromResult(nullptr);
        }
        Task<ErrorPtr> TrackResource(const ServerEvents::ResourceOperation&, CancellationToken) override {
            return Task<ErrorPtr>::FromResult(nullptr);
        }

        std::vector<std::string> steps;
    };
    struct NoAlerts : Object, Alert::IAlertViewFactory {
        std::unique_ptr<Alert::IAlertView> Create(const std::string&) override { return nullptr; }
    };

    struct FirstScenes : Object, IInitialGameSceneGroupProvider {
        std::shared_ptr<ScenesManagement::SceneGroup> SceneGroup() const override { return group; }
        // Null unless a test sets it, which stands for a game that names no first scenes.
        std::shared_ptr<ScenesManagement::SceneGroup> group;
    };

    // The scenes have to exist before a SceneField can lead to them by name.
    LoadingInstallerTest() { Tests::MakeScenes({"start", "map", "sky"}); }
    // The services are global and hold the addresses of this fixture's members. The destructor's
    // body runs before the members are destroyed, so the bindings are gone in time and the next
    // test starts empty.
    ~LoadingInstallerTest() override { Services::Instance()->Clear(); }

    void Install() {
        using namespace Dependency;
        // Configuring without a locale installer logs this text, so the expectation must be in
        // place before Configure() runs.
        const Tests::ExpectedLog texts("No LocaleInstaller is listed");
        ServicesConfigurer::Create(InitializerMode::Override)
            .WithEnvironmentSetup([this](DependencyContainer& container) {
                container.Bind<Alert::IAlertViewFactory>().ToInstance(&_alerts);
                container.Bind<Monitoring::ITraceService>().ToSingle<Monitoring::EngineTraceService>();
                container.Bind<ServerEvents::IGameEventTracker>().ToInstance(&analytics);
                container.Bind<Login::IUserService>().ToInstance(&analytics);
                container.Bind<IInitialGameSceneGroupProvider>().ToInstance(&firstScenes);
            })
            .WithLocal({std::make_shared<Scheduler::SchedulerInstaller>(),
                        std::make_shared<AppEvents::AppEventsInstaller>(),
                        std::make_shared<Hardware::HardwareInstaller>(), installer})
            .Configure();
    }

    // The controller is what sets the first loading going once frames run; the tests call
    // StartLoading only for a repetition.
    static SceneObject& ShowScreen() {
        SceneObject& screen = SceneObject::Create("loading");
        screen.Add<LoadingController>();
        return screen;
    }

    // Each turn is a tenth of a second, so Frames(80) makes eight seconds. The clock moves first
    // so that everything in the frame sees the new time, and starts run before updates so that a
    // new component is started before it is updated.
    void Frames(int count) {
        for (; count > 0; --count) {
            clock.Advance(0.1);
            world.RunStarts();
            world.RunUpdates();
            world.RunRoutines();
            world.EndFrame();
        }
    }

    ManualClock clock;
    World world;
    Analytics analytics;
    FirstScenes firstScenes;
    std::shared_ptr<LoadingInstaller> installer = std::make_shared<LoadingInstaller>();

private:
    NoAlerts _alerts;
};

/// Three seconds for a machine, then two for the player.
ILoadingManager::Operations WorkAndQuestion() {
    const auto question = std::make_shared<WaitLoadingOperation>("question", 2, "");
    // This marks the step's time as the player's, which the time handler leaves out.
    question->SetWaitingForUserInteraction(true);
    return {std::make_shared<WaitLoadingOperation>("work", 3, ""), question};
}

} // namespace

// Without first scenes to go to, the screen is only switched off. Its object stays, so the
// controller can still be asked afterwards.
TEST_F(LoadingInstallerTest, TheScreenGoesWhenTheGameIsLoaded) {
    Install();
    const SceneObject& screen = ShowScreen();
    Frames(3);
    EXPECT_TRUE(screen.IsActive());
    Frames(10);
    EXPECT_FALSE(screen.IsActive());
    EXPECT_TRUE(screen.Get<LoadingController>()->AllOperationsLoaded());
}

TEST_F(LoadingInstallerTest, EndsInTheGamesFirstScenes) {
    using namespace ScenesManagement;
    // The group names "start" at first, and a loading step changes it to "map" and "sky". Ending
    // in the latter shows that the group is read after the game's steps and not when the loading
    // begins.
    firstScenes.group = std::make_shared<SceneGroup>(SceneField("start"), std::vector<SceneField>());
    Install();
    bool isLoaded = false;
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add([&] { isLoaded = true; });
    Service<ILoadingManager>().SetGameOperationsSource([this] {
        const auto scenes = std::vector{SceneField("sky")};
        return ILoadingManager::Operations{
            std::make_shared<LoadingOperation>("choose", 0, [this, scenes](LoadingOperation& step) {
                firstScenes.group = std::make_shared<SceneGroup>(SceneField("map"), scenes);
                step.Finish();
            })};
    });
    ShowScreen();
    Frames(20);
    EXPECT_TRUE(isLoaded);
    std::string scenes;
    for (const Scene* scene : world.Scenes())
        scenes += scene->Name() + " ";
    // Only the end of the list is compared: the main scene and then the additional one, in this
    // order.
    EXPECT_TRUE(scenes.ends_with("map sky ")) << scenes;
    EXPECT_FALSE(world.FindObject("loading"));
}

// Two frames are enough to begin the loading but not to end it, so the screen is destroyed midway
// and the event must still come.
TEST_F(LoadingInstallerTest, TheLoadingGoesOnWithoutItsScreen) {
    Install();
    bool isLoaded = false;
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add([&] { isLoaded = true; });
    SceneObject& screen = ShowScreen();
    Frames(2);
    screen.Destroy();
    Frames(10);
    EXPECT_TRUE(isLoaded);
}

TEST_F(LoadingInstallerTest, MeasuresTheFirstLoadingWithoutThePlayersPart) {
    Install();
    auto* manager = FindService<ILoadingManager>();
    auto* time = FindService<ILoadingTimeHandler>();
    manager->SetGameOperationsSource(WorkAndQuestion);
    clock.PassOutsideFrames(4); // until the first frame
    ShowScreen();
    Frames(80);
    // Four seconds before the first frame and three of work make seven. Counting the question's
    // two would give nine, which is outside the tolerance of one that the short steps in between
    // need.
    EXPECT_NEAR(time->Time(), 4 + 3, 1);

    const double first = time->Time();
    manager->StartLoading();
    Frames(80);
    // The value must be exactly the same, as only the first loading is measured.
    EXPECT_EQ(time->Time(), first);
}

TEST_F(LoadingInstallerTest, AnInterruptedLoadingIsNotMeasured) {
    Install();
    Service<ILoadingManager>().SetGameOperationsSource(WorkAndQuestion);
    ShowScreen();
    // This is one second, so the three seconds of work are still running when the game goes to the
    // background. The time then stays 0 although the loading has eight more seconds to end.
    Frames(10);
    Service<AppEvents::IAppEventsInternal>().TriggerWillGoBackground();
    Frames(80);
    EXPECT_EQ(Service<ILoadingTimeHandler>().Time(), 0);
}

TEST_F(LoadingInstallerTest, TellsHowFarNewPlayersGet) {
    Install();
    ShowScreen();
    Frames(10);
    // The numbers rise by 100 from step to step, and the list follows the order in which the steps
    // run.
    EXPECT_EQ(analytics.steps,
              (std::vector<std::string>{"0010000 Loading operation: send crashes", "0010100 Loading operation: login",
                                        "0010200 Loading operation: generic message",
                                        "0010300 Loading operation: suggested upgrade",
                                        "0010400 Loading operation: linking"}));

    // The list is emptied so that anything tracked for a registered player would show.
    analytics.steps.clear();
    analytics.hasRegistered = true;
    Service<AppEvents::IRestarter>().RestartGame();
    ShowScreen();
    Frames(10);
    EXPECT_TRUE(analytics.steps.empty());
}

TEST_F(LoadingInstallerTest, AGameMayShowErrorsItsOwnWay) {
    class GameErrorHandler : public GlobalErrorHandler {};
    Install();
    using namespace Dependency;
    class GameInstaller : public Installer {
        void InstallBindings(IBindingContainer& container) override {
            // Bound in a second configuration after Install(), the game's handler is the one that
            // a lookup of IGlobalErrorHandler returns.
            container.Bind<IGlobalErrorHandler>().ToSingle<GameErrorHandler>();
        }
    };
    ServicesConfigurer::Create(InitializerMode::Append).WithLocal({std::make_shared<GameInstaller>()}).Configure();
    EXPECT_TRUE(As<GameErrorHandler>(FindService<IGlobalErrorHandler>()));
}
