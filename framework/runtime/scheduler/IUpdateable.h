#pragma once

#include "framework/Forward.h"

namespace Brindle::Scheduler {

/// Does a little work whenever the scheduler calls.
class IUpdateable {
public:
    virtual ~IUpdateable() = default;
    virtual void Update() = 0;
};

/// Hears how much time has passed: seconds as a `float`, milliseconds or ticks as an `int`.
template <class T = float>
class IDeltaUpdateable {
public:
    virtual ~IDeltaUpdateable() = default;
    virtual void Update(T delta) = 0;
};

} // namespace Brindle::Scheduler
