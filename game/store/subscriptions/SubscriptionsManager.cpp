/*
 * Follows the player's subscription from the store's reports, keeps its state in the player's
 * document and gives the daily present. A purchase or a report of ownership leads to Activate,
 * which marks the subscription as running and renews its timestamp. It ends when the store reports
 * the last owned product as available again, or when an offline session loads after the allowed
 * time has passed. Both endings clear the active flag before OnSubscriptionEnd takes back what
 * depended on it. The injected sections and services must be set before anything else is called,
 * since the methods use them without a check.
 */
#include "game/store/subscriptions/SubscriptionsManager.h"

#include "game/contracts/Session.h"
#include "game/cosmetics/VanityManager.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/subscriptions/SubscriptionPopups.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/scene/World.h"

#include <algorithm>

namespace Lexmoor {
namespace {

constexpr const char* kKey = "subscriptions";
constexpr const char* kCategory = "subscription";

// Parse and Serialize share this one list, so a field added here is both read and written. The
// keys are the saved format: under a changed key, values saved earlier are no longer found.
void VisitData(auto& data, const auto& field) {
    field("pending_daily_reward", data.PendingDailyReward);
    field("has_been_subscribed", data.HasBeenSubscribed);
    field("active_subscription", data.ActiveSubscription);
    field("activation_timestamp", data.ActivationTimestamp);
}

/// The map, which comes after the load, would cover it.
Routine TellOfOfflineEnd() {
    co_await Until(&SagaMapPage::IsAloneInFront);
    ConfirmationPopupController::SpawnNotice("shop_error_title", "subscription_offline_end", "shop_error_ok");
}

} // namespace

void SubscriptionsConfig::Parse(const AttrDic& config) {
    const auto table = config.TryGet(kKey);
    // Without the table the section keeps the values it had, which are the defaults on a fresh
    // object.
    if (!table)
        return;
    const AttrDic globals = ConfigParser::ParseGlobalJson(table->AsDic()["config"]);
    MinLevel = globals.GetValue("minimum_level").ToInt();
    MinVersion = globals.GetValue("minimum_version").ToString();
    VanityDiscount = globals.GetValue("vanity_discount").ToDouble();
    NoAds = globals.GetValue("no_ads").ToBool();
    ExtraDailySpinTicket = globals.GetValue("extra_daily_spin_ticket").ToInt();
    StoreIcon = globals.GetValue("store_icon").ToString();
    TimeBetweenPurchaseReminder = globals.GetValue("time_between_purchase_reminder").ToLong();
    TimeOfflineBeforeDeactivation = globals.GetValue("time_offline_before_deactivation").ToLong();
    DailyRewards = ResourcePoolParser::TryParse(globals["daily_reward"]);
    const auto ids = globals["enabled_ids"].AsList().ToList<std::string>();
    EnabledIds = {ids.begin(), ids.end()};
}

bool SubscriptionsConfig::IsUserIdEnabled() const { return EnabledIds.contains(Service<IPlayerData>().Id()); }

void SubscriptionsPlayerData::Parse(const AttrDic& document) {
    VisitData(*this, [data = document[kKey].AsDic()]<class T>(const char* key, T& field) {
        field = data.GetValue(key).template ToValue<T>();
    });
}

void SubscriptionsPlayerData::Serialize(AttrDic& document) const {
    AttrDic data;
    VisitData(*this, [&](const char* key, const auto& field) { data.SetValue(key, field); });
    document.Set(kKey, data);
}

// With IsEnabled returning false the answer is no for each item. The last condition pairs the
// trial with players who never subscribed, and the paid product with the others: a free item and
// HasBeenSubscribed false differ, so they match.
bool SubscriptionsManager::IsOnSale(const StoreItem& item) const {
    return IsEnabled() && !IsSubscriptionActive() && item.IsFreePeriod != _data->HasBeenSubscribed;
}

// Applies the same pairing of trial and paid product as IsOnSale, but doesn't ask whether
// subscriptions are enabled. An item that the provider has no product for is passed over, and null
// means that none was found.
const StoreItemProductData* SubscriptionsManager::GetSubscriptionStoreItemProductData() const {
    for (const StoreItem& item : _store->StoreItems)
        if (item.IsSubscription && item.IsFreePeriod != _data->HasBeenSubscribed)
            if (const StoreItemProductData* product = _products->Find(item.ItemId))
                return product;
    return nullptr;
}

void SubscriptionsManager::TryShowSubscriptionPopup(TrackingOpenSource source, ScreenCallback onCreated) {
    const StoreItemProductData* product = GetSubscriptionStoreItemProductData();
    // With no product to offer there is no event and no popup, and onCreated is not called.
    if (!product)
        return;
    AttrDic data;
    data.SetValue("source", EnumUtils::GetDescription(source));
    TrackEvent("subscriptions.screen_open", kKey, data);
    // The product is copied into the callback, so the popup doesn't depend on the provider's
    // pointer staying valid until the screen is made.
    PushPopup("SubscriptionsReminderPopup", [source, onCreated, product = *product](UIScreen& screen) {
        screen.Get<SubscriptionsReminderPopup>()->Init(product, source);
        onCreated(screen);
    });
}

void SubscriptionsManager::OnProductStateChanged(const Purchase::ProductId& productId,
                                                 const Purchase::ProductState& state) {
    if (productId.ProductType != Purchase::PurchaseProductType::Subscription)
        return;
    if (state.Owned()) {
        // The store may report the same product more than once, so it is listed once, while
        // Activate runs each time to renew the timestamp.
        if (std::ranges::count(_ownedProducts, productId) == 0)
            _ownedProducts.push_back(productId);
        Activate(productId.Name);
    } else if (state.Available()) {
        // Say the trial was reported as owned and the paid product then comes as available:
        // nothing is erased, the trial is still listed, and the subscription goes on. Only when
        // the list is empty and the flag was still set does the end follow, so repeated reports
        // don't end it twice.
        std::erase(_ownedProducts, productId);
        // While a trial runs, the product that costs money can be bought: that is no end.
        if (_ownedProducts.empty() && std::exchange(_data->ActiveSubscription, false))
            OnSubscriptionEnd();
    }
}

// Marks a present as due at once, so the buyer needn't wait for the next day.
void SubscriptionsManager::OnSubscriptionPurchase(const std::string& productId) {
    _data->PendingDailyReward = true;
    Activate(productId);
}

void SubscriptionsManager::Activate(const std::string& productId) {
    if (productId.empty())
        return;
    // The event and the notice to listeners belong to the change from inactive to active. If a
    // purchase and the store's own report both arrive, the second one only renews the timestamp
    // below.
    if (!std::exchange(_data->ActiveSubscription, true)) {
        AttrDic data;
        data.SetValue("product_id", productId);
        TrackEvent("subscriptions.activate_subscription", kKey, data);
        _data->HasBeenSubscribed = true;
        SubscriptionActivation();
    }
    _data->ActivationTimestamp = DateUtils::NowServerTimestamp();
}

// Clears the avatar only if it was unlocked by subscription; one gained in another way stays. This
// comes before the vanity check, which has to see the player without it.
void SubscriptionsManager::OnSubscriptionEnd() {
    const auto avatar = _vanity->Config.GetAvatarById(_player->AvatarId);
    if (avatar && avatar->UnlockType == VanityItem::UnlockTypes::UnlockBySubscription)
        _player->AvatarId.clear();
    _vanity->ValidateActiveVanity(); // an avatar gives way to that one
}

// Covers only offline sessions, where no report from the store can be expected; otherwise the end
// comes through OnProductStateChanged. Time counts from the last activation or renewal: with a
// timestamp of 1000 and an allowance of 500, the subscription still runs at 1500 and ends at 1501.
void SubscriptionsManager::OnGameWasLoaded() {
    const std::int64_t end = _data->ActivationTimestamp + _config->TimeOfflineBeforeDeactivation;
    if (!IsSessionOffline() || !_data->ActiveSubscription || DateUtils::NowServerTimestamp() <= end)
        return;
    _data->ActiveSubscription = false;
    OnSubscriptionEnd();
    // The notice waits in a routine, so loading goes on without it.
    World::Current().StartRoutine(TellOfOfflineEnd());
}

bool SubscriptionsManager::PlayerIsEnoughLevel() const { return Service<IPlayerData>().Level() >= _config->MinLevel; }

bool SubscriptionsManager::IsCorrectVersion() const { return VersionUtils::IsAppWithin(_config->MinVersion); }

// The flag holds one present at most: days that pass without a claim don't add up, and a present
// already due is not lost.
void SubscriptionsManager::OnANewDay() { _data->PendingDailyReward |= _data->HasBeenSubscribed; }

void SubscriptionsManager::GiveDailyReward() {
    // The flag is cleared before anything is given, so a repeated call returns here and the
    // present is given once.
    if (!std::exchange(_data->PendingDailyReward, false))
        return;
    LXResourcesUtils::GiveReward(*_player, _config->DailyRewards, kCategory);
    // Extra tickets come on top of the configured rewards, and an amount of zero or less is
    // skipped, so it can't take tickets away.
    if (_config->ExtraDailySpinTicket > 0)
        LXResourcesUtils::ModifyResourceTracked(*_player, ResourceType::SPINNING_WHEEL_TICKET,
                                                _config->ExtraDailySpinTicket, nullptr, kCategory);
}

// These are plain pointers that start as null, and this class neither creates nor deletes what
// they point to.
void SubscriptionsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_data);
    injector.Required(_player);
    injector.Required(_store);
    injector.Required(_products);
    injector.Required(_vanity);
}

} // namespace Lexmoor
