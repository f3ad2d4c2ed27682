#pragma once

// Moves all tweens on, once a frame.

#include "engine/animation/Motion.h"

#include <memory>
#include <vector>

namespace Engine {

class TweenRunner {
public:
    /// The new runner is the current one until it is destroyed.
    TweenRunner();
    ~TweenRunner();
    TweenRunner(const TweenRunner&) = delete;
    TweenRunner& operator=(const TweenRunner&) = delete;

    /// New tweens go to this one.
    static TweenRunner& Current();

    /// A frame has passed; tweens made meanwhile have their first step in the next one.
    void Update(float deltaTime, float unscaledDeltaTime, bool isLeftAlone = false);

    /// Ends every tween where it is.
    void KillAll();

    void Add(std::shared_ptr<Motion> motion) { _motions.push_back(std::move(motion)); }

private:
    /// Turns frame times into ticks without losing fractions.
    class Meter {
    public:
        Ticks Pass(float seconds);

    private:
        double _seconds = 0;
        Ticks _ticks = 0;
    };

    TweenRunner* _previous;
    std::vector<std::shared_ptr<Motion>> _motions;
    Meter _scaled;
    Meter _unscaled;
};

} // namespace Engine
