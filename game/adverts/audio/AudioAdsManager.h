#pragma once

#include "game/adverts/interstitial/InterstitialPacing.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::Ads::Legacy {
class LegacyAudioAdType;
}
namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class IGameVideoAdsManager;
class IPlayerData;
class IRewardsAnimationManager;
class PlayerModel;
class PlayerVideoAdsData;
class VideoAdsModelCollection;

/// Adverts that are heard while the game goes on: now and then in the middle of a level, and for a gift when the player
/// asks for one.
class AudioAdsManager : public Object, public IAudioAdsManager, public Dependency::IInjectable {
public:
    void OnLevelStart(BoardSceneController& board) override;
    void OnLevelEnded(AdsSource source) override;
    bool IsPlaying() const override;

    AdPermission CanAudioAdBePlayed() const;
    AdPermission CanInterstitalAudioBePlayed(AdsSource source) const;
    bool PlayAudioInterstital(AdsSource source);

    /// There is something to offer at all, today.
    AdPermission IsRewardedAudioFeatureActive(AdsSource source) const;
    AdPermission CanRewardedAudioBePlayed(AdsSource source) const;
    /// Offline it tells the player so.
    bool PlayAudioRewarded(AdsSource source);
    ResourcePool GetReward(AdsSource source) const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void OnBoardFrame(const BoardSceneController& board);
    void OnPlayFinished(const AdPlacement& placement);
    /// One more advert that the player has heard for a gift. Returns the gift.
    ResourcePool Count(const AdPlacement& placement);
    void OnPlayError(const AdPlacement& placement, const std::string& error);
    void CountInterstitial();
    static void ShowError(const char* textKey);
    int RewardedLeft(AdsSource source) const;

    IGameVideoAdsManager* _gateway = nullptr;
    Ads::Legacy::LegacyAudioAdType* _audioAdType = nullptr;
    IPlayerData* _playerData = nullptr;
    IRewardsAnimationManager* _rewards = nullptr;
    PlayerModel* _player = nullptr;
    PlayerVideoAdsData* _counts = nullptr;
    VideoAdsModelCollection* _config = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    bool _isLoaded = false;
    /// The advert that ended during a restart. It pays once the player is loaded again.
    const AdPlacement* _heardWhileLoading = nullptr;
    InterstitialPacing _pacing;
    /// While the level may still have an advert.
    Subscription _boardFrame;
    float _secondsToAdvert = 0;
};

} // namespace Lexmoor
