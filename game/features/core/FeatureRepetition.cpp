/*
 * Runs the popup that offers to repeat a run for a video or a price, and reports how it ended
 * through one of two callbacks. SpawnPopup hands the data to Init, which fills the view and then
 * follows the connection, the video's state and the end of the run. A paid price and a watched
 * video both end in CloseWith(true), while leaving and the end of the run go through
 * CloseWith(false). The first call of CloseWith decides the result, and the handler for the
 * screen's removal reads it to know whether the refusal must still be reported.
 */
#include "game/features/core/FeatureRepetition.h"

#include "game/contracts/Session.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Store.h"
#include "game/features/core/FeatureScheduleManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

// The first row with the id wins, so a later duplicate has no effect.
std::optional<FeatureRepetitionData> FeatureRepetitionData::Find(const AttrDic& featureConfig, const std::string& id) {
    for (const Attr& entry : featureConfig["repetition"].AsList()) {
        const AttrDic row = entry.AsDic();
        const auto text = [&row](const char* key) { return row.GetValue(key).ToString(); };
        if (text("id") == id)
            return FeatureRepetitionData{.Id = id,
                                         .TitleTextTid = text("title_tid"),
                                         .DescriptionTextTid = text("description_tid"),
                                         .DescriptionNoAdsTextTid = text("description_noads_tid"),
                                         .ButtonAdsTextTid = text("button_ads_tid"),
                                         .ButtonCloseTextTid = text("button_close_tid")};
    }
    return {};
}

void FeatureRepeatPopupController::SpawnPopup(FeatureRepeatPopupData popupData, Callback<> onRepeatSuccess,
                                              Callback<> onClosed) {
    // The captures below are copies, because the popup may finish loading after this call has
    // returned. Schedule is still a bare pointer inside the copy, so the manager behind it must
    // exist when Init runs.
    const std::string path = popupData.TemplateId;
    PushPopup<FeatureRepeatPopupController>(
        path, [=](FeatureRepeatPopupController& popup) { popup.Init(popupData, onRepeatSuccess, onClosed); });
}

void FeatureRepeatPopupController::Init(FeatureRepeatPopupData popupData, Callback<> onRepeatSuccess,
                                        Callback<> onClosed) {
    _data = std::move(popupData);
    _onSuccess = std::move(onRepeatSuccess);
    _onClosed = std::move(onClosed);
    _backKey.Take(*this);
    // This covers a removal by whatever way, not only through CloseWith. The video's result is no
    // longer wanted then, and _onClosed is called only if no success was recorded, which keeps the
    // two callbacks exclusive.
    Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) {
        _video.Forget();
        if (!_success)
            _onClosed();
    }));

    // With a price the group for paying or watching is shown, without one just the single video
    // button. FirstElement is asked for only when there is a price to read.
    const bool hasPrice = !_data.PayCost.IsEmpty();
    _payOrVideoGroup->SetActive(hasPrice);
    _watchVideoButton->Object().SetActive(!hasPrice);
    if (hasPrice)
        _resourceWidget->Setup(_data.PayCost.FirstElement());

    _titleText->SetTextKey(_data.Model.TitleTextTid);
    _closeText->SetTextKey(_data.Model.ButtonCloseTextTid);
    for (const auto& text : _adsTexts)
        text->SetTextKey(_data.Model.ButtonAdsTextTid);
    ShowVisuals();
    // Called once by hand, since the subscription below reports only later changes.
    FollowConnection();
    _connectivityChange = Service<Connectivity::IConnectivityWatcher>().ConnectivityChange().Subscribe(
        [this](Connectivity::ConnectivityStatus) { FollowConnection(); });

    // Without a schedule the offer stays until the player answers it.
    if (!_data.Schedule)
        return;
    _data.Schedule->ScheduleFinished.Add(Bind<&FeatureRepeatPopupController::OnRunEnded>(this));
    if (!_data.Schedule->IsScheduleRunning()) // it ended while this was loading
        Close();
}

// A picture takes precedence; the figure is loaded only when no picture is named.
void FeatureRepeatPopupController::ShowVisuals() {
    const FeatureRepetitionVisualsData& visuals = _data.VisualsData;
    const bool isImage = !visuals.ImageAsset.empty();
    _image->Object().SetActive(isImage);
    _skeletal->SkeletalObject().SetActive(!isImage);
    if (isImage)
        return TextureLoadManager::LoadTexture(visuals.ImageAsset, *_image);
    // Set before LoadAsset is called, so that an asset which is ready at once still starts its
    // idle animation.
    _skeletal->SetOnSkeletalAnimationReady(Bind(
        this, [this] { _skeletal->Play("RepeatPopup::Idle").DoAnimation(_data.VisualsData.IdleAnimationId, true); }));
    _skeletal->GetTransform().SetLocalScale({visuals.SkeletalScale, visuals.SkeletalScale, 1});
    _skeletal->Get<SkeletalLoader>()->LoadAsset(visuals.SkeletalAsset, visuals.SkeletalDefaultAsset);
}

// --- Videos ----------------------------------------------------------------------------------------------------------

void FeatureRepeatPopupController::FollowConnection() {
    // Being offline matters to the text only when a video is the sole way. With a price the normal
    // description stays, as paying is still possible.
    const bool isConnected = CanUseServer();
    _descriptionText->SetTextKey(isConnected || !_data.PayCost.IsEmpty() ? _data.Model.DescriptionTextTid
                                                                         : "offline_mode_error_popup_msg");
    if (isConnected)
        return ListenToVideos();
    // Dropped so that a late change of the placement can't enable the video buttons again while
    // offline.
    _videoState.Reset();
    for (const auto& indicator : _loadingIndicators)
        indicator->SetActive(false);
    SetVideoButtonsInteractable(false);
}

void FeatureRepeatPopupController::ListenToVideos() {
    // Each return of the connection comes through here, and the new subscription replaces the one
    // before. It is made ahead of the request to load, so that the result is not missed.
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(_data.AdsSource))
        _videoState = placement->StateChanged.Subscribe(
            [this](AdPlacement&, PlacementState, PlacementState state) { ShowVideoState(state); });
    // Loading is shown before the check and the request. Were it shown after them, it could
    // overwrite a Ready that came at once.
    ShowVideoState(PlacementState::Loading);
    if (Videos().IsVideoLoaded(_data.AdsSource))
        ShowVideoState(PlacementState::Ready);
    else
        Videos().LoadRewardedVideo(_data.AdsSource);
}

void FeatureRepeatPopupController::ShowVideoState(PlacementState state) {
    // Other states leave the indicators and buttons as they are.
    if (state != PlacementState::Ready && state != PlacementState::Loading)
        return;
    for (const auto& indicator : _loadingIndicators)
        indicator->SetActive(state == PlacementState::Loading);
    SetVideoButtonsInteractable(state == PlacementState::Ready);
}

// Init shows just one of the two, but setting both saves asking here which it is.
void FeatureRepeatPopupController::SetVideoButtonsInteractable(bool isInteractable) {
    _watchVideoButton->SetInteractable(isInteractable);
    _payOrVideoButton->SetInteractable(isInteractable);
}

void FeatureRepeatPopupController::PlayVideo() {
    Audio::Play("btn_main");
    // A watched video ends the popup just as a payment does. A failed one keeps it open for
    // another try, unless the run is over.
    _video.Play(_data.AdsSource, Bind(this, [this] { CloseWith(true); }),
                Bind<&FeatureRepeatPopupController::OnVideoFailed>(this));
}

// The popup stays only if the run is played on and a video is under way. The video then decides:
// success repeats the run, and failure closes the popup in OnVideoFailed.
void FeatureRepeatPopupController::OnRunEnded() {
    if (!_data.IsPlayedOn || !_video.IsAwaited())
        Close();
}

void FeatureRepeatPopupController::OnVideoFailed() {
    // The run ended while the video was under way and OnRunEnded left the popup open for it, so it
    // has to be closed now.
    if (_data.Schedule && !_data.Schedule->IsScheduleRunning())
        return Close();
    SetVideoButtonsInteractable(Videos().IsVideoLoaded(_data.AdsSource)); // as after one that was skipped
    _descriptionText->SetTextKey(_data.Model.DescriptionTextTid);
}

// --- Paying and leaving ----------------------------------------------------------------------------------------------

void FeatureRepeatPopupController::Pay() {
    // CloseWith has the same guard, but it comes after the charge. Without this one a second press
    // during closing would take the price again.
    if (_isClosing)
        return;
    PlayerModel& player = Service<PlayerModel>();
    const auto [name, amount] = _data.PayCost.FirstElement();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    // With a price of 100, a player who has 99 is sent to the shop for that resource, loses
    // nothing and finds the popup still open. Exactly 100 is enough.
    if (LXResourcesUtils::GetResource(player, type) < amount) {
        Audio::Play("sfx_negative");
        Service<IShop>().Open(TrackingOpenSource::Shop_FeatureRepeat, type);
        return;
    }
    Audio::Play("btn_main");
    LXResourcesUtils::ModifyResourceTracked(player, type, -amount, nullptr, "repeat_feature",
                                            EnumName(_data.AdsSource));
    Audio::Play("sfx_stinger_positive_achievement_02");
    CloseWith(true);
}

void FeatureRepeatPopupController::CloseWith(bool success) {
    // Only the first call counts. If the run ends just after a payment, the later CloseWith(false)
    // returns here and the success stands.
    if (std::exchange(_isClosing, true))
        return;
    // Must be set before PopPopup, because the removal handler reads it to decide about _onClosed.
    _success = success;
    _video.Forget();
    PopPopup(*this);
    // Only success is reported here; a refusal is left to the removal handler.
    if (success)
        _onSuccess();
}

void FeatureRepeatPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("titleText", _titleText);
    fields.Required("descriptionText", _descriptionText);
    fields.Required("closeText", _closeText);
    fields.Field("adsTexts", _adsTexts);
    fields.Required("watchVideoButton", _watchVideoButton);
    fields.Required("payOrVideoGroup", _payOrVideoGroup);
    fields.Required("resourceWidget", _resourceWidget);
    fields.Required("payOrVideoButton", _payOrVideoButton);
    fields.Field("loadingIndicators", _loadingIndicators);
    fields.Required("image", _image);
    fields.Required("skeletal", _skeletal);
    // This class attaches no handlers to its buttons. The three actions are exposed under these
    // names instead, so the strings must match what the popup's template uses.
    fields.Operation<&FeatureRepeatPopupController::Close>("Close", this);
    fields.Operation<&FeatureRepeatPopupController::Pay>("Pay", this);
    fields.Operation<&FeatureRepeatPopupController::PlayVideo>("PlayVideo", this);
}

} // namespace Lexmoor
