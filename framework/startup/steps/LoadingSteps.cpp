/*
 * Builds the ordered list of startup steps and holds the coroutines behind most of them. Make
 * turns the services that are there into steps through LoadingRun, where a coroutine's true
 * finishes the step and false leaves it open. Coroutines that still have something to do after an
 * await take the run's token beforehand and check it afterwards, so that an ended run changes
 * nothing. The scene step is made separately and finishes itself, since it runs as a Routine.
 */
#include "framework/startup/steps/LoadingSteps.h"

#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/content/IContentAssetsService.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/integrations/ICrashReporter.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/login/IAdTrackingService.h"
#include "framework/login/ILinkingService.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/runtime/scenes/SceneGroup.h"
#include "framework/startup/managers/IGameManagersService.h"
#include "framework/startup/steps/IAttributionService.h"
#include "framework/startup/steps/IGameLoadingService.h"
#include "framework/startup/steps/IInitialGameSceneGroupProvider.h"
#include "framework/startup/steps/RemoteContentOperationDelegate.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/TypeName.h"

namespace Brindle::GameLoading {

void LoadingSteps::InjectMembers(Dependency::Injector& injector) {
    _login.InjectMembers(injector);
    injector.Required(_crashReporter);
    injector.Optional(_localizationManager);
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
}

ILoadingManager::Operations LoadingSteps::Make(const std::vector<IGameLoadingService*>& services) {
    using enum LoadingRun::AfterFailure;
    // Clears the flag that a login of an earlier pass may have left set when its run was
    // cancelled.
    _login.Reset();

    ILoadingManager::Operations steps;
    // Binds a member function to its owner, so one helper serves both this object and _login. A
    // service pointer passed as `isThere` counts as false when null, and then no step is added.
    const auto add = [&](bool isThere, const char* name, LoadingRun::AfterFailure afterFailure, auto* owner,
                         auto work) {
        if (isThere)
            steps.push_back(_run.MakeStep(name, afterFailure, std::bind_front(work, owner)));
    };
    // Asked while the list is built, not when the step starts.
    const bool canCollectConsent = _consentManagementPlatform && _consentManagementPlatform->IsPlatformSupported();

    add(_crashReporter, "send crashes", GoOn, this, &LoadingSteps::DoSendCrashesBeforeLoginOperation);
    add(_localizationManager, "load localization", GoOn, this, &LoadingSteps::InitLocalization);
    // Has to come before the next two steps: DoLogin clears the generic data, and they read what
    // the login has brought since.
    add(true, "login", Retry, &_login, &LoginSteps::DoLogin);
    add(true, "generic message", Retry, &_login, &LoginSteps::DoGenericMessageOperation);
    add(true, "suggested upgrade", Retry, &_login, &LoginSteps::DoSuggestedUpgradeOperation);
    add(_purchaseService, "purchases", GoOn, this, &LoadingSteps::DoPurchaseServiceOperation);
    add(_userAgreement, "user agreement", Retry, this, &LoadingSteps::DoUserAgreementOperation);
    add(_adTracking, "ad tracking", GoOn, this, &LoadingSteps::DoAdTrackingOperation);
    add(canCollectConsent, "collect consent", GoOn, this, &LoadingSteps::DoCollectConsentOperation);
    add(_attributionService, "attribution", GoOn, this, &LoadingSteps::DoAttributionOperation);
    for (IGameLoadingService* service : services) {
        const std::string name = service->OperationName();
        // A service without a name of its own is listed under its type, as in "game loading
        // service (Foo)" for a class Foo. The step keeps a bare reference, so the service must
        // live as long as the step may run.
        steps.push_back(
            _run.MakeStep(name.empty() ? "game loading service (" + ShortTypeName(typeid(*service)) + ")" : name, Retry,
                          [service](Step step) { return DoGameLoadingService(*service, step); }));
    }
    add(_linkingService, "linking", GoOn, this, &LoadingSteps::DoLinkingOperation);
    add(_contentAssetsService, "dynamic content", Retry, this, &LoadingSteps::DoContentDownloadOperation);
    add(_gameManagersService, "game manager", Retry, this, &LoadingSteps::DoGameManagersOperation);
    return steps;
}

Task<bool> LoadingSteps::DoSendCrashesBeforeLoginOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.crashes", "sending crashes before login...");
    // Not awaited, so the step finishes without waiting for the sending to end.
    _crashReporter->SendCrashes().Forget();
    co_return true;
}

Task<bool> LoadingSteps::InitLocalization(Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.language", "Loading active language...");
    const bool isLoaded = co_await _localizationManager->LoadActiveLanguage(run);
    // Leaves by exception when the run has ended meanwhile, so that no download begins for it;
    // LoadingRun::Do drops that exception.
    run.ThrowIfCancelled();
    if (!isLoaded && SyncActiveLanguageIfMissing) {
        LoadingRun::SetMessage(*step, "loading.language_download", "Downloading active language...");
        // The step goes on after this whether or not the language has arrived. Even an exception
        // only gets as far as OnError, because the step was added with GoOn.
        co_await _localizationManager->SyncActiveLanguage(run);
    }
    co_return true;
}

Task<bool> LoadingSteps::DoPurchaseServiceOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.purchases", "purchases...");
    co_await _purchaseService->RunGameLoadingOperation();
    co_return true;
}

Task<bool> LoadingSteps::DoUserAgreementOperation(Step step) {
    // Stays set until the step is done, as nothing here takes it back.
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
    // Asks the provider anew at each use, because the model from before the await need not be the
    // one that is there after it.
    const auto model = [this] { return _gameModelProvider ? _gameModelProvider->GameModel() : nullptr; };
    if (model()) // also when it has none: the last one may be of another account
        _consentManagementPlatform->SetPlatformUserId(model()->ConsentManagementPlatformUserId);
    const bool isCollected = co_await _consentManagementPlatform->CollectConsent(false);
    run.ThrowIfCancelled();
    // Written only after the check of the run, so an outdated answer can't overwrite the id in a
    // model that a newer run is using.
    if (model())
        model()->ConsentManagementPlatformUserId = isCollected ? _consentManagementPlatform->PlatformUserId() : "";
    co_return true;
}

Task<bool> LoadingSteps::DoAttributionOperation(Step) {
    // Only set off here; the step is done at once, whatever comes of it.
    _attributionService->Trigger();
    co_return true;
}

Task<bool> LoadingSteps::DoGameLoadingService(IGameLoadingService& service, Step step) {
    step->SetWaitingForUserInteraction(true);
    // The service gives no result to look at. Returning normally lets the loading go on, and an
    // exception brings up the connection popup, as the step was added with Retry.
    co_await service.Load();
    co_return true;
}

Task<bool> LoadingSteps::DoLinkingOperation(Step step) {
    step->SetWaitingForUserInteraction(true);
    LoadingRun::SetMessage(*step, "loading.linking", "linking...");
    // The error in the answer is not looked at. The await only makes the step last until the
    // answer comes or the callback is dropped.
    co_await AnswerTo<ErrorPtr>([this](ErrorDelegate callback) { _linkingService->LoginLinks(std::move(callback)); });
    co_return true; // also without the other accounts
}

Task<bool> LoadingSteps::DoContentDownloadOperation(Step step) {
    const CancellationToken run = _run.Token();
    LoadingRun::SetMessage(*step, "loading.content", "loading remote content...");
    // Made from the run's token, so the catalog stops with the run as well as on time-out. The
    // limit is separate from the download's: a catalog that takes 80 seconds still leaves the
    // download its full 90.
    const CancellationSource catalogTimeout(run);
    catalogTimeout.CancelAfter(DownloadTimeout);
    bool isThere = co_await _contentAssetsService->LoadCatalog(catalogTimeout.Token());
    // Checks the run and not the catalog's own token: an ended run leaves here, while a time-out
    // reported as false goes on to the popup below.
    run.ThrowIfCancelled();

    if (isThere) {
        _contentAssetsService->ReverseCatalogs();
        // Serves twice: its token ends the download on time-out or with the run, and its callbacks
        // show the progress on the step. The local pointer keeps it alive across the await.
        const auto download = std::make_shared<RemoteContentOperationDelegate>(step, run, DownloadTimeout);
        const auto result =
            co_await _contentAssetsService->DownloadContent("game_loading", download->Token(), download);
        run.ThrowIfCancelled();
        // Any other result, be it failure or cancellation, leads to the popup.
        isThere = result == ContentAssets::DownloadResult::Succeeded;
    }
    // Nothing has been thrown on this path, so OnError shows no popup and it has to be done here.
    // Returning false then keeps the step open until the popup's button begins the loading anew.
    if (!isThere)
        _run.ShowConnection();
    co_return isThere;
}

Task<bool> LoadingSteps::DoGameManagersOperation(Step step) {
    LoadingRun::SetMessage(*step, "loading.game_managers", "game managers...");
    co_await _gameManagersService->OnGameDataAvailable();
    co_return true;
}

/// Which scenes these are may depend on what the login brings.
std::shared_ptr<ILoadingOperation> LoadingSteps::MakeSceneGroupStep() {
    const auto group = _initialGameSceneGroupProvider ? _initialGameSceneGroupProvider->SceneGroup() : nullptr;
    if (!group)
        return nullptr;
    // The group found above only gives the step its name; the callback asks the provider again
    // when the step starts. The token, in contrast, is taken now, which ties the step to the run
    // that made it.
    return std::make_shared<LoadingOperation>(
        "load scene group " + group->Name(), 0, [this, run = _run.Token()](LoadingOperation& step) {
            World::Current().StartRoutine(
                DoLoadSceneGroup(_initialGameSceneGroupProvider->SceneGroup(), step.shared_from_this(), run));
        });
}

// Runs outside LoadingRun::Do, so it must check the token and call Finish by itself. The group is
// held by shared pointer because it is used across several awaits.
Routine LoadingSteps::DoLoadSceneGroup(std::shared_ptr<ScenesManagement::SceneGroup> group, Step step,
                                       CancellationToken run) {
    LoadingRun::SetMessage(*step, "loading.scenes", "Loading Scenes...");
    // The main scene goes first; those in SceneNames are then added to it one after the other.
    SceneLoader::Load(group->MainScene().SceneName());
    for (const auto& scene : group->SceneNames) {
        co_await SceneLoader::LoadAsync(scene.SceneName(), SceneMode::Additive);
        // Checked after each scene, so an ended run loads no further ones and leaves its step
        // unfinished. Scenes loaded by then are not taken back here.
        if (run.IsCancelled())
            co_return;
    }
    step->Finish();
}

} // namespace Brindle::GameLoading
