/*
 * Declares to the container which objects the adverts need and how they are joined, makes them in
 * `Initialize`, and sets the networks up in `Load`. News runs in two stages: the networks'
 * services report to `AdsObserver` type by type, and it reports to the crash notifier, the tracker
 * and the preloader for all types at once. The joins are declared for pairs of interfaces, so a
 * network is hooked up by its bindings alone. The settings decide whether the preloader takes
 * part.
 */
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

// One shared object stands behind all its interfaces. The lookups lead to the same instance, so a
// listener isn't made twice and its state isn't split.
template <class Bound, class... Interfaces>
void BindSingle(Dependency::IBindingContainer& container) {
    container.Bind<Bound>().ToSingle();
    (container.Bind<Interfaces>().template ToLookup<Bound>(), ...);
}

/// Calls `join` for every two that are there. A network that this platform lacks is none.
template <class From, class To, class Join>
void ForEachPair(Dependency::IBindingContainer& container, Join join) {
    container.Listen<From, To>().Then([join](auto&, From* from, To* to) {
        if (from && to)
            join(*from, *to);
    });
}

/// Every listener of a kind hears everyone who reports to it.
template <class... Listeners>
void Connect(Dependency::IBindingContainer& container) {
    (ForEachPair<Listeners, AdObserver<Listeners>>(
         container, [](Listeners& listener, auto& observer) { observer.AddListener(&listener); }),
     ...);
}

/// The router knows every network's services.
template <class... AdServices>
void Route(Dependency::IBindingContainer& container) {
    (ForEachPair<AdRouter, AdServices>(container,
                                       [](AdRouter& router, AdServices& service) { router.AddService(&service); }),
     ...);
}

/// What joins late has adverts at once, too.
template <class... AdServices>
void PreloadWhenMade(Dependency::IBindingContainer& container) {
    (ForEachPair<AdPreloader, AdServices>(container, [](AdPreloader& preloader, AdServices&) { preloader.Preload(); }),
     ...);
}

// The lists themselves are thrown away; asking for them is what makes the objects.
template <class... Services>
void ResolveAll(Dependency::IResolutionContainer& container) {
    (container.ResolveList<Services>(), ...);
}

} // namespace

void AdsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);

    BindSingle<AdsLoadingService, GameLoading::IGameLoadingService>(container);
    ForEachPair<AdsLoadingService, IAdProvider>(container,
                                                [](auto& step, IAdProvider& provider) { step.AddProvider(&provider); });

    // Bound on both sides: as a listener of single types it hears the networks, as an observer of
    // all types it is heard.
    BindSingle<AdsObserver, IAdLoadObserver, IAdShowObserver, IAdRewardObserver, IRewardedAdListener,
               IInterstitialAdListener, IOfferWallListener, IBannerAdListener, ISurveyWallListener, IAudioAdListener>(
        container);
    BindSingle<CrashAdsGameStateNotifier, IAdLoadListener, IAdShowListener>(container);
    BindSingle<BrindleAdsTracker, IAdLoadListener, IAdShowListener, IAdRewardListener, IAdRevenueListener>(container);

    Connect<IAdLoadListener, IAdShowListener, IAdRewardListener, IRewardedAdListener, IInterstitialAdListener,
            IOfferWallListener, IBannerAdListener, IAudioAdListener, ISurveyWallListener>(container);
    // `Connect` expects an `AdObserver` with its `AddListener`; revenue has an interface and a
    // method of its own, so it is joined by hand.
    ForEachPair<IAdRevenueListener, IAdRevenueObserver>(
        container, [](auto& listener, auto& observer) { observer.AddRevenueListener(&listener); });
    ForEachPair<IAdProviderListener, IAdProvider>(
        container, [](auto& listener, auto& provider) { provider.AddProviderListener(&listener); });

    BindSingle<AdRouter, IGenericAdService>(container);
    Route<IRewardedAdService, IInterstitialAdService, IOfferWallService, IBannerAdService, ISurveyWallService,
          IAudioAdService>(container);
    if (Settings.PreloadEnabled) {
        // The lambda holds `this` and reads the settings when the preloader is made, so the
        // installer must still live then. Whether there is a preloader at all is settled earlier,
        // when the bindings are installed.
        container.Bind<AdPreloader>().ToSingle([this](auto&, AdPreloader& preloader) {
            preloader.RetryDelaySecs = Settings.PreloadRetryDelaySecs;
            preloader.CheckIntervalSecs = Settings.LoadedCheckIntervalSecs;
        });
        container.Bind<IAdProviderListener>().ToLookup<AdPreloader>();
        container.Bind<IAdShowListener>().ToLookup<AdPreloader>();
        container.Bind<Dependency::IDisposable>().ToLookup<AdPreloader>();
        // Audio is left out, because it loads when it plays.
        PreloadWhenMade<IRewardedAdService, IInterstitialAdService, IOfferWallService, IBannerAdService,
                        ISurveyWallService>(container);
    }
}

void AdsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AdsObserver>();
    container.Resolve<AdsLoadingService>();
    container.Resolve<CrashAdsGameStateNotifier>();
    container.Resolve<BrindleAdsTracker>();
    // The networks', which nobody else need have asked for.
    ResolveAll<IAdProvider, IRewardedAdService, IInterstitialAdService, IOfferWallService, IBannerAdService,
               ISurveyWallService, IAudioAdService>(container);
    // Has to follow the same switch as the binding, which exists only when preloading is on.
    if (Settings.PreloadEnabled)
        container.Resolve<AdPreloader>();
}

void AdsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("preloadEnabled", Settings.PreloadEnabled);
    fields.Field("preloadRetryDelaySecs", Settings.PreloadRetryDelaySecs);
    fields.Field("loadedCheckIntervalSecs", Settings.LoadedCheckIntervalSecs);
    Installer::VisitFields(fields);
}

// Known providers are skipped, so one `Load` sets each of them up once, in the order they were
// added.
void AdsLoadingService::AddProvider(IAdProvider* provider) {
    if (std::ranges::find(_providers, provider) == _providers.end())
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
    // Not a coroutine: the empty task is handed back once every `Setup` was called, though
    // networks may still be busy and report later to their `IAdProviderListener`.
    return {};
}

} // namespace Brindle::Ads
