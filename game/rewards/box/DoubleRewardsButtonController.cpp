#include "game/rewards/box/DoubleRewardsButtonController.h"

#include "game/contracts/Service.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/granting/Rewarder.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

using Self = DoubleRewardsButtonController;

bool DoubleRewardsButtonController::IsActive(AdsSource source) {
    const std::int64_t minLevel = Service<IAdsGlobals>().GetAdsGlobal("double_reward_min_level").AsValue().ToLong();
    return Service<IPlayerData>().Level() >= minLevel && !Service<IRewardedAdsManager>().IsRewardedVideoCapped(source);
}

ResourcePool DoubleRewardsButtonController::DoubleResourcePool(const ResourcePool& pool) { return pool * 2; }

void DoubleRewardsButtonController::Init(const RewardsAnimationConfig& rewardConfig) {
    if (!rewardConfig.DoubleRewardConfig)
        throw ArgumentException("A reward to be doubled needs a DoubleRewardConfig.");
    ClearOwnCallback();
    _rewardConfig = rewardConfig;
    _isDoubled = false;
    _text->SetTextKey("tid_double_rewards_button");

    auto& ads = Service<IRewardedAdsManager>();
    _error = ads.OnError.Subscribe(Bind<&Self::OnError>(this));
    _placementChanged.Reset();
    if (auto* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(Source()))
        _placementChanged = placement->StateChanged.Subscribe(Bind<&Self::OnPlacementChanged>(this));

    const bool isLoaded = ads.IsVideoLoaded(Source());
    SetLoaded(isLoaded);
    if (!isLoaded)
        ads.LoadRewardedVideo(Source());
}

void DoubleRewardsButtonController::OnPlacementChanged(AdPlacement&, PlacementState, PlacementState newState) {
    if (newState == PlacementState::Ready || newState == PlacementState::Loading)
        SetLoaded(newState == PlacementState::Ready);
}

void DoubleRewardsButtonController::SetLoaded(bool isLoaded) {
    _loadingVideoView->SetActive(!isLoaded);
    _button->SetInteractable(isLoaded && !_isDoubled);
}

void DoubleRewardsButtonController::PlayVideo() {
    if (!_rewardConfig || _isDoubled)
        return;
    Audio::Play("btn_main");
    auto& ads = Service<IRewardedAdsManager>();
    ads.OnRewardApproved = Bind<&Self::OnRewardApproved>(this);
    _isPlaying = true;
    _button->SetInteractable(false);
    VideoStarted();
    ads.PlayRewardedVideo(Source());
}

void DoubleRewardsButtonController::OnRewardApproved() {
    ClearOwnCallback();
    if (std::exchange(_isDoubled, true))
        return;
    Rewarder::GiveReward(&Service<IPlayerResources>(), *_rewardConfig, *_rewardConfig->DoubleRewardConfig);
    VideoFinishedSuccessfully();
}

void DoubleRewardsButtonController::OnError() {
    if (!_isPlaying)
        return; // somebody else's video
    ClearOwnCallback();
    VideoFailed();
}

void DoubleRewardsButtonController::ClearOwnCallback() {
    if (!std::exchange(_isPlaying, false))
        return;
    auto* ads = Dependency::Services::Resolve<IRewardedAdsManager>();
    if (ads && ads->OnRewardApproved == Callback<>(Bind<&Self::OnRewardApproved>(this)))
        ads->OnRewardApproved = {};
}

Tween DoubleRewardsButtonController::Show() {
    if (!_scale)
        _scale = GetTransform().LocalScale();
    return Tween::ScaleTo(Object(), *_scale, 0.5f).From(Vector3{}).OnStart([this] { Object().SetActive(true); });
}

Tween DoubleRewardsButtonController::Hide() {
    if (!_scale)
        _scale = GetTransform().LocalScale();
    return Tween::ScaleTo(Object(), 0, 0.3f).OnComplete([this] { Object().SetActive(false); });
}

void DoubleRewardsButtonController::OnDestroy() { ClearOwnCallback(); }

void DoubleRewardsButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("text", _text);
    fields.Required("loadingVideoView", _loadingVideoView);
    fields.Operation<&Self::PlayVideo>("PlayVideo", this);
}

} // namespace Lexmoor
