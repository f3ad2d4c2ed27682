#pragma once

// What the game asks of its adverts. A feature that offers a video for a gift calls `LoadRewardedVideo` when its button
// shows, unless the source is capped, and plays it through a `RewardedVideo`. A popup's button has all of it in
// `RewardedAdButtonController`.

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"

#include "framework/ads/legacy/AdPlacement.h"
#include "framework/dependency/Service.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lexmoor {

class BoardSceneController;

/// The places for adverts. None where the source has no adverts of that type.
class IVideoAdsPlacements {
public:
    virtual ~IVideoAdsPlacements() = default;

    virtual AdPlacement* GetRewardedVideoPlacement(AdsSource source) = 0;
    virtual AdPlacement* GetInterstitialPlacement(AdsSource source) = 0;
    virtual AdPlacement* GetBannerPlacement(AdsSource source) = 0;
    virtual AdPlacement* GetSurveyWallPlacement(AdsSource source) = 0;
    virtual AdPlacement* GetAudioAdPlacement(AdsSource source) = 0;
};

class IRewardedAdsManager {
public:
    enum class RewardState { IDLE, SHOWING, WAITING_FOR_REWARD, REWARDED };

    virtual ~IRewardedAdsManager() = default;

    /// No video may be offered here now.
    virtual bool IsRewardedVideoCapped(AdsSource source) = 0;
    virtual bool IsVideoLoaded(AdsSource source) = 0;
    virtual void LoadRewardedVideo(AdsSource source) = 0;
    /// Does nothing unless a video is loaded.
    virtual void PlayRewardedVideo(AdsSource source) = 0;

    /// Of today. A source without a limit has 1 left, of a maximum of 0.
    virtual int GetRemainingAds(AdsSource source) = 0;
    virtual int GetMaxAds(AdsSource source) = 0;
    /// The source has its whole day's videos again.
    virtual void RefillAds(AdsSource source) = 0;
    virtual RewardState RewardedAdsState() const = 0;

    /// Set before playing; called when the video has earned its reward.
    Callback<> OnRewardApproved;
    /// A video ended without its reward.
    Event<> OnError;
};
ENUM_NAMES(IRewardedAdsManager::RewardState, IDLE, SHOWING, WAITING_FOR_REWARD, REWARDED)

/// The running game's.
inline IRewardedAdsManager& Videos() { return Service<IRewardedAdsManager>(); }

/// Whether an advert may come now; if not, the reason for the log.
struct AdPermission {
    std::string Error;

    explicit operator bool() const { return Error.empty(); }
};

class IInterstitialAdsManager {
public:
    virtual ~IInterstitialAdsManager() = default;

    virtual AdPermission CanVideoBePlayed(AdsSource source, InterstitialAdSpot spot, bool isLoadingVideo) = 0;
    virtual void LoadVideo(AdsSource source) = 0;
    /// False when none is shown. `onOffer` hears of an offer that comes before it.
    virtual bool PlayVideo(AdsSource source, InterstitialAdSpot spot = InterstitialAdSpot::Default,
                           ScreenCallback onOffer = {}) = 0;
    virtual void OnLevelEnded(AdsSource source) = 0;
    virtual AdTypeState InterstitialAdState() const = 0;

    /// The old state, the new one.
    Event<AdTypeState, AdTypeState> OnVideoAdsStateUpdate;
};

/// Stands on the root of a screen over which none comes when the player returns: somebody may wait for them.
class IBarsAdverts {
public:
    virtual ~IBarsAdverts() = default;
};

class IAudioAdsManager {
public:
    virtual ~IAudioAdsManager() = default;

    virtual void OnLevelStart(BoardSceneController& board) = 0;
    virtual void OnLevelEnded(AdsSource source) = 0;
    virtual bool IsPlaying() const = 0;
};

class IBannerAdsManager {
public:
    virtual ~IBannerAdsManager() = default;

    /// The screen has to leave room for a banner.
    virtual bool IsBannerActive() const = 0;

    /// Ask again whether it is active.
    Event<> OnBannerVisibilityChanged;
};

/// Surveys that pay for being answered. Unbound while the game has none.
class ISurveyWall {
public:
    virtual ~ISurveyWall() = default;

    virtual bool AreSurveysAvailable() const = 0;
    virtual void LoadSurveyWall(AdsSource source) = 0;
    virtual bool IsSurveyWallReady(AdsSource source) const = 0;
    virtual void ShowSurveyWall(AdsSource source) = 0;

    /// With the seconds without adverts that were earned.
    Event<std::int64_t> OnSurveyReward;
};

class IAdsGlobals {
public:
    virtual ~IAdsGlobals() = default;

    /// The empty value where the adverts' configuration has none.
    virtual Attributes::Attr GetAdsGlobal(std::string_view name) const = 0;
    /// Whether the survey's offer may be shown.
    virtual bool AreSurveysAvailable() const = 0;
};

} // namespace Lexmoor
