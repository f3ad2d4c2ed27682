/*
 * Builds the dependency container around fakes that the fixture owns and lets a test move time and
 * app events by hand. The constructor sets process-wide state, Install binds the fakes and
 * configures the container, and End takes it down again. Calling End and then Install plays a
 * second launch: the persistent folder stays the same between the two, while the app events start
 * afresh. isFaked is read during Install, so a test changes it beforehand.
 */
#pragma once

// The backend's services as their installers make them, with a user of the test's and a `FakeCallInvoker` behind the
// interceptors. A fixture adds its installers and calls `Install`.

#include "tests/framework/backend/grpc/FakeCallInvoker.h"
#include "tests/framework/login/FakeUserService.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/channel/GRPCInstaller.h"
#include "framework/backend/environment/BackendEnvironment.h"
#include "framework/backend/grpc/GRPCInterceptor.h"
#include "framework/backend/session/ConnectivityService.h"
#include "framework/backend/session/SessionConnectivityInstaller.h"
#include "framework/core/io/IOInstaller.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/device/monitoring/EngineTrace.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/TextAsset.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Preferences.h"
#include "engine/scene/World.h"
#include "platform/SystemInfo.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Tests {

using namespace Brindle;

class BackendTest : public testing::Test {
protected:
    struct Restarter : Object, AppEvents::IRestarter {
        void RestartGame() override { ++count; }
        bool CanWait() const override { return canWait; }
        int count = 0;
        bool canWait = true;
    };

    /// Where no real tracker is installed.
    struct Tracker : Object, ServerEvents::IEventTracker {
        // Keeps the event as its name, a space and its JSON, so "open" with {"a":1} becomes open
        // {"a":1}. Ordered JSON holds its keys in insertion order, which lets a test compare whole
        // strings. The task returned is already complete.
        Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data, ServerEvents::TrackOptions,
                             CancellationToken) override {
            events.push_back(name + " " + data.dump());
            return Task<ErrorPtr>::FromResult(nullptr);
        }
        std::vector<std::string> events;
    };

    BackendTest() {
        Application::Current().persistentFolder = _folder.Path();
        Preferences::Reload();
        SystemInfo::Current().reachability = [] { return Reachability::LocalNetwork; };
        user.user->SessionId = 7;
        // The hash is computed from the same text as the asset, so the two agree; a change to one
        // needs the same change to the other.
        grpc->Settings = {std::make_shared<TextAsset>("trusted"), CryptographyUtils::SHA256("trusted"), "example.org"};
        session->Settings.AllowOfflineSessions = true;
    }

    // Members of a derived fixture are already destroyed when this runs. One that binds its own
    // members in BindMore or BindUser has to call End in its own destructor if clearing the
    // services can reach them.
    ~BackendTest() override { End(); }

    /// As a launch does; again after `End`.
    void Install() {
        using namespace Dependency;
        ServicesConfigurer::Create(InitializerMode::Override)
            .WithEnvironmentSetup([this](DependencyContainer& container) {
                container.Bind<AppEvents::IAppEvents>().ToInstance(&*app);
                container.Bind<AppEvents::IRestarter>().ToInstance(&restarter);
                // BindUser and BindMore are virtual, so Install has to be called after this base
                // class is constructed; from its constructor the overrides would not be reached.
                BindUser(container);
                container.Bind<Monitoring::ITraceService>().ToSingle<Monitoring::EngineTraceService>();
                container.BindDefault<ServerEvents::IEventTracker>().ToInstance(&tracker);
                container.Install(session);
                BindMore(container);
            })
            .WithLocal({std::make_shared<IO::IOInstaller>(), std::make_shared<Storage::StorageInstaller>(),
                        std::make_shared<Scheduler::SchedulerInstaller>(),
                        std::make_shared<Hardware::HardwareInstaller>(),
                        std::make_shared<Backend::BackendEnvironmentsInstaller>(), grpc})
            .Configure();
        // Waits until Configure is done, because both the invoker and the interceptors are looked
        // up among the configured services. With isFaked false the invoker stays as the installers
        // left it.
        if (isFaked)
            Service<GRPC::GRPCCallInvoker>().SetCallInvoker(
                GRPC::GRPCInterceptor::Intercept(backend, FindServices<GRPC::GRPCInterceptor>()));
    }
    virtual void BindMore(Dependency::IBindingContainer&) {}
    virtual void BindUser(Dependency::IBindingContainer& container) {
        container.Bind<Login::IUserService>().ToInstance(&user);
    }

    // May run twice, once from a test and once from the destructor. The services are cleared
    // before app is replaced, since they were bound to the address of the old object.
    void End() {
        backend->Clear();
        // There may be no container, as in a test that never called Install.
        if (auto* services = Dependency::Services::Instance())
            services->Clear();
        world.EndFrame();
        app.emplace();
    }

    // Runs whole steps of a quarter second, so the time is rounded up: 0.6 takes three steps and
    // moves the clock by 0.75. Zero or less does nothing. The clock moves first, so posted work,
    // starts and updates see the new time.
    void Pass(double seconds) {
        for (; seconds > 0; seconds -= 0.25) {
            clock.Advance(0.25);
            MainThread::RunPosted();
            world.RunStarts();
            world.RunUpdates();
        }
    }

    /// The game has loaded, and the backend answers.
    void Load() {
        // The event comes first and no frame passes before the Ping is taken, so the call has to
        // be waiting by then.
        app->TriggerGameWasLoaded();
        backend->Take("Ping")->Answer();
    }

    // Hands a timeout error straight to the login error preprocessor, without a call to the
    // backend having to fail. Needs Install first.
    static void GoOffline() {
        Service<Login::ILoginErrorPreprocessor>().ProcessError(GRPC::ErrorExtensions::CreateTimeoutError("late"));
    }

    ManualClock clock;
    World world;
    std::optional<FakeAppEvents> app{std::in_place};
    Login::FakeUserService user;
    Restarter restarter;
    Tracker tracker;
    bool isFaked = true;
    std::shared_ptr<FakeCallInvoker> backend = std::make_shared<FakeCallInvoker>();
    std::shared_ptr<GRPC::GRPCInstaller> grpc = std::make_shared<GRPC::GRPCInstaller>();
    std::shared_ptr<Connectivity::SessionConnectivityInstaller> session =
        std::make_shared<Connectivity::SessionConnectivityInstaller>();

private:
    // Declared last, so it is the first member to be destroyed, but still after End has run in the
    // destructor's body.
    const TemporaryFolder _folder;
};

} // namespace Tests
