/*
 * Hands the command queue to SendPlayersState() at each trigger and keeps no state between them.
 */
#include "framework/ui/tutorials/observers/SyncWhenTriggeredTutorialObserver.h"

#include "framework/backend/sync/ICommandQueue.h"

namespace Brindle::Tutorial {

void SyncWhenTriggeredTutorialObserver::OnTriggered(ITutorial&) { SendPlayersState(_commandQueue); }

} // namespace Brindle::Tutorial
