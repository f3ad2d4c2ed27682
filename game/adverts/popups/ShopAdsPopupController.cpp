/*
 * Shows up to three ways to earn a free gift and hands out what the player earned for a video or a
 * survey. InitWithSource subscribes to the state of all three, and each change leads to
 * UpdateView, which works out the three widgets from the services anew. A watched video and an
 * answered survey both end in OnRewardGiven, which keeps the popup open while there is more to
 * earn. The audio advert takes another path: it closes the popup as soon as it is started.
 */
#include "game/adverts/popups/ShopAdsPopupController.h"

#include "game/adverts/audio/AudioAdsManager.h"
#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/adverts/rewarded/RewardedAdsManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/EconomyManager.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Returns a copy, empty when the economy has no such reward, so callers can add to it or change it
// without touching the config.
ResourcePool RewardOf(LXEconomy::RewardType type) {
    const ResourcePool* reward = Service<IEconomyManager>().TryGetReward(type);
    return reward ? *reward : ResourcePool();
}

} // namespace

void ShopAdsPopupWidget::Show(bool isOffered, bool isInteractable, const ResourcePool& reward) {
    Object().SetActive(isOffered);
    _button->SetInteractable(isInteractable);
    // An empty pool hides the reward list, while the button itself may stay. The list is then not
    // filled, so it may still hold old content, unseen.
    const bool hasReward = isOffered && !reward.IsEmpty();
    _rewards->Object().SetActive(hasReward);
    if (!hasReward)
        return;
    ResourcePool shown = reward;
    _rewards->Init(shown);
}

void ShopAdsPopupWidget::SetButtonText(const LocalizeTextKey& text) { _buttonText->SetLocalizedTextKey(text); }

void ShopAdsPopupWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("buttonText", _buttonText);
    fields.Required("rewards", _rewards);
}

void ShopAdsPopupController::InitWithSource(AdsSource source) {
    _source = source;
    auto& gateway = Service<IGameVideoAdsManager>();
    const auto onState = Bind(this, [this](AdTypeState, AdTypeState) { UpdateView(); });
    // Drops the subscriptions of an earlier call, so that opening with another source doesn't
    // leave the popup listening to the former placement.
    _changes.clear();
    _changes.push_back(gateway.OnSurveyWallStateUpdate.Subscribe(onState));
    _changes.push_back(gateway.OnRewardedAdsStateUpdate.Subscribe(onState));
    _changes.push_back(gateway.OnAudioAdStateUpdate.Subscribe(onState));
    // A source may have no placement; the gateway's events above then still keep the view up to
    // date.
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(source))
        _changes.push_back(placement->StateChanged.Subscribe(
            Bind(this, [this](AdPlacement&, PlacementState, PlacementState) { UpdateView(); })));
    Service<ISurveyWall>().LoadSurveyWall(source);
    Videos().LoadRewardedVideo(source);
    // Shows what is ready now; whatever loads later comes in through the subscriptions.
    UpdateView();
}

void ShopAdsPopupController::UpdateView() {
    auto& videos = Service<RewardedAdsManager>();
    const auto& audio = Service<AudioAdsManager>();
    const bool hasSurveys = Service<ISurveyWall>().AreSurveysAvailable();
    ResourcePool surveyReward = RewardOf(LXEconomy::RewardType::SurveyGoldReward);
    // Shows the gold together with the least advert-free time, because the real time is known only
    // when the survey has been answered.
    surveyReward.Add(RewardOf(LXEconomy::RewardType::SurveyNoAdsMinReward));

    // In the first levels there are none, which is only said where there is nothing else.
    const bool hasVideos = videos.FeatureAvailable(_source);
    if (!hasVideos)
        _video->SetButtonText(LocalizeTextKey("shop_ads_first_level").AddParamValue(videos.FirstLevel(_source)));
    // With surveys but no videos, the video widget disappears. With neither, it stays and its text
    // names the first level that has videos.
    _video->Show(hasVideos || !hasSurveys, !videos.IsRewardedVideoCapped(_source) && videos.IsVideoLoaded(_source),
                 RewardOf(LXEconomy::RewardType::VideoAdReward));
    _survey->Show(hasSurveys, hasSurveys, surveyReward);
    _audio->Show(static_cast<bool>(audio.IsRewardedAudioFeatureActive(AdsSource::AudioFreebiesButton)),
                 static_cast<bool>(audio.CanRewardedAudioBePlayed(AdsSource::AudioFreebiesButton)),
                 audio.GetReward(AdsSource::AudioFreebiesButton));
}

void ShopAdsPopupController::PlayVideoAd() {
    // The video may be gone since the button was last drawn; a tap then only corrects the view.
    if (!Videos().IsVideoLoaded(_source))
        return UpdateView();
    _gift.Play(_source, Bind<&ShopAdsPopupController::OnVideoWatched>(this));
}

void ShopAdsPopupController::OnVideoWatched() {
    // The economy gives the reward here; the pool read below serves only to show it.
    if (!Service<IEconomyManager>().ApplyReward(LXEconomy::RewardType::VideoAdReward))
        return Log::e("Rewarded video ad reward not found in EconomyManager");
    OnRewardGiven(RewardOf(LXEconomy::RewardType::VideoAdReward));
}

void ShopAdsPopupController::ShowSurvey() {
    auto& surveys = Service<ISurveyWall>();
    if (!surveys.IsSurveyWallReady(_source))
        return UpdateView();
    // Subscribed before the wall opens, so that an early answer isn't missed. Opening it again
    // replaces the subscription, so one answer isn't rewarded twice.
    _surveyReward = surveys.OnSurveyReward.Subscribe(Bind<&ShopAdsPopupController::OnSurveyAnswered>(this));
    surveys.ShowSurveyWall(_source);
}

void ShopAdsPopupController::OnSurveyAnswered(std::int64_t seconds) {
    // Ends the wait at the first answer; another reward needs the survey to be opened again.
    _surveyReward.Reset();
    ResourcePool reward = RewardOf(LXEconomy::RewardType::SurveyGoldReward);
    // The time earned takes the place of the minimum shown in the widget: an answer worth 600
    // seconds gives exactly 600, along with the usual gold.
    reward.Set(LXResourcesUtils::ResourceTypeToName(ResourceType::TIMED_NO_ADS), seconds);
    // Given directly to the player, since the pool was put together here and isn't one the economy
    // could apply by its type.
    LXResourcesUtils::GiveReward(Service<PlayerModel>(), reward, "store_free_popup", "survey");
    OnRewardGiven(reward);
}

void ShopAdsPopupController::OnRewardGiven(const ResourcePool& reward) {
    // One open way is enough to stay. A video counts by its limit and not by being loaded, so the
    // popup also stays while the next one is still loading.
    const bool hasMore = !Videos().IsRewardedVideoCapped(_source) || Service<ISurveyWall>().AreSurveysAvailable() ||
                         Service<AudioAdsManager>().IsRewardedAudioFeatureActive(AdsSource::AudioFreebiesButton);
    if (hasMore) {
        UpdateView();
        Videos().LoadRewardedVideo(_source);
    } else {
        Close();
    }
    // Comes after Close, so that the popup removed is this one and not the new one. The reward is
    // captured by value, because the caller's pool and this controller may be gone when it is
    // shown.
    RewardInstantPopupController::SpawnPopup([reward](RewardInstantPopupController& popup) { popup.Init(reward); });
}

void ShopAdsPopupController::PlayAudioAd() {
    Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton);
    // Closes without waiting for the advert, and no reward passes through this class.
    Close();
}

void ShopAdsPopupController::Close() {
    Audio::Play("btn_main");
    PopPopup(*this);
}

void ShopAdsPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("video", _video);
    fields.Required("survey", _survey);
    fields.Required("audio", _audio);
    fields.Operation<&ShopAdsPopupController::PlayVideoAd>("PlayVideoAd", this);
    fields.Operation<&ShopAdsPopupController::ShowSurvey>("ShowSurvey", this);
    fields.Operation<&ShopAdsPopupController::PlayAudioAd>("PlayAudioAd", this);
    fields.Operation<&ShopAdsPopupController::Close>("Close", this);
}

} // namespace Lexmoor
