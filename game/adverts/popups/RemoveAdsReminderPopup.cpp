/*
 * Offers the shop item that removes adverts, and tracks how the offer ends. RemoveAdsReminder
 * reads the item's id from the config, checks that the offer makes sense and pushes the popup. The
 * popup is filled by Init as soon as its screen exists, then waits for one of its two buttons.
 * Closing is tracked from the screen's removal, not from the buttons.
 */
#include "game/adverts/popups/RemoveAdsReminderPopup.h"

#include "game/contracts/store/Store.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

constexpr char kPopupType[] = "remove_ads";
constexpr int kMostRewards = 4;

// Points into the data it is given, so that data must outlive the result. The popup therefore
// passes its own _product and not the parameter of Init.
const Purchase::Product* ProductOf(const StoreItemProductData& data) {
    return data.IapProduct ? &*data.IapProduct : nullptr;
}

/// For good: a time without adverts doesn't count.
bool HasNoAds() { return Service<PlayerModel>().Resources().Get(ResourceType::NO_ADS) > 0; }

} // namespace

void RemoveAdsReminder::Parse(const AttrDic& config) {
    const AttrDic reminder = ConfigParser::ParseGlobalJson(config["globals"].AsDic()["ads_reminder"]);
    _shopOfferItemId = reminder.GetValue("shop_offer_item_id").ToInt();
}

bool RemoveAdsReminder::CanShow() const {
    // The item is looked up anew at each call, so an offer whose product isn't in the provider
    // counts as not showable.
    return !HasNoAds() && Service<IGameProductProvider>().Find(_shopOfferItemId);
}

void RemoveAdsReminder::ShowPopup(TrackingOpenSource source, ScreenCallback onCreated) {
    // Checked again here, because callers may not have asked first; it also guarantees that Find
    // below has something to return.
    if (!CanShow())
        return Log::e(std::string("Error when showing RemoveAdsReminderPopup: ") +
                      (HasNoAds() ? "user already disabled ads" : "Product doesn't exist"));
    const StoreItemProductData* product = Service<IGameProductProvider>().Find(_shopOfferItemId);
    // The product is copied into the callback, which may run after the provider's entry has
    // changed.
    PushPopup(RemoveAdsReminderPopup::kTemplate, [product = *product, source, onCreated](UIScreen& screen) {
        // Init comes before the caller's callback, so the caller is handed a popup that is already
        // filled.
        screen.Get<RemoveAdsReminderPopup>()->Init(product, source);
        Callback<UIScreen&>{onCreated}(screen);
    });
}

void RemoveAdsReminderPopup::OnCreate() {
    // Hooked to the removal of the screen, so closing is tracked once, whether a button or
    // something else took the popup away.
    Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) { TrackClosed(); }));
}

void RemoveAdsReminderPopup::Init(const StoreItemProductData& product, TrackingOpenSource source) {
    _product = product;
    // Start of the time on screen, taken from the same server clock that TrackClosed reads at the
    // end.
    _openTimestamp = DateUtils::NowServerTimestamp();
    if (product.IapProduct)
        _priceText->SetTextValue(product.IapProduct->FormattedPrice);
    // An item without a reward shows an empty list.
    ShowRewards(product.Item.Reward ? *product.Item.Reward : ResourcePool());
    Service<TrackingManager>().OfferPopupShown(source, true, kPopupType, &_product.Item, ProductOf(_product),
                                               "no_spot");
}

/// "No adverts" first, and no more than have room.
void RemoveAdsReminderPopup::ShowRewards(const ResourcePool& reward) {
    const std::string noAds = LXResourcesUtils::ResourceTypeToName(ResourceType::NO_ADS);
    ResourcePool shown;
    if (reward.ContainsKey(noAds))
        shown.Add(noAds, reward[noAds]);
    // Fills the places that are left, in the pool's own order. A reward of NO_ADS and five other
    // resources shows NO_ADS and the first three others; without NO_ADS the first four are shown.
    for (const auto& [name, amount] : reward)
        if (name != noAds && shown.Count() < kMostRewards)
            shown.Add(name, amount);
    _rewards->Init(shown);
}

void RemoveAdsReminderPopup::TrackClosed() const {
    // "purchase" means that the buy button was pressed, not that the purchase went through. Every
    // other way out is tracked as "close_button".
    Service<TrackingManager>().OfferPopupClosed(_purchaseStarted ? "purchase" : "close_button", kPopupType,
                                                DateUtils::NowServerTimestamp() - _openTimestamp, &_product.Item,
                                                ProductOf(_product));
}

void RemoveAdsReminderPopup::OnPressClose() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void RemoveAdsReminderPopup::OnPressPurchase() {
    // The first tap sets the flag and goes on; a second finds it set and starts no other purchase.
    if (std::exchange(_purchaseStarted, true))
        return;
    Service<IGameStorePurchaseHandler>().StartPurchase(_product.Item, GameStoreTrackingSource::RemoveAdsReminderPopup,
                                                       {}, Get<UIScreen>());
}

void RemoveAdsReminderPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("priceText", _priceText);
    fields.Required("rewards", _rewards);
    fields.Operation<&RemoveAdsReminderPopup::OnPressClose>("OnPressClose", this);
    fields.Operation<&RemoveAdsReminderPopup::OnPressPurchase>("OnPressPurchase", this);
}

} // namespace Lexmoor
