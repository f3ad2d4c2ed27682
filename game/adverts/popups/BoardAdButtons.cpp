/*
 * Runs the board's two advert buttons and the controls of a playing audio advert. Each button
 * subscribes to the events that can change its answer and then works out its whole state anew in
 * UpdateState, so no event has to say what changed. The video button also asks for the next video
 * when the level or the day's counts change, and gives the coins itself once the video calls back.
 * The audio button leaves playing and reward to AudioAdsManager.
 */
#include "game/adverts/popups/BoardAdButtons.h"

#include "game/adverts/audio/AudioAdsManager.h"
#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/adverts/rewarded/PlayerVideoAdsData.h"
#include "game/adverts/rewarded/RewardedAdsManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/contracts/Session.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/EconomyManager.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"

#include "framework/ads/legacy/AdTypes.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

using enum AdsSource;

// --- The video -------------------------------------------------------------------------------------------------------

void PullAdsPopupButtonController::Init(BaseBoardController& board) {
    // Has to come before OnStart, which takes a set board as the sign that Begin has already run.
    // The other way round, Begin would subscribe twice.
    _board = &board;
    Begin();
}

void PullAdsPopupButtonController::OnStart() {
    // Without a board there is no level whose rules could forbid the video, so the button is
    // allowed from the start. On a board it stays hidden until the level's intro is over.
    if (_board)
        return;
    _isAllowed = true;
    Begin();
}

void PullAdsPopupButtonController::Begin() {
    // Loads as well as updates, since a new level or a changed count can open a source that was
    // closed before.
    const auto load = Bind<&PullAdsPopupButtonController::LoadNext>(this);
    _changes.push_back(Service<PlayerModel>().OnLevelChanged.Subscribe(load));
    // Another button may use the day's last video, and the next day brings new ones.
    _changes.push_back(Service<PlayerVideoAdsData>().Changed.Subscribe(load));
    _changes.push_back(Service<IVideoAdsPlacements>()
                           .GetRewardedVideoPlacement(BoardButton)
                           ->StateChanged.Subscribe(
                               Bind(this, [this](AdPlacement&, PlacementState, PlacementState) { UpdateState(); })));
    // State changes only update the button. Asking for a video here would start a load from within
    // the news about loading.
    _changes.push_back(Service<IGameVideoAdsManager>().OnRewardedAdsStateUpdate.Subscribe(
        Bind(this, [this](AdTypeState, AdTypeState) { UpdateState(); })));
    LoadNext();
}

void PullAdsPopupButtonController::OnLevelIntroCompleted() {
    // Needs the board from Init. The game mode is asked once for each intro, and the answer holds
    // until the next one.
    _isAllowed = _board->GameMode().IsVideoAdsPowerUpAllowed();
    UpdateState();
}

void PullAdsPopupButtonController::LoadNext() {
    // The load may take a while; the button appears later, when the placement or the gateway
    // reports a new state and UpdateState runs again.
    Videos().LoadRewardedVideo(BoardButton);
    UpdateState();
}

void PullAdsPopupButtonController::UpdateState() {
    auto& videos = Service<RewardedAdsManager>();
    // All three must hold: a loaded video stays hidden once the day's limit is reached. The
    // subscriptions are kept while the button is hidden, as they are what brings it back.
    Object().SetActive(_isAllowed && !videos.IsRewardedVideoCapped(BoardButton) && videos.IsVideoLoaded(BoardButton));
}

void PullAdsPopupButtonController::ShowAd() {
    Audio::Play("btn_close");
    _video.Play(BoardButton, Bind<&PullAdsPopupButtonController::GiveReward>(this));
}

void PullAdsPopupButtonController::GiveReward() {
    auto& economy = Service<IEconomyManager>();
    const ResourcePool* reward = economy.TryGetReward(LXEconomy::RewardType::VideoAdReward);
    // Without a configured reward nothing is given and no popup comes.
    if (!reward)
        return;
    economy.ApplyReward(LXEconomy::RewardType::VideoAdReward);
    // The popup gets its own copy of the pool, so it doesn't depend on the economy's pointer
    // staying valid until it is built.
    RewardInstantPopupController::SpawnPopup(
        [reward = *reward](RewardInstantPopupController& popup) { popup.Init(reward); });
}

void PullAdsPopupButtonController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&PullAdsPopupButtonController::ShowAd>("ShowAd", this);
}

void AudioAdTypeController::Pause() { Service<Ads::Legacy::LegacyAudioAdType>().Pause(); }

void AudioAdTypeController::Resume() { Service<Ads::Legacy::LegacyAudioAdType>().Resume(); }

void AudioAdTypeController::Stop() { Service<Ads::Legacy::LegacyAudioAdType>().Stop(); }

void AudioAdTypeController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&AudioAdTypeController::Pause>("Pause", this);
    fields.Operation<&AudioAdTypeController::Resume>("Resume", this);
    // Skip does the same as Stop, but has a name of its own that buttons can be bound to.
    fields.Operation<&AudioAdTypeController::Skip>("Skip", this);
    fields.Operation<&AudioAdTypeController::Stop>("Stop", this);
    Component::VisitFields(fields);
}

std::shared_ptr<Template> BoardVideoButton::BoardWidget(const BaseBoardController&) const {
    // Null means that the board gets no video button at all, so the controller above is never made
    // for it.
    return Service<RewardedAdsManager>().RewardedVideoBoardButtonEnabled()
               ? Resources::Require<Template>("adverts/VideoButton")
               : nullptr;
}

// --- The audio advert ------------------------------------------------------------------------------------------------

void AudioAdButtonController::Init(BaseBoardController&) {
    const auto update = Bind<&AudioAdButtonController::UpdateState>(this);
    _changes.push_back(Service<IGameVideoAdsManager>().OnAudioAdStateUpdate.Subscribe(
        Bind(this, [this](AdTypeState, AdTypeState) { UpdateState(); })));
    _changes.push_back(Service<PlayerModel>().OnLevelChanged.Subscribe(update));
    _changes.push_back(Service<PlayerVideoAdsData>().Changed.Subscribe(update));
    UpdateState();
}

void AudioAdButtonController::UpdateState() {
    const auto& config = Service<VideoAdsModelCollection>();
    const auto& audio = Service<AudioAdsManager>();
    // Visible and tappable are decided apart: the config switch, the player's level and the
    // feature decide whether the button is there, and the line below whether it reacts.
    Object().SetActive(config.Get<bool>("audio_freebies_button_on_board") &&
                       Service<IPlayerData>().Level() >= config.Get<int>("audio_freebies_button_on_board_min_level") &&
                       audio.IsRewardedAudioFeatureActive(AudioFreebiesButton));
    // Offline a tap says why nothing plays.
    _button->SetInteractable(IsSessionOffline() || audio.CanRewardedAudioBePlayed(AudioFreebiesButton));
}

void AudioAdButtonController::PlayAd() {
    Audio::Play("btn_main");
    // No callback is passed; what follows reaches the button through the subscriptions made in
    // Init.
    Service<AudioAdsManager>().PlayAudioRewarded(AudioFreebiesButton);
}

void AudioAdButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Operation<&AudioAdButtonController::PlayAd>("PlayAd", this);
}

std::shared_ptr<Template> BoardAudioButton::BoardWidget(const BaseBoardController&) const {
    return Resources::Require<Template>("adverts/AudioButton");
}

} // namespace Lexmoor
