/*
 * Carries a store purchase from the screen that starts it to the reward, and tells listeners and
 * analytics how it went. Buy remembers the started purchase and Run waits for the platform; the
 * reward itself comes through GrantPurchase, which may arrive during that wait or long after. Both
 * share one StartedPurchase: a grant that matches it pays the player directly and marks it, and
 * Run then stays silent. A grant that matches no started purchase goes to the inbox.
 */
#include "game/store/purchase/GameStorePurchaseHandler.h"

#include "game/contracts/features/Features.h"
#include "game/contracts/social/IInbox.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/purchase/GrantedOrders.h"
#include "game/store/purchase/PurchaseBlockerController.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/purchase/PurchaseErrors.h"
#include "framework/purchase/PurchaseExtensions.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

constexpr const char* kCategory = "store";

void Track(const std::string& event, const StoreItem& item, const std::string& source) {
    AttrDic purchase;
    purchase.Set("source", source.empty() ? AttrValue() : AttrValue(source));
    purchase.SetValue("item_id", item.ItemId);
    purchase.SetValue("product_id", item.IapId);
    purchase.SetValue("tracking_info", item.TrackingInfo);
    TrackEvent(event, "purchase", purchase);
}

/// The source travels with the order, however late that is granted.
std::string SourceOf(const Purchase::PurchaseContext& context) {
    return context && context->is_string() ? context->get<std::string>() : "";
}

} // namespace

void GameStorePurchaseHandler::StartPurchase(const StoreItem& item, GameStoreTrackingSource source,
                                             PurchaseCallbacks callbacks, UI::UIScreen* sellerToReplace) {
    // The lambda copies the item and the callbacks, so it doesn't depend on the caller's
    // references.
    PushPopup<PurchaseBlockerController>("PurchaseBlocker", [=, this](PurchaseBlockerController& blocker) {
        blocker.Init(*this, item, source, callbacks);
    });
    if (sellerToReplace)
        UI::Screens().Hide(sellerToReplace, true, true);
}

void GameStorePurchaseHandler::Buy(const StoreItem& item, GameStoreTrackingSource source, Feedback feedback) {
    // A second Buy takes this place, but the earlier Run still holds its own purchase and reports
    // to its own screen.
    _started = std::make_shared<StartedPurchase>(item, EnumName(source), std::move(feedback));
    Run(_started).Forget();
}

Task<> GameStorePurchaseHandler::Run(std::shared_ptr<StartedPurchase> purchase) {
    using enum Purchase::PurchaseResultState;
    // The reference stays valid across the wait because the coroutine owns its shared pointer to
    // the purchase.
    const StoreItem& item = purchase->Item;
    bool hasFailed = false, isUnpaid = false;
    try {
        const auto result = co_await _purchases->Purchase(
            StoreModel::ProductIdOf(item), std::make_shared<const nlohmann::ordered_json>(purchase->Source));
        // A deferred result counts as unpaid only if the order is an earlier one. It is still
        // tracked as a cancel, like other results that aren't Finished.
        isUnpaid = result.State == Deferred && result.IsEarlierOrder;
        if (result.State != Finished) {
            OnPurchaseCancel(item, purchase->Source);
            Track("purchase.cancel", item, purchase->Source);
        }
    } catch (const Exception& error) { // also when the store's connection was cut off
        Log::b(std::string("A purchase failed: ") + error.what());
        hasFailed = true;
        isUnpaid = dynamic_cast<const Purchase::ProductPendingException*>(&error);
    }
    // A newer purchase may have taken the place meanwhile and must not be cleared. Once it is
    // empty, a late grant goes to the inbox.
    if (_started == purchase)
        _started = nullptr;
    // OnGranted has already answered the screen, so no second feedback follows.
    if (purchase->IsGranted)
        co_return;
    if (hasFailed) {
        OnPurchaseFailure(item, purchase->Source);
        Track("purchase.failure", item, purchase->Source);
    }
    // Unpaid goes before failed: a pending product is tracked as a failure, yet the screen hears
    // onUnpaid. A Finished result without a grant ends in onNothing.
    const auto& [onGranted, onFailed, onUnpaid, onNothing] = purchase->Feedback;
    (isUnpaid ? onUnpaid : hasFailed ? onFailed : onNothing)();
}

Task<Purchase::GrantResult> GameStorePurchaseHandler::GrantPurchase(Purchase::ProductId productId, std::string orderId,
                                                                    Purchase::PurchaseContext context, bool) {
    using enum Purchase::GrantResult;
    // A grant that could not be saved comes again: all that is missing is the save.
    if (!orderId.empty() && _grantedOrders->Contains(orderId))
        co_return _saver->SaveLocalGame() ? AlreadyGranted : Failed;

    // Only the purchase that a screen has started is that screen's.
    const auto awaited = _started && !_started->IsGranted && _started->Feedback.OnGranted &&
                                 StoreModel::ProductIdOf(_started->Item) == productId
                             ? _started
                             : nullptr;
    // For an awaited purchase the item is the one the screen sold, without another search in the
    // catalogue.
    const StoreItem* found = awaited ? &awaited->Item : _store->GetPaidItem(productId.Name);
    if (!found) {
        Log::e("StoreItem with iapId = " + productId.Name + " does not exist");
        co_return Failed;
    }
    const char* category = _piggyBank->IsPiggyBankPurchase(*found) ? "piggy_bank" : kCategory;
    // PrepareClone takes this by reference and may change it, so it is read only after that call.
    std::string subcategory = awaited ? found->IapId : found->TrackingInfo;
    const StoreItem item = PrepareClone(*found, subcategory, awaited != nullptr);
    // Refused before anything is given or recorded. Subscriptions and products bought through
    // Purchase may have an empty reward.
    if (item.Reward->IsEmpty() && !item.IsSubscription && !_costs.contains(item.IapId)) {
        Log::e("The paid order of " + productId.Name + " brings nothing yet; it stays open");
        co_return Failed;
    }
    OnPaid(item);
    if (awaited)
        LXResourcesUtils::GiveRewardOrPayCost(*_player, *item.Reward, true, nullptr, category, subcategory);
    else
        SendToInbox(item, subcategory, orderId);
    // Recorded before the save. If order A7 is given but the save fails, the answer is Failed;
    // when A7 comes again it is found here, and just the save is repeated, not the reward.
    if (!orderId.empty())
        _grantedOrders->Add({orderId, item.ItemId, *item.Reward, !awaited});
    const std::string source = SourceOf(context);
    if (!awaited)
        Track("purchase.inbox", item, source);
    OnPurchaseSuccess(item, source);
    Track("purchase.success", item, source);
    if (awaited) {
        // Set before the callback, so that a grant arriving from within it no longer takes this
        // purchase for its own.
        awaited->IsGranted = true;
        awaited->Feedback.OnGranted(item);
    }
    co_return _saver->SaveLocalGame() ? Granted : Failed;
}

StoreItem GameStorePurchaseHandler::PrepareClone(const StoreItem& item, std::string& subcategory,
                                                 bool isAwaited) const {
    // A copy, so that the catalogue's item keeps its own reward. The copy's reward is never null,
    // which lets GrantPurchase and SendToInbox use it unchecked.
    StoreItem clone = item;
    ResourcePool reward = item.Reward ? *item.Reward : ResourcePool();
    // The bank's content replaces the item's reward instead of adding to it.
    if (_piggyBank->IsPiggyBankPurchase(item))
        reward = isAwaited ? _piggyBank->EmptyBank(subcategory) : _piggyBank->EmptyBankForInbox(subcategory);
    _gacha->PrepareResourcePool(reward);
    clone.Reward = std::make_shared<ResourcePool>(reward);
    return clone;
}

void GameStorePurchaseHandler::SendToInbox(const StoreItem& item, const std::string& subcategory,
                                           const std::string& orderId) {
    // A subscription without a reward, for example, needs no letter.
    if (item.Reward->IsEmpty())
        return;
    RewardInboxMessage letter("inbox_purchase_title", "inbox_purchase_body", "tid_accept", kCategory, *item.Reward,
                              "inbox_" + subcategory);
    // Derived from the order, so the same order gives the same id: A7 becomes order-A7.
    if (!orderId.empty())
        letter.MessageId = "order-" + orderId;
    _inbox->SendToSelf(letter, {"PURCHASE"});
}

void GameStorePurchaseHandler::RestorePurchases(Callback<const ErrorPtr&> onDone) {
    Purchase::PurchaseServiceExtensions::RestorePurchasesCallback(*_purchases, std::move(onDone));
}

void GameStorePurchaseHandler::Purchase(const std::string& productIdName, ErrorDelegate finished) {
    // Noted before the purchase starts, since GrantPurchase would otherwise refuse the product if
    // its reward is empty. This path sets no started purchase, so its outcome goes to the delegate
    // and not to a screen's feedback.
    _costs.insert(productIdName);
    if (const StoreItem* item = _store->GetStoreItemWithIapId(productIdName, true))
        Purchase::PurchaseServiceExtensions::PurchaseCallback(*_purchases, StoreModel::ProductIdOf(*item),
                                                              std::move(finished));
    else if (finished)
        finished(std::make_shared<ErrorHandling::Error>("No item has the product " + productIdName));
}

void GameStorePurchaseHandler::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_store);
    injector.Required(_grantedOrders);
    injector.Required(_saver);
    injector.Required(_gacha);
    injector.Required(_piggyBank);
    injector.Required(_inbox);
    injector.Required(_purchases);
}

} // namespace Lexmoor
