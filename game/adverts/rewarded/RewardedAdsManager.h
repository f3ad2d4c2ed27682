#pragma once

#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Ref.h"
#include "engine/base/Routine.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

class ConfirmationPopupController;
class IGameVideoAdsManager;
class IPlayerData;
class PlayerVideoAdsData;
class VideoAdsModelCollection;

/// The one gate for rewarded videos: how many a place may show in a day, and that each pays once.
class RewardedAdsManager : public Object, public IRewardedAdsManager, public Dependency::IInjectable {
public:
    bool IsRewardedVideoCapped(AdsSource source) override;
    bool IsVideoLoaded(AdsSource source) override;
    void LoadRewardedVideo(AdsSource source) override;
    void PlayRewardedVideo(AdsSource source) override;

    int GetRemainingAds(AdsSource source) override;
    int GetMaxAds(AdsSource source) override;
    void RefillAds(AdsSource source) override;
    RewardState RewardedAdsState() const override { return _state; }
    bool RewardedVideoBoardButtonEnabled() const;
    /// The level with which its videos begin.
    int FirstLevel(AdsSource source) const;
    bool FeatureAvailable(AdsSource source) const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    bool MaxLimitReached(AdsSource source);

    Routine LoadAgain(AdsSource source);
    void OnRewardCompleted();
    void OnShowFinished();
    void OnShowError();
    Routine WaitForReward();
    void StopWaiting();
    void CloseWaitingDialog();
    void GiveReward();

    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    IGameVideoAdsManager* _gateway = nullptr;
    IVideoAdsPlacements* _placements = nullptr;
    VideoAdsModelCollection* _config = nullptr;
    PlayerVideoAdsData* _counts = nullptr;
    IPlayerData* _player = nullptr;

    bool _isLoaded = false;
    RewardState _state = RewardState::IDLE;
    /// Of the video that is shown.
    AdsSource _currentSource = AdsSource::Unknown;
    /// Asked for before the network was ready.
    AdsSource _requestedLoad = AdsSource::Unknown;
    RoutineHandle _waitForReward;
    Ref<ConfirmationPopupController> _waitingDialog;
};

} // namespace Lexmoor
