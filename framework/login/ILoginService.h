#pragma once

#include "framework/core/logging/Error.h"
#include "framework/login/Messages.h"

namespace Brindle::Login {

class ILoginService {
public:
    virtual ~ILoginService() = default;

    /// Logs this device's user in. Every failure is told to the `ILoginErrorListener`s before `callback` hears of it.
    /// A login that the next one cuts short tells nobody.
    virtual void Login(ErrorDelegate callback) = 0;
};

class ILoginServiceInternal : public ILoginService {
public:
    /// The player has changed to another account: logins say so until one succeeds.
    virtual void SetLinkState(LinkType linkType) = 0;
    /// The next login is this user's. The device becomes theirs once their progress has come; if that fails, it stays
    /// with its own user, link state and all.
    virtual void SetNextUser(std::uint64_t userId) = 0;
};

/// Has a say about what a failed login means.
class ILoginErrorPreprocessor {
public:
    virtual ~ILoginErrorPreprocessor() = default;

    /// A login begins.
    virtual void Reset() = 0;
    /// The error to report; none lets the game start offline.
    virtual std::shared_ptr<const PlatformError> ProcessError(const PlatformError& error) = 0;
};

} // namespace Brindle::Login
