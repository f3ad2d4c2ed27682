/*
 * Runs each load or show of an advert as a timed routine that moves the type's state, and often
 * the placement's, and raises the gateway's events on the way. The load and play calls for videos
 * look the placement up and start nothing without one. The three stored states belong to advert
 * types, not to placements, and the getters hand them out. Loading screen and sound are left to
 * the base class, so a show that has called ShowLoading() must reach EndVideo() on each of its
 * paths.
 */
#include "game/adverts/gateway/GameVideoAdsManagerEmpty.h"

#include "game/model/player/PlayerServices.h"

#include "framework/ads/legacy/LegacyAdsTracker.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/admin/DebugDevicePrefs.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

namespace Lexmoor {
namespace {

using enum AdTypeState;

// Asks for the level at each call and keeps no copy, so the answer follows the player.
class AdsTrackingDataProvider : public Object, public Ads::Legacy::IAdsTrackingData, public Dependency::IInjectable {
public:
    int PlayerLevel() const override { return _playerData->Level(); }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_playerData); }

private:
    IPlayerData* _playerData = nullptr;
};

constexpr char kTestError[] = "Error test";

float Between(float shortest, float longest) { return RandomUtils::Range(shortest, longest); }

} // namespace

void SimulatedAdvertsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Both interfaces look up the one GameVideoAdsManagerEmpty bound as a single, so adverts and
    // surveys share the same states and events.
    constexpr int kBeforeTheRealOnes = Dependency::IBindingContainer::kPriority + 1;
    container.Bind<GameVideoAdsManagerEmpty>().ToSingle();
    container.Bind<IGameVideoAdsManager>({}, kBeforeTheRealOnes).ToLookup<GameVideoAdsManagerEmpty>();
    container.Bind<ISurveyWall>({}, kBeforeTheRealOnes).ToLookup<GameVideoAdsManagerEmpty>();
    container.Bind<Ads::Legacy::IAdsTrackingData>().ToSingle<AdsTrackingDataProvider>();
}

void GameVideoAdsManagerEmpty::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_routines);
    injector.Required(_debugDevicePrefs);
    injector.Required(_adsTracker);
    GameVideoAdsManager::InjectMembers(injector);
    injector.Initializer<&GameVideoAdsManagerEmpty::OnInjected>(this);
}

// Runs as an initializer because the load needs both _adsPlacements and _routines to be set.
void GameVideoAdsManagerEmpty::OnInjected() { LoadRewardedVideo(AdsSource::BoardButton); }

// Stores the new state before it raises the event, so a listener that asks the getter reads what
// the event reports. The event goes out even when both states are equal.
void GameVideoAdsManagerEmpty::Change(AdTypeState& state, AdTypeState newState, const StateEvent& changed) {
    const AdTypeState oldState = std::exchange(state, newState);
    changed(oldState, newState);
}

// The tracker gets whole milliseconds: the 2 seconds of a rewarded video are reported as 2000.
// Both callers announce Idle only after this, so whoever hears of it finds the placement Ready.
void GameVideoAdsManagerEmpty::EndLoad(const char* type, AdPlacement& placement, double seconds) const {
    _adsTracker->TrackRequestResult({type, "Empty"}, placement, true, "", static_cast<std::int64_t>(seconds * 1000), 1);
    placement.SetState(PlacementState::Ready);
}

// --- Rewarded videos -------------------------------------------------------------------------------------------------

void GameVideoAdsManagerEmpty::LoadRewardedVideo(AdsSource source) {
    if (AdPlacement* placement = _adsPlacements->GetRewardedVideoPlacement(source))
        _routines->StartRoutine(LoadRewarded(*placement));
}

// The placement is held by reference across the wait, so it must outlive the routine. The same
// goes for the other routines that take one.
Routine GameVideoAdsManagerEmpty::LoadRewarded(AdPlacement& placement) {
    constexpr double kSeconds = 2;
    placement.SetState(PlacementState::Loading);
    Change(_rewarded, Initializing, OnRewardedAdsStateUpdate);
    co_await Seconds(kSeconds);
    // Read after the wait, so the setting can still be switched while the video loads.
    if (_debugDevicePrefs->RewardedAdsForcedLoadError()) {
        placement.SetState(PlacementState::NotReady);
        _rewarded = Uninitialized;
        OnRewardedVideoLoadError(&placement, kTestError);
        co_return;
    }
    EndLoad("rewardedvideo", placement, kSeconds);
    Change(_rewarded, Idle, OnRewardedAdsStateUpdate);
}

void GameVideoAdsManagerEmpty::PlayRewardedVideo(AdsSource source) {
    if (AdPlacement* placement = _adsPlacements->GetRewardedVideoPlacement(source))
        _routines->StartRoutine(PlayRewarded(*placement));
}

Routine GameVideoAdsManagerEmpty::PlayRewarded(AdPlacement& placement) {
    ShowLoading();
    co_await Seconds(Between(0.5f, 2));
    if (_debugDevicePrefs->RewardedAdsForcedShowError()) {
        // ShowLoading() has already run, so this early exit needs its EndVideo() too.
        EndVideo();
        _rewarded = Idle;
        OnRewardedVideoShowError(&placement, kTestError);
        co_return;
    }
    Change(_rewarded, Showing, OnRewardedAdsStateUpdate);
    PauseAudioAd();
    co_await Seconds(Between(1, 4));
    // Normally the reward comes first and the end follows at once. With the flag set, the end
    // comes first and the reward 1 to 10 seconds later, when listeners may already have moved on.
    if (!SendShowRewardedAddSignalFirst) {
        Reward();
        EndRewarded(placement);
        co_return;
    }
    EndRewarded(placement);
    co_await Seconds(Between(1, 10));
    Reward();
}

void GameVideoAdsManagerEmpty::Reward() {
    if (!SimulateRewardFail)
        OnRewardedVideoRewardCompleted();
}

void GameVideoAdsManagerEmpty::EndRewarded(AdPlacement& placement) {
    EndVideo();
    // Stored by hand instead of through Change(), because the finish event goes out before the
    // state event and its listeners should already read Idle.
    _rewarded = Idle;
    OnRewardedVideoShowFinished(&placement);
    OnRewardedAdsStateUpdate(Showing, Idle);
}

// --- Interstitials ---------------------------------------------------------------------------------------------------

void GameVideoAdsManagerEmpty::LoadInterstitialVideo(AdsSource source) {
    if (AdPlacement* placement = _adsPlacements->GetInterstitialPlacement(source))
        _routines->StartRoutine(LoadInterstitial(*placement));
}

Routine GameVideoAdsManagerEmpty::LoadInterstitial(AdPlacement& placement) {
    // Drawn once, so that the wait and the tracked duration agree: 7.5 means a wait of 7.5 seconds
    // and a report of 7500 milliseconds.
    const float seconds = Between(5, 10);
    placement.SetState(PlacementState::Loading);
    Change(_interstitials, Initializing, OnInterstitialAdsStateUpdate);
    co_await Seconds(seconds);
    EndLoad("interstitial", placement, seconds);
    Change(_interstitials, Idle, OnInterstitialAdsStateUpdate);
}

void GameVideoAdsManagerEmpty::PlayInterstitialVideo(AdsSource source) {
    if (AdPlacement* placement = _adsPlacements->GetInterstitialPlacement(source))
        _routines->StartRoutine(PlayInterstitial(*placement));
}

Routine GameVideoAdsManagerEmpty::PlayInterstitial(AdPlacement& placement) {
    ShowLoading();
    OnInterstitialShowStarted(&placement);
    Change(_interstitials, AboutToShow, OnInterstitialAdsStateUpdate);
    co_await Seconds(Between(1, 2));
    Change(_interstitials, Showing, OnInterstitialAdsStateUpdate);
    PauseAudioAd();
    co_await Seconds(Between(0.5f, 1));
    EndVideo();
    // The advert is used up. InterstitialAdsManager::PlayVideo() accepts only a Ready placement,
    // so another load has to come first.
    placement.SetState(PlacementState::NotReady);
    _interstitials = Idle;
    OnInterstitialShowFinished(&placement);
    OnInterstitialAdsStateUpdate(Showing, Idle);
}

// --- Banner and surveys ----------------------------------------------------------------------------------------------

void GameVideoAdsManagerEmpty::ShowBanner(AdsSource) {
    // A call while the banner is loading or showing starts no second routine.
    if (_banner == Idle)
        _routines->StartRoutine(LoadBanner());
}

Routine GameVideoAdsManagerEmpty::LoadBanner() {
    Change(_banner, Initializing, OnBannerStateUpdate);
    co_await Seconds(Between(5, 10));
    // Passes through Idle so that listeners see the load end before the show begins, though
    // nothing waits between the two.
    Change(_banner, Idle, OnBannerStateUpdate);
    Change(_banner, Showing, OnBannerStateUpdate);
}

void GameVideoAdsManagerEmpty::HideBanner(AdsSource) {
    if (_banner == Showing)
        Change(_banner, Idle, OnBannerStateUpdate);
}

void GameVideoAdsManagerEmpty::ShowSurveyWall(AdsSource) {
    OnSurveyWallStateUpdate(Idle, Showing);
    OnSurveyReward(0);
}

} // namespace Lexmoor
