/*
 * Runs the subscription's popups: the list of daily benefits, the offer to subscribe and the claim
 * of the daily present. Amounts come from the configuration held by SubscriptionsManager, and
 * purchases and claims are reported back to it, so the popups keep no subscription state of their
 * own. The offer must be given its product and source through Init before its screen is shown,
 * because tracking and purchase both read them. A successful purchase is first recorded in the
 * manager, and then the reward popup opens.
 */
#include "game/store/subscriptions/SubscriptionPopups.h"

#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/subscriptions/SubscriptionsManager.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

using Locale::LocalizeTextKey;

namespace {

constexpr int kMostRewards = 4;

// Keeps the key that the text already has and adds the value as its parameter, so the wording
// stays with the popup's layout and only the number or price comes from code.
void SetParameter(Locale::LocalizedTextBase& text, const FormatValue& value) {
    text.SetLocalizedTextKey(LocalizeTextKey(text.Key()).AddParamValue(value));
}

} // namespace

void SubscriptionsPopupInfo::OnStart() {
    const SubscriptionsConfig& config = Service<SubscriptionsManager>().Config();
    const ResourcePool& daily = config.DailyRewards;
    SetParameter(*_coins, daily.Get(ResourceType::GOLD));
    // Both kinds of hint are shown as one number: 2 plain and 1 super hint read as 3.
    SetParameter(*_hints, daily.Get(ResourceType::POWER_UP_HINT) + daily.Get(ResourceType::POWER_UP_SUPER_HINT));
    SetParameter(*_spins, daily.Get(ResourceType::VIP_SPINNING_WHEEL_TICKET) + config.ExtraDailySpinTicket);
}

void SubscriptionsPopupInfo::OnPressClose() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void SubscriptionsReminderPopup::Init(const StoreItemProductData& product, TrackingOpenSource source,
                                      Callback<> onClose) {
    _product = product;
    _source = source;
    _onClose = std::move(onClose);
    // The free week is advertised only to players who have never subscribed, the same condition by
    // which the manager picks the trial product.
    _freeWeek->SetActive(!Service<SubscriptionsManager>().PlayerData().HasBeenSubscribed);
    // Without a store product there is no price to show, and the parameter is an empty string.
    SetParameter(*_subscribeText, product.IapProduct ? product.IapProduct->FormattedPrice : "");
    UIScreen& screen = *Get<UIScreen>();
    // The handlers are added here, so Init has to run before the screen's Show event, or the
    // opening would not be tracked.
    screen.Show.Add(Bind(this, [this](UIScreen&) { TrackShown(); }));
    screen.Remove.Add(Bind(this, [this](UIScreen&) { _tracking.Closed(); }));
}

// The source decides how the opening is reported. The vanity and shop items pass no source of
// their own, while the reminder and the admin panel pass theirs. Any other source is logged as an
// error, and only if Opened returns true.
void SubscriptionsReminderPopup::TrackShown() {
    using enum TrackingOpenSource;
    if (_source == SubscriptionsPopup_VanityItem || _source == SubscriptionsPopup_ShopItem)
        _tracking.Shown(std::nullopt, false, "subscriptions", _product);
    else if (_source == SubscriptionsPopup_Reminder || _source == AdminPanel)
        _tracking.Shown(_source, true, "subscriptions", _product);
    else if (_tracking.Opened("subscriptions", _product))
        Log::e("Invalid source opening subscription " + EnumUtils::GetDescription(_source));
}

void SubscriptionsReminderPopup::OnPressClose() {
    _onClose();
    PopPopup(*this);
    Audio::Play("btn_close");
}

void SubscriptionsReminderPopup::OnPressPurchase() {
    _tracking.CloseReason = "purchase";
    // The callback holds a copy of the product id and not the popup, so it can still run after
    // this popup is gone. The purchase is recorded before the reward popup opens, so that popup
    // meets the updated player data.
    const auto onSuccess = [productId = _product.Item.IapId] {
        Service<SubscriptionsManager>().OnSubscriptionPurchase(productId);
        PushPopup("SubscriptionsRewardPopup");
    };
    Service<IGameStorePurchaseHandler>().StartPurchase(
        _product.Item, GameStoreTrackingSource::SubscriptionsReminderPopup, {.OnSuccess = onSuccess}, Get<UIScreen>());
}

void SubscriptionsDailyRewardPopup::OnStart() {
    const SubscriptionsConfig& config = Service<SubscriptionsManager>().Config();
    ResourcePool daily = config.DailyRewards, shown;
    daily.Set(LXResourcesUtils::ResourceTypeToName(ResourceType::SPINNING_WHEEL_TICKET), config.ExtraDailySpinTicket);
    // Takes entries in the pool's own order until four are shown; further ones are left out of the
    // popup. This works on copies, so neither the configuration nor the reward that is given
    // changes.
    for (const auto& [name, amount] : daily)
        if (shown.Count() < kMostRewards)
            shown.Set(name, amount);
    _rewards->SetResourceViews(shown);
}

// The manager clears its pending flag as it gives the reward, so a second press before the popup
// is gone gives nothing more.
void SubscriptionsDailyRewardPopup::Claim() {
    Audio::Play("btn_close");
    Service<SubscriptionsManager>().GiveDailyReward();
    PopPopup(*this);
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void SubscriptionsPopupInfo::VisitFields(FieldVisitor& fields) {
    fields.Required("coins", _coins);
    fields.Required("hints", _hints);
    fields.Required("spins", _spins);
    fields.Operation<&SubscriptionsPopupInfo::OnPressClose>("Close", this);
}

void SubscriptionsReminderPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("freeWeek", _freeWeek);
    fields.Required("subscribeText", _subscribeText);
    fields.Operation<&SubscriptionsReminderPopup::OnPressClose>("Close", this);
    fields.Operation<&SubscriptionsReminderPopup::OnPressPurchase>("Buy", this);
}

void SubscriptionsDailyRewardPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("rewards", _rewards);
    fields.Operation<&SubscriptionsDailyRewardPopup::Claim>("Claim", this);
}

} // namespace Lexmoor
