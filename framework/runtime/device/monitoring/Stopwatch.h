#pragma once

#include "framework/Forward.h"

#include "engine/base/Clock.h"

#include <optional>

namespace Brindle::Monitoring {

/// Adds up the real time between its starts and stops.
class Stopwatch {
public:
    void Start() {
        if (!_startTime)
            _startTime = Now();
    }
    void Stop() {
        _elapsed = ElapsedSeconds();
        _startTime.reset();
    }
    double ElapsedSeconds() const { return _elapsed + (_startTime ? Now() - *_startTime : 0); }

private:
    static double Now() { return Clock::Current().RealTimeSinceStart(); }

    std::optional<double> _startTime;
    double _elapsed = 0;
};

} // namespace Brindle::Monitoring
