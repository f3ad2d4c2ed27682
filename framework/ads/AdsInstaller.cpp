#include "framework/ads/AdsInstaller.h"

#include "framework/ads/AdsObserver.h"
#include "framework/ads/BrindleAdsTracker.h"
#include "framework/ads/CrashAdsGameStateNotifier.h"
#include "framework/core/logging/Log.h"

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
        [](auto&, IAdProviderListener* listener, IAdProvider* provider) { provider->AddProviderListener(listener); });
}

void AdsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AdsObserver>();
    container.Resolve<AdsLoadingService>();
    container.Resolve<CrashAdsGameStateNotifier>();
    container.Resolve<BrindleAdsTracker>();
}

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
    return {};
}

} // namespace Brindle::Ads
