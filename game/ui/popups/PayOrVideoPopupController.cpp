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
namespace {

using Popup = PayOrVideoPopupController;

IRewardedAdsManager& Videos() { return Service<IRewardedAdsManager>(); }

} // namespace

void Popup::Config::SetResourceCost(const ResourcePool& pool) {
    _resourceCost = pool;
    if (pool.Count() != 1)
        Log::e("PayOrVideoPopupController resourceCost is wrong, expected 1 but found " + std::to_string(pool.Count()) +
               ". Feature TrackCategory: " + TrackSubcategory);
}

void Popup::SpawnPopup(Callback<Popup&> onCreated) { PushPopup<Popup>("DefaultPayOrVideoPopup", std::move(onCreated)); }

void Popup::Init(const Config& config) {
    _config = config;
    _titleText->SetTextKey(config.TitleTid);
    if (config.DescriptionText.empty())
        _descriptionText->SetTextKey(config.DescriptionTid);
    else
        _descriptionText->SetTextValue(config.DescriptionText);
    if (!config.CancelTid.empty())
        _cancelText->SetTextKey(config.CancelTid);
    _resourceWidget->Setup(config.ResourceCost().FirstElement());
    ShowWayOut();

    if (std::exchange(_isListening, true))
        return;
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
    screen.Hide.Add(Bind(this, [this](UIScreen&) { OnHide(); }));
    screen.Remove.Add(Bind(this, [this](UIScreen&) { OnHide(); }));
}

void Popup::ShowWayOut() {
    if (!_declineButton)
        return;
    _declineButton->Object().SetActive(DoNotShowRewardedVideo());
    _closeButton->Object().SetActive(!DoNotShowRewardedVideo());
}

bool Popup::DoNotShowRewardedVideo() const {
    return _config.ForceDisableVideos || Videos().IsRewardedVideoCapped(_config.AdsSource);
}

void Popup::OnShow() {
    SetButtonsCallbacksEnabled(true);
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(_config.AdsSource))
        _placementChanged = placement->StateChanged.Subscribe(
            Bind(this, [this](AdPlacement&, PlacementState, PlacementState state) { ShowVideoState(state); }));
    LoadVideo();
}

void Popup::OnHide() {
    SetButtonsCallbacksEnabled(false);
    _video.Forget();
    _placementChanged.Reset();
}

void Popup::LoadVideo() {
    if (DoNotShowRewardedVideo())
        _watchVideoButton->Object().SetActive(false);
    else if (Videos().IsVideoLoaded(_config.AdsSource))
        ShowVideoState(PlacementState::Ready);
    else
        Videos().LoadRewardedVideo(_config.AdsSource);
}

void Popup::ShowVideoState(PlacementState state) {
    if (state != PlacementState::Ready && state != PlacementState::Loading)
        return;
    _loadingVideo->SetActive(state == PlacementState::Loading);
    _watchVideoButton->SetInteractable(state == PlacementState::Ready);
}

void Popup::SetButtonsCallbacksEnabled(bool enabled) {
    const auto bind = [enabled](Button* button, Callback<> action) {
        if (!button)
            return;
        button->clicked.RemoveAll();
        if (enabled)
            button->clicked.Add(std::move(action));
    };
    bind(_payCoinsButton, Bind<&Popup::Pay>(this));
    bind(_watchVideoButton, Bind<&Popup::WatchVideo>(this));
    bind(_closeButton, Bind<&Popup::CloseScreen>(this));
    bind(_declineButton, Bind<&Popup::CloseScreen>(this));
}

void Popup::Pay() {
    Audio::Play("btn_main");
    PlayerModel& player = Service<PlayerModel>();
    const auto [name, amount] = _config.ResourceCost().FirstElement();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    if (LXResourcesUtils::GetResource(player, type) < amount)
        return OfferShop();
    LXResourcesUtils::ModifyResourceTracked(player, type, -amount, _config.BoardTrackingHelper, "pay_or_video_popup",
                                            _config.TrackSubcategory);
    Audio::Play("sfx_stinger_positive_achievement_02");
    CloseWithDecision(Decision::PayResource);
}

void Popup::OfferShop() {
    Audio::Play("btn_shop");
    _backKey.Release(); // the shop closes by it
    if (Service<IShop>().Open(TrackingOpenSource::Shop_PayOrVideo))
        return;
    if (auto* toasts = Object().GetInChildren<GameNotificationSpawner>())
        toasts->ShowNotification(LocalizeTextKey("not_enough_resources"));
}

void Popup::WatchVideo() {
    Audio::Play("btn_main");
    _video.Play(_config.AdsSource, Bind<&Popup::OnVideoWatched>(this));
}

void Popup::OnVideoWatched() {
    if (!_isDecided)
        CloseWithDecision(Decision::WatchVideo);
}

void Popup::CloseScreen() {
    if (!_isDecided)
        CloseWithDecision(Decision::Close);
}

void Popup::CloseWithDecision(Decision decision) {
    if (std::exchange(_isDecided, true))
        return;
    SetButtonsCallbacksEnabled(false); // the screen stays for some frames yet
    Audio::Play("btn_close");
    Guard([&] { _config.DecisionCallback(decision); });
    Guard(_config.OnClose);
    PopPopup(*this);
}

void Popup::VisitFields(FieldVisitor& fields) {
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
    fields.Operation<&Popup::CloseScreen>("Close", this);
}

} // namespace Lexmoor
