#pragma once

// Leads components through a run, one step per frame: their setup routines one after the other, their start, updates
// until `Teardown`, their teardown routines in reverse order, and the cleanup that every run ends with:
//
//     LifecycleController _match{_scheduler};
//     _match.RegisterComponent(&_board);
//     _match.RegisterComponent(&_opponent);
//     _match.Start();
//
// The components outlive the run. An error that one of them reports ends it.

#include "framework/runtime/lifecycle/ILifecycleController.h"

#include <climits>
#include <cstdint>
#include <memory>
#include <vector>

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Lifecycle {

enum class PhaseType : std::int32_t { Stopped, Setup, Start, Update, Teardown, Cleanup, Cancel };

class LifecycleController : public Object, public ILifecycleController {
public:
    /// Without a scheduler, the owner calls `Update`.
    explicit LifecycleController(Scheduler::IUpdateScheduler* scheduler = nullptr);
    /// Leaves the scheduler; only `Dispose` cleans the components up.
    ~LifecycleController() override;
    LifecycleController(const LifecycleController&) = delete;

    PhaseType Phase() const { return _phase; }

    /// Whether a cancelled setup is the end. Otherwise the controller can be started again.
    bool DisposeAfterCancel = true;

    void Start() override;
    void Cancel() override;
    void Teardown() override;
    /// Cleans up and forgets all components, for good.
    void Dispose() override;

    void Update(float dt) override;
    /// The setup was cancelled; if that failed, the run goes on without the rest of it.
    void OnCancelled(bool successful) override;
    void OnError(const ErrorPtr& error) override;

    void RegisterSetupComponent(ISetupComponent* component) override;
    void RegisterStartComponent(IStartComponent* component) override;
    void RegisterUpdateComponent(IUpdateComponent* component) override;
    void RegisterTeardownComponent(ITeardownComponent* component) override;
    void RegisterCleanupComponent(ICleanupComponent* component) override;
    void RegisterCancelComponent(ICancelComponent* component) override;
    void RegisterCancelListener(ICancelListener* listener) override;
    void RegisterErrorDispatcher(IErrorDispatcher* dispatcher) override;
    void RegisterErrorHandler(IErrorHandler* handler) override;

private:
    /// Collects what the cancelled components report.
    class Cancellation : public ICancelListener {
    public:
        explicit Cancellation(LifecycleController& controller) : _controller(controller) {}
        void Run();
        void OnCancelled(bool successful) override;

    private:
        void CheckCompletion();

        LifecycleController& _controller;
        size_t _reports = 0;
        size_t _successes = 0;
    };

    void RunSetup();
    void RunStart();
    void RunUpdate(float dt);
    void RunTeardown();
    void RunCleanup();
    /// Unless a component has ended the phase.
    void GoOn(PhaseType from, PhaseType to);
    /// One step of the running routine, or of the one that `begin` gives; false when it has ended.
    template <class Begin>
    bool AdvanceRoutine(const Begin& begin);
    bool HasExecuted(const ICleanupComponent& component) const;
    void ForgetComponents();

    Scheduler::IUpdateScheduler* _scheduler;
    PhaseType _phase = PhaseType::Stopped;

    std::vector<ISetupComponent*> _setupComponents;
    std::vector<IStartComponent*> _startComponents;
    std::vector<IUpdateComponent*> _updateComponents;
    std::vector<ITeardownComponent*> _teardownComponents;
    std::vector<ICleanupComponent*> _cleanupComponents;
    std::vector<ICancelComponent*> _cancelComponents;
    std::vector<ICancelListener*> _cancelListeners;
    std::vector<IErrorDispatcher*> _errorDispatchers;
    std::vector<IErrorHandler*> _errorHandlers;

    // The component that each phase has come to.
    int _setupPosition = 0;
    int _startPosition = 0;
    int _updatePosition = 0;
    int _teardownPosition = INT_MAX;

    /// Of the setup or teardown component that is under way. Shared, since a step may end the run.
    std::shared_ptr<Routine> _routine;
    bool _cancelStarted = false;
    Cancellation _cancellation{*this};
};

} // namespace Brindle::Lifecycle
