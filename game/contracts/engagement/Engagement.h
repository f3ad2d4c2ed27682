#pragma once

#include "game/Forward.h"

#include "engine/base/Enum.h"

#include <memory>
#include <optional>

namespace Lexmoor {

/// What a banner announces. Each feature derives its own.
class GameNotificationMessage {
public:
    enum class MessageType { FriendlyMatch, Achievement, DailyGoal, HappyHour };

    virtual ~GameNotificationMessage() = default;
    virtual MessageType Type() const = 0;
    virtual bool CanAppear() const { return true; }
    /// Whether a message that wants an answer still waits for it: its banner stays as long. Others show for a moment.
    virtual std::optional<bool> IsWaiting() const { return {}; }
};
ENUM_NAMES(GameNotificationMessage::MessageType, FriendlyMatch, Achievement, DailyGoal, HappyHour)

/// The banners that slide in over the game.
class IInGameNotificationManager {
public:
    virtual ~IInGameNotificationManager() = default;

    virtual void AddMessage(std::shared_ptr<GameNotificationMessage> message) = 0;
    virtual void CheckShowMessage() = 0;
    virtual void PauseVisualNotifications() = 0;
};

class IGameAppRaterHelper {
public:
    virtual ~IGameAppRaterHelper() = default;

    virtual void OnLevelCompleted(bool firstTimeCompleted) = 0;
};

} // namespace Lexmoor
