#pragma once

#include "framework/core/logging/Error.h"

#include "engine/base/Event.h"

#include <functional>

namespace Brindle::ServerSync {

/// Takes the player's commands to the backend.
class ICommandQueue {
public:
    virtual ~ICommandQueue() = default;

    /// Whether the player's state goes along whenever it has changed.
    virtual bool AutoSyncEnabled() const = 0;
    virtual void SetAutoSyncEnabled(bool isEnabled) = 0;

    /// Sends now; `finish`, which may be none, hears whether that went well.
    virtual void Send(std::function<void(bool success)> finish) = 0;
    /// Sends nothing by itself from now on.
    virtual void Stop() = 0;

    /// Raised when the player's state can't be brought to the backend any more.
    virtual Event<const ErrorPtr&>& GeneralError() = 0;
};

} // namespace Brindle::ServerSync
