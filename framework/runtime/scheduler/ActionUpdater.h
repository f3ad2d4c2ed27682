#pragma once

#include "framework/Forward.h"

#include <functional>

namespace Brindle::Scheduler {

/// Calls an action every `freq` seconds of its owner's updates. The first call comes up to `startDelay` seconds after
/// the start, at random, so that many of them don't all work in the same frame.
class ActionUpdater {
public:
    ActionUpdater(std::function<void(float)> action, float freq, float startDelay = kDefaultDelay);

    void Update(float dt);

private:
    static constexpr float kDefaultDelay = 1;

    float _freq;
    float _accTime;
    std::function<void(float)> _action;
};

} // namespace Brindle::Scheduler
