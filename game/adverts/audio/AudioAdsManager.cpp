/*
 * Plays adverts that are heard over the running game, either unasked in the middle of a level or
 * for a gift. OnLevelStart sets a countdown, and OnBoardFrame runs it down until an advert starts,
 * the board has a result or the level ends. Both kinds go out through the gateway and come back in
 * OnPlayFinished or OnPlayError, where the placement's source tells them apart: one moves the
 * pacing on, the other is counted and paid. The manager starts nothing before GameWasLoaded, and
 * GameWillRestart closes it again until the next load.
 */
#include "game/adverts/audio/AudioAdsManager.h"

#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/adverts/rewarded/PlayerVideoAdsData.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/Session.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/ads/legacy/AdTypes.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/Screens.h"

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"

namespace Lexmoor {

using enum AdsSource;

void AudioAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_gateway);
    injector.Required(_audioAdType);
    injector.Required(_playerData);
    injector.Required(_rewards);
    injector.Required(_player);
    injector.Required(_counts);
    injector.Required(_config);
    injector.Required(_appEvents);
    injector.Initializer<&AudioAdsManager::OnDependencyReady>(this);
}

void AudioAdsManager::OnDependencyReady() {
    _gateway->OnAudioPlayFinished.Add([this](AdPlacement* placement) { OnPlayFinished(*placement); });
    _gateway->OnAudioPlayError.Add(
        [this](AdPlacement* placement, const std::string& error) { OnPlayError(*placement, error); });
    _appEvents->GameWasLoaded().Add([this] {
        _isLoaded = true;
        // Restarted with each load, since the level it measures from belongs to the player just
        // loaded.
        _pacing.Restart(_config->AdsModel().Frequency(AudioMiddleLevel), _playerData->Level(),
                        DateUtils::NowLocalTimestamp());
        // The slot is emptied before paying, so one advert pays once, however many loads follow.
        // Counting has waited until now too, so that it happens after the load.
        if (const AdPlacement* heard = std::exchange(_heardWhileLoading, nullptr))
            Rewarder::GiveReward(_player, Count(*heard), heard->Tag, ""); // the menu, still to come, would hide a popup
    });
    _appEvents->GameWillRestart().Add([this] { _isLoaded = false; });
}

bool AudioAdsManager::IsPlaying() const { return _audioAdType->IsPlaying(); }

// The checks shared by both kinds of advert. An empty reason means yes and a text means no, and
// the first check that fails gives the text.
AdPermission AudioAdsManager::CanAudioAdBePlayed() const {
    if (!_isLoaded)
        return {"Service not initialized"};
    if (IsSessionOffline())
        return {"Offline"};
    if (!_config->Get<bool>("audio_ads_enabled") || !_audioAdType->HasAdAvailable())
        return {"Audio ads disabled"};
    if (_gateway->InterstitialAdState() == AdTypeState::Showing)
        return {"Interstital Video active"};
    if (_gateway->RewardedAdsState() == AdTypeState::Showing)
        return {"Rewarded Video active"};
    // Anything but Idle is refused, Uninitialized too, so the text covers more than an advert that
    // is being heard.
    if (_audioAdType->State() != AdTypeState::Idle)
        return {"Audio Ad playing"};
    return {};
}

// --- In the middle of a level ----------------------------------------------------------------------------------------

AdPermission AudioAdsManager::CanInterstitalAudioBePlayed(AdsSource source) const {
    if (AdPermission common = CanAudioAdBePlayed(); !common)
        return common;
    if (_gateway->HasAdsProtection() || !_config->Get<bool>("interstitial_audios_enabled"))
        return {"Ads protection or disabled"};
    const int minLevel = _config->Get<int>("interstitial_audios_min_level");
    if (_playerData->Level() < minLevel)
        return {"Not min level " + std::to_string(minLevel) + " reached"};
    // The config can waive this check: with the key on, a low volume doesn't hold the advert back.
    if (!_audioAdType->DeviceVolumeAcceptable() && !_config->Get<bool>("interstitial_audios_on_muted_device"))
        return {"Device volume is too low and required"};
    // Refused only when music and effects are both off; one of them is enough.
    if (!_player->Settings.MusicEnabled && !_player->Settings.SfxEnabled &&
        !_config->Get<bool>("interstitial_audios_on_no_sound_settings"))
        return {"Requiered Music or SFX set on by user"};
    // The frequency is fetched anew for each question, because the player's configuration can
    // change with a load or a campaign.
    if (!_pacing.IsDue(_config->AdsModel().Frequency(source), _playerData->Level(), DateUtils::NowLocalTimestamp(),
                       false))
        return {"Waiting frequency or cooldown"};
    return {};
}

// True means that the advert was asked for, not that it was heard. The pacing moves on later, in
// OnPlayFinished or OnPlayError.
bool AudioAdsManager::PlayAudioInterstital(AdsSource source) {
    if (!CanInterstitalAudioBePlayed(source))
        return false;
    _gateway->PlayAudioAd(source, true, false);
    return true;
}

void AudioAdsManager::OnLevelStart(BoardSceneController& board) {
    // Ends the former level's countdown first; the early return below would otherwise leave it
    // running.
    _boardFrame.Reset();
    if (!board.Board().GameMode().AutoPlayInterstitialVideoAllowed()) // it would speak into a duel or a timed question
        return;
    _secondsToAdvert = _config->Get<float>("interstitial_audios_play_time");
    // The callback holds the board by reference and is fed by that same board's event.
    _boardFrame = board.OnSceneUpdate.Subscribe([this, &board] { OnBoardFrame(board); });
}

// With a play time of 30, the first try comes once the board has been on top for just over 30
// seconds. If it is refused, the clock is set to 1, so further tries follow about once a second
// until one succeeds.
void AudioAdsManager::OnBoardFrame(const BoardSceneController& board) {
    constexpr float kUntilNextTry = 1;
    if (board.Board().Result() != BoardResult::None) // it goes on below its result
        return _boardFrame.Reset();
    // Leaves before the subtraction, so time spent under another screen doesn't count.
    if (UI::Screens().TopScreen() != &board.UiScreen())
        return;
    _secondsToAdvert -= Clock::Current().DeltaTime();
    if (_secondsToAdvert >= 0)
        return;
    _secondsToAdvert = kUntilNextTry;
    // A started advert ends the countdown for this level, even if it fails later; OnLevelStart
    // sets the next one.
    if (PlayAudioInterstital(AudioMiddleLevel))
        _boardFrame.Reset();
}

void AudioAdsManager::OnLevelEnded(AdsSource source) {
    // Another source leaves both the pacing and the countdown as they are.
    if (source != AudioMiddleLevel)
        return Log::e("Tried to ask for an interstitial Ads Source that is not supported [" +
                      EnumUtils::GetDescription(source) + "]");
    _pacing.OnLevelEnded();
    _boardFrame.Reset(); // the board goes on below the popup
}

// A failed advert counts like one that was heard, so the wait for the next starts over in both
// cases.
void AudioAdsManager::CountInterstitial() {
    _pacing.OnShown(_config->AdsModel().Frequency(AudioMiddleLevel), _playerData->Level(),
                    DateUtils::NowLocalTimestamp());
}

// --- For a gift ------------------------------------------------------------------------------------------------------

int AudioAdsManager::RewardedLeft(AdsSource source) const {
    // May fall below zero when the config lowers the amount after some were heard: 3 allowed and 5
    // counted give -2. Callers therefore compare with zero rather than test for it.
    return _config->Get<int>("audio_freebies_button_rewarded_ads_amount") - _counts->Count(source);
}

// Asks less than CanRewardedAudioBePlayed: being offline or having a video on screen doesn't
// matter here. The offer can thus stay in place while playing it would be refused for the moment.
AdPermission AudioAdsManager::IsRewardedAudioFeatureActive(AdsSource source) const {
    if (!_isLoaded)
        return {"Service not initialized"};
    if (!_config->Get<bool>("audio_ads_enabled") || !_audioAdType->HasAdAvailable() ||
        _audioAdType->State() == AdTypeState::Uninitialized)
        return {"Audio ads disabled"};
    if (_config->Get<int>("audio_freebies_button_rewarded_ads_amount") <= 0)
        return {"Source " + EnumName(source) + " disabled"};
    // Without this key a used-up offer still counts as active, and only playing it is refused.
    if (_config->Get<bool>("audio_freebies_hide_cap_reached") && RewardedLeft(source) <= 0)
        return {"Max Reached"};
    return {};
}

AdPermission AudioAdsManager::CanRewardedAudioBePlayed(AdsSource source) const {
    if (AdPermission common = CanAudioAdBePlayed(); !common)
        return common;
    return {RewardedLeft(source) > 0 ? "" : "Max Reached"};
}

bool AudioAdsManager::PlayAudioRewarded(AdsSource source) {
    if (!CanRewardedAudioBePlayed(source)) {
        // Other refusals give no message here; the caller just gets false.
        if (IsSessionOffline())
            ShowError("connection_error_title");
        return false;
    }
    _gateway->PlayAudioAd(source, false, false);
    return true;
}

// A source without a gift gives an empty pool and an error in the log, so the paying code still
// has something to work with.
ResourcePool AudioAdsManager::GetReward(AdsSource source) const {
    if (source == AudioFreebiesButton)
        return _config->Get<ResourcePool>("audio_freebies_button_reward");
    Log::e("Reward for ad source " + EnumName(source) + " not found");
    return {};
}

// --- The end ---------------------------------------------------------------------------------------------------------

void AudioAdsManager::OnPlayFinished(const AdPlacement& placement) {
    // Leaves before the loading check, because an advert in a level owes the player nothing that
    // would have to wait.
    if (VideoAdsPlacements::SourceOf(placement) == AudioMiddleLevel)
        return CountInterstitial();
    if (!_isLoaded) {
        // Only the pointer is kept, so the placement has to outlive the restart. One slot is
        // enough, as this manager starts no new advert while _isLoaded is false.
        _heardWhileLoading = &placement;
        return;
    }
    Audio::Play("sfx_chimes_02");
    _rewards->GiveRewardSimple({Count(placement), placement.Tag});
}

// Both ways of paying, at once and after a load, come through here, so a gift isn't given without
// being counted.
ResourcePool AudioAdsManager::Count(const AdPlacement& placement) {
    const AdsSource source = VideoAdsPlacements::SourceOf(placement);
    _counts->Increase(source);
    return GetReward(source);
}

void AudioAdsManager::OnPlayError(const AdPlacement& placement, const std::string& error) {
    Log::b("AudioAdsManager", placement.Tag + ": " + error);
    if (VideoAdsPlacements::SourceOf(placement) == AudioMiddleLevel)
        return CountInterstitial();
    // A failed gift advert is neither counted nor paid, so the player keeps the try.
    ShowError("audio_ads_error");
}

void AudioAdsManager::ShowError(const char* textKey) {
    const UI::UIScreen* top = UI::Screens().TopScreen();
    // With no screen up, top is null and the popup is used.
    if (const auto* board = top ? top->Get<BoardSceneController>() : nullptr)
        board->TextFeedback().ShowForTime(textKey);
    else
        ConfirmationPopupController::SpawnNotice("connection_error_title", "audio_ads_error");
}

} // namespace Lexmoor
