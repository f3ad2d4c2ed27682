#pragma once

#include "framework/Forward.h"

#include "engine/base/Clock.h"
#include "engine/ui/input/InputFrame.h"

namespace Brindle::EngineExtensions {

class TouchExtension {
public:
    /// How far the finger went in the time of this frame, however long ago it was last heard of.
    static Vector2 NormalizedDeltaPosition(const Touch& touch) {
        return touch.deltaTime > 0 ? touch.delta * (Clock::Current().DeltaTime() / touch.deltaTime) : touch.delta;
    }
};

} // namespace Brindle::EngineExtensions
