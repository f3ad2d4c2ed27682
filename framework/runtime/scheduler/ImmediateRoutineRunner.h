#pragma once

#include "framework/runtime/scheduler/IRoutineRunner.h"

namespace Brindle::Scheduler {

/// Runs a routine to its end at once. Nothing it waits for is waited for, other routines included.
class ImmediateRoutineRunner : public IRoutineRunner {
public:
    RoutineHandle StartRoutine(Routine routine) override {
        while (routine.Advance()) {
        }
        return {};
    }
    void StopRoutine(const RoutineHandle&) override {}
};

} // namespace Brindle::Scheduler
