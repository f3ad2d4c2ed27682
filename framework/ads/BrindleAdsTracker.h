/*
 * Declares a listener that hears loads, shows, rewards and revenue and reports them as analytics
 * events, and the delegate through which a game adds its own data to them. The tracker gets its
 * collaborators from `InjectMembers` and keeps its load times and request counts between
 * callbacks.
 */
#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <map>
#include <optional>

namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::Ads {

/// Adds to each event what the game was doing.
class IBrindleAdsTrackerDelegate {
public:
    virtual ~IBrindleAdsTrackerDelegate() = default;
    // Asked anew for each event that goes through `TrackEvent`; `nullopt` leaves the "game" member
    // out of the event.
    virtual std::optional<Json::JsonToken> GetGameData() const = 0;
};

class BrindleAdsTracker : public Object,
                          public IAdLoadListener,
                          public IAdShowListener,
                          public IAdRewardListener,
                          public IAdRevenueListener,
                          public Dependency::IInjectable {
public:
    void OnAdLoadStarted(const AdTypeData& ad) override;
    void OnAdLoadFinished(const AdTypeData& ad, const AdError& error) override;
    void OnAdShowStarted(const AdTypeData& ad) override;
    void OnAdShowFinished(const AdTypeData& ad, const AdError& error) override;
    void OnAdRewarded(const AdTypeData& ad, const AdReward& reward, const AdError& error) override;
    void OnAdRevenue(const AdTypeData& ad, const AdRevenueData& revenue) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Takes the parameters by value, since it adds members to them and then moves them into the
    // event body.
    void TrackEvent(const std::string& eventName, const AdTypeData& ad, Json::JsonToken parameters) const;

    // Null until `InjectMembers` runs, and possibly afterwards. Without it no event is sent,
    // though load times and counts are still kept.
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    IBrindleAdsTrackerDelegate* _delegate = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;

    /// When the load of a placement began, in milliseconds.
    std::map<std::string, std::int64_t> _loadingStarts;
    /// Since the program started.
    std::map<AdTypeData, int> _requests;
};

} // namespace Brindle::Ads
