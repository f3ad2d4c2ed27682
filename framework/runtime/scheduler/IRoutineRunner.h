#pragma once

#include "framework/Forward.h"

#include "engine/base/Routine.h"

namespace Brindle::Scheduler {

/// Runs work that spans frames. The program's runner outlives scenes and restarts.
class IRoutineRunner {
public:
    virtual ~IRoutineRunner() = default;

    virtual RoutineHandle StartRoutine(Routine routine) = 0;
    virtual void StopRoutine(const RoutineHandle& routine) = 0;
};

} // namespace Brindle::Scheduler
