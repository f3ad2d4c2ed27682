#pragma once

#include "framework/core/logging/Error.h"
#include "framework/login/Messages.h"
#include "framework/startup/steps/LoadingRun.h"

namespace br::rpc::cindral {
class Error;
}

namespace Brindle::Hardware {
class INativeUtils;
}

namespace Brindle::Login {
class ILoginService;
}

namespace Brindle::GameLoading {

/// The login, and what it brings the player: the reason why it failed, news, a new version of the game.
class LoginSteps {
public:
    explicit LoginSteps(LoadingRun& run) : _run(run) {}
    void InjectMembers(Dependency::Injector& injector);

    /// After so many unexplained login failures in a row the player is offered help.
    int RetriesToShowSupportButton = 3;

    /// Forgets an earlier login that is still under way.
    void Reset() { _isLoggingIn = false; }
    Task<bool> DoLogin(LoadingRun::Step step);
    Task<bool> DoGenericMessageOperation(LoadingRun::Step step);
    Task<bool> DoSuggestedUpgradeOperation(LoadingRun::Step step);

    void OnNewGenericData(const Login::GenericData& data);
    /// Tells the player why the login failed.
    void OnLoginError(const ErrorPtr& error);

private:
    void ShowLoginError(const br::rpc::cindral::Error& error);
    /// Without an address the app's own page in the store.
    void OpenUpgrade(const std::string& storeUrl) const;
    static void OpenLink(const std::string& url);

    LoadingRun& _run;
    Login::ILoginService* _loginService = nullptr;
    Hardware::INativeUtils* _nativeUtils = nullptr;
    IGlobalErrorHandler* _errorHandler = nullptr;

    std::shared_ptr<const Login::GenericData> _genericData;
    /// The login is under way, and the player has not been told of any failure.
    bool _isLoggingIn = false;
    int _currentRetriesToShowSupportButton = 0;
};

} // namespace Brindle::GameLoading
