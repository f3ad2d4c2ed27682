#pragma once

#include "framework/runtime/scheduler/IRoutineRunner.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Exception.h"

#include <memory>
#include <vector>

namespace Brindle::Scheduler {

ENGINE_EXCEPTION(InvalidYieldStatementException, Exception);

/// Runs routines without the engine: one step of each per update, the newest first. They may wait for the next update
/// and for other routines; anything else is an `InvalidYieldStatementException`.
class UpdateRoutineRunner : public IRoutineRunner, public IUpdateable {
public:
    /// The first step comes with the next update.
    RoutineHandle StartRoutine(Routine routine) override;
    void StopRoutine(const RoutineHandle& routine) override { routine.Stop(); }
    void Update() override;

private:
    class Node;

    std::vector<std::shared_ptr<Node>> _routines;
};

} // namespace Brindle::Scheduler
