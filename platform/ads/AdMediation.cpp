#include "platform/ads/AdMediation.h"

namespace Engine {
namespace {

constexpr char kDemo[] = "demo";

/// In dollars, about what such adverts bring.
double RevenueOf(AdMediation::Unit unit) {
    using enum AdMediation::Unit;
    return unit == RewardedVideo ? 0.015 : unit == Interstitial ? 0.01 : 0.0005;
}

} // namespace

AdNetworkError AdMediation::WhyNothing() const {
    return IsOnline() ? AdNetworkError{509, "No adverts to show"} : AdNetworkError{520, "No internet connection"};
}

void AdMediation::SetManualRewardedLoading(bool isManual) {
    Record("setManualRewardedLoading", isManual ? "true" : "false");
    _loadsManually = isManual;
}

void AdMediation::SetSegment(const Segment& segment) {
    Record("setSegment", segment.Name);
    _segment = segment.Name;
}

void AdMediation::ReportImpression(Unit unit, const std::string& placement) {
    ImpressionData({.AdUnit = unit,
                    .Placement = placement,
                    .Network = kDemo,
                    .InstanceName = kDemo,
                    .Revenue = RevenueOf(unit),
                    .Precision = "ESTIMATED",
                    .SegmentName = _segment});
}

void AdMediation::Init(const std::string& appKey, const std::vector<Unit>& units) {
    std::string arguments = appKey;
    for (const Unit unit : units)
        arguments += " " + EnumName(unit);
    Record("init", arguments);
    Answer([this] {
        _isInitialized = true;
        InitializationComplete();
        if (!_segment.empty())
            SegmentReceived(_segment);
        if (!_loadsManually)
            RewardedVideoAvailability(HasStock());
    });
}

void AdMediation::LoadRewardedVideo() {
    Record("loadRewardedVideo");
    Answer([this] { HasStock() ? RewardedVideoReady(kDemo) : RewardedVideoLoadFailed(WhyNothing()); });
}

void AdMediation::ShowRewardedVideo(const std::string& placement) {
    Record("showRewardedVideo", placement);
    Answer([this, placement] {
        if (!HasStock())
            return RewardedVideoShowFailed(WhyNothing(), kDemo);
        Display().ShowVideo(IAdDisplay::VideoKind::Rewarded, [this](bool isWatched) {
            if (isWatched)
                RewardedVideoRewarded("demo", 1, kDemo);
            RewardedVideoClosed(kDemo);
        });
        RewardedVideoOpened(kDemo);
        ReportImpression(Unit::RewardedVideo, placement);
    });
}

void AdMediation::LoadInterstitial() {
    Record("loadInterstitial");
    Answer([this] {
        _hasInterstitial = HasStock();
        _hasInterstitial ? InterstitialReady(kDemo) : InterstitialLoadFailed(WhyNothing());
    });
}

void AdMediation::ShowInterstitial(const std::string& placement) {
    Record("showInterstitial", placement);
    Answer([this, placement] {
        if (!std::exchange(_hasInterstitial, false) || !IsOnline())
            return InterstitialShowFailed(WhyNothing(), kDemo);
        Display().ShowVideo(IAdDisplay::VideoKind::Interstitial, [this](bool) { InterstitialClosed(kDemo); });
        InterstitialOpened(kDemo);
        ReportImpression(Unit::Interstitial, placement);
    });
}

void AdMediation::LoadBanner(BannerSize size, bool isAdaptive, bool isAtTop, const std::string& placement) {
    Record("loadBanner",
           EnumName(size) + (isAdaptive ? " adaptive" : "") + (isAtTop ? " top " : " bottom ") + placement);
    _bannerSize = size;
    _isBannerAtTop = isAtTop;
    Answer([this, placement] {
        if (!HasStock())
            return BannerLoadFailed(WhyNothing());
        Display().ShowBanner(_bannerSize, _isBannerAtTop);
        BannerLoaded();
        ReportImpression(Unit::Banner, placement);
    });
}

void AdMediation::DisplayBanner() {
    Record("displayBanner");
    if (IsOnline())
        Display().ShowBanner(_bannerSize, _isBannerAtTop);
}

void AdMediation::HideBanner() {
    Record("hideBanner");
    if (HasDisplay())
        Display().HideBanner();
}

void AdMediation::DestroyBanner() {
    Record("destroyBanner");
    if (HasDisplay())
        Display().HideBanner();
}

} // namespace Engine
