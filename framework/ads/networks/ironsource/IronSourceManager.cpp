/*
 * Starts the mediation network with the app key, ad units, user and segment, and turns its later
 * reports into calls on the framework's listeners. Injection runs Init, which subscribes to the
 * network; Setup then hands over the settings and starts it, and the network's completion event
 * marks the manager ready. Names given out by UsePlacement are remembered, so that a paid
 * impression can be reported under the program's own placement key. Consent choices are passed on
 * as a consent switch and a set of text flags.
 */
#include "framework/ads/networks/ironsource/IronSourceManager.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/login/IUserService.h"

namespace Brindle::Ads::IronSource {
namespace {

using Unit = AdMediation::Unit;

// Read in both directions: Setup goes from ad type to unit, AdUnitToType from unit to ad type. A
// type without a row here is not requested from the network.
constexpr std::pair<AdType, Unit> kUnits[] = {{AdType::RewardedAd, Unit::RewardedVideo},
                                              {AdType::Interstitial, Unit::Interstitial},
                                              {AdType::OfferWall, Unit::OfferWall},
                                              {AdType::Banner, Unit::Banner}};

constexpr AdType kAllTypes[] = {AdType::RewardedAd, AdType::Interstitial, AdType::OfferWall, AdType::Banner,
                                AdType::SurveyWall, AdType::AudioAd,      AdType::Unknown};

AdType AdUnitToType(std::optional<Unit> unit) {
    // Both sides are compared as optionals, so a missing unit matches no row and comes out as
    // Unknown.
    const auto* found = std::ranges::find(kUnits, unit, [](const auto& pair) { return std::optional(pair.second); });
    return found == std::end(kUnits) ? AdType::Unknown : found->first;
}

const char* ToText(bool value) { return value ? "true" : "false"; }

} // namespace

std::string IronSourceSettings::ToString() const {
    // Tells a missing list, written as null, from an empty one, written as nothing.
    std::string types = AdTypes ? "" : "null";
    for (const AdType type : AdTypes.value_or(std::vector<AdType>()))
        types += (types.empty() ? "" : ", ") + EnumName(type);
    return Format("App Key: {0}\nAd Types: {1}\nAuto Rewarded Ad Loading: {2}", AppKey, types,
                  AutomaticRewardedAdLoading);
}

void IronSourceManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_network);
    // The optional services may stay null, so each use of them tests the pointer first.
    injector.Optional(_userService);
    injector.Optional(_legalConsent);
    injector.Optional(_userAgreement);
    injector.Optional(_placementConfig);
    injector.Initializer<&IronSourceManager::Init>(this);
}

void IronSourceManager::Init() {
    _subscriptions.push_back(_network->InitializationComplete.Subscribe([this] { OnInitializationComplete(); }));
    _subscriptions.push_back(_network->ImpressionData.Subscribe(Bind<&IronSourceManager::OnImpression>(this)));
    _subscriptions.push_back(_network->SegmentReceived.Subscribe(
        [this](const std::string& name) { _listeners.Tell(&IIronSourceListener::OnIronSourceSegmentReceived, name); }));
}

void IronSourceManager::Setup() {
    if (_userService)
        _network->SetUserId(std::to_string(_userService->UserId()));
    _network->TrackNetworkState(true);
    // With automatic loading off, videos are requested one by one through LoadRewardedAd, so the
    // network has to be in manual mode before Init.
    if (!Settings.AutomaticRewardedAdLoading)
        _network->SetManualRewardedLoading(true);
    AdMediation::Segment segment;
    // Listeners may change the segment, so it goes to the network only after they have been told.
    _listeners.Tell(&IIronSourceListener::BeforeIronSourceSetup, segment);
    _network->SetSegment(segment);
    // Types without a unit drop out: {RewardedAd, SurveyWall} becomes {RewardedVideo}. With no
    // list in the settings, units stays empty.
    std::vector<Unit> units;
    for (const AdType type : Settings.AdTypes.value_or(std::vector<AdType>()))
        if (const auto* unit = std::ranges::find(kUnits, type, &std::pair<AdType, Unit>::first);
            unit != std::end(kUnits))
            units.push_back(unit->second);
    _network->Init(Settings.AppKey, units);
}

void IronSourceManager::OnInitializationComplete() {
    // Set before anyone is told, so that a listener which loads an ad from its callback is not
    // refused as not ready.
    _isReady = true;
    _listeners.Tell(&IIronSourceListener::AfterIronSourceSetup);
    // Without a list in the settings, kAllTypes is reported, which also holds types that have no
    // unit.
    for (const AdType type : Settings.AdTypes.value_or(std::vector(std::begin(kAllTypes), std::end(kAllTypes))))
        _providerListeners.Tell(&IAdProviderListener::OnAdProviderSetupFinished, kProviderName, type);
}

std::string IronSourceManager::UsePlacement(AdType type, const std::string& key) {
    std::string name = _placementConfig ? _placementConfig->GetPlacementName(type, key) : "";
    if (name.empty())
        name = key;
    // Keeps the way back for OnImpression. If the config names "shop" as "Shop_Video", the entry
    // {RewardedAd, "Shop_Video"} leads to "shop". The type is part of the entry's key, so two ad
    // types can use the same name.
    _placementKeys[{type, name}] = key;
    return name;
}

void IronSourceManager::OnImpression(const AdMediation::Impression& impression) {
    const AdRevenueData revenue{.Source = impression.Network,
                                .UnitName = impression.AdUnit ? EnumName(*impression.AdUnit) : std::string(),
                                .InstanceName = impression.InstanceName,
                                .InstanceId = impression.InstanceId,
                                .Revenue = impression.Revenue.value_or(0),
                                .Currency = "USD",
                                .Precision = impression.Precision,
                                .UserSegment = impression.SegmentName,
                                .UserLifetimeRevenue = impression.LifetimeRevenue.value_or(0)};
    const AdType type = AdUnitToType(impression.AdUnit);
    // A placement that UsePlacement never gave out for this type is reported under the network's
    // own name.
    const auto key = _placementKeys.find({type, impression.Placement});
    const AdTypeData ad{{kProviderName, key == _placementKeys.end() ? impression.Placement : key->second, {}}, type};
    _revenueListeners.Tell(&IAdRevenueListener::OnAdRevenue, ad, revenue);
}

void IronSourceManager::OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) {
    // The option states a refusal and the network expects consent, hence the negation.
    _network->SetConsent(!options.DoNotTrackUser);

    const char* isUnderage = ToText(options.UserIsUnderage);
    // Without a consent service the app counts as not aimed at children.
    const bool targetsChildren = _legalConsent && _legalConsent->AppTargetsChildren();
    _network->SetMetaData("do_not_sell", ToText(options.DoNotSellUserData));
    _network->SetMetaData("is_child_directed", isUnderage);
    _network->SetMetaData("AdColony_COPPA", isUnderage);
    _network->SetMetaData("AdColony_APP_Child_Directed", ToText(targetsChildren));
    _network->SetMetaData("AdMob_TFCD", ToText(targetsChildren));
    // These keys take the player's age; the two above describe the app's audience instead.
    for (const char* key : {"AdMob_TFUA", "AppLovin_AgeRestrictedUser", "inMobi_AgeRestricted", "Tapjoy_coppa",
                            "UnityAds_coppa", "Vungle_coppa", "DT_IsChild", "HyprMX_ageRestricted", "Chartboost_COPPA"})
        _network->SetMetaData(key, isUnderage);
    // A missing agreement service counts as having no age gate.
    if (targetsChildren && !(_userAgreement && _userAgreement->HasAgeGate()))
        _network->SetMetaData("Meta_Mixed_Audience", "true");
}

} // namespace Brindle::Ads::IronSource
