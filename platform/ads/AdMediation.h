#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "platform/ads/AdNetwork.h"
#include "platform/ads/IAdDisplay.h"

#include <cstdint>
#include <map>
#include <optional>
#include <variant>

namespace Engine {

/// One network in front of many: rewarded videos, interstitials, banners and a wall of offers, which is empty.
class AdMediation : public AdNetwork {
public:
    enum class Unit { RewardedVideo, Interstitial, OfferWall, Banner };
    using BannerSize = IAdDisplay::BannerSize;

    /// Which kind of player this is, so that adverts fit.
    struct Segment {
        std::string Name = {};
    };

    /// What one impression has earned; play money for demo adverts.
    struct Impression {
        std::optional<Unit> AdUnit = {};
        std::string Placement = {};
        std::string Network = {};
        std::string InstanceName = {};
        std::string InstanceId = {};
        std::optional<double> Revenue = {};
        std::string Precision = {};
        std::string SegmentName = {};
        std::optional<double> LifetimeRevenue = {};
    };

    /// What the player has earned in the wall of offers, in the words of the network that pays.
    using Credit = std::map<std::string, std::variant<bool, std::int64_t, double, std::string>>;

    void SetUserId(const std::string& userId) { Record("setUserId", userId); }
    void TrackNetworkState(bool tracks) { Record("trackNetworkState", tracks ? "true" : "false"); }
    void SetManualRewardedLoading(bool isManual);
    void SetSegment(const Segment& segment);
    void SetConsent(bool hasConsent) { Record("setConsent", hasConsent ? "true" : "false"); }
    void SetMetaData(const std::string& key, const std::string& value) { Record("setMetaData", key + " " + value); }
    void OnApplicationPause(bool isPaused) { Record("onApplicationPause", isPaused ? "true" : "false"); }
    void ValidateIntegration() { Record("validateIntegration"); }
    void LaunchTestSuite() { Record("launchTestSuite"); }
    void Init(const std::string& appKey, const std::vector<Unit>& units);

    void LoadRewardedVideo();
    bool IsRewardedVideoAvailable() const { return _isInitialized && HasStock(); }
    void ShowRewardedVideo(const std::string& placement);

    void LoadInterstitial();
    bool IsInterstitialReady() const { return _hasInterstitial; }
    void ShowInterstitial(const std::string& placement);

    void LoadBanner(BannerSize size, bool isAdaptive, bool isAtTop, const std::string& placement);
    void DisplayBanner();
    void HideBanner();
    void DestroyBanner();

    bool IsOfferWallAvailable() const { return HasOffers; }
    void ShowOfferWall(const std::string& placement) { Record("showOfferWall", placement); }

    /// Nobody has any for a desktop.
    bool HasOffers = false;
    /// Loads fail as they do when no advertiser pays.
    bool IsSoldOut = false;

    Event<> InitializationComplete;
    /// The name of the segment that counts.
    Event<const std::string&> SegmentReceived;
    Event<const Impression&> ImpressionData;

    // The network that served the advert goes with most.
    Event<const std::string&> RewardedVideoOpened;
    Event<const std::string&> RewardedVideoClosed;
    /// The reward's name and amount, the network.
    Event<const std::string&, int, const std::string&> RewardedVideoRewarded;
    Event<const AdNetworkError&, const std::string&> RewardedVideoShowFailed;
    Event<const std::string&> RewardedVideoReady;
    Event<const AdNetworkError&> RewardedVideoLoadFailed;
    /// While videos load by themselves.
    Event<bool> RewardedVideoAvailability;

    Event<const std::string&> InterstitialReady;
    Event<const AdNetworkError&> InterstitialLoadFailed;
    Event<const std::string&> InterstitialOpened;
    Event<const std::string&> InterstitialClosed;
    Event<const AdNetworkError&, const std::string&> InterstitialShowFailed;

    Event<> BannerLoaded;
    Event<const AdNetworkError&> BannerLoadFailed;

    Event<bool> OfferWallAvailability;
    Event<> OfferWallOpened;
    Event<> OfferWallClosed;
    Event<const AdNetworkError&> OfferWallShowFailed;
    Event<const Credit&> OfferWallCredited;
    Event<const AdNetworkError&> OfferWallCreditsFailed;

private:
    bool HasStock() const { return IsOnline() && !IsSoldOut; }
    AdNetworkError WhyNothing() const;
    void ReportImpression(Unit unit, const std::string& placement);

    std::string _segment;
    bool _isInitialized = false;
    bool _loadsManually = false;
    bool _hasInterstitial = false;
    BannerSize _bannerSize = BannerSize::Standard;
    bool _isBannerAtTop = false;
};
ENUM_NAMES(AdMediation::BannerSize, Standard, Large, Rectangle, Smart)
ENUM_NAMES(AdMediation::Unit, RewardedVideo, Interstitial, OfferWall, Banner)

} // namespace Engine
