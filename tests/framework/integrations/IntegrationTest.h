/*
 * Gives a test a launch that it can repeat on one machine: files go to a temporary folder, time
 * moves by hand, and the services are composed anew around fakes that the fixture owns. Install
 * builds them, Frame lets posted work and routines go on, and End tears them down. The folder and
 * the fakes other than the app events outlive End, so the next Install meets what the last one
 * left there.
 */
#pragma once

// What the wrappers of outside services stand on: storages, the device, app events that the test raises, and a tracker
// that writes events down. A fixture gives its installers to `Install`.

#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/reporting/LogInstaller.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Register.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/platform/PlatformInstaller.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/base/Preferences.h"
#include "engine/scene/World.h"
#include "platform/HostRuntime.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace Tests {

using namespace Brindle;

class IntegrationTest : public testing::Test {
protected:
    struct Tracker : Object, ServerEvents::IEventTracker {
        Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data, ServerEvents::TrackOptions,
                             CancellationToken) override {
            // One line for each event, as `name {"key":"value"}`; the ordered JSON keeps the keys
            // in the order they were added, so tests can compare whole strings.
            events.push_back(name + " " + data.dump());
            return Task<ErrorPtr>::FromResult(error);
        }
        std::vector<std::string> events;
        ErrorPtr error;
    };

    IntegrationTest() {
        Application::Current().persistentFolder = _folder.Path();
        Preferences::Reload();
        Dependency::RegisterDependency(Registry::Current());
    }

    ~IntegrationTest() override { End(); }

    /// As a launch does; again after `End`.
    void Install(std::vector<std::shared_ptr<Dependency::Installer>> installers) {
        using namespace Dependency;
        // Has to come before Configure, since the environment setup dereferences the optional. A
        // repeated launch gets a fresh object, without the state of the last one.
        app.emplace();
        // The common installers go in front of those the fixture passes.
        installers.insert(installers.begin(),
                          {std::make_shared<Logging::LogInstaller>(), std::make_shared<Storage::StorageInstaller>(),
                           std::make_shared<Scheduler::SchedulerInstaller>(),
                           std::make_shared<Platform::PlatformInstaller>(),
                           std::make_shared<Hardware::HardwareInstaller>()});
        ServicesConfigurer::Create(InitializerMode::Override)
            .WithEnvironmentSetup([this](DependencyContainer& container) {
                container.Bind<AppEvents::IAppEvents>().ToInstance(&*app);
                container.Bind<ServerEvents::IEventTracker>().ToInstance(&tracker);
                BindMore(container);
            })
            .WithLocal(std::move(installers))
            .Configure();
    }
    // Runs inside Install, so whatever an override reads must be set before that call.
    virtual void BindMore(Dependency::IBindingContainer&) {}

    void End() {
        // There may be no services yet, as when Install was not called.
        if (auto* services = Dependency::Services::Instance())
            services->Clear();
        world.EndFrame();
    }

    void Frame() {
        // Time moves first, so everything that runs in this frame already sees the later clock.
        clock.Advance(0.1);
        MainThread::RunPosted();
        world.RunStarts();
        world.RunUpdates();
        world.RunRoutines();
        world.EndFrame();
    }

    // Empties the list too: the next call returns just what came in between.
    std::vector<std::string> TakeEvents() { return std::exchange(tracker.events, {}); }

    const std::string& Folder() const { return _folder.Path(); }

    ManualClock clock;
    World world;
    HostRuntime phone;
    std::optional<FakeAppEvents> app;
    Tracker tracker;

private:
    const TemporaryFolder _folder;
};

} // namespace Tests
