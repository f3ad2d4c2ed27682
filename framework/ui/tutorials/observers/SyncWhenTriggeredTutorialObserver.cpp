#include "framework/ui/tutorials/observers/SyncWhenTriggeredTutorialObserver.h"

#include "framework/backend/sync/ICommandQueue.h"

namespace Brindle::Tutorial {

void SendPlayersState(ServerSync::ICommandQueue& queue) {
    const bool wasEnabled = queue.AutoSyncEnabled();
    queue.SetAutoSyncEnabled(true);
    queue.Send(nullptr);
    queue.SetAutoSyncEnabled(wasEnabled);
}

void SyncWhenTriggeredTutorialObserver::OnTriggered(ITutorial&) { SendPlayersState(_commandQueue); }

} // namespace Brindle::Tutorial
