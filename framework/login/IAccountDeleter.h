#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::Login {

class IAccountDeleter {
public:
    enum class ActionAfterDeletion { Restart, None };

    virtual ~IAccountDeleter() = default;

    virtual bool Enabled() const = 0;
    /// Deletes the account at the backend and forgets it here. When the task fails, all is as it was.
    virtual Task<> RemoveUser(CancellationToken cancellationToken, ActionAfterDeletion action) = 0;
};

} // namespace Brindle::Login
