#pragma once

#include "game/contracts/engagement/Engagement.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// What a banner shows for one type of messages. A feature derives its own, on a variant of "engagement/banner", and
/// lists that in "engagement/GUIGameNotification".
class GameNotificationMessageController : public Component {
public:
    virtual GameNotificationMessage::MessageType Type() const = 0;
    /// Only ever with messages of that type.
    virtual void Init(const GameNotificationMessage& message) = 0;

    /// The player has seen what it announces: the banner goes.
    Event<> OnMessageClicked;
};

/// Stands on the root of a screen that knows whether a banner may lie over it. The topmost such screen decides.
class IBannerGate {
public:
    virtual ~IBannerGate() = default;
    virtual bool AllowsBanners() const = 0;
};

} // namespace Lexmoor
