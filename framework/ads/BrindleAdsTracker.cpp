/*
 * Turns advert callbacks into analytics events. Most handlers build a small JSON object and pass
 * it to `TrackEvent`, which adds the provider, placement and game data and names the event after
 * the advert type; revenue goes to the event tracker directly. Two maps link the start of a load
 * to its end: one holds start times by placement key, the other counts load starts by advert. A
 * load start must therefore come before its finish for the loading time to mean anything.
 */
#include "framework/ads/BrindleAdsTracker.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INetworkInfo.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::Ads {

using Json::JsonToken;
using Json::TextOrNull;
using ServerEvents::TrackOptions;

namespace {

/// "ads_rewardedvideo"
std::string SectionOf(AdType type) {
    // The first three types have fixed section names. The rest use the enumerator's name in lower
    // case, so renaming such an enumerator renames its events: "Banner" gives "ads_banner".
    switch (type) {
    case AdType::RewardedAd:
        return "ads_rewardedvideo";
    case AdType::SurveyWall:
        return "ads_survey";
    case AdType::AudioAd:
        return "ads_audio";
    default: {
        std::string name = EnumName(type);
        // The parameter is an unsigned char because `std::tolower` is undefined for negative
        // values other than EOF.
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        return "ads_" + name;
    }
    }
}

} // namespace

void BrindleAdsTracker::InjectMembers(Dependency::Injector& injector) {
    // All three are optional, so each use below has to allow for a null pointer.
    injector.Optional(_eventTracker);
    injector.Optional(_delegate);
    injector.Optional(_networkInfo);
}

void BrindleAdsTracker::OnAdLoadStarted(const AdTypeData& ad) {
    // A second start for the same placement key overwrites the first, so the time is measured from
    // the latest one.
    _loadingStarts[ad.Data.PlacementKey] = TimeUtils::TimestampMilliseconds();
    ++_requests[ad];
    TrackEvent("request", ad, JsonToken::object());
}

void BrindleAdsTracker::OnAdLoadFinished(const AdTypeData& ad, const AdError& error) {
    // Taking the entry out of the map means that one start is measured once. A start at 1000 and a
    // finish at 3500 give a `loading_time` of 2500; another finish without a new start gives 0.
    // `session_impressions` is the number of load starts counted for this advert.
    const auto start = _loadingStarts.extract(ad.Data.PlacementKey);
    const auto requests = _requests.find(ad);
    JsonToken result = {{"result", error ? "error" : "ok"},
                        {"error_message", error ? JsonToken(MessageOf(error)) : JsonToken()},
                        {"loading_time", start ? TimeUtils::TimestampMilliseconds() - start.mapped() : 0},
                        {"session_impressions", requests == _requests.end() ? 0 : requests->second}};
    if (_networkInfo)
        result["connectivity"] = EnumName(_networkInfo->Connectivity());
    TrackEvent("request_result", ad, std::move(result));
}

void BrindleAdsTracker::OnAdShowStarted(const AdTypeData& ad) { TrackEvent("impress", ad, JsonToken::object()); }

void BrindleAdsTracker::OnAdShowFinished(const AdTypeData& ad, const AdError& error) {
    // A show ends in one event or the other, so a failed show isn't also counted as closed.
    if (error)
        TrackEvent("impression_error", ad, {{"error_message", MessageOf(error)}});
    else
        TrackEvent("closed", ad, JsonToken::object());
}

void BrindleAdsTracker::OnAdRewarded(const AdTypeData& ad, const AdReward& reward, const AdError& error) {
    JsonToken result = JsonToken::object();
    if (error)
        result = {{"result", "error"}, {"error_type", ShortTypeNameOf(error)}, {"error_message", MessageOf(error)}};
    else if (reward)
        result = {{"result", "success"}, {"reward", *reward}};
    TrackEvent("rewarded", ad, std::move(result));
}

void BrindleAdsTracker::OnAdRevenue(const AdTypeData& ad, const AdRevenueData& revenue) {
    // Goes round `TrackEvent`: the event has a fixed name for all types and carries no game data.
    if (_eventTracker)
        _eventTracker->Track("ads.realtime_revenue", {{"impression", revenue.ToJson(ad)}}, TrackOptions::System);
}

void BrindleAdsTracker::TrackEvent(const std::string& eventName, const AdTypeData& ad, JsonToken parameters) const {
    if (!_eventTracker)
        return;
    parameters["provider_id"] = TextOrNull(ad.Data.Provider);
    parameters["placement"] = TextOrNull(ad.Data.PlacementKey);
    // Left out when empty, whereas `provider_id` and `placement` are always present.
    if (!ad.Data.AdNetwork.empty())
        parameters["ad_network"] = ad.Data.AdNetwork;

    // The section is both the key of the parameters and the prefix of the event name: a rewarded
    // video's "request" is sent as "ads_rewardedvideo.request" with its parameters under
    // "ads_rewardedvideo". Game data sits beside that key, not inside it.
    const std::string section = SectionOf(ad.Type);
    JsonToken body = {{section, std::move(parameters)}};
    if (auto game = _delegate ? _delegate->GetGameData() : std::nullopt)
        body["game"] = std::move(*game);
    _eventTracker->Track(section + "." + eventName, body, TrackOptions::System);
}

} // namespace Brindle::Ads
