#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Task.h"

namespace Brindle::Connectivity {

/// Whether the backend answers right now.
enum class ConnectivityStatus { Unknown, Connected, Disconnected };
ENUM_NAMES(ConnectivityStatus, Unknown, Connected, Disconnected)

class IConnectivityWatcher {
public:
    virtual ~IConnectivityWatcher() = default;

    /// Raised with the new status.
    virtual Event<ConnectivityStatus>& ConnectivityChange() = 0;
    virtual ConnectivityStatus Connectivity() const = 0;
    /// Tries again without waiting for the next regular attempt. True when the backend answers this time.
    virtual Task<bool> Reconnect() = 0;
};

} // namespace Brindle::Connectivity
