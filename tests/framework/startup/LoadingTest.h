/*
 * Gives start-up tests a fixture around the LoadingManager that the container resolves:
 * StartupServices answers in place of the back ends, and Popups in place of the dialogs. A test
 * first sets fields such as `failing`, `slow` or `waitsForLogin`, then calls Load, and afterwards
 * reads which popups were shown or answers the last one through `press`. Time passes only in
 * Frames, which moves a manual clock, runs the work posted to the main thread and updates the
 * routines. The optional services are bound only when a test calls BindOptionalServices.
 */
#pragma once

// The loading with all services that take part in it, played by one object.

#include "tests/support/Warnings.h"

#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/content/IContentAssetsService.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/integrations/ICrashReporter.h"
#include "framework/login/EmptyLinkingService.h"
#include "framework/login/IAdTrackingService.h"
#include "framework/login/ILoginService.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/runtime/device/AndroidNativeUtils.h"
#include "framework/runtime/device/monitoring/EngineTrace.h"
#include "framework/runtime/lifecycle/AppEvents.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"
#include "framework/startup/LoadingManager.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"
#include "framework/startup/managers/IGameManagersService.h"
#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"

#include <gtest/gtest.h>

namespace Tests {

using namespace Brindle;
using namespace Brindle::GameLoading;

/// Writes down which popups were shown; `press` answers the last one.
class Popups : public Object, public IGlobalErrorHandler {
public:
    // Names in order of appearance, each followed by a space, so a maintenance popup and then a
    // login popup leave "maintenance login ". Nothing here clears it; a test that wants only the
    // later names has to empty it itself.
    std::string shown;
    std::string signature;
    // Empty until the first popup is shown, and calling it then throws std::bad_function_call.
    // Each new popup replaces it, so an earlier one can't be answered through it any more.
    std::function<void(int button)> press;

    void SetSignature(std::string text) override { signature = std::move(text); }
    bool Debug() const override { return false; }
    void SetDebug(bool) override {}
    void ShowForceUpgrade(const ForceUpgrade&, Finished finished) override { Show("force-upgrade", finished); }
    void ShowSuggestedUpgrade(const Login::SuggestedUpgrade&, Answered finished) override { Ask("upgrade", finished); }
    void ShowSync(const ErrorPtr&) override { Show("sync", {}); }
    void ShowMaintenance(const Maintenance&, Finished finished) override { Show("maintenance", finished); }
    void ShowGenericLoginMessage(const Login::GenericMessage&, Answered finished) override { Ask("news", finished); }
    void ShowConnection(Finished finished) override { Show("connection", finished); }
    void ShowInvalidSecurityToken(Finished finished) override { Show("token", finished); }
    void ShowLogin(bool support, Finished finished) override { Show(support ? "login+support" : "login", finished); }
    // Neither noted in `shown` nor answered: the decision callback is dropped without being
    // called.
    void ShowLink(std::uint64_t, Login::ILink*, Login::LinkType, const Login::LinkInfo&,
                  std::function<void(Login::Decision)>) override {}
    void ShowLoginRequired(Finished finished) override { Show("login-required", finished); }
    void ShowAccessRestricted() override { Show("restricted", {}); }

private:
    // Turns a popup with a single way out into one with an answer and ignores that answer, so
    // every button has the same effect. The check is needed because ShowSync and
    // ShowAccessRestricted pass no callback; pressing a button on those does nothing.
    void Show(const std::string& name, Finished finished) {
        Ask(name, [finished = std::move(finished)](bool) {
            if (finished)
                finished();
        });
    }
    // Button 0 means yes: press(0) hands true to the callback, press(1) or another number false.
    void Ask(const std::string& name, Answered answered) {
        shown += name + " ";
        press = [answered = std::move(answered)](int button) { answered(button == 0); };
    }
};

// The awaited calls run through Do under fixed names: "crashes", "purchases", "agreement",
// "consent", "service", "catalog", "download" and "managers". A test writes one of them into
// `failing` or `slow`, while the login has switches of its own. Members that abort end the whole
// test program, so a start that begins to use one is noticed at once.
struct StartupServices : Object,
                         Crash::ICrashReporter,
                         Login::ILoginService,
                         Purchase::IPurchaseService,
                         Login::IUserAgreementService,
                         CMP::IConsentManagementPlatform,
                         GameData::IBaseGameModelProvider,
                         IGameLoadingService,
                         ContentAssets::IContentAssetsService,
                         GameManagers::IGameManagersService {
    /// The calls that fail, and those that are not over before `end` is.
    std::string failing;
    std::string slow;
    // Holds back the call named in `slow` until a test completes it. Cancelling the token of a
    // waiting catalog or download completes it too, and since the object isn't renewed, later slow
    // calls find it already over.
    TaskCompletion<> end;

    /// The login waits for `answerLogin`, else it succeeds by itself.
    bool waitsForLogin = false;
    // Runs inside Login, after `answerLogin` is stored and before the automatic answer, so it can
    // still set `waitsForLogin` to hold that answer back.
    std::function<void()> onLogin;
    ErrorDelegate answerLogin;

    bool isConsentSupported = true;
    bool isConsentGiven = true;
    std::string platformUserId;
    struct Model : GameData::BaseGameModel {
        bool IsBetterThan(const BaseGameModel&) const override { return false; }
    };
    // Mutable because GameModel is const and yet hands out a pointer through which the model may
    // be changed.
    mutable Model model;

    // LoadCatalog and DownloadContent copy this flag and the result below when they are called; a
    // change made while a slow call waits doesn't alter its outcome.
    bool hasCatalog = true;
    ContentAssets::DownloadResult downloadResult = ContentAssets::DownloadResult::Succeeded;
    std::shared_ptr<ContentAssets::IDownloadContentDelegate> download;

    // Gives a task that waits, fails or is done at once. `slow` is compared first, so a name in
    // both fields waits. With `failing` set to "catalog", Do("catalog") carries an IoException
    // saying "catalog failed", and Do("service") is simply over. The error travels in the task
    // instead of being thrown here, so it reaches whoever awaits it.
    Task<> Do(const std::string& call) const {
        if (call == slow)
            return end.GetTask();
        return call == failing ? Task<>::FromException(std::make_exception_ptr(IoException(call + " failed")))
                               : Task<>();
    }

    std::string ExecutionId() const override { return {}; }
    void GameStateStart(Crash::CrashGameStateType, const Json::JsonToken&) override {}
    void GameStateEnd(Crash::CrashGameStateType) override {}
    Task<> SendCrashes() override { return Do("crashes"); }
    void Login(ErrorDelegate callback) override {
        answerLogin = std::move(callback);
        if (onLogin)
            onLogin();
        // This answer comes before Login returns, so the caller must be ready for its callback
        // inside its own call.
        if (!waitsForLogin)
            answerLogin(nullptr);
    }
    Task<> RunGameLoadingOperation() override { return Do("purchases"); }
    bool AreProductsLoaded() const override { return false; }
    Task<Purchase::DetailedPurchaseResult> Purchase(Purchase::ProductId, Purchase::PurchaseContext) override {
        std::abort();
    }
    Task<> UpdatePurchases(CancellationToken) override { std::abort(); }
    Task<> RestorePurchases() override { std::abort(); }
    Task<> Trigger() override { return Do("agreement"); }
    bool HasAgeGate() const override { return false; }
    bool IsPlatformSupported() const override { return isConsentSupported; }
    std::string PlatformUserId() const override { return platformUserId; }
    void SetPlatformUserId(std::string id) override { platformUserId = std::move(id); }
    void ShowConsentSettings() override {}
    // Reads `isConsentGiven` only after the wait, so a test that makes "consent" slow can still
    // change the answer before it completes `end`.
    Task<bool> CollectConsent(bool) override {
        co_await Do("consent");
        co_return isConsentGiven;
    }
    GameData::BaseGameModel* GameModel() const override { return &model; }
    std::string OperationName() const override { return {}; }
    Task<> Load() override { return Do("service"); }
    Task<bool> LoadCatalog(CancellationToken token) override { return Wait("catalog", std::move(token), hasCatalog); }
    void ReverseCatalogs() override {}
    Task<ContentAssets::DownloadResult>
    DownloadContent(std::string, CancellationToken token,
                    std::shared_ptr<ContentAssets::IDownloadContentDelegate> del) override {
        // Kept so that a test can use the delegate while a slow download is still waiting.
        download = std::move(del);
        return Wait("download", std::move(token), downloadResult);
    }
    // The start has no use for these.
    ContentAssets::IAssetLoaderContext& GetAssetLoaderContext(const std::string&) override { std::abort(); }
    Task<ContentAssets::DownloadResult>
    DownloadContent(std::vector<ContentAssets::ContentKey>, CancellationToken,
                    std::shared_ptr<ContentAssets::IDownloadContentDelegate>) override {
        std::abort();
    }
    Task<> AwaitContentAssetsInSceneLoading(CancellationToken) override { std::abort(); }
    Task<Ref<SceneObject>> Instantiate(ContentAssets::ContentKey, ContentAssets::InstantiationParameters,
                                       CancellationToken) override {
        std::abort();
    }
    std::shared_ptr<ContentAssets::AssetHandleBase> FindOrCreateHandle(const ContentAssets::ContentKey&,
                                                                       const HandleType&) override {
        std::abort();
    }

    void Initialize(std::vector<GameManagers::IGameManager*>) override {}
    Task<> OnGameDataAvailable() override { return Do("managers"); }

private:
    /// Gives up when the token is cancelled.
    template <class T>
    Task<T> Wait(std::string call, CancellationToken token, T result) const {
        // The subscription lives in the coroutine until the wait is over. Without it a slow call
        // would ignore its cancelled token and hang until the test completed `end`. The parameters
        // are taken by value because the coroutine may outlive the call that started it.
        const Subscription cancellation = token.Register([end = end] { end.TrySetCanceled(); });
        co_await Do(call);
        co_return result;
    }
};

/// Frames take an eighth of a second.
class LoadingTest : public testing::Test, public Scheduler::IRoutineRunner {
protected:
    LoadingTest() {
        container.Bind<IGlobalErrorHandler>().ToInstance(&popups);
        // The fixture runs the routines itself; the cast hands over its IRoutineRunner part and
        // not a LoadingTest pointer.
        container.Bind<Scheduler::IRoutineRunner>().ToInstance(static_cast<Scheduler::IRoutineRunner*>(this));
        container.Bind<Monitoring::ITraceService>().ToSingle<Monitoring::EngineTraceService>();
        container.Bind<Hardware::INativeUtils>().ToSingle<Hardware::EmptyNativeUtils>();
        container.Bind<AppEvents::IAppEventsInternal>().ToSingle<AppEvents::AppEvents>();
        container.Bind<Crash::ICrashReporter>().ToInstance(&services);
        container.Bind<Login::ILoginService>().ToInstance(&services);
        container.Bind<Login::ILinkingService>().ToSingle<Login::EmptyLinkingService>();
        container.Bind<LoadingManager>().ToSingle();
    }

    // The bindings stand before the use of Manager() so that they exist already when the
    // LoadingManager is resolved there. The same `services` object is then added as a loading
    // service, whose Load goes by the name "service".
    void BindOptionalServices() {
        container.Bind<Purchase::IPurchaseService>().ToInstance(&services);
        container.Bind<Login::IUserAgreementService>().ToInstance(&services);
        container.Bind<CMP::IConsentManagementPlatform>().ToInstance(&services);
        container.Bind<GameData::IBaseGameModelProvider>().ToInstance(&services);
        container.Bind<ContentAssets::IContentAssetsService>().ToInstance(&services);
        container.Bind<GameManagers::IGameManagersService>().ToInstance(&services);
        Manager().AddService(&services);
    }

    LoadingManager& Manager() { return *container.Resolve<LoadingManager>(); }

    // The default of 20 frames makes 20 × 0.125 = 2.5 seconds on the manual clock; Load(0) starts
    // the loading without letting time pass.
    void Load(int frames = 20) {
        Manager().StartLoading();
        Frames(frames);
    }
    void Frames(int count) {
        for (; count > 0; --count) {
            // The clock moves first so that posted work and routines see the time of the new
            // frame. Posted work runs before the routines, which can therefore react to its
            // results in the same frame.
            clock.Advance(0.125);
            MainThread::RunPosted();
            _routines.Update();
        }
    }
    bool IsLoaded() { return !Manager().CurrentOperation(); }

    RoutineHandle StartRoutine(Routine routine) override { return _routines.Start(std::move(routine)); }
    void StopRoutine(const RoutineHandle& routine) override { routine.Stop(); }

    ManualClock clock;
    StartupServices services;
    Popups popups;
    // Declared after `services` and `popups`, and so destroyed before them, because it holds
    // pointers to both.
    Dependency::DependencyContainer container;

private:
    RoutineRunner _routines;
};

} // namespace Tests
