#pragma once

// Analytics of adverts for a gateway without networks, whose placements the events name by their tags. What real
// networks do is told by `BrindleAdsTracker`.

#include "framework/ads/AdData.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <cstdint>
#include <string>

namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::Ads::Legacy {

class AdPlacement;

/// Adds the player's progress to each event.
class IAdsTrackingData {
public:
    virtual ~IAdsTrackingData() = default;
    virtual int PlayerLevel() const = 0;
};

struct AdProviderData {
    /// "rewardedvideo", "interstitial", "banner", "offerwall", "survey" or "audio"
    std::string AdType;
    std::string ProviderId;
};

struct AdImpressionData : AdRevenueData {
    std::string Platform;
    std::string Placement;

    std::string ToString() const;
};

class LegacyAdsTracker : public Object, public Dependency::IInjectable {
public:
    /// How a load has ended, after so many milliseconds; the error's text is empty without one.
    void TrackRequestResult(const AdProviderData& provider, const AdPlacement& placement, bool success,
                            const std::string& error, std::int64_t timeElapsed, int impressionsCounter) const;
    void TrackRequest(const AdProviderData& provider, const AdPlacement& placement) const;
    void TrackImpression(const AdProviderData& provider, const AdPlacement& placement) const;
    void TrackImpressionError(const AdProviderData& provider, const AdPlacement& placement,
                              const std::string& error) const;
    void TrackClosed(const AdProviderData& provider, const AdPlacement& placement) const;
    void TrackRewarded(const AdProviderData& provider, const AdPlacement& placement, Json::JsonToken parameters) const;
    void TrackRewardError(const AdProviderData& provider, const AdPlacement& placement, const std::string& error) const;
    void TrackRevenue(const AdImpressionData& impression) const;

    /// "ads_rewardedvideo.request" and its like.
    void TrackProviderEvent(const AdProviderData& provider, const std::string& eventName, const AdPlacement& placement,
                            Json::JsonToken parameters) const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    IAdsTrackingData* _adsTrackingData = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
};

} // namespace Brindle::Ads::Legacy
