/*
 * Picks, for each time mode, the function with which a DeltaTimeSource measures a pass. The game
 * time modes take their delta from the PassTime and ignore the clock, while the others subtract
 * the clock reading of the previous pass, which the source keeps. The lambdas capture nothing,
 * since a source stores a plain function pointer.
 */
#include "framework/runtime/scheduler/DeltaTimeSource.h"

#include "engine/base/Exception.h"

namespace Brindle::Scheduler {
namespace {

constexpr std::int64_t kTicksPerMillisecond = 10'000;
constexpr double kTicksPerSecond = 1e7;

// The added half millisecond rounds to the nearest value where the cast alone would cut: 0.0166 s
// gives 17, not 16.
int ToMilliseconds(float seconds) { return static_cast<int>((seconds + 0.0005f) * 1000); }

/// Keeps the low 32 bits.
int Cut(std::int64_t value) { return static_cast<int>(static_cast<std::uint32_t>(value)); }

} // namespace

DeltaTimeSource<float> MakeSource(UpdateableTimeMode mode) {
    using Source = DeltaTimeSource<float>;
    switch (mode) {
    case UpdateableTimeMode::GameTimeScaled:
        return Source([](const PassTime& pass, std::int64_t) { return pass.ScaledDelta; });
    case UpdateableTimeMode::GameTimeUnscaled:
        return Source([](const PassTime& pass, std::int64_t) { return pass.UnscaledDelta; });
    case UpdateableTimeMode::RealTime:
        return Source([](const PassTime& pass, std::int64_t previous) {
            return static_cast<float>(static_cast<double>(pass.ClockTicks - previous) / kTicksPerSecond);
        });
    }
    throw InvalidOperationException("Unsupported time mode.");
}

DeltaTimeSource<int> MakeSource(UpdateableTimeIntMode mode) {
    using Source = DeltaTimeSource<int>;
    switch (mode) {
    case UpdateableTimeIntMode::Ticks:
        return Source([](const PassTime& pass, std::int64_t previous) { return Cut(pass.ClockTicks - previous); });
    case UpdateableTimeIntMode::GameTimeScaled:
        return Source([](const PassTime& pass, std::int64_t) { return ToMilliseconds(pass.ScaledDelta); });
    case UpdateableTimeIntMode::GameTimeUnscaled:
        return Source([](const PassTime& pass, std::int64_t) { return ToMilliseconds(pass.UnscaledDelta); });
    case UpdateableTimeIntMode::RealTime:
        return Source([](const PassTime& pass, std::int64_t previous) {
            // Both readings are cut to whole milliseconds before the subtraction, so fractions
            // don't get lost over many passes: going from 19,999 to 20,001 ticks counts as 2 - 1 =
            // 1.
            return Cut(pass.ClockTicks / kTicksPerMillisecond - previous / kTicksPerMillisecond);
        });
    }
    throw InvalidOperationException("Unsupported time mode.");
}

} // namespace Brindle::Scheduler
