#pragma once

#include "framework/Forward.h"

#include <functional>
#include <string>

namespace Brindle::PushNotifications {

/// Knows under which token push messages reach this device.
class IPushNotificationsServices {
public:
    using TokenCallback = std::function<void(const std::string& token)>;

    virtual ~IPushNotificationsServices() = default;
    /// Hands over the token once it is known; an empty one means that messages are switched off.
    virtual void RegisterForRemoteToken(TokenCallback callback) = 0;
};

} // namespace Brindle::PushNotifications
