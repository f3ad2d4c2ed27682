#include "engine/base/Clock.h"

#include <chrono>
#include <ratio>

namespace Engine {
namespace {

const auto kProcessStart = std::chrono::steady_clock::now();
Clock* current = nullptr;

} // namespace

Clock::Clock() : _previous(current) { current = this; }

Clock::~Clock() {
    if (current == this)
        current = _previous;
}

Clock& Clock::Current() {
    if (!current)
        new Clock;
    return *current;
}

void Clock::Advance(double seconds) {
    constexpr float kSmoothing = 0.2f;
    _unscaledDeltaTime = static_cast<float>(seconds);
    _deltaTime = _unscaledDeltaTime * _timeScale;
    _smoothDeltaTime += (_deltaTime - _smoothDeltaTime) * kSmoothing;
    _unscaledTime += seconds;
    _time += seconds * static_cast<double>(_timeScale);
    ++_frameCount;
}

double Clock::RealTimeSinceStart() const {
    return _passedOutside + std::chrono::duration<double>(std::chrono::steady_clock::now() - kProcessStart).count();
}

std::int64_t Clock::UtcTicks() const {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    return static_cast<std::int64_t>(_passedOutside * Ticks::period::den) +
           std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

} // namespace Engine
