/*
 * Turns what happens to legacy adverts into analytics events. The methods for a single placement
 * build their own parameters and pass them to TrackProviderEvent, which adds the provider, the
 * placement and the player's level, and names the event after the advert's type. Revenue goes its
 * own way to the event tracker, with a fixed event name and no level. Without an event tracker
 * nothing is sent.
 */
#include "framework/ads/legacy/LegacyAdsTracker.h"

#include "framework/ads/legacy/AdPlacement.h"
#include "framework/core/json/JsonExtensions.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INetworkInfo.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads::Legacy {

using Json::JsonToken;
using Json::TextOrNull;
using ServerEvents::TrackOptions;

std::string AdImpressionData::ToString() const {
    // The numbers in braces are positions in the argument list, so a new field needs both a
    // placeholder and an argument at the same place. The invariant culture keeps the decimal sign
    // of the revenues the same on all devices.
    return Format(
        Culture::Invariant(),
        "Platform {0}\nSource {1}\nUnitName {2}\nInstanceName {3}\nInstanceId {4}\nRevenue {5}\nCurrency {6}\n"
        "Precision {7}\nPlacement {8}\nUserSegment {9}\nUserLifetimeRevenue {10}\n",
        Platform, Source, UnitName, InstanceName, InstanceId, Revenue, Currency, Precision, Placement, UserSegment,
        UserLifetimeRevenue);
}

void LegacyAdsTracker::InjectMembers(Dependency::Injector& injector) {
    // All three may stay null, and each use has to check for that: no tracker means no events, no
    // tracking data means level 0, and no network info means an event without connectivity.
    injector.Optional(_eventTracker);
    injector.Optional(_adsTrackingData);
    injector.Optional(_networkInfo);
}

void LegacyAdsTracker::TrackRequest(const AdProviderData& provider, const AdPlacement& placement) const {
    TrackProviderEvent(provider, "request", placement, JsonToken::object());
}

void LegacyAdsTracker::TrackRequestResult(const AdProviderData& provider, const AdPlacement& placement, bool success,
                                          const std::string& error, std::int64_t timeElapsed,
                                          int impressionsCounter) const {
    // Time and counter are sent as text, not as numbers: a load of 1500 ms in a session with 3
    // impressions gives "1500" and "3".
    JsonToken result = {{"result", success ? "ok" : "error"},
                        {"error_message", TextOrNull(error)},
                        {"loading_time", std::to_string(timeElapsed)},
                        {"session_impressions", std::to_string(impressionsCounter)}};
    if (_networkInfo)
        result["connectivity"] = EnumName(_networkInfo->Connectivity());
    TrackProviderEvent(provider, "request_result", placement, std::move(result));
}

void LegacyAdsTracker::TrackImpression(const AdProviderData& provider, const AdPlacement& placement) const {
    TrackProviderEvent(provider, "impress", placement, JsonToken::object());
}

void LegacyAdsTracker::TrackImpressionError(const AdProviderData& provider, const AdPlacement& placement,
                                            const std::string& error) const {
    TrackProviderEvent(provider, "impression_error", placement, {{"error_message", TextOrNull(error)}});
}

void LegacyAdsTracker::TrackClosed(const AdProviderData& provider, const AdPlacement& placement) const {
    TrackProviderEvent(provider, "closed", placement, JsonToken::object());
}

void LegacyAdsTracker::TrackRewarded(const AdProviderData& provider, const AdPlacement& placement,
                                     JsonToken parameters) const {
    TrackProviderEvent(provider, "rewarded", placement, std::move(parameters));
}

void LegacyAdsTracker::TrackRewardError(const AdProviderData& provider, const AdPlacement& placement,
                                        const std::string& error) const {
    // A failed reward shares the event name "rewarded" with a granted one, so only "result" and
    // "error_message" tell them apart.
    TrackRewarded(provider, placement, {{"result", "error"}, {"error_message", TextOrNull(error)}});
}

void LegacyAdsTracker::TrackProviderEvent(const AdProviderData& provider, const std::string& eventName,
                                          const AdPlacement& placement, JsonToken parameters) const {
    if (!_eventTracker)
        return;
    // The parameters must be a JSON object or null, since setting a key on another kind throws.
    // These two keys replace entries of the same name that the caller passed.
    parameters["provider_id"] = provider.ProviderId;
    parameters["placement"] = placement.Tag;
    // The section serves both as prefix of the event's name and as key of its parameters. For type
    // "rewardedvideo" and event "request", the event is "ads_rewardedvideo.request" and its
    // parameters lie under "ads_rewardedvideo", beside "game".
    const std::string section = "ads_" + provider.AdType;
    const int level = _adsTrackingData ? _adsTrackingData->PlayerLevel() : 0;
    _eventTracker->Track(section + "." + eventName,
                         {{section, std::move(parameters)}, {"game", {{"basic", {{"level", level}}}}}},
                         TrackOptions::System);
}

void LegacyAdsTracker::TrackRevenue(const AdImpressionData& impression) const {
    if (!_eventTracker)
        return;
    // Unlike the provider events, this one has the same name for each type of advert, and its
    // revenues stay JSON numbers.
    _eventTracker->Track("ads.realtime_revenue",
                         {{"impression",
                           {{"ad_platform", TextOrNull(impression.Platform)},
                            {"ad_source", TextOrNull(impression.Source)},
                            {"ad_unit_name", TextOrNull(impression.UnitName)},
                            {"ad_instance_name", TextOrNull(impression.InstanceName)},
                            {"ad_instance_id", TextOrNull(impression.InstanceId)},
                            {"revenue", impression.Revenue},
                            {"currency", TextOrNull(impression.Currency)},
                            {"precision", TextOrNull(impression.Precision)},
                            {"ad_placement", TextOrNull(impression.Placement)},
                            {"user_segment", TextOrNull(impression.UserSegment)},
                            {"user_lifetime_revenue", impression.UserLifetimeRevenue}}}},
                         TrackOptions::System);
}

} // namespace Brindle::Ads::Legacy
