/*
 * Shows a button for one running offer and opens that offer's popup when pressed. Refresh does the
 * work: it asks the spot manager which offer to show, keeps a copy of its product, and redraws
 * when the item has changed. Changes of the running offers, purchases, the timer's end and the
 * screen's own callbacks lead to it. The two sources at the end pick the button's template for the
 * map and the board.
 */
#include "game/store/offers/TimedOfferButtonWidget.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/config/ConfigModel.h"
#include "game/store/catalogue/StoreVisuals.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/offers/OfferPopupSpotManager.h"
#include "game/store/offers/OfferPopups.h"
#include "game/store/purchase/GameStorePurchaseHandler.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void TimedOfferButtonWidget::OnCreate() {
    Service<OfferManager>().OnRunningOffersChanged.Add(Bind<&TimedOfferButtonWidget::Refresh>(this));
    Service<GameStorePurchaseHandler>().OnPurchaseSuccess.Add(Bind(this, [this](const StoreItem&, const std::string&) {
        // Any purchase forgets the offer, so Refresh names no current item and redraws whatever it
        // gets, even the same offer.
        _offer.reset();
        Refresh();
    }));
    _timer->OnTimeEnded.Add(Bind<&TimedOfferButtonWidget::Refresh>(this));
    Refresh();
}

void TimedOfferButtonWidget::Refresh() {
    const int shown = _offer ? _offer->Item.ItemId : StoreItem::InvalidItemId;
    const RunningOfferData* running = Service<OfferPopupSpotManager>().GetOfferButtonProductData(shown);
    _offer = running ? std::optional(running->ProductData) : std::nullopt;
    Object().SetActive(running != nullptr);
    // With the same item still on show, the picture, colours and timer stay as they are.
    if (!_offer || shown == _offer->Item.ItemId)
        return;
    // Made with the first offer that is shown and reused for later ones.
    if (!_effect)
        _effect = TransformFxExtension::InstantiateFx(_effectContainer, _effectTemplate);
    const BasicStoreDisplayData& display = *_offer->DisplayData;
    if (_banner)
        _bannerColors.Apply(*_banner, _offer->Template ? _offer->Template->TopBackgroundColor : std::vector<Color>());
    TextureLoadManager::ReplaceTexture(display.MapImageName, *_icon, {.Spinner = ShowSpinner::TRUE});
    // An end of 0 means there is nothing to count down to, so the timer is hidden.
    _timer->Object().SetActive(display.EndTimeStamp() > 0);
    if (display.EndTimeStamp() > 0)
        _timer->SetUp(static_cast<double>(display.EndTimeStamp()), true, CounterComponent::DisplayType::SHORT);
}

void TimedOfferButtonWidget::OnClick() {
    // With no offer held there is nothing to open; Refresh looks for one, or hides the button.
    if (!_offer)
        return Refresh();
    Audio::Play("btn_close");
    Audio::Play("btn_shop");
    TimedOfferPopup::Open(*_offer, EnumUtils::FromDescription<TrackingOpenSource>(_openSource), "no_spot");
}

void TimedOfferButtonWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Field("banner", _banner);
    fields.Required("effectContainer", _effectContainer);
    fields.Required("effect", _effectTemplate);
    fields.Required("timer", _timer);
    fields.Field("openSource", _openSource);
    fields.Operation<&TimedOfferButtonWidget::OnClick>("Open", this);
}

std::shared_ptr<Template> OfferButtonOnMap::MapWidget() const {
    return Resources::Require<Template>("store/map-button");
}

std::shared_ptr<Template> OfferButtonOnBoard::BoardWidget(const BaseBoardController& board) const {
    const bool isDuel = board.CurrentGameType == GameType::MULTIPLAYER; // its opponent would play on
    // Needs the wheel off and the shuffle on it: when both globals are true, the result is null.
    const bool isPlaceFree = !board.Globals().GetGlobal<bool>("show_spinning_wheel_on_board") &&
                             board.Globals().GetGlobal<bool>("shuffle_on_wheel");
    return isPlaceFree && !isDuel ? Resources::Require<Template>("store/board-button") : nullptr;
}

} // namespace Lexmoor
