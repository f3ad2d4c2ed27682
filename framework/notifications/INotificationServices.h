#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

#include <cstdint>
#include <map>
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
class Notification {
public:
    /// Whether some random time is taken from the delay or added to it, so that players are not all told at once.
    enum class OffsetType { None, Negative, Positive };

    /// The delay counts in seconds from the moment that the program goes to the background.
    explicit Notification(std::int64_t fireDelay = 0, OffsetType offsetType = OffsetType::None);

    /// In seconds, for those that are made from now on: two hours at first.
    static void SetDefaultMaxOffset(std::int32_t maxOffset);
    static std::uint32_t GenerateId();

    std::uint32_t Id = GenerateId();
    std::string Title;
    std::string Message;
    std::string ImagePath;
    std::string ChannelID;
    /// Come back as those of the launch source when the player taps the notification.
    std::map<std::string, std::string> Params;

    /// With the random offset.
    std::int64_t FireDelay() const;
    /// The offset stays.
    void SetFireDelay(std::int64_t fireDelay) { _fireDelay = fireDelay; }
    /// Draws another offset, of up to so many seconds.
    void SetMaxOffset(std::int32_t maxOffset);

    std::string ToString() const;

private:
    std::int64_t _fireDelay;
    OffsetType _offsetType;
    std::int64_t _offset = 0;
};

/// Bound by whoever has something to remind of.
class INotificationProvider {
public:
    virtual ~INotificationProvider() = default;
    /// Asked at each way to the background.
    virtual std::vector<Notification> Notifications() = 0;
};

} // namespace Brindle::Notifications
