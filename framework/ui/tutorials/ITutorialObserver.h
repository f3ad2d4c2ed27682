#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Tutorial {

class ITutorial;
class ITutorialStep;

/// Hears what happens to a tutorial, or to all of them.
class ITutorialObserver {
public:
    virtual ~ITutorialObserver() = default;

    /// The first step is about to start.
    virtual void OnTriggered(ITutorial&) {}
    virtual void OnCheckpointReached(ITutorial&, const std::string& /*checkpoint*/) {}
    virtual void OnStepStarted(ITutorial&, ITutorialStep&) {}
    virtual void OnStepCompleted(ITutorial&, ITutorialStep&) {}
    virtual void OnCompleted(ITutorial&) {}
    virtual void OnReset(ITutorial&) {}
};

} // namespace Brindle::Tutorial
