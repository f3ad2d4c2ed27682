#pragma once

#include "framework/ui/tutorials/ComponentRun.h"
#include "framework/ui/tutorials/ITutorial.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace Brindle::Tutorial {

class TutorialConfig;
class TutorialStep;

class Tutorial : public ITutorial {
public:
    enum class StateType : std::int32_t {
        Stopped = 0,
        Waiting = 1, // for the trigger
        Running = 2,
        Completed = 3,
    };
    using Observers = std::vector<std::shared_ptr<ITutorialObserver>>;

    /// Takes `furtherObservers` beside those of the configuration.
    Tutorial(std::shared_ptr<const TutorialConfig> config, bool completed, Observers furtherObservers = {});
    ~Tutorial() override;
    Tutorial(const Tutorial&) = delete;

    const std::string& Name() const override;
    bool Repeatable() const override;
    StateType State() const { return _state; }
    bool Completed() const override { return _state == StateType::Completed; }

    /// A disabled tutorial stands still.
    bool Enabled() const { return _enabled; }
    void SetEnabled(bool isEnabled) { _enabled = isEnabled; }

    void Load(ITutorialManager& manager) override;
    void AddObserver(ITutorialObserver* observer) override;
    void RemoveObserver(ITutorialObserver* observer) override;

    void Start() override;
    void Update(float elapsed) override;
    void Reset() override;
    bool Run(const std::string& stepName) override;

private:
    bool TriggerAllowed() const;
    void UpdateState(float elapsed);
    template <class Action>
    void Try(const Action& action);
    void OnFailed(const std::exception_ptr& error);
    void UpdateWaiting(float elapsed);
    void Begin();
    void UpdateRunning(float elapsed);
    bool IsKnown() const;
    void Stop();

    void Advance();
    bool StartActiveStep();
    void EndActiveStep();
    void AnnounceCheckpoint();
    int FindStep(const std::string& stepName) const;
    template <class... Parameters, class... Args>
    void Notify(void (ITutorialObserver::*event)(ITutorial&, Parameters...), Args&&... args);

    std::shared_ptr<const TutorialConfig> _config;
    bool _enabled;
    StateType _state;
    std::vector<std::unique_ptr<TutorialStep>> _steps;
    /// The step that runs or is about to; -1 for none.
    int _activeStepIndex = -1;
    int _checkpointIndex = -1;
    TutorialStep* _activeStep = nullptr;
    /// The player gets only the steps that are always wanted.
    bool _isSpared = false;
    ComponentRun _trigger;
    int _failures = 0; // of the trigger or the active step
    float _rest = 0;   // seconds until the next try
    std::vector<ITutorialObserver*> _observers;
    Observers _ownObservers;
    ITutorialManager* _manager = nullptr;
};

} // namespace Brindle::Tutorial
