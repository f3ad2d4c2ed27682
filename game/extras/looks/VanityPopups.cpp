/*
 * Asks, hands over and explains around getting an item of looks. The confirmation popup takes one
 * of three shapes by the item's `UnlockType`, and leaves the buying itself to the callback it was
 * given. The popup for complete pieces talks to `VanityManager` directly and redraws itself from
 * the manager's answer, so it can go from locked to unlocked while open. Closing it may cost the
 * pieces, which is why its `Close` can run twice. `AfterClosing` lets callers hold back what
 * follows until a popup has left the screen.
 */
#include "game/extras/looks/VanityPopups.h"

#include "game/extras/looks/VanityItemCell.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/buttons/RewardedAdButtonController.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

using UnlockTypes = VanityItem::UnlockTypes;

constexpr AdsSource kVideos = AdsSource::VanityItemUnlock;

// Read anew at each call. Videos watched are kept under the item's `Id`, pieces under its
// `PieceId`, so both progress counts come from the same pool.
std::int64_t Owned(const std::string& resource) { return Service<IPlayerResources>().Resources()[resource]; }

} // namespace

void AfterClosing(const Ref<UIScreen>& popup, Callback<> action) {
    // The service is looked up when the action is due, not when it is handed in: without a
    // `VanityManager` at that moment the action is dropped.
    const auto act = [action = std::move(action)] {
        if (FindService<VanityManager>())
            action();
    };
    // With no popup, or one that is already dying, the action runs inside this call. Callers must
    // therefore have finished their own preparations before they come here.
    if (popup && !popup->IsDying())
        popup->Remove.Add([act](UIScreen&) { act(); });
    else
        act();
}

// --- Before an item is bought ----------------------------------------------------------------------------------------

void VanityConfirmationPopupController::Init(std::shared_ptr<const VanityItem> item, Callback<> onConfirm) {
    // Both members are set before the branches below, which read them.
    _item = std::move(item);
    _onConfirm = std::move(onConfirm);
    _name->SetTextKey(_item->NameTid);
    ShowVanityItem(*_item, *_image, true);
    const bool needsPieces = _item->UnlockType == UnlockTypes::UnlockByPieces;
    const bool needsVideos = _item->UnlockType == UnlockTypes::UnlockByAd;
    // For pieces the name is already the popup's title, so the separate label would show it twice.
    _name->Object().SetActive(!needsPieces);
    _pieces->Object().SetActive(needsPieces);
    _videosWatched->Object().SetActive(needsVideos);
    _watchVideo->Object().SetActive(needsVideos);
    if (needsPieces)
        InitPiecesCallToAction();
    else if (needsVideos)
        InitVideos();
    else
        InitPurchase();
}

// `cost` stays empty unless the item is bought with resources, and that emptiness picks the
// button: an empty pool shows the text button, another the cost button. The price in real money is
// set after the callback's default label, so it is the later text. A purchase whose pool is empty
// keeps the default label.
void VanityConfirmationPopupController::InitPurchase() {
    SetTitleAndDescription("vanity_confirm_purchase_title", "vanity_confirm_purchase_desc")
        .SetConfirmationCallback(_onConfirm, "vanity_free_button");
    ResourcePool cost;
    if (_item->UnlockType == UnlockTypes::UnlockByPurchase)
        cost = Service<VanityManager>().GetPurchaseCost(*_item)->CostPool;
    else
        SetConfirmButtonTextValue(_item->GetFormattedIAPPRice());
    _costButton->SetActive(!cost.IsEmpty());
    _textButton->SetActive(cost.IsEmpty());
    _cost->SetResourceViews(cost);
}

// Neither ordinary button shows, so `_onConfirm` is reached through a finished video alone. The
// keys are built from the item's type: a type `x` gives `vanity_confirm_video_x_title` and
// `vanity_confirm_video_x_desc`.
void VanityConfirmationPopupController::InitVideos() {
    const std::string key = "vanity_confirm_video_" + _item->TypeId();
    SetTitleAndDescription(key + "_title", key + "_desc", {std::to_string(_item->UnlockIntValue())});
    _costButton->SetActive(false);
    _textButton->SetActive(false);
    ShowVideosWatched();
    _watchVideo->VideoFinishedSuccessfully.Add(
        Bind<&VanityConfirmationPopupController::OnVideoFinishedSuccessfully>(this));
    _watchVideo->Init(kVideos, LocalizeTextKey("pay_or_video_popup_watch_video"));
    // Without a video to offer the popup stays open and says so, still showing how many were
    // watched.
    if (!RewardedAdButtonController::IsActive(kVideos))
        _toasts->ShowNotification(LocalizeTextKey("no_video_ad_available"));
}

// Nothing is bought here: the button starts the next level instead of calling `_onConfirm`.
void VanityConfirmationPopupController::InitPiecesCallToAction() {
    SetTitleAndDescription(_item->NameTid, "vanity_tile_pieces_tofind_desc")
        .SetConfirmationCallback([] { SagaMapPage::PlayNextLevel(); }, "vanity_tile_pieces_tofind_go");
    _costButton->SetActive(false);
    _pieces->Init(static_cast<int>(Owned(_item->PieceId())), _item->UnlockIntValue());
}

// The order of the parameters matters to the text: first what was watched, then what is needed.
// With 2 videos of 5 they are 2 and 5.
void VanityConfirmationPopupController::ShowVideosWatched() {
    LocalizeTextKey watched("vanity_confirm_video_counter");
    _videosWatched->SetLocalizedTextKey(watched.AddParamValue(Owned(_item->Id)).AddParamValue(_item->UnlockIntValue()));
}

/// The video counts at once, so that closing the popup early loses nothing; the counter only flashes.
void VanityConfirmationPopupController::OnVideoFinishedSuccessfully() {
    constexpr Color kCounted{0, 0.6f, 0.2f, 1};
    // Confirming comes before the counter is drawn, so that a count raised within the call shows
    // at once. What the page does next waits in `AfterClosing` for the `Close` at the end of the
    // sequence.
    _onConfirm();
    ShowVideosWatched();
    auto* label = _videosWatched->Get<Text>();
    const Color usual = label->GetColor();
    // The label shrinks until 0.1 s and swells until 0.35 s, while the colour turns from 0.1 to
    // 0.3 s. At 0.4 s size and colour go back together, and at 0.5 s the popup closes.
    Sequence(this)
        .Append(Tween::ScaleTo(label, 0.95f, 0.1f))
        .Append(Tween::ScaleTo(label, 1.1f, 0.25f))
        .Insert(0.1f, Tween::ColorTo(label, kCounted, 0.2f))
        .Insert(0.4f, Tween::ColorTo(label, usual, 0.1f))
        .Insert(0.4f, Tween::ScaleTo(label, 1, 0.1f))
        .OnComplete([this] { Close(); });
}

const Transform& VanityConfirmationPopupController::Picture() const { return _image->GetTransform(); }

void VanityConfirmationPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationImagePopupController::VisitFields(fields);
    fields.Required("cost", _cost);
    fields.Required("costButton", _costButton);
    fields.Required("textButton", _textButton);
    fields.Required("watchVideo", _watchVideo);
    fields.Required("toasts", _toasts);
    fields.Required("videosWatched", _videosWatched);
    fields.Required("name", _name);
    fields.Required("pieces", _pieces);
}

// --- When the pieces are complete ------------------------------------------------------------------------------------

void VanityItemUnlockPopupController::Open(std::shared_ptr<const VanityItem> item, SceneObject& from, SceneObject* to,
                                           Callback<> onRemoved) {
    // The lambda keeps references and copies of its own, as the popup may be set up after `Open`
    // has returned. `onRemoved` hangs on the popup's screen, so it runs whether the item was taken
    // or declined.
    const auto setUp = [=, from = Ref(&from), to = Ref(to)](VanityItemUnlockPopupController& popup) {
        popup.Init(from, to);
        popup.Show(item);
        AfterClosing(popup.Get<UIScreen>(), onRemoved);
    };
    PushPopup<VanityItemUnlockPopupController>(kTemplate, setUp);
}

// The video handler is added here and not in `ShowState`, which runs again after a purchase and
// would add it a second time.
void VanityItemUnlockPopupController::Show(std::shared_ptr<const VanityItem> item) {
    _item = std::move(item);
    _itemName->SetTextKey(_item->NameTid);
    _unlockByAdButton->VideoFinishedSuccessfully.Add(Bind<&VanityItemUnlockPopupController::UnlockByVideo>(this));
    ShowState();
}

// Draws either state from what the manager says now. For a locked item of type `x` the header key
// is `vanity_x_unlock_by_video_popup_desc`, or `vanity_x_unlock_by_video_loss_popup_desc` where
// declining costs the pieces.
void VanityItemUnlockPopupController::ShowState() {
    const auto& cosmetics = Service<VanityManager>();
    const bool isUnlocked = cosmetics.IsUnlocked(_item.get());
    const std::string way = isUnlocked ? "" : cosmetics.Config.LosePiecesIfReject() ? "by_video_loss_" : "by_video_";
    _header->SetTextKey(Format("vanity_{0}_unlock_{1}popup_desc", _item->TypeId(), way));
    _unlockedButtons->SetActive(isUnlocked);
    _lockedButtons->SetActive(!isUnlocked);
    if (!isUnlocked)
        _unlockByAdButton->Init(kVideos, LocalizeTextKey("vanity_unlock_video_button"));
    ShowVanityItem(*_item, *_itemImage, false);
}

// The popup stays open: `ShowState` is the purchase's callback and swaps the two groups of buttons
// once the item is unlocked.
void VanityItemUnlockPopupController::UnlockByVideo() {
    Service<VanityManager>().Purchase(*_item, "unlock_by_video",
                                      Bind<&VanityItemUnlockPopupController::ShowState>(this));
}

void VanityItemUnlockPopupController::Equip() {
    Service<VanityManager>().ActivateItem(*_item);
    Close();
}

// The whole balance is at stake, not just the number the item needs: a player who holds 12 pieces
// for an item of 10 loses 12. An unlocked item puts nothing at stake, so `Equip` closes without a
// question.
std::int64_t VanityItemUnlockPopupController::PiecesToLose() const {
    const auto& cosmetics = Service<VanityManager>();
    const bool keeps = cosmetics.IsUnlocked(_item.get()) || !cosmetics.Config.LosePiecesIfReject();
    return keeps ? 0 : Owned(_item->PieceId());
}

// Closes at once when nothing is at stake. Otherwise it only opens the question, and this popup
// stays beneath it until `ConfirmLossAndClose` calls here again.
void VanityItemUnlockPopupController::Close() {
    if (PiecesToLose() == 0)
        return InOutAnimatedPopupController::Close();
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("event_no_asset_sub_title", "vanity_loss_progress_confirmation")
            .SetConfirmationCallback(Bind<&VanityItemUnlockPopupController::ConfirmLossAndClose>(this))
            .SetRedConfirmButton()
            .SetCancelTid("tid_back_button");
    }));
}

// The pieces must go before `Close`: it counts them again, and a remaining balance would bring the
// same question back.
void VanityItemUnlockPopupController::ConfirmLossAndClose() {
    const std::string piece = _item->PieceId();
    LXResourcesUtils::ModifyResourceTracked(Service<IPlayerResources>(), ResourceType::VANITY_ITEM_PIECE, piece,
                                            -PiecesToLose(), nullptr, "LosePiecesIfReject", "", piece, false);
    Close();
}

void VanityItemUnlockPopupController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Required("header", _header);
    fields.Required("itemImage", _itemImage);
    fields.Required("itemName", _itemName);
    fields.Required("unlockedButtons", _unlockedButtons);
    fields.Required("lockedButtons", _lockedButtons);
    fields.Required("unlockByAdButton", _unlockByAdButton);
    fields.Operation<&VanityItemUnlockPopupController::Equip>("Equip", this);
}

// --- What the page is for --------------------------------------------------------------------------------------------

void VanityTutorialPopupController::Close() {
    // Derived from `Component` directly, this popup plays its sound and takes itself off the
    // stack.
    Audio::Play("btn_close");
    PopPopup(*this);
}

void VanityTutorialPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&VanityTutorialPopupController::Close>("Close", this);
}

} // namespace Lexmoor
