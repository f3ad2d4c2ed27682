#pragma once

#include "framework/core/logging/Error.h"

namespace Brindle::Login {

/// Joins the player's account with those at other providers.
class ILinkingService {
public:
    virtual ~ILinkingService() = default;

    /// Logs the accounts in that are joined already, one after the other. `callback` may be none.
    virtual void LoginLinks(ErrorDelegate callback) = 0;
};

} // namespace Brindle::Login
