#pragma once

// A service bound under one of these interfaces hears of every login. One that happens offline tells only its errors.

#include "framework/core/logging/Error.h"
#include "framework/login/Messages.h"

namespace Brindle::Login {

class LocalUser;

class ILoginRequestListener {
public:
    virtual ~ILoginRequestListener() = default;
    virtual void OnLoginRequest() = 0;
    /// The backend has answered; the error is that of the game's data.
    virtual void OnLoginResponse(const ErrorPtr& error) = 0;
};

class ILoginErrorListener {
public:
    virtual ~ILoginErrorListener() = default;
    /// The record carries the platform's error message.
    virtual void OnLoginError(const ErrorPtr& error) = 0;
};

class ILoginDataListener {
public:
    virtual ~ILoginDataListener() = default;
    /// Before the game's data is loaded.
    virtual void OnNewGenericData(const GenericData& data) = 0;
};

class ILoginUserListener {
public:
    virtual ~ILoginUserListener() = default;
    /// After the game's data is loaded.
    virtual void OnNewLocalUser(LocalUser& user) = 0;
};

class ILoginMarketingConfigurer {
public:
    virtual ~ILoginMarketingConfigurer() = default;
    virtual void ConfigureLoginMarketing(MarketingIds& marketingIds) = 0;
};

} // namespace Brindle::Login
