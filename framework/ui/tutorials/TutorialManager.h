#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"
#include "framework/ui/tutorials/ITutorialManager.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/base/Object.h"

#include <memory>
#include <vector>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::Tutorial {

class ITutorialFactory;
class ITutorialManagerConfigSource;
class ITutorialManagerModel;
class ITutorialManagerModelSource;
class TutorialConfig;
class TutorialManagerConfig;

/// Sets the tutorials up when the game has loaded and drops them when it restarts. What they are, and what the player
/// has seen of them, comes from the sources that the game binds; without any, there are no tutorials.
class TutorialManager : public Object,
                        public ITutorialManager,
                        public ITutorialObserver,
                        public Scheduler::IDeltaUpdateable<>,
                        public Dependency::IInjectable,
                        public Dependency::IDisposable {
public:
    /// Whether the tutorials begin by themselves when the game has loaded; set before the members are filled.
    bool AutoStart = true;
    int GameWasLoadedPriority = 0;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    bool HasActive() const override { return _activeTutorial; }
    bool HasCompletedTutorial(const std::string& name) const override;
    void Start() override;
    bool Run(const std::string& tutorialName, const std::string& stepName = {}) override;
    bool ForceComplete(const std::string& name) override;
    bool ForceRestart(const std::string& name) override;
    void AddObserver(ITutorialObserver* observer) override;
    void RemoveObserver(ITutorialObserver* observer) override;

    void Update(float elapsed) override;

    // Hears of every tutorial and tells its own observers.
    void OnTriggered(ITutorial& tutorial) override;
    void OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) override;
    void OnStepStarted(ITutorial& tutorial, ITutorialStep& step) override;
    void OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) override;
    void OnCompleted(ITutorial& tutorial) override;
    void OnReset(ITutorial& tutorial) override;

private:
    template <class... Parameters, class... Args>
    void Notify(void (ITutorialObserver::*event)(Parameters...), Args&... args);
    void ListenToAppEvents();
    void OnGameWasLoaded();
    void OnGameWillRestart();

    void Reset();
    void AddTutorial(std::shared_ptr<TutorialConfig> config);
    void GoOnWithNext();
    std::shared_ptr<ITutorial> Find(const std::string& name) const;
    const TutorialManagerConfig* Config() const;
    ITutorialManagerModel* Progress() const;
    /// Where completed tutorials and checkpoints are kept; none when they are not.
    ITutorialManagerModel* CompletedTutorials() const;
    ITutorialManagerModel* Checkpoints() const;

    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    ITutorialManagerConfigSource* _configSource = nullptr;
    ITutorialManagerModelSource* _modelSource = nullptr;
    ITutorialFactory* _tutorialFactory = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;

    /// Shared, since a tutorial may end all tutorials while it runs.
    std::vector<std::shared_ptr<ITutorial>> _tutorials;
    std::vector<ITutorialObserver*> _observers;
    std::vector<std::shared_ptr<ITutorialObserver>> _configured; // those of them that the configuration brought
    /// Tutorials that were left at a checkpoint and wait for their turn to go on there.
    std::vector<std::pair<std::shared_ptr<ITutorial>, std::string>> _left;
    ITutorial* _activeTutorial = nullptr;
    /// Whose end is just being told; an observer may end others then.
    std::vector<const ITutorial*> _completing;
    bool _running = false;
};

} // namespace Brindle::Tutorial
