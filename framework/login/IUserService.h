#pragma once

#include "framework/Forward.h"

#include <cstdint>

namespace Brindle::Login {

/// Knows who plays on this device.
class IUserService {
public:
    virtual ~IUserService() = default;

    /// 0 while there is none.
    virtual std::uint64_t UserId() const = 0;
    /// The backend has accepted the user.
    virtual bool UserHasRegistered() const = 0;
};

} // namespace Brindle::Login
