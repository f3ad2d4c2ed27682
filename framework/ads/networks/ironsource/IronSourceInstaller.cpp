/*
 * Binds the services for the advert types that the settings enable, together with the mediation
 * and its manager. The list of enabled types is gathered while the services are bound and then
 * handed to the manager, so both always match. Displays and listeners are connected through the
 * container rather than by the services.
 */
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"

#include "framework/ads/networks/ironsource/IronSourceServices.h"

#include "engine/base/Fields.h"
#include "platform/ads/IAdDisplay.h"

namespace Brindle::Ads::IronSource {
namespace {

// Binds one service as a single object and makes its interface, its observer and its disposal
// lookups of it. Setup is copied into the callback, which may run after this function has
// returned.
template <class Service, class Interface, class Observer, class Setup>
void BindService(Dependency::IBindingContainer& container, Setup setup) {
    container.Bind<Service>().ToSingle([setup](auto&, Service& service) { setup(service); });
    // The template keyword is needed because the type that Bind returns depends on a template
    // parameter.
    container.Bind<Observer>().template ToLookup<Service>();
    container.Bind<Dependency::IDisposable>().template ToLookup<Service>();
    container.Bind<Interface>().template ToLookup<Service>();
}

// For services with nothing to set: passes a setup that does nothing.
template <class Service, class Interface, class Observer>
void BindService(Dependency::IBindingContainer& container) {
    BindService<Service, Interface, Observer>(container, [](Service&) {});
}

} // namespace

void IronSourceInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // With only rewarded adverts and banners enabled, this ends as RewardedAd, Banner, and no
    // interstitial or offer wall service is bound.
    std::vector<AdType> types;
    if (Settings.EnableRewardedAds) {
        types.push_back(AdType::RewardedAd);
        BindService<IronSourceRewardedAdService, IRewardedAdService, IRewardedAdObserver>(
            container, [timeout = Settings.RewardTimeout](auto& service) { service.RewardTimeout = timeout; });
    }
    if (Settings.EnableInterstitials) {
        types.push_back(AdType::Interstitial);
        BindService<IronSourceInterstitialAdService, IInterstitialAdService, IInterstitialAdObserver>(container);
    }
    if (Settings.EnableOfferWalls) {
        types.push_back(AdType::OfferWall);
        BindService<IronSourceOfferWallService, IOfferWallService, IOfferWallObserver>(container);
    }
    if (Settings.EnableBanners) {
        types.push_back(AdType::Banner);
        BindService<IronSourceBannerAdService, IBannerAdService, IBannerAdObserver>(container);
    }

    container.Bind<AdMediation>().ToSingle();
    container.Listen<AdMediation, IAdDisplay>().Then(
        [](auto&, AdMediation* network, IAdDisplay* display) { network->SetDisplay(display); });
    // The types are copied, since the local list ends with this method. The key and the loading
    // flag are read through this instead when the callback runs, so the installer must still exist
    // then.
    container.Bind<IronSourceManager>().ToSingle([this, types](auto&, IronSourceManager& manager) {
        manager.Settings = {Settings.AndroidAppKey, types, Settings.AutomaticRewardedAdLoading};
    });
    container.Listen<IronSourceManager, IIronSourceListener>().Then(
        [](auto&, IronSourceManager* manager, IIronSourceListener* listener) { manager->AddListener(listener); });
    // Consent, background and revenue events all go to the one manager, which is also the advert
    // provider.
    container.Bind<Login::LegalConsent::ILegalConsentListener>().ToLookup<IronSourceManager>();
    container.Bind<AppEvents::IWillGoBackgroundListener>().ToLookup<IronSourceManager>();
    container.Bind<AppEvents::IWasOnBackgroundListener>().ToLookup<IronSourceManager>();
    container.Bind<IAdRevenueObserver>().ToLookup<IronSourceManager>();
    container.Bind<IAdProvider>().ToLookup<IronSourceManager>();
}

// The field names are plain strings, so renaming a member doesn't change them. A new setting needs
// a line here to be visited.
void IronSourceInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("androidAppKey", Settings.AndroidAppKey);
    fields.Field("automaticRewardedAdLoading", Settings.AutomaticRewardedAdLoading);
    fields.Field("enableRewardedAds", Settings.EnableRewardedAds);
    fields.Field("enableInterstitials", Settings.EnableInterstitials);
    fields.Field("enableOfferWalls", Settings.EnableOfferWalls);
    fields.Field("enableBanners", Settings.EnableBanners);
    fields.Field("rewardTimeout", Settings.RewardTimeout);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Ads::IronSource
