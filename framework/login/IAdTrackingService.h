#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::Login {

/// Whether adverts may follow the player from one program to the next.
class IAdTrackingService {
public:
    virtual ~IAdTrackingService() = default;

    /// Asks the player unless they have decided. Over when the game may go on.
    virtual Task<> Trigger() = 0;
};

} // namespace Brindle::Login
