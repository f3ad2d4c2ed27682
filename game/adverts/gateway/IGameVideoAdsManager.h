#pragma once

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"

#include <string>

namespace Lexmoor {

/// The one door to adverts of every type; that to surveys is `ISurveyWall`. Features go through the managers of
/// Adverts.h, which know what is allowed.
class IGameVideoAdsManager {
public:
    using PlacementEvent = Event<AdPlacement*>;
    /// The placement, and what went wrong.
    using ErrorEvent = Event<AdPlacement*, const std::string&>;
    /// The old state, the new one.
    using StateEvent = Event<AdTypeState, AdTypeState>;

    virtual ~IGameVideoAdsManager() = default;

    /// The player has bought or earned to see none.
    virtual bool HasAdsProtection() const = 0;

    virtual AdTypeState InterstitialAdState() const = 0;
    virtual AdTypeState RewardedAdsState() const = 0;
    virtual AdTypeState BannerState() const = 0;
    virtual AdTypeState SurveyWallState() const = 0;
    virtual AdTypeState AudioAdState() const = 0;

    virtual void LoadInterstitialVideo(AdsSource source) = 0;
    virtual void PlayInterstitialVideo(AdsSource source) = 0;
    virtual void LoadRewardedVideo(AdsSource source) = 0;
    virtual void PlayRewardedVideo(AdsSource source) = 0;
    virtual bool HasRewardedVideoAvailable(AdPlacement& placement) const = 0;
    /// Loads it first when it isn't there yet.
    virtual void ShowBanner(AdsSource source) = 0;
    virtual void HideBanner(AdsSource source) = 0;
    virtual void PlayAudioAd(AdsSource source, bool canSkip, bool displayBanner) = 0;

    ErrorEvent OnRewardedVideoLoadError;
    ErrorEvent OnRewardedVideoShowError;
    Event<> OnRewardedVideoRewardCompleted;
    PlacementEvent OnRewardedVideoShowFinished;
    PlacementEvent OnInterstitialShowStarted;
    PlacementEvent OnInterstitialShowFinished;
    PlacementEvent OnAudioPlayFinished;
    ErrorEvent OnAudioPlayError;

    StateEvent OnRewardedAdsStateUpdate;
    StateEvent OnInterstitialAdsStateUpdate;
    StateEvent OnBannerStateUpdate;
    StateEvent OnSurveyWallStateUpdate;
    StateEvent OnAudioAdStateUpdate;
};

} // namespace Lexmoor
