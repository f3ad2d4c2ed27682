/*
 * Registers itself with the scheduler on Start and counts its calls down until Stop removes it.
 */
#include "framework/runtime/scheduler/ScheduledAction.h"

#include <utility>

namespace Brindle::Scheduler {

ScheduledAction::ScheduledAction(IUpdateScheduler* scheduler, std::function<void()> action, int iterations)
    : _scheduler(scheduler), _action(std::make_shared<const std::function<void()>>(std::move(action))),
      _iterations(iterations) {}

void ScheduledAction::Start(float interval, UpdateableTimeMode mode) {
    _started = true; // the scheduler replaces an earlier registration, which keeps its turn
    _isStartedAnew = true;
    _currentIterations = _iterations;
    if (interval > 0)
        _scheduler->Add(this, mode, interval);
    else
        _scheduler->Add(this);
}

void ScheduledAction::Stop() {
    // Clearing the flag first makes a second Stop, such as the destructor's, do nothing.
    if (std::exchange(_started, false))
        _scheduler->Remove(this);
}

void ScheduledAction::Update() {
    // This copy keeps the function alive if the action destroys the object; it is then the last
    // owner, which the count of 1 shows.
    const auto action = _action;
    _isStartedAnew = false;
    (*action)();
    const bool isDestroyed = action.use_count() == 1;
    // After a restart the count is full again, and this call must not use up one of the new
    // iterations.
    if (isDestroyed || _isStartedAnew)
        return;
    if (_currentIterations > 0 && --_currentIterations == 0)
        Stop();
}

} // namespace Brindle::Scheduler
