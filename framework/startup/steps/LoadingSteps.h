#pragma once

#include "framework/core/logging/Error.h"
#include "framework/login/Messages.h"
#include "framework/startup/ILoadingManager.h"
#include "framework/startup/steps/LoadingRun.h"

#include "engine/base/Routine.h"

namespace br::rpc::cindral {
class Error;
}

namespace Brindle::CMP {
class IConsentManagementPlatform;
}

namespace Brindle::ContentAssets {
class IContentAssetsService;
}

namespace Brindle::Crash {
class ICrashReporter;
}

namespace Brindle::GameData {
class IBaseGameModelProvider;
}

namespace Brindle::GameManagers {
class IGameManagersService;
}

namespace Brindle::Hardware {
class INativeUtils;
}

namespace Brindle::Locale {
class ILocalizationManager;
}

namespace Brindle::Login {
class IAdTrackingService;
class ILinkingService;
class ILoginService;
class IUserAgreementService;
} // namespace Brindle::Login

namespace Brindle::Purchase {
class IPurchaseService;
}

namespace Brindle::ScenesManagement {
class SceneGroup;
}

namespace Brindle::GameLoading {

class IAttributionService;
class IGameLoadingService;
class IInitialGameSceneGroupProvider;

/// What the framework's services do while the game starts.
class LoadingSteps {
public:
    /// Seconds that the catalog of remote content may take, and the download as well.
    static constexpr double DownloadTimeout = 90;

    explicit LoadingSteps(LoadingRun& run) : _run(run) {}
    void InjectMembers(Dependency::Injector& injector);

    /// After so many unexplained login failures in a row the player is offered help.
    int RetriesToShowSupportButton = 3;
    /// Downloads the language when its texts are not on the device.
    bool SyncActiveLanguageIfMissing = false;

    /// The steps of all services that are bound, in their order; `services` bring one each.
    ILoadingManager::Operations Make(const std::vector<IGameLoadingService*>& services);
    /// Leads into the game's first scenes; none when nobody names them.
    std::shared_ptr<ILoadingOperation> MakeSceneGroupStep();

    void OnNewGenericData(const Login::GenericData& data);
    /// Tells the player why the login failed.
    void OnLoginError(const ErrorPtr& error);

    /// Without an address the app's own page in the store.
    void OpenUpgrade(const std::string& storeUrl) const;
    static void OpenLink(const std::string& url);

private:
    using Step = LoadingRun::Step;

    Task<bool> DoSendCrashesBeforeLoginOperation(Step step);
    Task<bool> InitLocalization(Step step);
    Task<bool> DoLogin(Step step);
    Task<bool> DoGenericMessageOperation(Step step);
    Task<bool> DoSuggestedUpgradeOperation(Step step);
    Task<bool> DoPurchaseServiceOperation(Step step);
    Task<bool> DoUserAgreementOperation(Step step);
    Task<bool> DoAdTrackingOperation(Step step);
    Task<bool> DoCollectConsentOperation(Step step);
    Task<bool> DoAttributionOperation(Step step);
    static Task<bool> DoGameLoadingService(IGameLoadingService& service, Step step);
    Task<bool> DoLinkingOperation(Step step);
    Task<bool> DoContentDownloadOperation(Step step);
    Task<bool> DoGameManagersOperation(Step step);
    static Routine DoLoadSceneGroup(std::shared_ptr<ScenesManagement::SceneGroup> group, Step step,
                                    CancellationToken run);

    void ShowLoginError(const br::rpc::cindral::Error& error);

    LoadingRun& _run;
    Crash::ICrashReporter* _crashReporter = nullptr;
    Locale::ILocalizationManager* _localizationManager = nullptr;
    Login::ILoginService* _loginService = nullptr;
    Purchase::IPurchaseService* _purchaseService = nullptr;
    Login::IUserAgreementService* _userAgreement = nullptr;
    Login::IAdTrackingService* _adTracking = nullptr;
    CMP::IConsentManagementPlatform* _consentManagementPlatform = nullptr;
    IAttributionService* _attributionService = nullptr;
    Login::ILinkingService* _linkingService = nullptr;
    ContentAssets::IContentAssetsService* _contentAssetsService = nullptr;
    GameManagers::IGameManagersService* _gameManagersService = nullptr;
    IInitialGameSceneGroupProvider* _initialGameSceneGroupProvider = nullptr;
    GameData::IBaseGameModelProvider* _gameModelProvider = nullptr;
    Hardware::INativeUtils* _nativeUtils = nullptr;
    IGlobalErrorHandler* _errorHandler = nullptr;

    std::shared_ptr<const Login::GenericData> _genericData;
    /// The login is under way, and the player has not been told of any failure.
    bool _isLoggingIn = false;
    int _currentRetriesToShowSupportButton = 0;
};

} // namespace Brindle::GameLoading
