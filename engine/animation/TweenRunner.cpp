/*
 * Keeps the list of running motions and moves them on each frame, by scaled or unscaled time.
 * Motions led by a sequence are skipped and dropped here.
 */
#include "engine/animation/TweenRunner.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

TweenRunner* current = nullptr;

} // namespace

TweenRunner::TweenRunner() : _previous(std::exchange(current, this)) {}

// Runners nest: destroy them in reverse order, or `current` names the wrong one.
TweenRunner::~TweenRunner() {
    for (const auto& motion : _motions)
        motion->Discard();
    current = _previous;
}

TweenRunner& TweenRunner::Current() {
    if (!current)
        throw InvalidOperationException("Nothing runs tweens.");
    return *current;
}

void TweenRunner::Update(float deltaTime, float unscaledDeltaTime, bool isLeftAlone) {
    const Ticks scaled = _scaled.Pass(deltaTime), unscaled = _unscaled.Pass(unscaledDeltaTime);
    // Callbacks may add motions and so reallocate the list, hence the fixed count and the index
    // instead of iterators.
    const size_t count = _motions.size();
    for (size_t i = 0; i < count; ++i) {
        Motion& motion = *_motions[i];
        if (!motion.IsLed())
            motion.Advance(motion.isUnscaled ? unscaled : scaled, isLeftAlone);
    }
    std::erase_if(_motions, [](const std::shared_ptr<Motion>& motion) {
        const bool isAbandoned = !motion->IsPlaying() && motion.use_count() == 1; // nobody is left to start it again
        return !motion->IsAlive() || motion->IsLed() || isAbandoned;
    });
}

void TweenRunner::KillAll() {
    const size_t count = _motions.size(); // what is started meanwhile lives
    for (size_t i = 0; i < count; ++i)
        if (!_motions[i]->IsLed())
            _motions[i]->Kill();
}

Ticks TweenRunner::Meter::Pass(float seconds) {
    _seconds += seconds;
    // Converts the sum, not the frame: three frames of 0.4 ticks give 1 tick together, not 0.
    const Ticks now = ToTicks(_seconds);
    return now - std::exchange(_ticks, now);
}

} // namespace Engine
