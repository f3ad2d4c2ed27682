#include "framework/ads/AdsInstaller.h"

#include "framework/ads/AdsObserver.h"
#include "framework/ads/BrindleAdsTracker.h"
#include "framework/ads/CrashAdsGameStateNotifier.h"
#include "framework/ads/routing/AdPreloader.h"
#include "framework/ads/routing/AdRouter.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/IDisposable.h"

#include "engine/base/Fields.h"

namespace Brindle::Ads {
namespace {

template <class Bound, class... Interfaces>
void BindSingle(Dependency::IBindingContainer& container) {
    container.Bind<Bound>().ToSingle();
    (container.Bind<Interfaces>().template ToLookup<Bound>(), ...);
}

/// Every listener of a kind hears everyone who reports to it.
template <class... Listeners>
void Connect(Dependency::IBindingContainer& container) {
    (container.Listen<Listeners, AdObserver<Listeners>>().Then(
         [](auto&, Listeners* listener, AdObserver<Listeners>* observer) { observer->AddListener(listener); }),
     ...);
}

/// The router knows every network's services.
template <class... AdServices>
void Route(Dependency::IBindingContainer& container) {
    (container.Listen<AdRouter, AdServices>().Then(
         [](auto&, AdRouter* router, AdServices* service) { router->AddService(service); }),
     ...);
}

/// What joins late has adverts at once, too.
template <class... AdServices>
void PreloadWhenMade(Dependency::IBindingContainer& container) {
    (container.Listen<AdPreloader, AdServices>().Then(
         [](auto&, AdPreloader* preloader, AdServices*) { preloader->Preload(); }),
     ...);
}

} // namespace

void AdsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);

    BindSingle<AdsLoadingService, GameLoading::IGameLoadingService>(container);
    container.Listen<AdsLoadingService, IAdProvider>().Then(
        [](auto&, AdsLoadingService* step, IAdProvider* provider) { step->AddProvider(provider); });

    BindSingle<AdsObserver, IAdLoadObserver, IAdShowObserver, IAdRewardObserver, IRewardedAdListener,
               IInterstitialAdListener, IOfferWallListener, IBannerAdListener, ISurveyWallListener, IAudioAdListener>(
        container);
    BindSingle<CrashAdsGameStateNotifier, IAdLoadListener, IAdShowListener>(container);
    BindSingle<BrindleAdsTracker, IAdLoadListener, IAdShowListener, IAdRewardListener, IAdRevenueListener>(container);

    Connect<IAdLoadListener, IAdShowListener, IAdRewardListener, IRewardedAdListener, IInterstitialAdListener,
            IOfferWallListener, IBannerAdListener, IAudioAdListener, ISurveyWallListener>(container);
    container.Listen<IAdRevenueListener, IAdRevenueObserver>().Then(
        [](auto&, IAdRevenueListener* listener, IAdRevenueObserver* observer) {
            observer->AddRevenueListener(listener);
        });
    container.Listen<IAdProviderListener, IAdProvider>().Then(
        [](auto&, IAdProviderListener* listener, IAdProvider* provider) {
            if (provider)
                provider->AddProviderListener(listener);
        });

    BindSingle<AdRouter, IGenericAdService>(container);
    Route<IRewardedAdService, IInterstitialAdService, IOfferWallService, IBannerAdService, ISurveyWallService,
          IAudioAdService>(container);
    if (Settings.PreloadEnabled) {
        container.Bind<AdPreloader>().ToSingle([this](auto&, AdPreloader& preloader) {
            preloader.RetryDelaySecs = Settings.PreloadRetryDelaySecs;
            preloader.CheckIntervalSecs = Settings.LoadedCheckIntervalSecs;
        });
        container.Bind<IAdProviderListener>().ToLookup<AdPreloader>();
        container.Bind<IAdShowListener>().ToLookup<AdPreloader>();
        container.Bind<Dependency::IDisposable>().ToLookup<AdPreloader>();
        PreloadWhenMade<IRewardedAdService, IInterstitialAdService, IOfferWallService, IBannerAdService,
                        ISurveyWallService>(container);
    }
}

void AdsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AdsObserver>();
    container.Resolve<AdsLoadingService>();
    container.Resolve<CrashAdsGameStateNotifier>();
    container.Resolve<BrindleAdsTracker>();
    if (Settings.PreloadEnabled)
        container.Resolve<AdPreloader>();
}

void AdsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("preloadEnabled", Settings.PreloadEnabled);
    fields.Field("preloadRetryDelaySecs", Settings.PreloadRetryDelaySecs);
    fields.Field("loadedCheckIntervalSecs", Settings.LoadedCheckIntervalSecs);
    Installer::VisitFields(fields);
}

void AdsLoadingService::AddProvider(IAdProvider* provider) {
    if (provider && std::ranges::find(_providers, provider) == _providers.end())
        _providers.push_back(provider);
}

Task<> AdsLoadingService::Load() {
    for (IAdProvider* provider : _providers) {
        try {
            provider->Setup();
        } catch (...) { // the others go on without it
            Log::x(std::current_exception());
        }
    }
    return {};
}

} // namespace Brindle::Ads
