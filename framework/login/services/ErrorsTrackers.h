#pragma once

// Failed logins and links as analytics events.

#include "framework/dependency/IInjectable.h"
#include "framework/login/ILinkingService.h"
#include "framework/login/LoginListeners.h"
#include "framework/login/services/Forward.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

class BaseErrorsTracker : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    /// Not for a backend that is unavailable, nor for errors without a tracking id.
    void TrackError(const std::string& eventName, const ErrorPtr& error);

private:
    ServerEvents::IEventTracker* _eventTracker = nullptr;
};

class LoginErrorsTracker : public BaseErrorsTracker, public ILoginErrorListener {
public:
    static constexpr const char* EventNameLoginError = "errors.login_error";

    void OnLoginError(const ErrorPtr& error) override { TrackError(EventNameLoginError, error); }
};

class LinkingErrorsTracker : public BaseErrorsTracker, public ILinkingErrorListener {
public:
    void OnLinkError(LinkErrorType type, const ErrorPtr& error) override;
};

} // namespace Brindle::Login
