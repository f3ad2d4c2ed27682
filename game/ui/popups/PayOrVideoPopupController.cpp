/*
 * Offers a choice between paying a resource, watching a rewarded video and closing. `Init` must
 * come before the screen shows, since the show handler it adds connects the buttons and starts the
 * video load; hiding or removing the screen undoes this. Payment, a watched video and closing all
 * end in `CloseWithDecision`, which reports the first decision only and then pops the popup.
 * `_config` is shared by all these steps.
 */
#include "game/ui/popups/PayOrVideoPopupController.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Store.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void PayOrVideoPopupController::SpawnPopup(Callback<PayOrVideoPopupController&> onCreated) {
    PushPopup<PayOrVideoPopupController>("DefaultPayOrVideoPopup", std::move(onCreated));
}

void PayOrVideoPopupController::Init(const Config& config) {
    _config = config;
    // A wrong count is logged but does not stop the popup: it goes on with the first element, both
    // for the price shown here and for the payment in `Pay`.
    if (const int count = config.ResourceCost.Count(); count != 1)
        Log::e("PayOrVideoPopupController resourceCost is wrong, expected 1 but found " + std::to_string(count) +
               ". Feature TrackCategory: " + config.TrackSubcategory);
    _titleText->SetTextKey(config.TitleTid);
    if (config.DescriptionText.empty())
        _descriptionText->SetTextKey(config.DescriptionTid);
    else
        _descriptionText->SetTextValue(config.DescriptionText);
    if (!config.CancelTid.empty())
        _cancelText->SetTextKey(config.CancelTid);
    _resourceWidget->Setup(config.ResourceCost.FirstElement());
    ShowWayOut();

    // `Init` can be called again to change the contents. The screen's handlers are added the first
    // time only, or each show would run `OnShow` more than once.
    if (std::exchange(_isListening, true))
        return;
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
    screen.Hide.Add(Bind(this, [this](UIScreen&) { OnHide(); }));
    // A screen can be hidden and then removed, so `OnHide` has to bear being called twice.
    screen.Remove.Add(Bind(this, [this](UIScreen&) { OnHide(); }));
}

// Where there is a decline button, exactly one way out shows: decline when no video is offered,
// close when one is. Without it the close button is left as it is.
void PayOrVideoPopupController::ShowWayOut() {
    if (!_declineButton)
        return;
    _declineButton->Object().SetActive(DoNotShowRewardedVideo());
    _closeButton->Object().SetActive(!DoNotShowRewardedVideo());
}

bool PayOrVideoPopupController::DoNotShowRewardedVideo() const {
    return _config.ForceDisableVideos || Videos().IsRewardedVideoCapped(_config.AdsSource);
}

void PayOrVideoPopupController::OnShow() {
    SetButtonsCallbacksEnabled(true);
    // Subscribed before `LoadVideo`, so a change of state during the request is not missed.
    // Without a placement the button keeps the state that `LoadVideo` gives it.
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(_config.AdsSource))
        _placementChanged = placement->StateChanged.Subscribe(
            Bind(this, [this](AdPlacement&, PlacementState, PlacementState state) { ShowVideoState(state); }));
    LoadVideo();
}

void PayOrVideoPopupController::OnHide() {
    SetButtonsCallbacksEnabled(false);
    _video.Forget();
    _placementChanged.Reset();
}

void PayOrVideoPopupController::LoadVideo() {
    // With videos forced off or the cap reached, the button disappears and nothing is requested.
    if (DoNotShowRewardedVideo())
        return _watchVideoButton->Object().SetActive(false);
    const bool isLoaded = Videos().IsVideoLoaded(_config.AdsSource);
    ShowVideoState(isLoaded ? PlacementState::Ready : PlacementState::Loading);
    if (!isLoaded)
        Videos().LoadRewardedVideo(_config.AdsSource);
}

void PayOrVideoPopupController::ShowVideoState(PlacementState state) {
    // Other states leave the spinner and the button as they are.
    if (state != PlacementState::Ready && state != PlacementState::Loading)
        return;
    _loadingVideo->SetActive(state == PlacementState::Loading);
    _watchVideoButton->SetInteractable(state == PlacementState::Ready);
}

void PayOrVideoPopupController::SetButtonsCallbacksEnabled(bool enabled) {
    const auto bind = [enabled](Button* button, Callback<> action) {
        if (!button)
            return;
        // Cleared even when enabling, so that two shows in a row do not make one tap act twice.
        // This also drops handlers added by others.
        button->clicked.RemoveAll();
        if (enabled)
            button->clicked.Add(std::move(action));
    };
    bind(_payCoinsButton, Bind<&PayOrVideoPopupController::Pay>(this));
    bind(_watchVideoButton, Bind<&PayOrVideoPopupController::WatchVideo>(this));
    bind(_closeButton, Bind<&PayOrVideoPopupController::CloseScreen>(this));
    bind(_declineButton, Bind<&PayOrVideoPopupController::CloseScreen>(this));
}

void PayOrVideoPopupController::Pay() {
    Audio::Play("btn_main");
    PlayerModel& player = Service<PlayerModel>();
    const auto [name, amount] = _config.ResourceCost.FirstElement();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    // Having exactly the price is enough: at a cost of 50, a player with 50 pays and one with 49
    // is sent to the shop.
    if (LXResourcesUtils::GetResource(player, type) < amount)
        return OfferShop();
    // The cost is taken before the decision is reported, so the callback already sees the lower
    // balance.
    LXResourcesUtils::ModifyResourceTracked(player, type, -amount, _config.BoardTrackingHelper, "pay_or_video_popup",
                                            _config.TrackSubcategory);
    Audio::Play("sfx_stinger_positive_achievement_02");
    CloseWithDecision(Decision::PayResource);
}

void PayOrVideoPopupController::OfferShop() {
    Audio::Play("btn_shop");
    // The popup stays open behind the shop, undecided, so the player can come back and pay. The
    // toast is for when the shop does not open.
    if (Service<IShop>().Open(TrackingOpenSource::Shop_PayOrVideo))
        return;
    if (auto* toasts = Object().GetInChildren<GameNotificationSpawner>())
        toasts->ShowNotification(LocalizeTextKey("not_enough_resources"));
}

void PayOrVideoPopupController::WatchVideo() {
    Audio::Play("btn_main");
    if (!Videos().IsVideoLoaded(_config.AdsSource)) // nothing would start
        return LoadVideo();
    // A watched video decides the popup; the other callback goes back to `LoadVideo`, which sets
    // the button and spinner anew.
    _video.Play(_config.AdsSource, Bind<&PayOrVideoPopupController::OnVideoWatched>(this),
                Bind<&PayOrVideoPopupController::LoadVideo>(this));
}

void PayOrVideoPopupController::OnVideoWatched() {
    if (!_isDecided)
        CloseWithDecision(Decision::WatchVideo);
}

void PayOrVideoPopupController::CloseScreen() {
    if (!_isDecided)
        CloseWithDecision(Decision::Close);
}

void PayOrVideoPopupController::CloseWithDecision(Decision decision) {
    // Marked before the callbacks run, so one that closes this screen again comes back here and
    // changes nothing. If the player closes first and a video ends afterwards, only `Close` is
    // reported.
    if (std::exchange(_isDecided, true))
        return;
    // `Pay` does not look at `_isDecided`, so a second tap on a connected button would take the
    // cost again.
    SetButtonsCallbacksEnabled(false); // the screen stays for some frames yet
    Audio::Play("btn_close");
    Guard([&] { _config.DecisionCallback(decision); });
    Guard(_config.OnClose);
    // Popped last, because both callbacks are read from this popup's `_config`.
    PopPopup(*this);
}

void PayOrVideoPopupController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("titleText", _titleText);
    fields.Required("descriptionText", _descriptionText);
    fields.Required("cancelText", _cancelText);
    fields.Required("resourceWidget", _resourceWidget);
    fields.Required("payCoinsButton", _payCoinsButton);
    fields.Required("watchVideoButton", _watchVideoButton);
    fields.Required("closeButton", _closeButton);
    fields.Field("declineButton", _declineButton);
    fields.Required("loadingVideo", _loadingVideo);
    // Registered as `Close`, not under the method's own name, so renaming the method does not
    // change the name used from outside.
    fields.Operation<&PayOrVideoPopupController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
