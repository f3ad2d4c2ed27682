#include "framework/ads/legacy/LegacyAdsInstaller.h"

#include "framework/ads/legacy/LegacyAdsTracker.h"
#include "framework/dependency/Injector.h"

namespace Brindle::Ads::Legacy {
namespace {

template <class AdType, class Listener>
void BindAdType(Dependency::IBindingContainer& container) {
    container.Bind<AdType>().ToSingle();
    container.Bind<Listener>().template ToLookup<AdType>();
    container.Bind<BaseLegacyAdType>().template ToLookup<AdType>();
    container.Bind<IAdProviderListener>().template ToLookup<AdType>();
}

} // namespace

void LegacyAdsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<LegacyAdsManager>().ToSingle();
    container.Bind<LegacyAdsTracker>().ToSingle();
    BindAdType<LegacyRewardedVideosAdType, IRewardedAdListener>(container);
    BindAdType<LegacyBannersAdType, IBannerAdListener>(container);
    BindAdType<LegacyInterstitialsAdType, IInterstitialAdListener>(container);
    BindAdType<LegacyOfferWallAdType, IOfferWallListener>(container);
    BindAdType<LegacySurveyWallAdType, ISurveyWallListener>(container);
    BindAdType<LegacyAudioAdType, IAudioAdListener>(container);
}

void LegacyAdsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<LegacyAdsManager>();
}

void LegacyAdsManager::InjectMembers(Dependency::Injector& injector) { injector.RequiredList(_adTypes); }

void LegacyAdsManager::Initialize() {
    for (BaseLegacyAdType* type : _adTypes)
        if (type->State() == AdTypeState::Uninitialized)
            type->Initialize();
}

} // namespace Brindle::Ads::Legacy
