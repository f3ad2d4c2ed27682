/*
 * Drives a button that plays a video and pays for it. `Init` ties the button to one ads source and
 * to that source's placement, whose changes arrive in `ShowState`; `Load` sets the first look and
 * asks for a video. `PlayVideo` hands `_video` both outcomes: approval pays and then raises the
 * success event, while an error goes back through `Load` before the failure event.
 */
#include "game/ui/buttons/RewardedAdButtonController.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

bool RewardedAdButtonController::IsActive(AdsSource source) { return !Videos().IsRewardedVideoCapped(source); }

void RewardedAdButtonController::Init(AdsSource source, const LocalizeTextKey& text) {
    // A repeated call for the same source leaves `_video` as it is.
    if (source != _source)
        _video.Forget();
    _source = source;
    _text->SetLocalizedTextKey(text);
    // Dropped before the lookup, as a source without a placement would otherwise keep the listener
    // of the one before.
    _placementChanged.Reset();
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(source))
        _placementChanged = placement->StateChanged.Subscribe(
            Bind(this, [this](AdPlacement&, PlacementState, PlacementState state) { ShowState(state); }));
    // Comes after the subscription, so that a state change set off by the request reaches
    // `ShowState`.
    Load();
}

void RewardedAdButtonController::Load() {
    auto& ads = Videos();
    if (!IsActive(_source)) { // no video is on its way
        _loadingView->SetActive(false);
        return _button->SetInteractable(false);
    }
    const bool isLoaded = ads.IsVideoLoaded(_source);
    // Shown before the request, so that a state reported during it isn't overwritten by Loading.
    ShowState(isLoaded ? PlacementState::Ready : PlacementState::Loading);
    if (!isLoaded)
        ads.LoadRewardedVideo(_source);
}

void RewardedAdButtonController::ShowState(PlacementState state) {
    // Other states leave the button and the loading view as they were.
    if (state != PlacementState::Ready && state != PlacementState::Loading)
        return;
    _loadingView->SetActive(state == PlacementState::Loading);
    _button->SetInteractable(state == PlacementState::Ready && IsOffered());
}

void RewardedAdButtonController::PlayVideo() {
    if (_source == AdsSource::Unknown || !IsOffered())
        return;
    Audio::Play("btn_main");
    auto& ads = Videos();
    if (!ads.IsVideoLoaded(_source) || ads.IsRewardedVideoCapped(_source)) // nothing would start
        return Load();
    // Off before the video starts, so a second press can't start another. After a success, a Ready
    // placement turns it on again.
    _button->SetInteractable(false);
    _video.Play(_source, Bind<&RewardedAdButtonController::OnRewardApproved>(this),
                Bind<&RewardedAdButtonController::OnError>(this));
    VideoStarted();
}

void RewardedAdButtonController::OnRewardApproved() {
    GiveReward();
    VideoFinishedSuccessfully();
}

void RewardedAdButtonController::OnError() {
    // Runs before the event, so listeners find the button in its new state.
    Load();
    VideoFailed();
}

void RewardedAdButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("text", _text);
    fields.Required("loadingView", _loadingView);
    fields.Operation<&RewardedAdButtonController::PlayVideo>("PlayVideo", this);
}

} // namespace Lexmoor
