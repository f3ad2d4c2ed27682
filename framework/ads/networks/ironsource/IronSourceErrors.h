#pragma once

#include "framework/ads/networks/PendingRequest.h"

#include "platform/ads/AdNetwork.h"

namespace Brindle::Ads::IronSource {

enum class IronSourceErrorCodes {
    CampaignExpired = 6,
    DemandOnlyAPI = 508,
    NoAdsToShow = 509,
    ServerResponseFailed = 510,
    NoInternetConnection = 520,
    PlacementReachedPaceLimit = 524,
    UnitReachedDailyCapPerSession = 526,
    RewardedVideoAlreadyShowing = 1022,
    RewardedVideoNotAvailable = 1023,
    ShowInterstitialWhileAnotherShowing = 1036,
    LoadInterstitialWhileAnotherShowing = 1037,
};

/// There is just nothing to show; the load ends without an advert, not with an error.
bool IsExpectedLoadFailure(const AdNetworkError& error);

class IronSourceException : public Exception {
public:
    explicit IronSourceException(const std::string& message) : Exception(message) {}
    explicit IronSourceException(const AdNetworkError& error);

    /// A `IronSourceCampaignExpiredException` where that is the matter.
    static std::exception_ptr Create(const AdNetworkError& error);
    /// Ends the load that waits, and gives the error for the listeners.
    static std::exception_ptr CompleteLoadFailed(const AdNetworkError& error, PendingRequest<bool>& load);

    /// 0 when the network has said nothing.
    int ErrorCode() const { return _code; }

private:
    int _code = 0;
};

class IronSourceCampaignExpiredException : public IronSourceException {
public:
    using IronSourceException::IronSourceException;
};

class IronSourceRewardedAdTimeoutException : public IronSourceException {
public:
    IronSourceRewardedAdTimeoutException() : IronSourceException("timeout waiting for ad reward") {}
};

} // namespace Brindle::Ads::IronSource
