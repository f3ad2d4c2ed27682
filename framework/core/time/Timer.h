#pragma once

#include "framework/Forward.h"

namespace Brindle::Time {

/// A stopwatch with an end, on the clock of the game. Finished until it is set.
class Timer {
public:
    void Wait(double waitTime);
    void Cancel() { _isCanceled = true; }
    void Reset();

    bool IsWaiting() const { return !_isCanceled && !IsFinished(); }
    bool IsFinished() const { return !_isCanceled && Now() >= _endTime; }

    double Duration() const { return _endTime - _startTime; }
    /// Seconds since the start.
    double Delta() const;
    /// The part of the duration that has passed, from 0 to 1.
    double DeltaNormalized() const;

    /// Goes by real time, which passes while the game is paused, too.
    bool IgnoreTimeScale = false;

private:
    double Now() const;

    double _startTime = 0;
    double _endTime = 0;
    bool _isCanceled = false;
};

} // namespace Brindle::Time
