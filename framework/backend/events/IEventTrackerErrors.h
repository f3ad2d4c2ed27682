#pragma once

#include "framework/core/logging/Error.h"

#include "engine/base/Event.h"

namespace Brindle::ServerEvents {

/// The event tracker as those see it who watch over the session.
class IEventTrackerErrors {
public:
    virtual ~IEventTrackerErrors() = default;

    /// Raised when events can't be sent for a reason that will not go away.
    virtual Event<const ErrorPtr&>& GeneralError() = 0;
};

} // namespace Brindle::ServerEvents
