#pragma once

// The time that a pass of the scheduler stands for, measured once and shared by all registrations that go by it.

#include "framework/runtime/scheduler/UpdateableTimeMode.h"

#include <cstdint>

namespace Brindle::Scheduler {

struct PassTime {
    float ScaledDelta;
    float UnscaledDelta;
    std::int64_t ClockTicks; // the device's clock, in steps of 100 ns
};

template <class T>
class DeltaTimeSource {
public:
    void Update(const PassTime& pass) {
        // A source's first pass has nothing to compare the clock with: no time has passed.
        _value = _measure(pass, _clockTicks ? _clockTicks : pass.ClockTicks);
        _clockTicks = pass.ClockTicks;
    }

    T Value() const { return _value; }

private:
    friend DeltaTimeSource<float> MakeSource(UpdateableTimeMode mode);
    friend DeltaTimeSource<int> MakeSource(UpdateableTimeIntMode mode);

    using Measure = T (*)(const PassTime& pass, std::int64_t previousClockTicks);
    explicit DeltaTimeSource(Measure measure) : _measure(measure) {}

    Measure _measure;
    T _value = 0;
    std::int64_t _clockTicks = 0;
};

/// Raises an error for a mode that does not exist.
DeltaTimeSource<float> MakeSource(UpdateableTimeMode mode);
DeltaTimeSource<int> MakeSource(UpdateableTimeIntMode mode);

} // namespace Brindle::Scheduler
