/*
 * Runs in-app purchases through Google Play Billing, which it reaches through `_native`. Init
 * opens the connection and LoadProducts fills two maps of product details. The rest leans on those
 * maps: a product can be bought, or recognised in a purchase, only while its details are held, and
 * Reset drops them. Purchase hands back a pending task; the outcome comes in later through
 * OnPurchasesUpdated and goes down HandlePurchases, HandlePurchase and HandlePurchaseOk.
 * UpdatePurchases sends queried purchases down the same path. The validator at the end builds the
 * server's request from a purchase's signed data.
 */
#include "framework/purchase/google/GooglePurchaseService.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/sync/Command.h"
#include "framework/ui/alerts/AlertInstaller.h"

#include "platform/OpenUrl.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

namespace Brindle::Purchase::Google {
namespace {

constexpr const char* kStoreAddress = "https://play.google.com/store";

} // namespace

void GooglePurchaseService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_native);
    // These three may stay null, so their uses below check for that first.
    injector.Optional(_alertViewFactory, Alert::AlertViewServiceTags::Native);
    injector.Optional(_connWatcher);
    injector.Optional(_session);
    BasePlatformPurchaseService::InjectMembers(injector);
}

Task<bool> GooglePurchaseService::Init(CancellationToken cancellation) {
    // A missing watcher doesn't hold the connection back. This exit shows no alert, since being
    // offline says nothing about billing on the phone.
    if ((_connWatcher && _connWatcher->Connectivity() == Connectivity::ConnectivityStatus::Disconnected) ||
        (_session && _session->Session() == Connectivity::SessionMode::Offline))
        co_return false;
    const BillingResult result = co_await _native->StartConnection(cancellation);
    // Has to come before Check: unavailable billing is an expected answer that gives false, while
    // other failures are left to Check.
    if (result.BillingUnavailable()) {
        ShowBillingUnavailableAlert();
        co_return false;
    }
    result.Check("StartConnection");
    co_return true;
}

void GooglePurchaseService::Reset(ResetCause cause) {
    _productDetails.clear();
    _skuDetails.clear();
    _native->EndConnection();
    _lastProductId = {};
    // Other causes keep the flag and the alert's state, so connecting again within the same game
    // doesn't bring the alert up a second time.
    if (cause == ResetCause::GameEnd) {
        _gameLoaded = false;
        _billingUnavailableAlertState = BillingUnavailableAlertStateType::Unknown;
        _alert = nullptr;
    }
    BasePlatformPurchaseService::Reset(cause);
}

// Products

Task<ProductList> GooglePurchaseService::LoadProducts(std::vector<ProductId> productIds,
                                                      CancellationToken cancellation) {
    // A query takes a single product type, so the ids are split by type first. If A and B map to
    // INAPP and S to SUBS, then A, S, B becomes INAPP: A, B and SUBS: S. The result follows the
    // groups, not the order of the request.
    std::vector<std::pair<ProductType, std::vector<ProductId>>> groups;
    for (const ProductId& id : productIds) {
        const ProductType type = ProductTypeExtensions::FromGeneric(id.ProductType);
        auto group = std::ranges::find(groups, type, [](const auto& entry) { return entry.first; });
        // Inserting may move the vector's storage, so `group` takes the returned iterator before
        // it is used.
        if (group == groups.end())
            group = groups.insert(group, {type, {}});
        group->second.push_back(id);
    }
    ProductList products;
    for (const auto& [type, ids] : groups)
        for (const Product& product : co_await LoadProducts(type, ids, cancellation))
            products.push_back(product);
    co_return products;
}

// Asks for ProductDetails first and falls back to SkuDetails if the phone's store doesn't support
// that. Each product lands in the map that matches its kind, and that map later decides how it is
// bought and consumed. Ids the store doesn't return are simply missing from the list.
Task<ProductList> GooglePurchaseService::LoadProducts(ProductType type, std::vector<ProductId> productIds,
                                                      CancellationToken cancellation) {
    std::vector<std::string> storeIds;
    for (const ProductId& id : productIds)
        storeIds.push_back(id.StoreSpecificId);
    ProductList products;
    // By the game's own id: the store knows neither its name nor whether it can be owned.
    const auto add = [&](const std::string& storeId, const auto& details, auto& allDetails) {
        // The first requested id with this store id wins; a product that matches none of them is
        // dropped.
        const auto id = std::ranges::find(productIds, storeId, &ProductId::StoreSpecificId);
        if (id == productIds.end())
            return;
        products.push_back(details.ToGeneric(*id));
        // Replaces details from an earlier load, so a purchase is launched with the latest ones.
        allDetails.insert_or_assign(*id, details);
    };

    const auto details = co_await _native->QueryProductDetails(type, storeIds, cancellation);
    // Must be tested before CheckDetails, which would treat the missing feature as a failure and
    // never reach the older query.
    if (details.Result.ResponseCode != BillingResponseCode::FEATURE_NOT_SUPPORTED) {
        CheckDetails(details.Result, "QueryProductDetails");
        for (const ProductDetails& found : details.Items)
            add(found.ProductId, found, _productDetails);
        co_return products;
    }

    const auto skus = co_await _native->QuerySkuDetails(type, storeIds, cancellation);
    CheckDetails(skus.Result, "QuerySkuDetails");
    for (const SkuDetails& found : skus.Items)
        add(found.Sku, found, _skuDetails);
    co_return products;
}

/// Here an unavailable service is no temporary failure: the player has to do something.
void GooglePurchaseService::CheckDetails(const BillingResult& result, const std::string& operation) {
    if (result.ResponseCode != BillingResponseCode::SERVICE_UNAVAILABLE)
        return result.Check(operation);
    ShowBillingUnavailableAlert();
    // The alert doesn't replace the error: the load still fails for the caller.
    std::rethrow_exception(result.ToErrorException(operation));
}

// Buying

Task<DetailedPurchaseResult> GooglePurchaseService::Purchase(ProductId productId) {
    // Added before the store is asked, so that an outcome finds the entry waiting. From here on
    // errors go into this task and aren't thrown at the caller.
    const Task<DetailedPurchaseResult> purchase = _pendingPurchases.Add(productId);
    // Set before the launch, because an update without purchases names no product and
    // HandlePurchases then falls back on this one.
    _lastProductId = productId;
    try {
        _delegate->BeforePurchaseRequest(productId);
        const BillingResult result = LaunchBillingFlow(productId);
        // Runs before Check, so the delegate gets its second call even when the launch returned a
        // failure. If the launch throws, that call is skipped.
        _delegate->AfterPurchaseRequest(productId);
        // A good result only means that the purchase screen was opened. The purchase itself is
        // answered by OnPurchasesUpdated.
        result.Check("Purchase");
    } catch (...) {
        _pendingPurchases.TrySetException(productId, std::current_exception());
    }
    return purchase;
}

// ProductDetails win if a product is in both maps. With neither, for instance after a Reset
// without a new load, it throws, and Purchase puts that exception into the pending task.
BillingResult GooglePurchaseService::LaunchBillingFlow(const ProductId& productId) const {
    if (const auto details = _productDetails.find(productId); details != _productDetails.end())
        return _native->LaunchBillingFlow(details->second, details->second.DefaultOfferIndex());
    if (const auto details = _skuDetails.find(productId); details != _skuDetails.end())
        return _native->LaunchBillingFlow(details->second);
    throw InvalidOperationException("detail for \"" + productId.ToString() + "\" not found)");
}

void GooglePurchaseService::OnPurchasesUpdated(const BillingResult& billingResult,
                                               const std::vector<Google::Purchase>& purchases) {
    // HandlePurchases takes its arguments by value, so the coroutine keeps its own copies after
    // these references are gone. Nobody awaits it, and as the store passes no token it runs under
    // GameToken().
    HandlePurchases(billingResult, purchases, GameToken()).Forget();
}

// Queries both product types in turn and handles what it finds as if the store had just reported
// it. The returned ids cover purchases in whatever state, PENDING ones too. If the first query
// fails, the second isn't made.
Task<std::vector<ProductId>> GooglePurchaseService::UpdatePurchases(CancellationToken cancellation) {
    std::vector<ProductId> held;
    for (const ProductType type : {ProductType::INAPP, ProductType::SUBS}) {
        const auto purchases = co_await _native->QueryPurchases(type, cancellation);
        purchases.Result.Check("UpdatePurchases");
        for (const Google::Purchase& purchase : purchases.Items)
            std::ranges::copy(GetPurchaseProductIds(purchase), std::back_inserter(held));
        co_await HandlePurchases(purchases.Result, purchases.Items, cancellation);
    }
    co_return held;
}

Task<> GooglePurchaseService::HandlePurchases(BillingResult result, std::vector<Google::Purchase> purchases,
                                              CancellationToken cancellation) {
    // A failure such as a cancelled screen can arrive with an empty list, and is then answered for
    // the last requested product with an empty order id. An empty list with a good result, as from
    // a query that found nothing, answers nobody.
    if (purchases.empty() && !result.Success() && !ProductId::IsNullOrEmpty(_lastProductId))
        co_await Answer(_lastProductId, {}, HandlePurchase(_lastProductId, result, nullptr, cancellation));
    // An order may hold several products and each gets its own answer: one order with two loaded
    // products leads to two Answer calls with the same order id. They run one after the other.
    for (const Google::Purchase& purchase : purchases)
        for (const ProductId& productId : GetPurchaseProductIds(purchase))
            co_await Answer(
                productId, purchase.OrderId,
                HandlePurchase(productId, result, std::make_shared<Google::Purchase>(purchase), cancellation));
}

/// None for products that were never loaded.
std::vector<ProductId> GooglePurchaseService::GetPurchaseProductIds(const Google::Purchase& purchase) const {
    const auto holds = [&](const std::string& id) {
        return std::ranges::find(purchase.Products, id) != purchase.Products.end();
    };
    std::vector<ProductId> productIds;
    for (const auto& [id, details] : _productDetails)
        if (holds(details.ProductId))
            productIds.push_back(id);
    for (const auto& [id, details] : _skuDetails)
        if (holds(details.Sku))
            productIds.push_back(id);
    return productIds;
}

Task<DetailedPurchaseResult> GooglePurchaseService::HandlePurchase(ProductId productId, BillingResult result,
                                                                   PurchasePtr purchase,
                                                                   CancellationToken cancellation) {
    // Both this case and the cancelled one must be taken out before Check, since they have answers
    // of their own and aren't errors.
    if (result.ResponseCode == BillingResponseCode::ITEM_ALREADY_OWNED)
        co_return co_await HandleItemAlreadyOwned(productId, cancellation);
    if (result.Canceled())
        co_return DetailedPurchaseResult{PurchaseResultState::Canceled, purchase ? purchase->OrderId : ""};
    // `purchase` is null only when HandlePurchases had a failed result without purchases, so this
    // line normally stops such a call before HandlePurchaseOk.
    result.Check("HandlePurchase");
    co_return co_await HandlePurchaseOk(productId, purchase, cancellation);
}

// The store refused a new purchase because an older one is still held, so that one is looked up
// and completed in its place. With several matches each is handled and the last result is
// returned; with none it throws.
Task<DetailedPurchaseResult> GooglePurchaseService::HandleItemAlreadyOwned(ProductId productId,
                                                                           CancellationToken cancellation) {
    const auto owned =
        co_await _native->QueryPurchases(ProductTypeExtensions::FromGeneric(productId.ProductType), cancellation);
    owned.Result.Check("HandleItemAlreadyOwned.QueryPurchases");
    std::optional<DetailedPurchaseResult> result;
    for (const Google::Purchase& purchase : owned.Items)
        if (purchase.IsProduct(productId))
            result = co_await HandlePurchaseOk(productId, std::make_shared<Google::Purchase>(purchase), cancellation);
    if (!result)
        throw InvalidOperationException("HandleItemAlreadyOwned.QueryPurchases missing purchase \"" + productId.Name +
                                        "\"");
    // Tells the caller that the order wasn't made by this request. A purchase that is still
    // PENDING gets the mark too, with the state Deferred.
    result->IsEarlierOrder = true;
    co_return *result;
}

Task<DetailedPurchaseResult> GooglePurchaseService::HandlePurchaseOk(ProductId productId, PurchasePtr purchase,
                                                                     CancellationToken cancellation) {
    if (ProductId::IsNullOrEmpty(productId))
        throw ArgumentNullException("productId");
    if (!purchase)
        throw ArgumentNullException("purchase");
    switch (purchase->PurchaseState) {
    case PurchaseState::PURCHASED:
        co_await FinishPurchase(productId, *purchase, cancellation);
        co_return DetailedPurchaseResult{PurchaseResultState::Finished, purchase->OrderId};
    // Not paid yet, so FinishPurchase must not run. A later update or UpdatePurchases brings the
    // purchase here again once its state has changed.
    case PurchaseState::PENDING:
        co_return DetailedPurchaseResult{PurchaseResultState::Deferred, purchase->OrderId};
    default:
        throw InvalidOperationException("unknown purchase state " + EnumName(purchase->PurchaseState));
    }
}

/// Consumables that were loaded as `SkuDetails` are not acknowledged.
Task<> GooglePurchaseService::Consume(ProductId productId, Google::Purchase purchase, CancellationToken cancellation) {
    const bool isConsumable = productId.ProductType == PurchaseProductType::Consumable;
    // A consumable with ProductDetails is acknowledged and then consumed, one without them is only
    // consumed, and other products are only acknowledged. If acknowledging fails, Check keeps the
    // consume step from running.
    if (!isConsumable || _productDetails.contains(productId))
        (co_await _native->AcknowledgePurchase(purchase.PurchaseToken, cancellation)).Check("Acknowledge");
    if (isConsumable)
        (co_await _native->Consume(purchase.PurchaseToken, cancellation)).Check("Consume");
}

// The alert

void GooglePurchaseService::OnGameWasLoaded() {
    _gameLoaded = true;
    if (_billingUnavailableAlertState == BillingUnavailableAlertStateType::Pending)
        ShowBillingUnavailableAlert();
}

// Moves from Unknown to Pending to Shown. If Init finds billing unavailable while the game still
// loads, the state stops at Pending and OnGameWasLoaded calls again to show the alert. Without a
// view factory it stays Pending.
void GooglePurchaseService::ShowBillingUnavailableAlert() {
    if (_billingUnavailableAlertState == BillingUnavailableAlertStateType::Shown)
        return;
    _billingUnavailableAlertState = BillingUnavailableAlertStateType::Pending;
    if (!_gameLoaded || !_alertViewFactory)
        return;
    // Set before the alert is built and kept after it is closed, so further failures in this game
    // return at the top.
    _billingUnavailableAlertState = BillingUnavailableAlertStateType::Shown;
    _alert = _alertViewFactory->Create("");
    _alert->SetTitle("Google Billing is Unavailable");
    _alert->SetMessage("Google Billing is unavailable, purchases will not work. Please make sure that you are logged "
                       "into Google Play.");
    _alert->SetButtons({"Ok", "Cancel"});
    _alert->Show([this](int button) {
        // Buttons count from zero: 0 is "Ok" and opens the store, 1 is "Cancel" and only closes.
        if (button == 0)
            OpenUrl(kStoreAddress);
        // Comes last because dropping the alert may destroy this callback along with it.
        _alert = nullptr;
    });
}

// Validation

Task<purchaseV2::ValidationResponse> GooglePurchaseValidator::ValidatePurchase(ProductId productId, Purchase purchase,
                                                                               CancellationToken cancellation) {
    purchaseV2::ValidationRequest request;
    // The JSON goes out exactly as the store gave it: the signature covers that text, so building
    // it anew from parsed fields would no longer match.
    request.mutable_google_play()->set_transaction_data(purchase.OriginalJson);
    request.mutable_google_play()->set_signature(purchase.Signature);
    request.mutable_google_play()->set_order_id(purchase.OrderId);
    return DoValidatePurchase(productId, request, cancellation);
}

// Reports the order by its id and the store's name only; the signed data isn't sent along.
Task<> GooglePurchaseValidator::SyncPurchase(Purchase purchase) {
    return DoSyncPurchase(std::make_shared<ServerSync::PurchaseCommand>(purchase.OrderId, "google_play"));
}

} // namespace Brindle::Purchase::Google
