/*
 * Logs the player in and turns what comes of it into popups. DoLogin waits for the login's
 * callback, while OnLoginError and OnNewGenericData take in the reason for a failure and the news
 * for the player. They share _isLoggingIn, which keeps a failure from being shown twice, and
 * _genericData, which the message and upgrade steps read after the login. Popup buttons that begin
 * anew go through LoadingRun::Restart, so they do nothing once their run is over.
 */
#include "framework/startup/steps/LoginSteps.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/ILoginService.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/startup/errors/GlobalErrorHandlerExtensions.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

#include "platform/OpenUrl.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::GameLoading {

using RpcError = br::rpc::cindral::Error;

namespace {

/// Part of life, and no case for the developers.
bool IsExpected(RpcError::ErrorCase kind) {
    // These kinds still get their popup; they are only kept out of the error log by
    // ShowLoginError.
    return kind == RpcError::kUnavailableError || kind == RpcError::kTimeoutError ||
           kind == RpcError::kMaintenanceError || kind == RpcError::kForceUpgradeError;
}

} // namespace

void LoginSteps::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_loginService);
    injector.Required(_nativeUtils);
    injector.Required(_errorHandler);
}

Task<bool> LoginSteps::DoLogin(LoadingRun::Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.login", "logging in...");
    // Set before the login is called, so that OnLoginError can clear it even if it comes during
    // that call.
    _isLoggingIn = true;
    _genericData = nullptr; // the login tells its own, if it reaches the server
    const ErrorPtr error =
        co_await AnswerTo<ErrorPtr>([this](ErrorDelegate callback) { _loginService->Login(std::move(callback)); });
    // Must stay ahead of the exchange below: a login of an ended run would otherwise clear the
    // flag of the one that has replaced it.
    run.ThrowIfCancelled();

    // Still true when OnLoginError has not come since the start. Only then does a failure bring up
    // the connection popup here; otherwise the player already has one with the reason.
    const bool isUntold = std::exchange(_isLoggingIn, false);
    if (Error::IsNullOrEmpty(error)) {
        _currentRetriesToShowSupportButton = 0;
        co_return true;
    }
    LoadingRun::SetMessage(*step, "loading.login_failed", "login finished with error");
    if (isUntold)
        _run.ShowConnection();
    co_return false;
}

Task<bool> LoginSteps::DoGenericMessageOperation(LoadingRun::Step step) {
    if (!_genericData || !_genericData->has_message())
        co_return true;
    const CancellationToken run = _run.Token();
    // A copy, since _genericData may be replaced while the popup is open.
    const Login::GenericMessage message = _genericData->message();
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.message", "message received...");
    const bool isAccepted = co_await AnswerTo<bool>([&](IGlobalErrorHandler::Answered answered) {
        _errorHandler->ShowGenericLoginMessage(message, std::move(answered));
    });
    run.ThrowIfCancelled();

    // A blocking message opens its link whatever the answer, then begins the loading anew and
    // returns false, so this step never finishes. Any other message opens the link only when
    // accepted, and the loading goes on either way.
    if (isAccepted || message.blocking())
        OpenLink(message.url());
    if (message.blocking())
        _run.Restart()();
    co_return !message.blocking();
}

Task<bool> LoginSteps::DoSuggestedUpgradeOperation(LoadingRun::Step step) {
    if (!_genericData || !_genericData->has_suggested_upgrade())
        co_return true;
    const CancellationToken run = _run.Token();
    const Login::SuggestedUpgrade upgrade = _genericData->suggested_upgrade();
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.upgrade", "suggesting upgrade...");
    const bool isAccepted = co_await AnswerTo<bool>([&](IGlobalErrorHandler::Answered answered) {
        _errorHandler->ShowSuggestedUpgrade(upgrade, std::move(answered));
    });
    run.ThrowIfCancelled();

    // Declining costs nothing: the loading goes on after either answer.
    if (isAccepted)
        OpenUpgrade(upgrade.store_url());
    co_return true;
}

void LoginSteps::OnNewGenericData(const Login::GenericData& data) {
    _genericData = std::make_shared<const Login::GenericData>(data);
}

void LoginSteps::OnLoginError(const ErrorPtr& error) {
    // Tells DoLogin that the player learns of the failure here, so it shows no popup of its own.
    _isLoggingIn = false;
    const RpcError* rpcError = GRPC::ErrorExtensions::RpcError(error);
    _errorHandler->SetSignature(GlobalErrorHandlerExtensions::GetLoginErrorSignature(error));
    // An error that carries no RpcError is shown as an empty one. That has no case set, so it is
    // logged and ends in the default branch below.
    ShowLoginError(rpcError ? *rpcError : RpcError::default_instance());
}

void LoginSteps::ShowLoginError(const RpcError& error) {
    if (!IsExpected(error.Error_case()))
        Log::e("Login Error " + GRPC::ProtobufJson::ToDiagnosticString(error));
    switch (error.Error_case()) {
    case RpcError::kForceUpgradeError: {
        const ForceUpgrade& upgrade = error.force_upgrade_error();
        // The address is copied into the button's callback, which may run long after the error is
        // gone. This popup gets no restart, as the same version would be turned away again.
        return _errorHandler->ShowForceUpgrade(upgrade, [this, url = upgrade.store_url()] { OpenUpgrade(url); });
    }
    case RpcError::kMaintenanceError:
        return _errorHandler->ShowMaintenance(error.maintenance_error(), _run.Restart());
    case RpcError::kInvalidSecurityTokenError:
        return _errorHandler->ShowInvalidSecurityToken(_run.Restart());
    case RpcError::kUnavailableError:
    case RpcError::kTimeoutError:
        return _errorHandler->ShowConnection(_run.Restart());
    case RpcError::kLoginRequiredError:
        return _errorHandler->ShowLoginRequired(_run.Restart());
    case RpcError::kAccessRestrictedError:
        return _errorHandler->ShowAccessRestricted();
    default: {
        // Compared before counting up: with the limit at 3, the first three failures see 0, 1 and
        // 2 and show no button, and the fourth sees 3 and does. Only a successful login sets the
        // count back to 0; failures of other kinds leave it as it is.
        const bool showSupportButton = _currentRetriesToShowSupportButton >= RetriesToShowSupportButton;
        ++_currentRetriesToShowSupportButton;
        return _errorHandler->ShowLogin(showSupportButton, _run.Restart());
    }
    }
}

void LoginSteps::OpenUpgrade(const std::string& storeUrl) const {
    if (storeUrl.empty())
        _nativeUtils->OpenUpgrade();
    else
        OpenUrl(storeUrl);
}

void LoginSteps::OpenLink(const std::string& url) {
    // A message may come without a link, and then nothing opens.
    if (!url.empty())
        OpenUrl(url);
}

} // namespace Brindle::GameLoading
