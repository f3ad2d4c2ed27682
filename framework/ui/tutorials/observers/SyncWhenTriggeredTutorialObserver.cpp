#include "framework/ui/tutorials/observers/SyncWhenTriggeredTutorialObserver.h"

#include "framework/backend/sync/ICommandQueue.h"

namespace Brindle::Tutorial {

void SyncWhenTriggeredTutorialObserver::OnTriggered(ITutorial&) {
    const bool wasEnabled = _commandQueue.AutoSyncEnabled();
    _commandQueue.SetAutoSyncEnabled(true);
    _commandQueue.Send(nullptr);
    _commandQueue.SetAutoSyncEnabled(wasEnabled);
}

} // namespace Brindle::Tutorial
