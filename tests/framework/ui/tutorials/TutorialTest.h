/*
 * Provides the game that the tutorial tests play in, with real installers around a faked backend.
 * Parse turns asset text into objects, Game stands behind the interfaces that the tutorials need
 * and notes what they do with them, and TutorialTest ties both to a clock, a world and the
 * services. A test calls Load, then Play, and then reads the trace or the strings in Game.
 * TutorialTest is itself an observer of the manager and writes the trace from what it hears.
 */
#pragma once

#include "tests/framework/backend/sync/FakeCommandQueue.h"
#include "tests/framework/dependency/TestServices.h"

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/lifecycle/AppEventsInstaller.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"
#include "framework/ui/alerts/IAlertView.h"
#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialManager.h"
#include "framework/ui/tutorials/Register.h"
#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialInstaller.h"
#include "framework/ui/tutorials/TutorialManagerModel.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Tests {

using namespace Brindle;
using namespace Brindle::Tutorial;

/// Makes what `text` describes in the language of data assets.
template <class T>
std::shared_ptr<T> Parse(const std::string& text) {
    // An asset is read as a field of a component, so the text is wrapped in an object with this
    // one component and taken out of it again.
    struct Holder : Component {
        std::shared_ptr<T> asset;
        void VisitFields(FieldVisitor& fields) override { fields.Field("asset", asset); }
    };
    // The type's name keeps the holders apart: each T has a Holder of its own, which needs its own
    // name in the registry.
    const std::string name = std::string("HolderOf") + typeid(T).name();
    ComponentRegistry::Current().Add<Holder>(name);
    Template file("holder", "object holder {\n" + name + " {\n asset: " + text + "\n }\n}");
    // Returns a shared pointer of its own, so the asset outlives the template.
    return file.Root().Get<Holder>()->asset;
}

/// What the game and its backend bind, with a trace of everything that they hear.
struct Game : FakeCommandQueue,
              ITutorialManagerConfigSource,
              ITutorialManagerModelSource,
              ServerEvents::IGameEventTracker,
              Alert::IAlertViewFactory {
    // The keyword "class" is needed because the method of the same name below hides the type.
    std::shared_ptr<class TutorialManagerConfig> config;
    class TutorialManagerModel model;
    std::string synced;
    // Called during Send, so a test can look at the model at the very moment of sending.
    std::function<void()> onSend;
    bool autoSync = true;
    std::string tracked;
    std::string alert;
    std::function<void(int)> pressButton;

    const class TutorialManagerConfig* TutorialManagerConfig() const override { return config.get(); }
    ITutorialManagerModel* TutorialManagerModel() override { return &model; }

    bool AutoSyncEnabled() const override { return autoSync; }
    void SetAutoSyncEnabled(bool isEnabled) override { autoSync = isEnabled; }
    // Notes whether autoSync was on at the time of sending. The callback is dropped without being
    // called, so nobody hears of a result.
    void Send(std::function<void(bool)>) override {
        synced += autoSync ? "all " : "commands ";
        if (onSend)
            onSend();
    }

    Task<ErrorPtr> TrackFunnel(const ServerEvents::FunnelOperation& operation, CancellationToken) override;
    Task<ErrorPtr> TrackLevelUp(int, const nlohmann::ordered_json&, CancellationToken) override {
        return Task<ErrorPtr>::FromResult(nullptr);
    }
    Task<ErrorPtr> TrackResource(const ServerEvents::ResourceOperation&, CancellationToken) override {
        return Task<ErrorPtr>::FromResult(nullptr);
    }

    std::unique_ptr<Alert::IAlertView> Create(const std::string& type) override;
};

/// Everything that happens to a tutorial is written down: "name!" begins, "(checkpoint)", "+step" and "-step", "name."
/// ends, "name?" is reset.
class TutorialTest : public testing::Test, public ITutorialObserver {
protected:
    TutorialTest() {
        RegisterTutorials(Registry::Current());
        // Added before a configuration is loaded, so the trace is written before the observers of
        // the configuration are called.
        manager->AddObserver(this);
    }

    /// Loads the game with these tutorials.
    void Load(const std::string& tutorials) {
        game.config =
            Parse<class TutorialManagerConfig>("TutorialManagerConfig {\n tutorials: [\n" + tutorials + "\n]\n}");
        events->TriggerGameWasLoaded();
    }
    void Restart() {
        // Keeps the model and the configuration object, as if the same player came back. Changes
        // made to either take effect with the loading event.
        events->TriggerGameWillRestart();
        events->TriggerGameWasLoaded();
    }

    /// Runs two frames a second.
    void Play(double seconds) {
        // Play(1.5) runs 3 frames, and a rest shorter than half a second still gets a whole one.
        // Halves add up exactly, so no frame is gained or lost by rounding.
        for (double played = 0; played < seconds; played += 0.5) {
            // Time moves first, so the updates of this frame already see the half second.
            clock.Advance(0.5);
            world.RunStarts();
            world.RunUpdates();
            world.EndFrame();
        }
    }

    std::string TakeTrace() { return std::exchange(_trace, ""); }

    void OnTriggered(ITutorial& tutorial) override { _trace += tutorial.Name() + "! "; }
    void OnCheckpointReached(ITutorial&, const std::string& name) override { _trace += "(" + name + ") "; }
    void OnStepStarted(ITutorial&, ITutorialStep& step) override { _trace += "+" + step.Name() + " "; }
    void OnStepCompleted(ITutorial&, ITutorialStep& step) override { _trace += "-" + step.Name() + " "; }
    void OnCompleted(ITutorial& tutorial) override { _trace += tutorial.Name() + ". "; }
    void OnReset(ITutorial& tutorial) override { _trace += tutorial.Name() + "? "; }

    // The order of these members matters. The services bind the address of the game and the two
    // pointers at the end are looked up in the services, so each has to come after what it uses.
    // Destruction goes the other way, and the services go before the game.
    ManualClock clock;
    World world;
    Game game;
    TestServices services{[this](auto& container) {
        container.template Install<Scheduler::SchedulerInstaller>();
        container.template Install<AppEvents::AppEventsInstaller>();
        container.template Install<TutorialInstaller>();
        container.template Bind<ITutorialManagerConfigSource>().ToInstance(&game);
        container.template Bind<ITutorialManagerModelSource>().ToInstance(&game);
        container.template Bind<ServerSync::ICommandQueue>().ToInstance(&game);
        container.template Bind<ServerEvents::IGameEventTracker>().ToInstance(&game);
        container.template Bind<Alert::IAlertViewFactory>().ToInstance(&game);
    }};
    ITutorialManager* manager = FindService<ITutorialManager>();
    AppEvents::IAppEventsInternal* events = FindService<AppEvents::IAppEventsInternal>();

private:
    std::string _trace;
};

} // namespace Tests
