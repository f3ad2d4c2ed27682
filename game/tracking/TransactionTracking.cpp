// The events of `TrackingManager` that follow a purchase from its offer to its end.

#include "game/contracts/store/Offers.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/locale/ILocalizationManager.h"

namespace Lexmoor {
namespace {

// With no store item the id and price are set to empty values and not left out, so the keys stay
// the same; the currency comes from the product in either case.
void SetProductData(AttrDic& data, const StoreItem* storeItem, const Purchase::Product& product) {
    data.Set("product_id", storeItem ? AttrValue(storeItem->TrackingInfo) : AttrValue());
    data.Set("price", storeItem ? AttrValue(storeItem->PriceInUSD) : AttrValue());
    data.SetValue("currency", product.Currency);
}

} // namespace

// The source is only reported here; it neither becomes the transaction source nor starts a funnel.
void TrackingManager::OpenController(const std::string& controller, TrackingOpenSource source) {
    AttrDic data;
    data.SetValue("controller", ToLower(controller));
    data.SetValue("source", EnumUtils::GetDescription(source));
    TrackEvent("controller.open", "opening_data", data);
}

// Each call starts a new funnel, even when the source is the same as before. Id and source change
// together, so that events never pair an old id with a new source.
void TrackingManager::SetTransactionSource(TrackingOpenSource source) {
    _transactionFunnelId = RandomUtils::GetUuid();
    _transactionSource = source;
}

std::string TrackingManager::TransactionSourceString() const { return EnumUtils::GetDescription(_transactionSource); }

// The common part of offer, shop and transaction events. The id ties them together, while gold,
// level and boosters are read anew each time and so can differ between the start and the end of
// one purchase.
AttrDic TrackingManager::FunnelData() const {
    AttrDic transaction, player, data;
    // Before any source has been set there is no id, and the key is sent with an empty value
    // instead of an empty string.
    transaction.Set("funnel_id", _transactionFunnelId.empty() ? AttrValue() : AttrValue(_transactionFunnelId));
    player.SetValue("gold", LXResourcesUtils::GetResource(*_player, ResourceType::GOLD));
    player.SetValue("max_level", _player->HighestLevelNotCompleted());
    player.SetValue("boosters", LXResourcesUtils::GetBoosterResources(*_player));
    data.Set("transaction", transaction);
    data.Set("player", player);
    return data;
}

void TrackingManager::OfferPopupShown(TrackingOpenSource source, bool automaticOpen, const std::string& popupType,
                                      const StoreItem* storeItem, const Purchase::Product* product,
                                      const std::string& spotId) {
    // Must come before the other overload, which reads the source and the funnel id that are set
    // here.
    SetTransactionSource(source);
    OfferPopupShown(automaticOpen, popupType, storeItem, product, spotId);
}

// Continues the current funnel; use the overload with a source to begin a new one.
void TrackingManager::OfferPopupShown(bool automaticOpen, const std::string& popupType, const StoreItem* storeItem,
                                      const Purchase::Product* product, const std::string& spotId) {
    AttrDic popup;
    popup.SetValue("source", TransactionSourceString());
    popup.SetValue("automatic_open", automaticOpen);
    popup.SetValue("time_since_session_start",
                   DateUtils::NowServerTimestamp() - _offerPopupSpotManager->SessionStart());
    popup.SetValue("language", _localizationManager->ActiveLanguage());
    popup.SetValue("type", popupType);
    popup.SetValue("spot_id", spotId);
    TrackOffer("offer_popup.shown", popup, storeItem, product);
}

void TrackingManager::OfferPopupClosed(const std::string& closeReason, const std::string& popupType,
                                       std::int64_t timeOnScreen, const StoreItem* storeItem,
                                       const Purchase::Product* product) {
    AttrDic popup;
    popup.SetValue("close_reason", closeReason);
    popup.SetValue("source", TransactionSourceString());
    popup.SetValue("type", popupType);
    popup.SetValue("time_on_screen", timeOnScreen);
    popup.SetValue("language", _localizationManager->ActiveLanguage());
    TrackOffer("offer_popup.closed", popup, storeItem, product);
}

void TrackingManager::TrackOffer(const std::string& eventName, const AttrDic& popup, const StoreItem* storeItem,
                                 const Purchase::Product* product) {
    AttrDic data = FunnelData();
    data.Set("popup", popup);
    // Without a product the event has no "offer" at all, even if a store item was given.
    if (product) {
        AttrDic offer;
        SetProductData(offer, storeItem, *product);
        data.Set("offer", offer);
    }
    Documents::Track(eventName, data);
}

void TrackingManager::GameShopOpen(const std::string& screen, TrackingOpenSource source,
                                   const std::string& shopProducts) {
    // Set first, so that the empty-source check in the other overload sees the new source and the
    // event carries the new id.
    SetTransactionSource(source);
    GameShopOpen(screen, shopProducts);
}

void TrackingManager::GameShopOpen(const std::string& screen, const std::string& shopProducts) {
    // Opening without a source is logged, yet the event is still sent with whatever description
    // the empty source has.
    if (_transactionSource == TrackingOpenSource::Empty)
        Log::e("Shop opened without a transaction source");
    AttrDic shop;
    shop.SetValue("screen_opened", screen);
    shop.SetValue("source", TransactionSourceString());
    shop.SetValue("id", shopProducts);
    TrackShop("game_shop.open", shop);
}

// The source and funnel id are kept on closing, so a later event or purchase still belongs to this
// funnel until a new source is set.
void TrackingManager::GameShopClosed(const std::string& closeReason) {
    AttrDic shop;
    shop.SetValue("source", TransactionSourceString());
    // Asked of the store at closing time, whereas the opening event sends the text its caller
    // passed in.
    shop.SetValue("id", _store->PlayerCategoryText());
    shop.SetValue("close_reason", closeReason);
    TrackShop("game_shop.closed", shop);
}

void TrackingManager::TrackShop(const std::string& eventName, const AttrDic& shop) {
    AttrDic data = FunnelData();
    data.Set("shop", shop);
    Documents::Track(eventName, data);
}

// Finds the product by its store id and takes the first match. No match gives nullopt, and the
// callers then send no event. An empty `endReason` stands for a purchase that is only starting.
std::optional<AttrDic> TrackingManager::TransactionData(const Purchase::ProductId& productId,
                                                        const std::string& endReason) const {
    for (const StoreItemProductData& product : _gameProductProvider->ProductData()) {
        // Entries may have no purchasable product, so the pointer is tested before its id is
        // compared.
        if (!product.IapProduct || product.IapProduct->Id != productId)
            continue;
        const AttrDic data = FunnelData();
        AttrDic transaction = data["transaction"].AsDic();
        transaction.SetValue("source", TransactionSourceString());
        if (!endReason.empty())
            transaction.SetValue("end_reason", endReason);
        SetProductData(transaction, &product.Item, *product.IapProduct);
        return data;
    }
    return std::nullopt;
}

void TrackingManager::BeforePurchase(const Purchase::ProductId& productId, const Purchase::PurchaseContext&) {
    // A purchase that no offer or shop led to still needs a funnel. Setting `Unknown` creates an
    // id, which the end event then shares; an existing source is left alone.
    if (_transactionSource == TrackingOpenSource::Empty)
        SetTransactionSource(TrackingOpenSource::Unknown);
    if (const auto data = TransactionData(productId, {}))
        Documents::Track("transaction.started", *data);
}

void TrackingManager::AfterPurchase(const Purchase::ProductId& productId, const Purchase::PurchaseContext&,
                                    const Purchase::DetailedPurchaseResult& result) {
    using enum Purchase::PurchaseResultState;
    // A deferred purchase is still undecided, so no end is sent yet. `Finished` gives "purchased",
    // and every other state counts as "canceled".
    if (result.State != Deferred)
        TransactionEnd(productId, result.State == Finished ? "purchased" : "canceled");
}

void TrackingManager::OnPurchaseException(const Purchase::ProductId& productId, const Purchase::PurchaseContext&,
                                          const std::exception_ptr&) {
    // The exception itself is not sent; "failed" is what sets this end apart from a cancelled one.
    TransactionEnd(productId, "failed");
}

void TrackingManager::TransactionEnd(const Purchase::ProductId& productId, const std::string& endReason) {
    if (auto data = TransactionData(productId, endReason)) {
        // Listeners change the data in place, so they must run before it is sent. They are not
        // called when the product is unknown.
        PrepareTransactionEndTrack(*data);
        Documents::Track("transaction.end", *data);
    }
}

} // namespace Lexmoor
