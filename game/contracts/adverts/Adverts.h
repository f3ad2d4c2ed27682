#pragma once

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lexmoor {

class BoardSceneController;

enum class AdTypeState { Uninitialized, Initializing, Idle, AboutToShow, Showing };
enum class PlacementState { NotReady, Loading, Ready, AboutToShow, Showing };

struct AdPlacement {
    std::string Tag;
    PlacementState State = PlacementState::NotReady;
    /// The placement, its old state, its new one.
    Event<AdPlacement&, PlacementState, PlacementState> StateChanged;
};

class IVideoAdsPlacements {
public:
    virtual ~IVideoAdsPlacements() = default;

    /// None for a source that has no rewarded videos.
    virtual AdPlacement* GetRewardedVideoPlacement(AdsSource source) = 0;
};

class IRewardedAdsManager {
public:
    virtual ~IRewardedAdsManager() = default;

    /// No video may be offered here now.
    virtual bool IsRewardedVideoCapped(AdsSource source) = 0;
    virtual bool IsVideoLoaded(AdsSource source) = 0;
    virtual void LoadRewardedVideo(AdsSource source) = 0;
    /// Does nothing unless a video is loaded.
    virtual void PlayRewardedVideo(AdsSource source) = 0;

    /// Set before playing; called when the video has earned its reward.
    Callback<> OnRewardApproved;
    /// A video ended without its reward.
    Event<> OnError;
};

class IInterstitialAdsManager {
public:
    virtual ~IInterstitialAdsManager() = default;

    virtual void LoadVideo(AdsSource source) = 0;
    /// False when none is shown.
    virtual bool PlayVideo(AdsSource source, InterstitialAdSpot spot = InterstitialAdSpot::Default) = 0;
    virtual void OnLevelEnded(AdsSource source) = 0;
    virtual AdTypeState InterstitialAdState() const = 0;

    /// The old state, the new one.
    Event<AdTypeState, AdTypeState> OnVideoAdsStateUpdate;
};

class IAudioAdsManager {
public:
    virtual ~IAudioAdsManager() = default;

    virtual void OnLevelStart(BoardSceneController& board) = 0;
    virtual void OnLevelEnded(AdsSource source) = 0;
    virtual bool IsPlaying() const = 0;
};

/// A component that moves its object out of a banner's way.
class IBannerSizeAndPositionHelper {
public:
    virtual ~IBannerSizeAndPositionHelper() = default;
    virtual void UpdateTransformation(bool forceApply, bool forceUnapply) = 0;
};

/// Surveys that pay for being answered. Unbound while the game has none.
class ISurveyWall {
public:
    virtual ~ISurveyWall() = default;

    virtual bool AreSurveysAvailable() const = 0;
    virtual void LoadSurveyWall(AdsSource source) = 0;
    virtual bool IsSurveyWallReady(AdsSource source) const = 0;
    virtual void ShowSurveyWall(AdsSource source) = 0;

    /// With the minutes without adverts that were earned.
    Event<std::int64_t> OnSurveyReward;
};

class IAdsGlobals {
public:
    virtual ~IAdsGlobals() = default;

    /// The empty value where the adverts' configuration has none.
    virtual Attributes::Attr GetAdsGlobal(std::string_view name) const = 0;
};

} // namespace Lexmoor
