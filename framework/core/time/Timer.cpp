/*
 * Keeps a wait as two clock readings and compares them with the present one on request, so a timer
 * needs no update per frame.
 */
#include "framework/core/time/Timer.h"

#include "engine/base/Clock.h"

#include <algorithm>

namespace Brindle::Time {

void Timer::Wait(double waitTime) {
    _startTime = Now();
    _endTime = _startTime + waitTime;
    _isCanceled = false;
}

void Timer::Reset() { _startTime = _endTime = 0; }

double Timer::Delta() const { return std::max(Now() - _startTime, 0.0); }

// Without a duration the wait counts as complete, which also avoids dividing by zero.
double Timer::DeltaNormalized() const { return Duration() > 0 ? std::clamp(Delta() / Duration(), 0.0, 1.0) : 1; }

double Timer::Now() const {
    const Clock& clock = Clock::Current();
    // The stored readings belong to the clock chosen here, so IgnoreTimeScale has to be set before
    // Wait.
    return IgnoreTimeScale ? clock.RealTimeSinceStart() : clock.Time();
}

} // namespace Brindle::Time
