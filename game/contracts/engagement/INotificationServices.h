#pragma once

namespace Lexmoor {

enum class NotificationAuthorization { NotDetermined, Denied, Authorized };

/// The phone's notifications. Unbound while the game sends none.
class INotificationServices {
public:
    virtual ~INotificationServices() = default;

    virtual NotificationAuthorization AuthorizationStatus() const = 0;
    virtual void RequestPermissions() = 0;
};

} // namespace Lexmoor
