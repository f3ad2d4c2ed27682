#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Brindle::Connectivity {

/// Offline: the login failed in a way that lets the player go on with what the device has stored.
enum class SessionMode { Online, Offline };
ENUM_NAMES(SessionMode, Online, Offline)

class ISessionWatcher {
public:
    virtual ~ISessionWatcher() = default;

    /// Raised with the new mode.
    virtual Event<SessionMode>& SessionChange() = 0;
    virtual SessionMode Session() const = 0;
    /// Restarts the game when an offline session has lasted long enough and the backend answers again.
    virtual void RestartIfNeeded() = 0;
};

} // namespace Brindle::Connectivity
