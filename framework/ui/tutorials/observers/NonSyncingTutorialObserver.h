/*
 * Keeps a command queue's auto sync off from the trigger to the completion or reset, whichever
 * comes first; both ends share Restore().
 */
#pragma once

#include "framework/ui/tutorials/ITutorialObserver.h"

#include <optional>

namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::Tutorial {

/// Keeps the player's state from being sent while the tutorial runs.
class NonSyncingTutorialObserver : public ITutorialObserver {
public:
    explicit NonSyncingTutorialObserver(ServerSync::ICommandQueue& commandQueue) : _commandQueue(commandQueue) {}
    void OnTriggered(ITutorial& tutorial) override;
    void OnCompleted(ITutorial&) override { Restore(); }
    void OnReset(ITutorial&) override { Restore(); }

private:
    void Restore();

    // Not owned: the queue has to outlive the observer.
    ServerSync::ICommandQueue& _commandQueue;
    // Empty when there is nothing to put back. A saved false is put back as false, so sync that
    // was off before stays off.
    std::optional<bool> _previousAutoSyncState;
};

} // namespace Brindle::Tutorial
