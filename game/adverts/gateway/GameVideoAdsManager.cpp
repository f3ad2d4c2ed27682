/*
 * Plays interstitials, rewarded videos, banners, surveys and audio adverts for the game, and keeps
 * its music and screens in step with them. A call such as PlayRewardedVideo looks up the placement
 * for its source, checks the states, holds the game with BeginVideo and hands over to the ad type.
 * The way back runs through the state listeners, which see the advert leave the screen and undo
 * the hold. Two flags are shared on the way: _mustRestoreMusic says that the music is held,
 * _holdsAudioAd that an audio advert waits for a full-screen one to end.
 */
#include "game/adverts/gateway/GameVideoAdsManager.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/startup/SoundUtils.h"

#include "framework/ads/legacy/LegacyAdsInstaller.h"
#include "framework/core/attributes/AttrValue.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"

namespace Lexmoor {
namespace {

constexpr char kTag[] = "GameVideoAdsManager";
/// A survey pays in hours without adverts.
constexpr int kSurveyTimeRewardConversion = 3600;

/// The advert is, or is about to be, on the screen.
bool IsOn(AdTypeState state) { return state == AdTypeState::AboutToShow || state == AdTypeState::Showing; }

// From AboutToShow to Showing is no end, but from AboutToShow straight to Idle is, so an advert
// that is refused at the start also gives back what was held.
bool HasEnded(AdTypeState oldState, AdTypeState newState) { return IsOn(oldState) && !IsOn(newState); }

} // namespace

void GameVideoAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_videoAdsManager);
    injector.Required(_interstitialAdType);
    injector.Required(_rewardedVideoAdType);
    injector.Required(_bannerAdType);
    injector.Required(_surveyWallAdType);
    injector.Required(_audioAdType);
    injector.Required(_adsPlacements);
    injector.Required(_adsGlobals);
    injector.Required(_playerModel);
    injector.Initializer<&GameVideoAdsManager::OnDependencyReady>(this);
}

void GameVideoAdsManager::OnDependencyReady() {
    // The listeners go in first, so that no state change during Initialize is missed.
    ListenToNetworks();
    ListenToAudio();
    _videoAdsManager->Initialize();
}

void GameVideoAdsManager::ListenToNetworks() {
    ListenToVideos();
    _bannerAdType->Params = {Ads::BannerAdSize::Smart, Ads::BannerAdPosition::Bottom, true};
    _bannerAdType->OnStateChanged.Add(
        [this](auto oldState, auto newState) { OnBannerStateUpdate(oldState, newState); });
    ListenToSurveys();
}

void GameVideoAdsManager::ListenToVideos() {
    _rewardedVideoAdType->OnStateChanged.Add([this](AdTypeState oldState, AdTypeState newState) {
        // The hold is undone before the game hears of the new state, so whatever it does in reply
        // no longer meets a covered screen.
        if (HasEnded(oldState, newState))
            EndVideo();
        OnRewardedAdsStateUpdate(oldState, newState);
    });
    _rewardedVideoAdType->OnLoadError.Add([this](AdPlacement& placement, const std::string& error) {
        Log::b(kTag, "Rewarded Video " + placement.Tag + " LOAD Failed (" + error + ")");
        OnRewardedVideoLoadError(&placement, error);
    });
    _rewardedVideoAdType->OnShowFinished.Add([this](AdPlacement& placement) {
        Log::b(kTag, "Rewarded Video Finished Showing");
        OnRewardedVideoShowFinished(&placement);
    });
    _rewardedVideoAdType->OnShowError.Add([this](AdPlacement& placement, const std::string& error) {
        Log::b(kTag, "Rewarded Video " + placement.Tag + " SHOW Failed (" + error + ")");
        OnRewardedVideoShowError(&placement, error);
    });
    _rewardedVideoAdType->OnRewardReceived.Add(
        [this](AdPlacement&, const std::string&, float) { OnRewardedVideoRewardCompleted(); });

    _interstitialAdType->OnStateChanged.Add([this](AdTypeState oldState, AdTypeState newState) {
        if (HasEnded(oldState, newState)) {
            Log::b(kTag, "Interstitial Video Finished Showing");
            EndVideo();
        }
        OnInterstitialAdsStateUpdate(oldState, newState);
    });
    _interstitialAdType->OnShowStarted.Add([this](AdPlacement& placement) { OnInterstitialShowStarted(&placement); });
    _interstitialAdType->OnShowFinished.Add([this](AdPlacement& placement) { OnInterstitialShowFinished(&placement); });
}

void GameVideoAdsManager::ListenToSurveys() {
    _surveyWallAdType->OnStateChanged.Add([this](AdTypeState oldState, AdTypeState newState) {
        // ResumeSound instead of EndVideo, since ShowSurveyWall holds only the sound and covers no
        // screen.
        if (HasEnded(oldState, newState))
            ResumeSound();
        OnSurveyWallStateUpdate(oldState, newState);
    });
    _surveyWallAdType->OnRewardReceived.Add(
        [this](AdPlacement& placement, const std::string&, float amount) { PaySurvey(placement, amount); });
    _surveyWallAdType->OnRewardError.Add([](AdPlacement& placement, const std::string& error) {
        Log::e("Error receiving a survey reward: " + placement.Tag + " - " + error);
    });
}

void GameVideoAdsManager::ListenToAudio() {
    _audioAdType->OnStateChanged.Add([this](AdTypeState oldState, AdTypeState newState) {
        // Here subscribers are told first and the music returns afterwards, the other way round
        // from the videos.
        OnAudioAdStateUpdate(oldState, newState);
        if (HasEnded(oldState, newState) && !_audioAdType->IsPaused())
            ResumeMusic();
    });
    // Tied to the start of the show and not to PlayAudioAd, so the music plays on until the advert
    // really begins.
    _audioAdType->OnShowStarted.Add([this](AdPlacement&) { PauseMusic(); });
    _audioAdType->OnPaused.Add([this] {
        if (!IsFullScreenAdOn())
            ResumeMusic();
    });
    _audioAdType->OnResumed.Add([this] {
        if (_audioAdType->IsPlaying())
            PauseMusic();
    });
    _audioAdType->OnShowFinished.Add([this](AdPlacement& placement) { OnAudioPlayFinished(&placement); });
    _audioAdType->OnShowError.Add(
        [this](AdPlacement& placement, const std::string& error) { OnAudioPlayError(&placement, error); });
}

bool GameVideoAdsManager::HasAdsProtection() const {
    return LXResourcesUtils::GetResource(*_playerModel, ResourceType::NO_ADS) > 0;
}

AdTypeState GameVideoAdsManager::InterstitialAdState() const { return _interstitialAdType->State(); }
AdTypeState GameVideoAdsManager::RewardedAdsState() const { return _rewardedVideoAdType->State(); }
AdTypeState GameVideoAdsManager::BannerState() const { return _bannerAdType->State(); }
AdTypeState GameVideoAdsManager::SurveyWallState() const { return _surveyWallAdType->State(); }
AdTypeState GameVideoAdsManager::AudioAdState() const { return _audioAdType->State(); }

// Loads only what is NotReady while the type is Idle, so calls may be repeated: one for a
// placement that is Ready changes nothing. Null, for a source without a placement, is let pass.
void GameVideoAdsManager::Load(Ads::Legacy::BaseLegacyAdType& type, AdPlacement* placement, const std::string& what) {
    if (type.State() != AdTypeState::Idle || !placement || placement->State() != PlacementState::NotReady)
        return;
    Log::b(kTag, what + " source " + placement->Tag + " Start Loading");
    type.LoadPlacement(*placement);
}

void GameVideoAdsManager::LoadInterstitialVideo(AdsSource source) {
    Load(*_interstitialAdType, _adsPlacements->GetInterstitialPlacement(source), "Interstitial Video");
}

void GameVideoAdsManager::LoadRewardedVideo(AdsSource source) {
    AdPlacement* placement = _adsPlacements->GetRewardedVideoPlacement(source);
    // Load passes over a Ready placement, so one whose video is gone has to be set back first.
    if (placement && placement->State() == PlacementState::Ready && !HasRewardedVideoAvailable(*placement))
        placement->SetState(PlacementState::NotReady); // the network has lost what it had
    Load(*_rewardedVideoAdType, placement, "Rewarded Video");
}

void GameVideoAdsManager::PlayInterstitialVideo(AdsSource source) {
    AdPlacement* placement = _adsPlacements->GetInterstitialPlacement(source);
    // Refusals have to come before BeginVideo: what that holds is given back by a state change,
    // which a show that never starts wouldn't bring.
    if (_interstitialAdType->State() != AdTypeState::Idle || !placement || placement->State() != PlacementState::Ready)
        return;
    Log::b(kTag, "Interstitial Video source " + placement->Tag + " Start Showing");
    // Comes before ShowPlacement, as the type may change its state within that call, and EndVideo
    // must not run ahead of the hold it undoes.
    BeginVideo();
    _interstitialAdType->ShowPlacement(*placement);
}

void GameVideoAdsManager::PlayRewardedVideo(AdsSource source) {
    AdPlacement* placement = _adsPlacements->GetRewardedVideoPlacement(source);
    if (!placement)
        return;
    if (_rewardedVideoAdType->State() != AdTypeState::Idle)
        return Log::e(kTag, "Impossible to play rewardedAd source " + placement->Tag +
                                ", ad state should be 'Idle' but it's '" + EnumName(_rewardedVideoAdType->State()) +
                                "'");
    if (placement->State() != PlacementState::Ready)
        return;
    Log::b(kTag, "Rewarded Video " + placement->Tag + " Start Showing");
    BeginVideo();
    _rewardedVideoAdType->ShowPlacement(*placement);
}

bool GameVideoAdsManager::HasRewardedVideoAvailable(AdPlacement& placement) const {
    return _rewardedVideoAdType->HasVideoAvailable(placement);
}

void GameVideoAdsManager::PauseMusic() {
    // An earlier hold is kept even if the music setting has been turned off since. Holds aren't
    // counted: an audio advert and a video may both pause, and a single ResumeMusic ends it. With
    // music off and nothing held, nothing is paused.
    _mustRestoreMusic |= _playerModel->Settings.MusicEnabled;
    if (_mustRestoreMusic)
        SoundUtils::PauseAudioSources();
}

void GameVideoAdsManager::ResumeMusic() {
    if (std::exchange(_mustRestoreMusic, false))
        SoundUtils::UnpauseAudioSources();
}

void GameVideoAdsManager::ResumeSound() {
    // The music isn't given back in the first case; the listener for the audio advert's end does
    // that later.
    if (std::exchange(_holdsAudioAd, false))
        _audioAdType->Resume(); // the game stays silent until it is over
    else
        ResumeMusic();
}

bool GameVideoAdsManager::IsFullScreenAdOn() const {
    return IsOn(InterstitialAdState()) || IsOn(RewardedAdsState()) || IsOn(SurveyWallState());
}

void GameVideoAdsManager::BeginVideo() {
    PauseMusic();
    if (_adsGlobals->GetAdsGlobal("videos_show_loading").AsValue().ToBool())
        ShowLoading();
    PauseAudioAd();
    _coveredScreen = UI::Screens().CurrentScreen(); // its countdowns stand still
    if (_coveredScreen)
        _coveredScreen->OnCovered();
}

void GameVideoAdsManager::ShowLoading() {
    constexpr float kLongestStart = 5;
    if (_loadingBlocker)
        _loadingBlocker->Finish();
    // StartLoading hands over the blocker through a callback that may come later than EndVideo.
    // The flag bridges that gap: it is set here, taken down by EndVideo, and read when the blocker
    // arrives.
    _isLoadingShown = true;
    LoadingBlockerController::StartLoading(
        [this](LoadingBlockerController& blocker) {
            _loadingBlocker = &blocker;
            if (!_isLoadingShown) // the advert was refused before this came
                blocker.Finish();
        },
        kLongestStart);
}

void GameVideoAdsManager::PauseAudioAd() {
    // An audio advert that is already paused isn't playing, so it isn't put on hold and doesn't
    // start by itself after the video.
    if (!_audioAdType->IsPlaying())
        return;
    _holdsAudioAd = true;
    _audioAdType->Pause();
}

void GameVideoAdsManager::EndVideo() {
    _isLoadingShown = false;
    if (_loadingBlocker)
        _loadingBlocker->Finish();
    _loadingBlocker = nullptr;
    if (_coveredScreen && _coveredScreen == UI::Screens().CurrentScreen()) // else a popup has come above it meanwhile
        _coveredScreen->OnUncovered();
    // Both pointers are emptied, so a second EndVideo finishes and uncovers nothing.
    _coveredScreen = nullptr;
    ResumeSound();
}

void GameVideoAdsManager::ShowBanner(AdsSource source) {
    AdPlacement* placement = _adsPlacements->GetBannerPlacement(source);
    if (!placement)
        return;
    // Comes before the check for Idle, so that a banner already on the screen goes away once the
    // player has protection.
    if (HasAdsProtection())
        return HideBanner(source);
    if (_bannerAdType->State() != AdTypeState::Idle)
        return Log::e(kTag, "Impossible to show banner source " + placement->Tag +
                                ", state should be 'Idle' but it's '" + EnumName(_bannerAdType->State()) + "'");
    // One call takes one step: a NotReady placement is only loaded here, and it takes another call
    // to show it once it is Ready. In any other state nothing is done.
    if (placement->State() == PlacementState::Ready)
        _bannerAdType->ShowPlacement(*placement);
    else if (placement->State() == PlacementState::NotReady)
        _bannerAdType->LoadPlacement(*placement);
}

void GameVideoAdsManager::HideBanner(AdsSource) {
    if (_bannerAdType->State() == AdTypeState::Showing)
        _bannerAdType->Hide();
}

void GameVideoAdsManager::LoadSurveyWall(AdsSource source) {
    Log::b(kTag, "Survey Wall Start Loading");
    if (AdPlacement* placement = _adsPlacements->GetSurveyWallPlacement(source))
        _surveyWallAdType->LoadPlacement(*placement);
}

bool GameVideoAdsManager::IsSurveyWallReady(AdsSource source) const {
    return _surveyWallAdType->State() == AdTypeState::Idle && _adsPlacements->GetSurveyWallPlacement(source);
}

void GameVideoAdsManager::ShowSurveyWall(AdsSource source) {
    // Also vouches for the placement, which is dereferenced below without a further check.
    if (!IsSurveyWallReady(source))
        return Log::e("ShowSurveyWall failed, no surveys available!");
    PauseMusic();
    PauseAudioAd();
    _surveyWallAdType->ShowPlacement(*_adsPlacements->GetSurveyWallPlacement(source));
}

void GameVideoAdsManager::PaySurvey(const AdPlacement& placement, float amount) {
    // The fraction is cut off before the hours become seconds: an amount of 2.7 gives 2 * 3600 =
    // 7200, and one below 1 gives 0.
    const int seconds = static_cast<int>(amount) * kSurveyTimeRewardConversion;
    // One subscriber is expected: with none the reward is lost, with two each is told the full
    // sum. Both cases are only logged, and the call below is made all the same.
    if (OnSurveyReward.IsEmpty())
        Log::e("Nobody is subscribed to `SurveyReward` delegate. Reward " + placement.Tag +
               " lost: " + std::to_string(seconds));
    else if (OnSurveyReward.Count() > 1)
        Log::e("More than one survey " + placement.Tag + " reward: " + std::to_string(OnSurveyReward.Count()));
    OnSurveyReward(seconds);
}

void GameVideoAdsManager::PlayAudioAd(AdsSource source, bool canSkip, bool displayBanner) {
    AdPlacement* placement = _adsPlacements->GetAudioAdPlacement(source);
    if (!placement)
        return;
    // These belong to the type and not to the placement, so they are set for each advert before it
    // is shown.
    _audioAdType->DisplayBanner = displayBanner;
    _audioAdType->CanSkip = canSkip;
    _audioAdType->ShowPlacement(*placement);
}

} // namespace Lexmoor
