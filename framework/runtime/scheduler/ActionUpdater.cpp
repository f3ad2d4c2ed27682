/*
 * Turns frame time into calls of an action, at most one per update.
 */
#include "framework/runtime/scheduler/ActionUpdater.h"

#include "engine/base/Random.h"

#include <utility>

namespace Brindle::Scheduler {

// With freq 2, startDelay 1 and a random value of 0.5, the count starts at 1.5.
ActionUpdater::ActionUpdater(std::function<void(float)> action, float freq, float startDelay)
    : _freq(freq), _accTime(freq - Random::Shared().Value() * startDelay), _action(std::move(action)) {}

void ActionUpdater::Update(float dt) {
    _accTime += dt;
    if (_accTime <= _freq)
        return;
    _accTime -= _freq;
    _action(_freq);
}

} // namespace Brindle::Scheduler
