/*
 * Drives registered components through a run as a state machine around _phase. Start enters the
 * setup and joins the scheduler; each Update then does the work of the current phase, while
 * position fields record how far each list was walked. Cancel gathers answers, then leads to the
 * start phase or stops. A finished teardown, a reported error and, by default, a successful cancel
 * end in Dispose, whose cleanup reads those positions before the lists are cleared. Components may
 * call back during any step.
 */
#include "framework/runtime/lifecycle/LifecycleController.h"

#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Exception.h"

#include <algorithm>

namespace Brindle::Lifecycle {
namespace {

template <class T>
void AddOnce(std::vector<T*>& components, T* component) {
    if (component && std::ranges::find(components, component) == components.end())
        components.push_back(component);
}

/// -1 when the component is not in the list.
template <class T>
int IndexOf(const std::vector<T*>& components, const ICleanupComponent& component) {
    // With several base classes, one object can have a different address for each interface, so
    // identity is tested instead of comparing pointers.
    for (size_t i = 0; i < components.size(); ++i)
        if (IsSameObject(components[i], &component))
            return static_cast<int>(i);
    return -1;
}

} // namespace

LifecycleController::LifecycleController(Scheduler::IUpdateScheduler* scheduler) : _scheduler(scheduler) {}

LifecycleController::~LifecycleController() {
    if (_scheduler && _phase != PhaseType::Cleanup)
        _scheduler->Remove(this);
}

void LifecycleController::Start() {
    if (_phase != PhaseType::Stopped)
        throw InvalidOperationException("Controller can only be started while stopped");
    _phase = PhaseType::Setup;
    _setupPosition = 0;
    _updatePosition = 0;
    // INT_MAX means that no teardown has begun: RunTeardown lowers it to the last index, and until
    // then HasExecuted finds no component at or above it.
    _teardownPosition = INT_MAX;
    _cancelStarted = false;
    if (_scheduler)
        _scheduler->Add(this, Scheduler::UpdateableTimeMode::GameTimeScaled);
}

void LifecycleController::Cancel() {
    if (_phase != PhaseType::Setup)
        throw InvalidOperationException("Controller can only be cancelled during the setup phase.");
    // The phase changes before the components are asked, because they may answer at once and
    // OnCancelled ignores answers outside this phase.
    _phase = PhaseType::Cancel;
    _cancelStarted = true;
    _cancellation.Run();
}

void LifecycleController::Teardown() {
    if (_phase != PhaseType::Update)
        throw InvalidOperationException("Controller can only be teared down during the update phase.");
    _phase = PhaseType::Teardown;
}

void LifecycleController::Dispose() {
    if (_phase == PhaseType::Cleanup)
        return;
    if (_scheduler)
        _scheduler->Remove(this);
    // Set before the cleanup, so that a component calling Dispose from its Cleanup returns at the
    // check above instead of cleaning up twice.
    _phase = PhaseType::Cleanup;
    RunCleanup();
    for (IErrorDispatcher* dispatcher : _errorDispatchers)
        dispatcher->SetHandler(nullptr);
    ForgetComponents();
}

void LifecycleController::ForgetComponents() {
    _routine = nullptr; // with what it holds
    _setupComponents.clear();
    _startComponents.clear();
    _updateComponents.clear();
    _teardownComponents.clear();
    _cleanupComponents.clear();
    _cancelComponents.clear();
    _cancelListeners.clear();
    _errorDispatchers.clear();
    _errorHandlers.clear();
}

void LifecycleController::Update(float dt) {
    switch (_phase) {
    case PhaseType::Setup:
        return RunSetup();
    case PhaseType::Start:
        return RunStart();
    case PhaseType::Update:
        return RunUpdate(dt);
    case PhaseType::Teardown:
        return RunTeardown();
    case PhaseType::Stopped:
    case PhaseType::Cleanup:
    case PhaseType::Cancel:
        return;
    }
}

// The lists below may change while they are walked: a component can register others or end the run.

void LifecycleController::RunSetup() {
    const auto isOver = [this] { return _setupPosition >= std::ssize(_setupComponents); };
    if (!isOver() && !AdvanceRoutine([this] { return _setupComponents[_setupPosition]->Setup(); }))
        ++_setupPosition;
    // A step that disposes the controller empties the list, which also makes isOver true; GoOn
    // then sees another phase and leaves it alone.
    if (isOver())
        GoOn(PhaseType::Setup, PhaseType::Start);
}

void LifecycleController::RunStart() {
    // The member itself is the loop counter, so if a Start call ends the run, HasExecuted knows
    // which components were reached.
    for (_startPosition = 0; _startPosition < std::ssize(_startComponents); ++_startPosition)
        _startComponents[_startPosition]->Start();
    GoOn(PhaseType::Start, PhaseType::Update);
}

void LifecycleController::RunUpdate(float dt) {
    for (int i = 0; i < std::ssize(_updateComponents); ++i) {
        // Each frame walks from 0 again, so the maximum is kept: if an earlier frame reached index
        // 2 and component 0 now ends the run, all three still count as reached. A Teardown called
        // in this loop takes effect at the next Update.
        _updatePosition = std::max(_updatePosition, i);
        _updateComponents[i]->Update(dt);
    }
}

void LifecycleController::RunTeardown() {
    // With three components, INT_MAX becomes 2, and the position then falls to 1, 0 and -1 as
    // their routines end. An empty list gives -1 at once and goes straight to Dispose.
    _teardownPosition = std::min(_teardownPosition, static_cast<int>(std::ssize(_teardownComponents)) - 1);
    if (_teardownPosition >= 0 &&
        !AdvanceRoutine([this] { return _teardownComponents[_teardownPosition]->Teardown(); }))
        --_teardownPosition;
    if (_teardownPosition < 0)
        Dispose();
}

void LifecycleController::RunCleanup() {
    for (size_t i = 0; i < _cleanupComponents.size(); ++i) {
        ICleanupComponent& component = *_cleanupComponents[i];
        if (!As<IExecutionCleanupComponent>(&component) || HasExecuted(component))
            component.Cleanup();
    }
}

void LifecycleController::GoOn(PhaseType from, PhaseType to) {
    if (_phase == from)
        _phase = to;
}

template <class Begin>
bool LifecycleController::AdvanceRoutine(const Begin& begin) {
    if (!_routine)
        _routine = std::make_shared<Routine>(begin());
    const auto routine = _routine;
    if (routine->Advance())
        return true;
    // Clearing it makes the next call begin the routine of the next component.
    _routine = nullptr;
    return false;
}

/// Whether a phase has come to the component. Each phase counts as having come to its first one from the start.
bool LifecycleController::HasExecuted(const ICleanupComponent& component) const {
    const auto isReached = [&](const auto& components, int first, int last) {
        const int index = IndexOf(components, component);
        return index >= first && index <= last;
    };
    // The teardown runs backwards, so its reached range is from the position to the end: at
    // position 1 of three, indices 1 and 2 count. The lower bound is held at 0 because a finished
    // teardown leaves -1, which would match a component missing from the list.
    return isReached(_setupComponents, 0, _setupPosition) || isReached(_startComponents, 0, _startPosition) ||
           isReached(_updateComponents, 0, _updatePosition) ||
           isReached(_teardownComponents, std::max(_teardownPosition, 0), INT_MAX) ||
           (_cancelStarted && isReached(_cancelComponents, 0, INT_MAX));
}

void LifecycleController::OnCancelled(bool successful) {
    if (_phase != PhaseType::Cancel)
        return;         // a late report
    _routine = nullptr; // the setup goes on in no case
    if (!successful) {
        _phase = PhaseType::Start;
        return;
    }
    _phase = PhaseType::Stopped;
    if (DisposeAfterCancel)
        Dispose();
}

void LifecycleController::OnError(const ErrorPtr& error) {
    // Handlers hear the error before Dispose clears their list. If one of them disposes the
    // controller, the size drops to 0, the loop ends and the second Dispose does nothing.
    for (size_t i = 0; i < _errorHandlers.size(); ++i)
        _errorHandlers[i]->OnError(error);
    Dispose();
}

void LifecycleController::RegisterSetupComponent(ISetupComponent* component) { AddOnce(_setupComponents, component); }

void LifecycleController::RegisterStartComponent(IStartComponent* component) { AddOnce(_startComponents, component); }

void LifecycleController::RegisterUpdateComponent(IUpdateComponent* component) {
    AddOnce(_updateComponents, component);
}

void LifecycleController::RegisterTeardownComponent(ITeardownComponent* component) {
    AddOnce(_teardownComponents, component);
}

void LifecycleController::RegisterCleanupComponent(ICleanupComponent* component) {
    AddOnce(_cleanupComponents, component);
}

void LifecycleController::RegisterCancelComponent(ICancelComponent* component) {
    AddOnce(_cancelComponents, component);
}

void LifecycleController::RegisterCancelListener(ICancelListener* listener) { AddOnce(_cancelListeners, listener); }

void LifecycleController::RegisterErrorDispatcher(IErrorDispatcher* dispatcher) {
    if (!dispatcher)
        return;
    AddOnce(_errorDispatchers, dispatcher);
    dispatcher->SetHandler(this);
}

void LifecycleController::RegisterErrorHandler(IErrorHandler* handler) { AddOnce(_errorHandlers, handler); }

void LifecycleController::Cancellation::Run() {
    _reports = 0;
    _successes = 0;
    // Without cancel components no report would ever arrive, so this check finishes the cancel at
    // once as a success, 0 of 0. Otherwise it returns and the last report finishes it.
    CheckCompletion();
    const auto& components = _controller._cancelComponents;
    for (size_t i = 0; i < components.size(); ++i)
        components[i]->Cancel(*this);
}

void LifecycleController::Cancellation::OnCancelled(bool successful) {
    ++_reports;
    _successes += successful;
    CheckCompletion();
}

void LifecycleController::Cancellation::CheckCompletion() {
    if (_reports < _controller._cancelComponents.size())
        return;
    // One failure is enough: three reports with two successes give false.
    const bool areAllSuccessful = _reports == _successes;
    const auto& listeners = _controller._cancelListeners;
    for (size_t i = 0; i < listeners.size(); ++i)
        listeners[i]->OnCancelled(areAllSuccessful);
    // The controller comes last, so listeners are told before it leaves the cancel phase or clears
    // their list.
    _controller.OnCancelled(areAllSuccessful);
}

} // namespace Brindle::Lifecycle
