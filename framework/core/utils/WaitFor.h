#pragma once

#include "framework/Forward.h"

#include "engine/base/Routine.h"

namespace Brindle::Time {

/// What routines wait for, by the framework's names: `co_await WaitFor::SecondsRealtime(0.5)`.
class WaitFor {
public:
    static Wait EndOfFrame() { return Engine::EndOfFrame(); }
    static Wait FixedStep() { return Engine::NextPhysicsStep(); }
    static Wait Seconds(double seconds) { return Engine::Seconds(seconds); }
    static Wait SecondsRealtime(double seconds) { return Engine::RealSeconds(seconds); }
};

} // namespace Brindle::Time

namespace Brindle {
using Time::WaitFor;
} // namespace Brindle
