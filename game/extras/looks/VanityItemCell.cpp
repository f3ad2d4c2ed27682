/*
 * Draws one cosmetic item and answers taps on it. UpdateData works out whether the item is worn,
 * owned or locked; the price is drawn for a locked item, and ShowState sets badge, colours and
 * button from the result. The cell redraws by running UpdateData again on its own data, when the
 * manager reports an unlock or a change of worn item, or when the wait for videos ends. A tap
 * wears an owned item at once, while a locked one leads to the subscription popup or to the shop
 * page.
 */
#include "game/extras/looks/VanityItemCell.h"

#include "game/contracts/store/Store.h"
#include "game/extras/looks/VanityShopPage.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;
using UnlockTypes = VanityItem::UnlockTypes;

/// Neither money nor a video helps: its cell says what does.
bool MustBeWon(const VanityItem& item) {
    return item.UnlockType == UnlockTypes::UnlockByLevel || item.UnlockType == UnlockTypes::UnlockByReward;
}

// The time belongs to the player and not to the item, so video items wait together. With a next
// time of 1000, they wait at 999 and are free at 1000.
bool IsCoolingDown(const VanityItem& item) {
    return item.UnlockType == UnlockTypes::UnlockByAd &&
           DateUtils::NowServerTimestamp() < Service<VanityManager>().PlayerData.NextAdsPurchaseTimestamp;
}

} // namespace

// --- The price -------------------------------------------------------------------------------------------------------

void VanityItemResourceCostController::CreateVisuals(const VanityItem& item) {
    // The cell may have shown another kind of price before, so these two start hidden and the
    // cases below switch on what they need.
    _cost->Object().SetActive(false);
    _reason->Object().SetActive(false);
    switch (item.UnlockType) {
    case UnlockTypes::UnlockByPurchase:
        return ShowCost(item);
    case UnlockTypes::UnlockByLevel:
        return _level->SetTextValue(item.UnlockIntValue());
    case UnlockTypes::UnlockBySubscription:
        return;
    case UnlockTypes::UnlockByIap:
        // The price comes as finished text, so it is set as a value and not looked up as a key,
        // unlike the texts of ShowReason.
        _reason->Object().SetActive(true);
        return _reason->SetTextValue(item.GetFormattedIAPPRice());
    case UnlockTypes::UnlockByAd:
        return ShowVideos(item);
    // The pieces owned are set against the number needed: 3 of 10 gives the bar 3 and 10.
    case UnlockTypes::UnlockByPieces:
        return _pieces->Init(static_cast<int>(Service<IPlayerResources>().Resources()[item.PieceId()]),
                             item.UnlockIntValue());
    case UnlockTypes::UnlockByDefault:
    case UnlockTypes::UnlockByReward:
        return ShowReason(item.UnlockStringValue());
    }
}

void VanityItemResourceCostController::ShowCost(const VanityItem& item) {
    const ResourcePool cost = Service<VanityManager>().GetPurchaseCost(item)->CostPool;
    // A cost of nothing reads as free instead of showing an empty price; the cost widget stays
    // hidden from CreateVisuals.
    if (cost.IsEmpty())
        return ShowReason("vanity_free_button");
    _cost->Object().SetActive(true);
    _cost->SetResourceViews(cost);
}

// An empty key hides the label, so that no text of an earlier item is left standing.
void VanityItemResourceCostController::ShowReason(const std::string& key) {
    _reason->Object().SetActive(!key.empty());
    if (!key.empty())
        _reason->SetTextKey(key);
}

void VanityItemResourceCostController::ShowVideos(const VanityItem& item) {
    const bool isCoolingDown = IsCoolingDown(item);
    _videos->Object().SetActive(!isCoolingDown);
    _cooldown->Object().SetActive(isCoolingDown);
    if (isCoolingDown) {
        // Subscribed before the counter is set up, so that an end reported during the set-up would
        // not be missed. The one member holds the subscription however often the cell is redrawn.
        _cooldownEnded = _cooldown->OnTimeEnded.Subscribe(Bind(this, [this] { CooldownEnded(); }));
        _cooldown->SetUp(static_cast<double>(Service<VanityManager>().PlayerData.NextAdsPurchaseTimestamp), true,
                         CounterComponent::DisplayType::SHORT);
        return;
    }
    // The count so far is kept among the player's resources under the item's own id. The order of
    // the parameters matters: with 2 of 5 videos, the text gets 2 first and then 5.
    LocalizeTextKey watched("vanity_video_button");
    _videos->SetLocalizedTextKey(
        watched.AddParamValue(Service<IPlayerResources>().Resources()[item.Id]).AddParamValue(item.UnlockIntValue()));
}

void VanityItemResourceCostController::VisitFields(FieldVisitor& fields) {
    fields.Required("cost", _cost);
    fields.Required("reason", _reason);
    fields.Required("videos", _videos);
    fields.Required("cooldown", _cooldown);
    fields.Required("level", _level);
    fields.Required("pieces", _pieces);
}

// --- The item --------------------------------------------------------------------------------------------------------

void VanityListCellController::OnCreate() {
    // Parts that are switched off at this moment must be found too, or they could not be switched
    // on later. The search runs once, so parts added afterwards get no updates.
    _stateParts = Object().GetAllInChildren<VanityItemDataHandlerLockStateActive>(Search::WithInactive);
    _unlockTypeParts = Object().GetAllInChildren<VanityItemDataHandlerUnlockTypeActive>(Search::WithInactive);
    auto& cosmetics = Service<VanityManager>();
    _changes.push_back(cosmetics.ItemUnlocked.Subscribe(Bind(this, [this](const VanityItem& item) {
        if (_data.Item && _data.Item->Id == item.Id)
            Refresh();
    })));
    // Two cells have to change when the player goes from one item to another: the new one is found
    // by its id, the old one because it still counts itself as worn.
    _changes.push_back(cosmetics.ItemActivated.Subscribe(Bind(this, [this](const VanityItem& item) {
        if (_data.Item && (_data.Item->Id == item.Id || _state == VanityItemVisualState::ACTIVE))
            Refresh();
    })));
    // The button was switched off while the wait ran, so the whole cell is redrawn and not just
    // its price.
    _changes.push_back(_price->CooldownEnded.Subscribe(Bind(this, [this] { Refresh(); })));
}

void VanityListCellController::UpdateData(const VanityListCellData& data) {
    _data = data;
    const VanityItem& item = *data.Item;
    Object().SetName(item.Id);
    auto& cosmetics = Service<VanityManager>();
    // Worn is asked before owned, since an item that is both must count as worn.
    _state = cosmetics.IsActive(item)      ? VanityItemVisualState::ACTIVE
             : cosmetics.IsUnlocked(&item) ? VanityItemVisualState::UNLOCKED
                                           : VanityItemVisualState::LOCKED;
    if (_state == VanityItemVisualState::LOCKED)
        _price->CreateVisuals(item);
    _name->SetTextKey(item.NameTid);
    ShowVanityItem(item, *_image, true);
    ShowState();
    // Being drawn counts as seen. The badge still shows now, because the New flag was set before
    // this; the next VanityListController::Init finds the id here and leaves the flag off.
    if (!item.Id.empty())
        cosmetics.PlayerData.SeenItems.insert(item.Id);
}

void VanityListCellController::ShowState() {
    const VanityItem& item = *_data.Item;
    const bool isLocked = _state == VanityItemVisualState::LOCKED;
    for (auto* part : _stateParts)
        part->UpdateActiveState(_state);
    for (auto* part : _unlockTypeParts)
        part->UpdateActiveState(item.UnlockType);
    _newBadge->SetActive(_data.New && isLocked);
    // A level lock alone greys the picture; items locked in other ways keep their colours.
    for (auto* part : _image->Object().GetAllInChildren<Graphic>(Search::WithInactive)) // a tile has several
        part->SetGreyscale(isLocked && item.UnlockType == UnlockTypes::UnlockByLevel);
    // This goes by how the item is unlocked, not by whether it is owned. Backgrounds got by
    // subscription, video, pieces or reward have this colour too.
    const bool isPurchasedBackground = item.Type() == ItemType::Background &&
                                       item.UnlockType != UnlockTypes::UnlockByDefault &&
                                       item.UnlockType != UnlockTypes::UnlockByLevel;
    _background->SetColor(isPurchasedBackground ? _purchasedBackgroundColor : _backgroundColor);
    _imageMask->SetEnabled(item.Type() == ItemType::Avatar || item.Type() == ItemType::Background);
    // An item outside a group has no end, so this holds just for members of a group that is no
    // longer active.
    const bool isOver = item.IsGroupMember() && !item.IsInActiveGroup();
    // What the player owns can be tapped even after its group is over. A locked item can be tapped
    // unless its group is over, its videos are waiting or it must be won.
    _button->SetInteractable(!isLocked || !(isOver || IsCoolingDown(item) || MustBeWon(item)));
}

void VanityListCellController::OnItemClick() {
    if (_state == VanityItemVisualState::ACTIVE)
        return;
    Audio::Play("btn_main");
    if (_state == VanityItemVisualState::LOCKED)
        return HandleUnlockAttempt();
    const auto item = _data.Item; // the cell may show another one by the end
    Service<VanityManager>().ActivateItem(*item);
    // Without a shop page around the cell the item is worn all the same, and just the change of
    // the page's background is left out.
    auto* page = Object().GetInParents<VanityShopPage>();
    if (const auto* background = As<const CustomBackground>(item.get()); background && page)
        page->ChangeBackgroundWorld(*background);
}

void VanityListCellController::HandleUnlockAttempt() {
    const VanityItem& item = *_data.Item;
    auto* page = Object().GetInParents<VanityShopPage>();
    switch (item.UnlockType) {
    // Handled before the page is needed, so it also works in a cell that has no page.
    case UnlockTypes::UnlockBySubscription:
        return Service<ISubscriptions>().TryShowSubscriptionPopup(TrackingOpenSource::SubscriptionsPopup_VanityItem);
    case UnlockTypes::UnlockByDefault:
    case UnlockTypes::UnlockByLevel:
    case UnlockTypes::UnlockByReward:
        return Log::e("Error: Unhandled vanity item click. Unlock Type " + EnumName(item.UnlockType));
    default:
        break;
    }
    if (!page)
        return Log::e("Cannot buy vanity item because we couldn't find VanityShopPage or "
                      "VanityConfirmationPopupController");
    // The wait is checked again at the tap, because the button's state dates from the last time
    // the cell was drawn.
    if (item.UnlockType == UnlockTypes::UnlockByPieces)
        page->OnUnlockByPiecesClick(_data.Item, Object());
    else if (!IsCoolingDown(item))
        page->DisplayPurchaseConfirmationPopup(_data.Item);
}

void VanityListCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("image", _image);
    fields.Required("newBadge", _newBadge);
    fields.Required("background", _background);
    fields.Required("name", _name);
    fields.Required("button", _button);
    fields.Required("price", _price);
    fields.Field("backgroundColor", _backgroundColor);
    fields.Field("purchasedBackgroundColor", _purchasedBackgroundColor);
    fields.Required("imageMask", _imageMask);
    // Taps arrive through this name; the cell's own code does not call OnItemClick.
    fields.Operation<&VanityListCellController::OnItemClick>("OnItemClick", this);
}

} // namespace Lexmoor
