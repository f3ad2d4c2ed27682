/*
 * Advances the routines of one priority by a step, so that an error in one doesn't keep the others
 * from their turn.
 */
#include "framework/runtime/scheduler/PriorityRoutineAction.h"

#include "framework/core/logging/Log.h"

namespace Brindle::Scheduler {

void RoutineGroup::Advance() {
    // Going backwards, an erase moves only routines that have had their turn.
    for (size_t i = _routines.size(); i-- > 0;) {
        // Stays false when Advance throws, which drops the failed routine like a finished one.
        bool goesOn = false;
        Try([&] { goesOn = _routines[i].Advance(); });
        if (!goesOn)
            _routines.erase(_routines.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void RoutineGroup::Try(const std::function<void()>& work) {
    try {
        work();
    } catch (...) {
        const auto error = std::current_exception();
        Logging::Log::x(error);
        _errors.Raise(error);
    }
}

} // namespace Brindle::Scheduler
