#include "framework/startup/steps/LoadingSteps.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/content/IContentAssetsService.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/integrations/ICrashReporter.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/login/IAdTrackingService.h"
#include "framework/login/ILinkingService.h"
#include "framework/login/ILoginService.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/runtime/scenes/SceneGroup.h"
#include "framework/startup/errors/GlobalErrorHandlerExtensions.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"
#include "framework/startup/managers/IGameManagersService.h"
#include "framework/startup/steps/ContentDownloadDelegate.h"
#include "framework/startup/steps/IAttributionService.h"
#include "framework/startup/steps/IGameLoadingService.h"
#include "framework/startup/steps/IInitialGameSceneGroupProvider.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/TypeName.h"
#include "platform/OpenUrl.h"

namespace Brindle::GameLoading {

using RpcError = br::rpc::cindral::Error;

namespace {

/// Part of life, and no case for the developers.
bool IsExpected(RpcError::ErrorCase kind) {
    return kind == RpcError::kUnavailableError || kind == RpcError::kTimeoutError ||
           kind == RpcError::kMaintenanceError || kind == RpcError::kForceUpgradeError;
}

} // namespace

void LoadingSteps::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_crashReporter);
    injector.Optional(_localizationManager);
    injector.Required(_loginService);
    injector.Optional(_purchaseService);
    injector.Optional(_userAgreement);
    injector.Optional(_adTracking);
    injector.Optional(_consentManagementPlatform);
    injector.Optional(_attributionService);
    injector.Required(_linkingService);
    injector.Optional(_contentAssetsService);
    injector.Optional(_gameManagersService);
    injector.Optional(_initialGameSceneGroupProvider);
    injector.Optional(_gameModelProvider);
    injector.Required(_nativeUtils);
    injector.Required(_errorHandler);
}

ILoadingManager::Operations LoadingSteps::Make(const std::vector<IGameLoadingService*>& services) {
    using enum LoadingRun::AfterFailure;
    _isLoggingIn = false; // what becomes of an earlier login is of no interest any more

    ILoadingManager::Operations steps;
    const auto add = [&](bool isThere, const char* name, LoadingRun::AfterFailure afterFailure,
                         Task<bool> (LoadingSteps::*work)(Step)) {
        if (isThere)
            steps.push_back(_run.MakeStep(name, afterFailure, [this, work](Step step) { return (this->*work)(step); }));
    };
    const bool canCollectConsent = _consentManagementPlatform && _consentManagementPlatform->IsPlatformSupported();

    add(_crashReporter, "send crashes", GoOn, &LoadingSteps::DoSendCrashesBeforeLoginOperation);
    add(_localizationManager, "load localization", GoOn, &LoadingSteps::InitLocalization);
    add(_loginService, "login", Retry, &LoadingSteps::DoLogin);
    add(_loginService, "generic message", Retry, &LoadingSteps::DoGenericMessageOperation);
    add(_loginService, "suggested upgrade", Retry, &LoadingSteps::DoSuggestedUpgradeOperation);
    add(_purchaseService, "purchases", GoOn, &LoadingSteps::DoPurchaseServiceOperation);
    add(_userAgreement, "user agreement", Retry, &LoadingSteps::DoUserAgreementOperation);
    add(_adTracking, "ad tracking", GoOn, &LoadingSteps::DoAdTrackingOperation);
    add(canCollectConsent, "collect consent", GoOn, &LoadingSteps::DoCollectConsentOperation);
    add(_attributionService, "attribution", GoOn, &LoadingSteps::DoAttributionOperation);
    for (IGameLoadingService* service : services) {
        const std::string name = service->OperationName();
        steps.push_back(
            _run.MakeStep(name.empty() ? "game loading service (" + ShortTypeName(typeid(*service)) + ")" : name, Retry,
                          [service](Step step) { return DoGameLoadingService(*service, step); }));
    }
    add(_linkingService, "linking", GoOn, &LoadingSteps::DoLinkingOperation);
    add(_contentAssetsService, "dynamic content", Retry, &LoadingSteps::DoContentDownloadOperation);
    add(_gameManagersService, "game manager", Retry, &LoadingSteps::DoGameManagersOperation);
    return steps;
}

Task<bool> LoadingSteps::DoSendCrashesBeforeLoginOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.crashes", "sending crashes before login...");
    _crashReporter->SendCrashes().Forget();
    co_return true;
}

Task<bool> LoadingSteps::InitLocalization(Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.language", "Loading active language...");
    const bool isLoaded = co_await _localizationManager->LoadActiveLanguage(run);
    run.ThrowIfCancelled();
    if (!isLoaded && SyncActiveLanguageIfMissing) {
        LoadingRun::SetMessage(*step, "loading.language_download", "Downloading active language...");
        co_await _localizationManager->SyncActiveLanguage(run);
    }
    co_return true;
}

Task<bool> LoadingSteps::DoLogin(Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.login", "logging in...");
    _isLoggingIn = true;
    const ErrorPtr error =
        co_await AnswerTo<ErrorPtr>([this](ErrorDelegate callback) { _loginService->Login(std::move(callback)); });
    run.ThrowIfCancelled();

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

Task<bool> LoadingSteps::DoGenericMessageOperation(Step step) {
    if (!_genericData || !_genericData->has_message())
        co_return true;
    const CancellationToken run = _run.Token();
    const Login::GenericMessage message = _genericData->message();
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.message", "message received...");
    const bool isAccepted = co_await AnswerTo<bool>([&](IGlobalErrorHandler::Answered answered) {
        _errorHandler->ShowGenericLoginMessage(message, std::move(answered));
    });
    run.ThrowIfCancelled();

    if (isAccepted || message.blocking())
        OpenLink(message.url());
    if (message.blocking())
        _run.Restart()();
    co_return !message.blocking();
}

Task<bool> LoadingSteps::DoSuggestedUpgradeOperation(Step step) {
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

    if (isAccepted)
        OpenUpgrade(upgrade.store_url());
    co_return true;
}

Task<bool> LoadingSteps::DoPurchaseServiceOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.purchases", "purchases...");
    co_await _purchaseService->RunGameLoadingOperation();
    co_return true;
}

Task<bool> LoadingSteps::DoUserAgreementOperation(Step step) {
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.user_agreement", "user agreement...");
    co_await _userAgreement->Trigger();
    co_return true;
}

Task<bool> LoadingSteps::DoAdTrackingOperation(Step step) {
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.ad_tracking", "ad tracking...");
    co_await _adTracking->Trigger();
    co_return true;
}

Task<bool> LoadingSteps::DoCollectConsentOperation(Step step) {
    const CancellationToken run = _run.Token();
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.consent", "collecting consent...");
    const auto model = [this] { return _gameModelProvider ? _gameModelProvider->GameModel() : nullptr; };
    if (model() && !model()->ConsentManagementPlatformUserId.empty())
        _consentManagementPlatform->SetPlatformUserId(model()->ConsentManagementPlatformUserId);
    const bool isCollected = co_await _consentManagementPlatform->CollectConsent(false);
    run.ThrowIfCancelled();
    if (model())
        model()->ConsentManagementPlatformUserId = isCollected ? _consentManagementPlatform->PlatformUserId() : "";
    co_return true;
}

Task<bool> LoadingSteps::DoAttributionOperation(Step) {
    _attributionService->Trigger();
    co_return true;
}

Task<bool> LoadingSteps::DoGameLoadingService(IGameLoadingService& service, Step step) {
    step->SetWaitingForUserInteraction(true);
    co_await service.Load();
    co_return true;
}

Task<bool> LoadingSteps::DoLinkingOperation(Step step) {
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.linking", "linking...");
    co_await AnswerTo<ErrorPtr>([this](ErrorDelegate callback) { _linkingService->LoginLinks(std::move(callback)); });
    co_return true; // also without the other accounts
}

Task<bool> LoadingSteps::DoContentDownloadOperation(Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.content", "loading remote content...");
    const CancellationSource catalogTimeout(run);
    catalogTimeout.CancelAfter(DownloadTimeout);
    bool isThere = co_await _contentAssetsService->LoadCatalog(catalogTimeout.Token());
    run.ThrowIfCancelled();

    if (isThere) {
        _contentAssetsService->ReverseCatalogs();
        const CancellationSource downloadTimeout(run);
        downloadTimeout.CancelAfter(DownloadTimeout);
        const auto result = co_await _contentAssetsService->DownloadContent(
            "game_loading", downloadTimeout.Token(), std::make_shared<ContentDownloadDelegate>(step));
        run.ThrowIfCancelled();
        isThere = result == ContentAssets::DownloadResult::Succeeded;
    }
    if (!isThere)
        _run.ShowConnection();
    co_return isThere;
}

Task<bool> LoadingSteps::DoGameManagersOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.game_managers", "game managers...");
    co_await _gameManagersService->OnGameDataAvailable();
    co_return true;
}

std::shared_ptr<ILoadingOperation> LoadingSteps::MakeSceneGroupStep() {
    const auto group = _initialGameSceneGroupProvider ? _initialGameSceneGroupProvider->SceneGroup() : nullptr;
    if (!group)
        return nullptr;
    return std::make_shared<LoadingOperation>(
        "load scene group " + group->Name(), 0, [group, run = _run.Token()](LoadingOperation& step) {
            World::Current().StartRoutine(DoLoadSceneGroup(group, step.shared_from_this(), run));
        });
}

Routine LoadingSteps::DoLoadSceneGroup(std::shared_ptr<ScenesManagement::SceneGroup> group, Step step,
                                       CancellationToken run) {
    LoadingRun::SetMessage(*step, "loading.scenes", "Loading Scenes...");
    SceneLoader::Load(group->MainScene().SceneName());
    for (const auto& scene : group->SceneNames) {
        co_await SceneLoader::LoadAsync(scene.SceneName(), SceneMode::Additive);
        if (run.IsCancelled())
            co_return;
    }
    step->Finish();
}

void LoadingSteps::OnNewGenericData(const Login::GenericData& data) {
    _genericData = std::make_shared<const Login::GenericData>(data);
}

void LoadingSteps::OnLoginError(const ErrorPtr& error) {
    if (!std::exchange(_isLoggingIn, false))
        return;
    const RpcError* rpcError = GRPC::ErrorExtensions::RpcError(error);
    _errorHandler->SetSignature(GlobalErrorHandlerExtensions::GetLoginErrorSignature(error));
    ShowLoginError(rpcError ? *rpcError : RpcError::default_instance());
}

void LoadingSteps::ShowLoginError(const RpcError& error) {
    if (!IsExpected(error.Error_case()))
        Log::e("Login Error " + error.ShortDebugString());
    switch (error.Error_case()) {
    case RpcError::kForceUpgradeError: {
        const ForceUpgrade& upgrade = error.force_upgrade_error();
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
        const bool showSupportButton = _currentRetriesToShowSupportButton >= RetriesToShowSupportButton;
        ++_currentRetriesToShowSupportButton;
        return _errorHandler->ShowLogin(showSupportButton, _run.Restart());
    }
    }
}

void LoadingSteps::OpenUpgrade(const std::string& storeUrl) const {
    if (storeUrl.empty())
        _nativeUtils->OpenUpgrade();
    else
        OpenUrl(storeUrl);
}

void LoadingSteps::OpenLink(const std::string& url) {
    if (!url.empty())
        OpenUrl(url);
}

} // namespace Brindle::GameLoading
