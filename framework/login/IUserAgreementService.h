#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::Login {

/// The terms of service and the player's age.
class IUserAgreementService {
public:
    virtual ~IUserAgreementService() = default;

    /// Asks the player when that is due. Over when the game may go on.
    virtual Task<> Trigger() = 0;
    /// The player is asked for their age.
    virtual bool HasAgeGate() const = 0;
};

} // namespace Brindle::Login
