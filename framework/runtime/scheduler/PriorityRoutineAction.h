#pragma once

// An event whose handlers work over several frames. Handlers of one priority run side by side; the next priority
// begins when all of them have finished.
//
// Each routine is advanced once per frame, whatever it waits for: one that needs a pause counts frames or time itself.

#include "framework/runtime/scheduler/HandledPriorityQueue.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "engine/base/Event.h"
#include "engine/base/Exception.h"

#include <exception>
#include <vector>

namespace Brindle::Scheduler {

using RoutineFactory = Delegate<Routine()>;

/// The routines of one priority.
class RoutineGroup {
public:
    using Errors = Event<const std::exception_ptr&>;

    /// The errors of factories and routines are logged, and raised with `errors`.
    explicit RoutineGroup(const Errors& errors) : _errors(errors) {}

    template <class Factory, class... Args>
    void Add(const Factory& factory, const Args&... args) {
        Try([&] {
            if (factory)
                _routines.push_back(factory(args...));
        });
    }
    bool IsOver() const { return _routines.empty(); }
    void Advance();

private:
    void Try(const std::function<void()>& work);

    const Errors& _errors;
    std::vector<Routine> _routines;
};

template <class TPriority = int>
class PriorityRoutineAction : public HandledPriorityQueue<TPriority, RoutineFactory> {
public:
    /// Joins the routines of every priority there is; gets the priority.
    using DefaultFactory = Delegate<Routine(TPriority)>;

    explicit PriorityRoutineAction(IRoutineRunner* runner = nullptr) : _runner(runner) {}
    ~PriorityRoutineAction() { _run.Stop(); }
    /// For owners that get their runner later.
    void SetRunner(IRoutineRunner* runner) { _runner = runner; }

    /// Adding the same factory again changes nothing.
    void AddDefault(DefaultFactory factory) {
        if (std::ranges::find(_defaultActions, factory) == _defaultActions.end())
            _defaultActions.push_back(std::move(factory));
    }
    void RemoveDefault(const DefaultFactory& factory) { std::erase(_defaultActions, factory); }

    /// Ends an earlier run that is still under way.
    void Run() {
        if (!_runner)
            throw InvalidOperationException("Please specify a routine runner in the constructor");
        _run.Stop();
        _run = _runner->StartRoutine(RunRoutine());
    }

    void Stop() { _run.Stop(); }

    /// Raised with each error of a factory or routine, which is logged and drops that routine only.
    RoutineGroup::Errors& ExceptionThrown() { return _exceptionThrown; }

private:
    Routine RunRoutine();

    IRoutineRunner* _runner;
    RoutineHandle _run;
    std::vector<DefaultFactory> _defaultActions;
    RoutineGroup::Errors _exceptionThrown;
};

template <class TPriority>
Routine PriorityRoutineAction<TPriority>::RunRoutine() {
    const auto entries = this->Snapshot();
    for (auto entry = entries->begin(); entry != entries->end();) {
        const TPriority& priority = entry->Priority;
        RoutineGroup group(_exceptionThrown);
        for (; entry != entries->end() && this->Compare(entry->Priority, priority) == 0; ++entry)
            group.Add(entry->Value);
        for (const DefaultFactory& factory : std::vector(_defaultActions))
            group.Add(factory, priority);
        while (!group.IsOver()) {
            group.Advance();
            co_await NextFrame();
        }
    }
}

} // namespace Brindle::Scheduler
