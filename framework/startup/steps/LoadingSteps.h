#pragma once

#include "framework/startup/ILoadingManager.h"
#include "framework/startup/steps/LoginSteps.h"

#include "engine/base/Routine.h"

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

namespace Brindle::Locale {
class ILocalizationManager;
}

namespace Brindle::Login {
class IAdTrackingService;
class ILinkingService;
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

    explicit LoadingSteps(LoadingRun& run) : _run(run), _login(run) {}
    void InjectMembers(Dependency::Injector& injector);

    /// Downloads the language when its texts are not on the device.
    bool SyncActiveLanguageIfMissing = false;
    LoginSteps& Login() { return _login; }

    /// The steps of all services that are bound, in their order; `services` bring one each.
    ILoadingManager::Operations Make(const std::vector<IGameLoadingService*>& services);
    /// Leads into the game's first scenes; none when nobody names them.
    std::shared_ptr<ILoadingOperation> MakeSceneGroupStep();

private:
    using Step = LoadingRun::Step;

    Task<bool> DoSendCrashesBeforeLoginOperation(Step step);
    Task<bool> InitLocalization(Step step);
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

    LoadingRun& _run;
    LoginSteps _login;
    Crash::ICrashReporter* _crashReporter = nullptr;
    Locale::ILocalizationManager* _localizationManager = nullptr;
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
};

} // namespace Brindle::GameLoading
