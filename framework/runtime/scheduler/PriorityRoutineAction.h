#pragma once

// An event whose handlers work over several frames. Handlers of one priority run side by side; the next priority
// begins when all of them have finished.
//
// Each routine is advanced once per frame, whatever it waits for: one that needs a pause counts frames or time itself.

#include "framework/runtime/scheduler/HandledPriorityQueue.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "engine/base/Event.h"

#include <exception>
#include <span>
#include <vector>

namespace Brindle::Scheduler {

using RoutineFactory = Delegate<Routine()>;

class PriorityRoutineAction : public HandledPriorityQueue<int, RoutineFactory> {
public:
    /// Joins the routines of every priority there is; gets the priority.
    using DefaultFactory = Delegate<Routine(int)>;

    explicit PriorityRoutineAction(IRoutineRunner* runner = nullptr) : _runner(runner) {}
    ~PriorityRoutineAction() { _run.Stop(); }
    /// For owners that get their runner later.
    void SetRunner(IRoutineRunner* runner) { _runner = runner; }

    using HandledPriorityQueue::Add;
    using HandledPriorityQueue::Remove;
    /// Adding the same factory again changes nothing.
    void AddDefault(DefaultFactory factory);
    void RemoveDefault(const DefaultFactory& factory);

    /// Ends an earlier run that is still under way.
    void Run();

    /// Raised with each error of a factory or routine, which is logged and drops that routine only.
    Event<const std::exception_ptr&>& ExceptionThrown() { return _exceptionThrown; }

private:
    using Group = std::span<const Entry>;

    Routine RunRoutine();
    std::vector<Routine> CreateRoutines(Group group);
    void AdvanceAll(std::vector<Routine>& routines);
    void Report(const std::exception_ptr& error);

    IRoutineRunner* _runner;
    RoutineHandle _run;
    std::vector<DefaultFactory> _defaultActions;
    Event<const std::exception_ptr&> _exceptionThrown;
};

} // namespace Brindle::Scheduler
