/*
 * Forwards registrations to the UpdateScheduler and drives it with the clock's deltas on each
 * engine update.
 */
#include "framework/runtime/scheduler/EngineUpdateRunner.h"

#include "engine/base/Clock.h"

#include <algorithm>

namespace Brindle::Scheduler {

void EngineUpdateRunner::Add(IUpdateable* elm, UpdateableTimeMode mode, float interval) {
    _scheduler.Add(elm, mode, interval);
}

void EngineUpdateRunner::Add(IDeltaUpdateable<>* elm, UpdateableTimeMode mode, float interval) {
    _scheduler.Add(elm, mode, interval);
}

void EngineUpdateRunner::Add(IDeltaUpdateable<int>* elm, UpdateableTimeIntMode mode, int interval) {
    _scheduler.Add(elm, mode, interval);
}

void EngineUpdateRunner::OnUpdate() {
    const Clock& clock = Clock::Current();
    // Only the real delta is capped: a frame of 3 seconds counts as 0.5, while the scaled delta is
    // passed on as it is.
    _scheduler.Update(clock.DeltaTime(), std::min(clock.RealDeltaTime(), kMaxUnscaledDelta));
}

} // namespace Brindle::Scheduler
