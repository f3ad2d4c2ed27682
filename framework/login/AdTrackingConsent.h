#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

namespace Brindle::AdTracking {

enum class StatusType { NotApplicable = -1, NotDetermined, Restricted, Denied, Authorized };
ENUM_NAMES(StatusType, NotApplicable, NotDetermined, Restricted, Denied, Authorized)

/// As the backend and the analytics know it: "notdetermined".
std::string ToEventString(StatusType status);

/// The device's own record of whether adverts may follow the player from one program to the next.
class IAdTrackingConsent {
public:
    virtual ~IAdTrackingConsent() = default;

    virtual StatusType Status() const = 0;
    /// Shows the device's prompt; over when that is answered.
    virtual Task<> Request(CancellationToken cancellationToken) = 0;
};

/// A service bound under this interface hears the status at every start.
class IAdTrackingListener {
public:
    virtual ~IAdTrackingListener() = default;
    virtual void OnAdTrackingUpdated(StatusType status) = 0;
};

} // namespace Brindle::AdTracking
