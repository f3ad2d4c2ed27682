/*
 * Binds the advert types whose settings are on and gathers their show events into the manager's
 * two events. The installer's Initialize resolves the manager, whose injection collects the bound
 * types and subscribes to them. Bringing the types to work is a separate step: with AutoEnable
 * they follow their networks, else they wait for the manager's Initialize.
 */
#include "framework/ads/legacy/LegacyAdsInstaller.h"

#include "framework/ads/legacy/LegacyAdsTracker.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Fields.h"

namespace Brindle::Ads::Legacy {

template <class AdType, class Listener>
void LegacyAdsInstaller::BindAdType(Dependency::IBindingContainer& container, bool isEnabled) const {
    if (!isEnabled)
        return;
    container.Bind<AdType>().ToSingle();
    container.Bind<Listener>().template ToLookup<AdType>();
    container.Bind<BaseLegacyAdType>().template ToLookup<AdType>();
    // As an IAdProviderListener the type hears when its network is ready. Without this binding it
    // stays Uninitialized until LegacyAdsManager::Initialize is called.
    if (Settings.AutoEnable)
        container.Bind<IAdProviderListener>().template ToLookup<AdType>();
}

void LegacyAdsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<LegacyAdsManager>().ToSingle();
    container.Bind<LegacyAdsTracker>().ToSingle();
    BindAdType<LegacyRewardedVideosAdType, IRewardedAdListener>(container, Settings.Rewarded);
    BindAdType<LegacyBannersAdType, IBannerAdListener>(container, Settings.Banners);
    BindAdType<LegacyInterstitialsAdType, IInterstitialAdListener>(container, Settings.Interstitials);
    BindAdType<LegacyOfferWallAdType, IOfferWallListener>(container, Settings.OfferWalls);
    BindAdType<LegacySurveyWallAdType, ISurveyWallListener>(container, Settings.SurveyWalls);
    BindAdType<LegacyAudioAdType, IAudioAdListener>(container, Settings.Audio);
}

void LegacyAdsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped: the call is there so that the manager gets injected and attaches its
    // handlers even if nothing else asks for it.
    container.Resolve<LegacyAdsManager>();
}

void LegacyAdsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("banners", Settings.Banners);
    fields.Field("interstitials", Settings.Interstitials);
    fields.Field("rewarded", Settings.Rewarded);
    fields.Field("offerWalls", Settings.OfferWalls);
    fields.Field("surveyWalls", Settings.SurveyWalls);
    fields.Field("audio", Settings.Audio);
    fields.Field("autoEnable", Settings.AutoEnable);
    Installer::VisitFields(fields);
}

void LegacyAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.RequiredList(_adTypes);
    injector.Initializer<&LegacyAdsManager::ListenToTypes>(this);
}

void LegacyAdsManager::ListenToTypes() {
    // The handlers hold bare pointers to the manager and the type and are not detached here, so
    // the manager must live as long as the types can raise events.
    for (BaseLegacyAdType* type : _adTypes) {
        type->OnShowStarted.Add([this](AdPlacement&) { AdStarted(); });
        type->OnShowFinished.Add([this](AdPlacement&) { AdFinished(); });
        type->OnShowError.Add([this, type](AdPlacement&, const std::string&) {
            if (type->State() == AdTypeState::Idle) // else this one was refused, and another one goes on
                AdFinished();
        });
    }
}

void LegacyAdsManager::Initialize() {
    for (BaseLegacyAdType* type : _adTypes)
        if (type->State() == AdTypeState::Uninitialized)
            type->Initialize();
}

} // namespace Brindle::Ads::Legacy
