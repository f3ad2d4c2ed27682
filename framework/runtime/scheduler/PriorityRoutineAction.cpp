#include "framework/runtime/scheduler/PriorityRoutineAction.h"

#include "framework/core/logging/Log.h"

#include "engine/base/Exception.h"

#include <algorithm>

namespace Brindle::Scheduler {

void PriorityRoutineAction::AddDefault(DefaultFactory factory) {
    if (std::ranges::find(_defaultActions, factory) == _defaultActions.end())
        _defaultActions.push_back(std::move(factory));
}

void PriorityRoutineAction::RemoveDefault(const DefaultFactory& factory) {
    const auto found = std::ranges::find(_defaultActions, factory);
    if (found != _defaultActions.end())
        _defaultActions.erase(found);
}

void PriorityRoutineAction::Run() {
    if (!_runner)
        throw InvalidOperationException("Please specify a routine runner in the constructor");
    _run.Stop();
    _run = _runner->StartRoutine(RunRoutine());
}

Routine PriorityRoutineAction::RunRoutine() {
    const auto entries = Snapshot();
    for (auto begin = entries->begin(); begin != entries->end();) {
        const auto end =
            std::find_if(begin, entries->end(), [&](const Entry& entry) { return entry.Priority != begin->Priority; });
        std::vector<Routine> routines = CreateRoutines(Group(begin, end));
        while (!routines.empty()) {
            AdvanceAll(routines);
            co_await NextFrame();
        }
        begin = end;
    }
}

std::vector<Routine> PriorityRoutineAction::CreateRoutines(Group group) {
    std::vector<Routine> routines;
    const auto create = [&](const auto& factory, auto... priority) {
        try {
            if (factory)
                routines.push_back(factory(priority...));
        } catch (...) {
            Report(std::current_exception());
        }
    };
    for (const Entry& entry : group)
        create(entry.Value);
    for (const DefaultFactory& factory : std::vector(_defaultActions))
        create(factory, group.front().Priority);
    return routines;
}

void PriorityRoutineAction::AdvanceAll(std::vector<Routine>& routines) {
    for (size_t i = routines.size(); i-- > 0;) {
        bool goesOn = false;
        try {
            goesOn = routines[i].Advance();
        } catch (...) {
            Report(std::current_exception());
        }
        if (!goesOn)
            routines.erase(routines.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void PriorityRoutineAction::Report(const std::exception_ptr& error) {
    Logging::Log::x(error);
    _exceptionThrown.Raise(error);
}

} // namespace Brindle::Scheduler
