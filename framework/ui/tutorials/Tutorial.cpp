/*
 * Runs one tutorial as a state machine that waits for its trigger, goes through its steps and
 * completes. `Start` makes it wait, `Update` moves it on, and `Run` jumps to a step. `Advance`
 * ends the active step and picks the next one, and `StartActiveStep` begins it or finds that the
 * tutorial is over. Components and observers called on the way may stop the tutorial, so the state
 * is compared again after such calls.
 */
#include "framework/ui/tutorials/Tutorial.h"

#include "framework/ui/tutorials/ITutorialManager.h"
#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialStep.h"

#include "engine/base/Console.h"

#include <algorithm>

namespace Brindle::Tutorial {
namespace {

// A step that fails at every try is given up at the tenth failure, about 4.5 seconds after the
// first: nine rests of 0.5 seconds.
constexpr int kTries = 10;
constexpr float kSecondsBetweenTries = 0.5f;

} // namespace

Tutorial::Tutorial(std::shared_ptr<const TutorialConfig> config, bool completed, Observers furtherObservers)
    : _config(std::move(config)), _enabled(_config->Enabled),
      _state(completed ? StateType::Completed : StateType::Stopped), _ownObservers(std::move(furtherObservers)) {
    for (const TutorialStepConfig& step : _config->Steps)
        _steps.push_back(std::make_unique<TutorialStep>(step));
    // The list holds plain pointers. These observers are kept alive by the configuration and
    // `_ownObservers`; others must be removed before they are destroyed.
    for (const auto& observer : _config->Observers)
        AddObserver(observer.get());
    for (const auto& observer : _ownObservers)
        AddObserver(observer.get());
}

Tutorial::~Tutorial() { Stop(); }

const std::string& Tutorial::Name() const { return _config->Name; }

bool Tutorial::Repeatable() const { return _config->Repeatable; }

void Tutorial::Load(ITutorialManager& manager) {
    _manager = &manager;
    _config->LoadComponents(*this, manager);
}

void Tutorial::AddObserver(ITutorialObserver* observer) {
    if (observer && std::ranges::find(_observers, observer) == _observers.end())
        _observers.push_back(observer);
}

void Tutorial::RemoveObserver(ITutorialObserver* observer) { std::erase(_observers, observer); }

bool Tutorial::TriggerAllowed() const { return !_manager || !_manager->HasActive(); }

void Tutorial::Start() {
    if (!_enabled)
        return;
    if (_state == StateType::Waiting) {
        _activeStepIndex = -1; // a refused jump has moved it
        return;
    }
    Stop();
    _state = StateType::Waiting;
    // Without a trigger the tutorial begins at once, or in a later update if another one is active
    // now.
    if (_config->Trigger)
        Try([this] { _trigger.Begin(_config->Trigger); });
    else if (TriggerAllowed())
        Begin();
}

void Tutorial::Update(float elapsed) {
    // With 0.5 seconds of rest and frames of 0.2, two updates are skipped (0.3 and 0.1 left) and
    // the third one runs.
    if (!_enabled || (_rest > 0 && (_rest -= elapsed) > 0))
        return;
    Try([&] { UpdateState(elapsed); });
}

template <class Action>
void Tutorial::Try(const Action& action) {
    try {
        action();
    } catch (...) { // the next update tries it again
        OnFailed(std::current_exception());
    }
}

/// A component may fail for a while, as what it points at isn't there yet. A step that goes on failing costs its
/// tutorial, which would keep all others waiting.
void Tutorial::OnFailed(const std::exception_ptr& error) {
    // Only the first failure is written, so the retries don't fill the console.
    if (_failures++ == 0)
        Console::WriteException(error);
    _rest = kSecondsBetweenTries;
    // A trigger may fail without limit, since only a running tutorial gives up.
    if (_state != StateType::Running || _failures < kTries)
        return;
    Console::Error("The tutorial '" + Name() + "' is left out");
    Reset();
}

void Tutorial::UpdateState(float elapsed) {
    if (_state == StateType::Waiting)
        UpdateWaiting(elapsed);
    else if (_state == StateType::Running)
        UpdateRunning(elapsed);
    else if (_state == StateType::Completed && Repeatable())
        Start();
}

void Tutorial::UpdateWaiting(float elapsed) {
    if (!TriggerAllowed())
        return;
    if (ITutorialComponent* trigger = _config->Trigger.get()) {
        if (!trigger->Completed())
            _trigger.Update(elapsed);
        // The update may have completed the trigger or let another tutorial begin, so both are
        // asked again.
        if (!trigger->Completed() || !TriggerAllowed())
            return;
        _trigger.End();
    }
    Begin();
}

void Tutorial::Begin() {
    _isSpared = IsKnown();
    Advance();
}

bool Tutorial::IsKnown() const {
    ITutorialComponent* known = _config->Known.get();
    if (!known)
        return false;
    // The condition gets no updates, so it counts only if it is completed right after its start.
    known->Start();
    const bool isKnown = known->Completed();
    known->Reset();
    return isKnown;
}

void Tutorial::UpdateRunning(float elapsed) {
    if (_activeStep) {
        _activeStep->Update(elapsed);
        // The state is asked first, because a tutorial stopped during the update has no active
        // step.
        if (_state != StateType::Running || !_activeStep->Completed())
            return;
    }
    Advance();
}

void Tutorial::Stop() {
    if (_state == StateType::Running && _activeStep)
        Guard([this] { _activeStep->Reset(); });
    Guard([this] { _trigger.End(); });
    _activeStep = nullptr;
    _activeStepIndex = -1;
    _checkpointIndex = -1;
    _isSpared = false;
    _state = StateType::Stopped;
    _failures = 0;
    _rest = 0;
}

void Tutorial::Reset() {
    // Told before `Stop`, so observers still find the state that is about to be cleared.
    Notify(&ITutorialObserver::OnReset);
    Stop();
}

bool Tutorial::Run(const std::string& stepName) {
    const int index = FindStep(stepName);
    if (index < 0 || !_enabled)
        return false;
    if (_activeStep && index == _activeStepIndex)
        return true;
    // With step 3 active, a jump to step 1 needs a repeatable tutorial, while one to step 5 passes
    // this test.
    if ((index < _activeStepIndex || Completed()) && !Repeatable())
        return false;
    if (!_activeStep)
        _trigger.End();
    EndActiveStep();
    _activeStepIndex = index;
    return StartActiveStep();
}

int Tutorial::FindStep(const std::string& stepName) const {
    // Among steps of the same name the first one wins.
    const auto found =
        std::ranges::find_if(_steps, [&](const auto& step) { return stepName.empty() || step->Name() == stepName; });
    return found == _steps.end() ? -1 : static_cast<int>(found - _steps.begin());
}

void Tutorial::Advance() {
    const StateType state = _state;
    EndActiveStep();
    if (_state != state)
        return; // an observer has stopped the tutorial
    // When spared, with steps 0 to 3 of which only 2 is always wanted, the index goes from -1 to 2
    // and then to 4, which counts as the end.
    do
        ++_activeStepIndex;
    while (_isSpared && _activeStepIndex < std::ssize(_steps) && !_config->Steps[_activeStepIndex].IsAlwaysWanted);
    StartActiveStep();
}

/// False when the tutorial is over or may not begin now.
bool Tutorial::StartActiveStep() {
    // A tutorial with no steps to run completes here without `OnTriggered`.
    if (_activeStepIndex >= std::ssize(_steps)) {
        _state = StateType::Completed;
        Notify(&ITutorialObserver::OnCompleted);
        return false;
    }
    TutorialStep& step = *_steps[_activeStepIndex];
    if (_state != StateType::Running) {
        if (!TriggerAllowed())
            return false;
        _state = StateType::Running;
        Notify(&ITutorialObserver::OnTriggered);
    }
    AnnounceCheckpoint();
    if (_state != StateType::Running)
        return false; // an observer has stopped the tutorial
    // Set before the start, so that a step whose start throws stays active and can be tried again.
    _activeStep = &step;
    _failures = 0;
    Try([&] { step.Start(); });
    if (_activeStep == &step) // also when the updates have yet to start it
        Notify(&ITutorialObserver::OnStepStarted, step);
    return _state == StateType::Running;
}

void Tutorial::EndActiveStep() {
    if (!_activeStep || !_activeStep->Completed())
        return;
    // An observer may stop the tutorial and so clear `_activeStep`; the reference still reaches
    // the step.
    TutorialStep& step = *_activeStep;
    Notify(&ITutorialObserver::OnStepCompleted, step);
    step.Reset();
    _activeStep = nullptr;
}

/// Tells of the last checkpoint up to the active step, unless this run has told of it.
void Tutorial::AnnounceCheckpoint() {
    // A jump to step 6 past checkpoints 3 and 5 tells only of 5. At step 7 the search then looks
    // at 7 and 6 alone.
    for (int i = _activeStepIndex; i > _checkpointIndex; --i) {
        const TutorialStep& step = *_steps[i];
        if (step.IsCheckpoint()) {
            _checkpointIndex = i;
            Notify(&ITutorialObserver::OnCheckpointReached, step.Name());
            return;
        }
    }
}

/// When an observer stops the tutorial, the next ones hear only of that.
template <class... Parameters, class... Args>
void Tutorial::Notify(void (ITutorialObserver::*event)(ITutorial&, Parameters...), Args&&... args) {
    // Callers set a new state before they notify, so a difference in the loop comes from an
    // observer.
    const StateType state = _state;
    for (size_t i = 0; i < _observers.size() && _state == state; ++i) // the list may change meanwhile
        Guard([&] { (_observers[i]->*event)(*this, args...); });
}

} // namespace Brindle::Tutorial
