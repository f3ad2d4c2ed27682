#pragma once

#include "framework/Forward.h"

#include <cstdint>

namespace Brindle::AppEvents {

/// Restarts the game when it comes back from a long stay in the background.
class IBackgroundRestartService {
public:
    virtual ~IBackgroundRestartService() = default;

    virtual bool Enabled() const = 0;

    /// The longest stay without a restart, in seconds; a negative one switches the service off.
    virtual std::int64_t MaxBackgroundTime() const = 0;
    virtual void SetMaxBackgroundTime(std::int64_t seconds) = 0;
};

} // namespace Brindle::AppEvents
