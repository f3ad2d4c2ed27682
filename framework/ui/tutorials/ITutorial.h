#pragma once

#include "framework/runtime/scheduler/IUpdateable.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include <string>

namespace Brindle::Tutorial {

class ITutorialObserver;

class ITutorialStep {
public:
    virtual ~ITutorialStep() = default;

    virtual const std::string& Name() const = 0;
    /// An interrupted tutorial goes on from its last checkpoint.
    virtual bool IsCheckpoint() const = 0;
    /// What the step does; may be none.
    virtual ITutorialComponent* Action() const = 0;
};

/// Steps that run one after the other once a trigger has let them.
class ITutorial : public ITutorialComponent, public Scheduler::IDeltaUpdateable<> {
public:
    virtual const std::string& Name() const = 0;
    /// Waits for its trigger again when it has completed.
    virtual bool Repeatable() const = 0;

    /// Jumps to a step, the first one without a name. False when there is no such step or it may not run now.
    virtual bool Run(const std::string& stepName) = 0;

    /// Each observer is told once, in the order in which they were added.
    virtual void AddObserver(ITutorialObserver* observer) = 0;
    virtual void RemoveObserver(ITutorialObserver* observer) = 0;

    /// From now on the tutorial only begins while no other one of the manager is active.
    virtual void Load(ITutorialManager& manager) = 0;
};

} // namespace Brindle::Tutorial
