#pragma once

#include "game/contracts/adverts/Adverts.h"

#include "framework/core/attributes/Attr.h"

namespace Lexmoor {

class NoRewardedAds : public Object, public IRewardedAdsManager, public IVideoAdsPlacements {
public:
    bool IsRewardedVideoCapped(AdsSource) override { return true; }
    bool IsVideoLoaded(AdsSource) override { return false; }
    void LoadRewardedVideo(AdsSource) override {}
    void PlayRewardedVideo(AdsSource) override {}
    int GetRemainingAds(AdsSource) override { return 0; }
    int GetMaxAds(AdsSource) override { return 0; }
    void RefillAds(AdsSource) override {}
    RewardState RewardedAdsState() const override { return RewardState::IDLE; }

    AdPlacement* GetRewardedVideoPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetInterstitialPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetBannerPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetSurveyWallPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetAudioAdPlacement(AdsSource) override { return nullptr; }
};

class NoAdverts : public Object,
                  public IInterstitialAdsManager,
                  public IAudioAdsManager,
                  public IBannerAdsManager,
                  public IAdsGlobals,
                  public IShopAdsPopup {
public:
    AdPermission CanVideoBePlayed(AdsSource, InterstitialAdSpot, bool) override { return {"There are no adverts"}; }
    void LoadVideo(AdsSource) override {}
    bool PlayVideo(AdsSource, InterstitialAdSpot) override { return false; }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return AdTypeState::Idle; }

    void OnLevelStart(BoardSceneController&) override {}
    bool IsPlaying() const override { return false; }
    bool IsBannerActive() const override { return false; }

    Attr GetAdsGlobal(std::string_view) const override { return {}; }
    bool AreSurveysAvailable() const override { return false; }

    bool TryShow(AdsSource) override { return false; }
};

} // namespace Lexmoor
