#pragma once

// A service bound under one of these interfaces hears of every login.

#include "framework/core/logging/Error.h"
#include "framework/login/Messages.h"

namespace Brindle::Login {

class ILoginErrorListener {
public:
    virtual ~ILoginErrorListener() = default;
    /// The record carries the platform's error message.
    virtual void OnLoginError(const ErrorPtr& error) = 0;
};

class ILoginDataListener {
public:
    virtual ~ILoginDataListener() = default;
    virtual void OnNewGenericData(const GenericData& data) = 0;
};

} // namespace Brindle::Login
