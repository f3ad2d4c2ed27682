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

    AdPlacement* GetRewardedVideoPlacement(AdsSource) override { return &_neverReady; }

private:
    AdPlacement _neverReady;
};

class NoAdverts : public Object, public IInterstitialAdsManager, public IAudioAdsManager, public IAdsGlobals {
public:
    void LoadVideo(AdsSource) override {}
    bool PlayVideo(AdsSource, InterstitialAdSpot) override { return false; }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return AdTypeState::Idle; }

    void OnLevelStart(BoardSceneController&) override {}
    bool IsPlaying() const override { return false; }

    Attr GetAdsGlobal(std::string_view) const override { return {}; }
};

} // namespace Lexmoor
