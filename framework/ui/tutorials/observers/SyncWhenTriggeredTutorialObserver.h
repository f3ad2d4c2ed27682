#pragma once

#include "framework/ui/tutorials/ITutorialObserver.h"

namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::Tutorial {

/// Sends the player's state when the tutorial begins.
class SyncWhenTriggeredTutorialObserver : public ITutorialObserver {
public:
    explicit SyncWhenTriggeredTutorialObserver(ServerSync::ICommandQueue& commandQueue) : _commandQueue(commandQueue) {}
    void OnTriggered(ITutorial& tutorial) override;

private:
    ServerSync::ICommandQueue& _commandQueue;
};

} // namespace Brindle::Tutorial
