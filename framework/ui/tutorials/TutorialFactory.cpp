/*
 * Builds a tutorial from its configuration and adds the observers that control when the player's
 * state is sent. Both observers need the command queue, which is optional: without it a tutorial
 * gets neither, whatever its configuration asks for.
 */
#include "framework/ui/tutorials/TutorialFactory.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/tutorials/Tutorial.h"
#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/observers/NonSyncingTutorialObserver.h"
#include "framework/ui/tutorials/observers/SyncWhenTriggeredTutorialObserver.h"

namespace Brindle::Tutorial {

void TutorialFactory::InjectMembers(Dependency::Injector& injector) { injector.Optional(_commandQueue); }

// With both flags set, the observer for the sync at the start stands first in the list.
std::unique_ptr<ITutorial> TutorialFactory::Create(std::shared_ptr<const TutorialConfig> config, bool completed) {
    Tutorial::Observers observers;
    if (_commandQueue && config->ForceSyncAtStart)
        observers.push_back(std::make_shared<SyncWhenTriggeredTutorialObserver>(*_commandQueue));
    if (_commandQueue && config->DisableStateSyncing)
        observers.push_back(std::make_shared<NonSyncingTutorialObserver>(*_commandQueue));
    // The flags have to be read above this line, since the move may leave config empty.
    return std::make_unique<Tutorial>(std::move(config), completed, std::move(observers));
}

} // namespace Brindle::Tutorial
