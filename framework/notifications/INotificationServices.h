#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Brindle::Notifications {

enum class AuthorizationStatusType { NotDetermined, Denied, Authorized };
ENUM_NAMES(AuthorizationStatusType, NotDetermined, Denied, Authorized)

/// The device's notifications, and whether the player allows them.
class INotificationServices {
public:
    virtual ~INotificationServices() = default;

    virtual AuthorizationStatusType AuthorizationStatus() const = 0;
    /// Over when the player has answered, whatever they said.
    virtual Task<> RequestPermissions() = 0;
};

/// What the player is told while the program is in the background.
struct Notification {
    /// A random one.
    Notification();

    std::uint32_t Id;
    std::string Title;
    std::string Message;
    std::string ChannelID;
    /// In seconds from the moment that the program goes to the background.
    std::int64_t FireDelay = 0;

    std::string ToString() const;
};

/// Bound by whoever has something to remind of.
class INotificationProvider {
public:
    virtual ~INotificationProvider() = default;
    /// Asked at each way to the background.
    virtual std::vector<Notification> Notifications() = 0;
};

} // namespace Brindle::Notifications
