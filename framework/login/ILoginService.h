#pragma once

#include "framework/core/logging/Error.h"

namespace Brindle::Login {

class ILoginService {
public:
    virtual ~ILoginService() = default;

    /// Logs this device's user in. Every failure is told to the `ILoginErrorListener`s before `callback` hears of it.
    virtual void Login(ErrorDelegate callback) = 0;
};

} // namespace Brindle::Login
