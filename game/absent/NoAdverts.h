/*
 * One object stands in for the interstitial, audio and banner managers. It ignores load and level
 * calls and keeps no state, so its answers don't change during the game.
 */
#pragma once

#include "game/contracts/adverts/Adverts.h"

namespace Lexmoor {

class NoAdverts : public Object,
                  public IInterstitialAdsManager,
                  public IAudioAdsManager,
                  public IBannerAdsManager {
public:
    AdPermission CanVideoBePlayed(AdsSource, InterstitialAdSpot, bool) override { return {"There are no adverts"}; }
    void LoadVideo(AdsSource) override {}
    // False as nothing was played; the spot and the source make no difference.
    bool PlayVideo(AdsSource, InterstitialAdSpot) override { return false; }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return AdTypeState::Idle; }

    void OnLevelStart(BoardSceneController&) override {}
    bool IsPlaying() const override { return false; }
    bool IsBannerActive() const override { return false; }
};

} // namespace Lexmoor
