/*
 * Takes in-game messages and level results without an effect. A message isn't kept, so a later
 * CheckShowMessage() has nothing to show.
 */
#pragma once

#include "game/contracts/engagement/Engagement.h"

#include "engine/base/Object.h"

namespace Lexmoor {

class NoEngagement : public Object, public IInGameNotificationManager, public IGameAppRaterHelper {
public:
    void AddMessage(std::shared_ptr<GameNotificationMessage>) override {}
    void CheckShowMessage() override {}
    void PauseVisualNotifications() override {}
    void OnLevelCompleted(bool) override {}
};

} // namespace Lexmoor
