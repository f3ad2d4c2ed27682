/*
 * Switches the queue's auto sync off at the trigger and later puts back the setting found there.
 */
#include "framework/ui/tutorials/observers/NonSyncingTutorialObserver.h"

#include "framework/backend/sync/ICommandQueue.h"

#include <utility>

namespace Brindle::Tutorial {

void NonSyncingTutorialObserver::OnTriggered(ITutorial&) {
    _previousAutoSyncState = _commandQueue.AutoSyncEnabled();
    _commandQueue.SetAutoSyncEnabled(false);
}

void NonSyncingTutorialObserver::Restore() {
    // The exchange empties the saved state, so a second call, or one without a trigger before it,
    // changes nothing.
    if (const auto previous = std::exchange(_previousAutoSyncState, std::nullopt))
        _commandQueue.SetAutoSyncEnabled(*previous);
}

} // namespace Brindle::Tutorial
