#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::Login {

class IAccountDeleter {
public:
    enum class ActionAfterDeletion { Restart, None };

    virtual ~IAccountDeleter() = default;

    virtual bool Enabled() const = 0;
    /// Deletes the account at the backend and forgets it here. When the call fails, all is as it was.
    virtual Task<> RemoveUser(CancellationToken cancellationToken, ActionAfterDeletion action) = 0;
};

/// Whoever keeps the player's data on the device is bound under this interface.
class IAccountDeletionListener {
public:
    virtual ~IAccountDeletionListener() = default;
    /// Erases the data, and keeps none until the next login. Raises an error when something stays.
    virtual void OnAccountDeleted() = 0;
};

} // namespace Brindle::Login
