/*
 * Runs in-app purchases through StoreKit, reached through `_native`, and has them validated and
 * restored by the server. Init prepares the hashed user id that payments and restores carry, and
 * LoadProducts fills `_products`, by which transactions are matched to the game's ids. New
 * transactions from OnTransactionsUpdated and queued ones from UpdatePurchases both pass through
 * HandleTransactions. A paid transaction is closed in Consume, a failed one directly in
 * HandleTransaction. The validator and the restore platform send the device's receipt to the
 * server.
 */
#include "framework/purchase/ios/IosPurchaseService.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/sync/Command.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/login/IUserService.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

namespace Brindle::Purchase::IOS {
namespace {

using Connectivity::ConnectivityStatus;

/// The same for every install of this player: eight groups of eight digits, from the id in UTF-16.
std::string HashOf(std::uint64_t userId) {
    // Writes each digit as two bytes, low byte first: 42 becomes '4', 0, '2', 0. Changing this
    // changes the hash for the same player.
    std::string text;
    for (const char digit : std::to_string(userId))
        text.append({digit, '\0'});
    std::string hash = CryptographyUtils::SHA256(text);
    // Goes from the back so that an insertion doesn't shift the places still to come. Dashes go in
    // at 56, 48 and so on down to 8: seven dashes, so 64 digits become 71 characters.
    for (size_t at = 56; at > 0; at -= 8)
        hash.insert(at, "-");
    return hash;
}

} // namespace

void IosPurchaseService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_userService);
    injector.Required(_native);
    injector.Optional(_connWatcher);
    BasePlatformPurchaseService::InjectMembers(injector);
}

Task<bool> IosPurchaseService::Init(CancellationToken) {
    if (_connWatcher && _connWatcher->Connectivity() == ConnectivityStatus::Disconnected)
        co_return false;
    // Purchase and RestorePurchases send this value, so Init has to get this far before either is
    // used.
    _hashedUserId = HashOf(_userService->UserId());
    co_return true;
}

void IosPurchaseService::Reset(ResetCause cause) {
    // Until products are loaded again, transactions match no id and HandleTransaction refuses them
    // without finishing them.
    _products.clear();
    BasePlatformPurchaseService::Reset(cause);
}

// True only for a known connection. Without a watcher it is false, whereas Init goes ahead in that
// case.
bool IosPurchaseService::IsConnected() const {
    return _connWatcher && _connWatcher->Connectivity() == ConnectivityStatus::Connected;
}

Task<ProductList> IosPurchaseService::LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) {
    std::vector<std::string> storeIds;
    for (const ProductId& id : productIds)
        storeIds.push_back(id.StoreSpecificId);
    RequestProductsResponse found;
    try {
        found = co_await _native->RequestProducts(storeIds, cancellation);
    } catch (const NSErrorException& e) {
        // Error code 0 without a known connection counts as being offline: `found` stays empty and
        // so does the returned list. Other codes, or code 0 while connected, go to the caller.
        if (e.Code() != 0 || IsConnected())
            throw;
    }
    ProductList products;
    for (const SKProduct& product : found.Products) {
        // The store returns only its own identifier, so name and type come from the requested id.
        // Products that weren't asked for are skipped.
        const auto id = std::ranges::find(productIds, product.ProductIdentifier, &ProductId::StoreSpecificId);
        if (id == productIds.end())
            continue;
        products.push_back(product.ToGeneric(id->Name, id->ProductType));
        std::erase(_products, *id); // its id in the store may be another one by now
        _products.push_back(products.back().Id);
    }
    co_return products;
}

Task<DetailedPurchaseResult> IosPurchaseService::Purchase(ProductId productId) {
    // Checked before the purchase is added, so no pending entry is left behind. The error comes in
    // the task, as later ones do.
    if (!_native->CanMakePayments())
        return Task<DetailedPurchaseResult>::FromException(std::make_exception_ptr(Exception("payments are disabled")));
    const Task<DetailedPurchaseResult> purchase = _pendingPurchases.Add(productId);
    try {
        _delegate->BeforePurchaseRequest(productId);
        // Only queues the payment, for a quantity of one. The outcome arrives through
        // OnTransactionsUpdated, and the store sees the hash, not the plain user id.
        _native->AddPayment(productId.StoreSpecificId, _hashedUserId, 1);
        _delegate->AfterPurchaseRequest(productId);
    } catch (...) {
        _pendingPurchases.TrySetException(productId, std::current_exception());
    }
    return purchase;
}

Task<> IosPurchaseService::RestorePurchases(CancellationToken cancellation) {
    return _native->RestoreCompletedTransactions(_hashedUserId, cancellation);
}

Task<std::vector<ProductId>> IosPurchaseService::UpdatePurchases(CancellationToken cancellation) {
    // Works on a copy of the list, because handling may finish transactions while the loop runs.
    const auto transactions = _native->Transactions();
    std::vector<ProductId> held;
    for (const SKPaymentTransaction& transaction : transactions)
        held.push_back(GetTransactionProductId(transaction));
    co_await HandleTransactions(transactions, cancellation);
    co_return held;
}

void IosPurchaseService::OnTransactionsUpdated(const std::vector<SKPaymentTransaction>& transactions) {
    // HandleTransactions copies the list, so it may run on after this reference is gone. Nobody
    // awaits it.
    HandleTransactions(transactions, GameToken()).Forget();
}

Task<> IosPurchaseService::HandleTransactions(std::vector<SKPaymentTransaction> transactions,
                                              CancellationToken cancellation) {
    // One at a time: the next transaction waits until the previous one has been answered.
    for (const SKPaymentTransaction& transaction : transactions) {
        const ProductId productId = GetTransactionProductId(transaction);
        co_await Answer(productId, transaction.TransactionIdentifier,
                        HandleTransaction(productId, transaction, cancellation));
    }
}

/// None for a product that isn't loaded.
ProductId IosPurchaseService::GetTransactionProductId(const SKPaymentTransaction& transaction) const {
    const auto found = std::ranges::find(_products, transaction.ProductIdentifier, &ProductId::StoreSpecificId);
    return found == _products.end() ? ProductId() : *found;
}

Task<DetailedPurchaseResult> IosPurchaseService::HandleTransaction(ProductId productId,
                                                                   SKPaymentTransaction transaction,
                                                                   CancellationToken cancellation) {
    using enum SKPaymentTransactionState;
    // Stops before the switch, so a transaction of an unloaded product isn't finished, not even a
    // failed one. StoreKit keeps unfinished transactions and delivers them again.
    if (ProductId::IsNullOrEmpty(productId))
        throw ArgumentNullException("productId");
    const std::string& id = transaction.TransactionIdentifier;
    switch (transaction.TransactionState) {
    // Not an outcome yet, so no result state fits; the exception has a type of its own to tell it
    // from real failures.
    case Purchasing:
        throw PurchaseInProgressException("transaction still in purchasing state");
    case Purchased:
    case Restored:
        // Restored transactions take the same way as new ones. The transaction isn't closed at
        // this point; that is the job of Consume.
        co_await FinishPurchase(productId, transaction, cancellation);
        co_return DetailedPurchaseResult{PurchaseResultState::Finished, id};
    case Failed:
        // Nothing was paid, so it can be closed right away. This must come before the throw, or a
        // real error would leave it in the queue.
        _native->FinishTransaction(id);
        if (!transaction.Cancelled())
            std::rethrow_exception(transaction.ToException());
        co_return DetailedPurchaseResult{PurchaseResultState::Canceled, id};
    // Waits for someone else's approval. It stays unfinished so that its final state can still
    // arrive.
    case Deferred:
        co_return DetailedPurchaseResult{PurchaseResultState::Deferred, id};
    }
    throw InvalidOperationException("unknown transaction state " + EnumName(transaction.TransactionState));
}

// StoreKit has one closing step for products of every type, so the product id isn't needed. Once
// finished, a transaction isn't delivered again, so this belongs after the purchase has been dealt
// with.
Task<> IosPurchaseService::Consume(ProductId, SKPaymentTransaction transaction, CancellationToken) {
    _native->FinishTransaction(transaction.TransactionIdentifier);
    co_return;
}

// Validation

void IosPurchaseValidator::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_native);
    PurchaseValidation::InjectMembers(injector);
}

purchaseV2::ValidationRequest
IosPurchaseValidator::GetValidationRequest(const SKPaymentTransaction& transaction) const {
    purchaseV2::ValidationRequest request;
    // Read anew on each call, so the second attempt in ValidatePurchase picks up the refreshed
    // receipt.
    request.mutable_itunes()->set_receipt(_native->Receipt());
    request.mutable_itunes()->set_transaction_id(transaction.TransactionIdentifier);
    return request;
}

Task<purchaseV2::ValidationResponse> IosPurchaseValidator::ValidatePurchase(ProductId productId,
                                                                            SKPaymentTransaction transaction,
                                                                            CancellationToken cancellation) {
    auto response = co_await DoValidatePurchase(productId, GetValidationRequest(transaction), cancellation);
    // The receipt on the device may be older than the transaction, so one INVALID leads to a
    // refresh and a second try. A second INVALID is returned as it is. If the refresh throws, the
    // validation fails with that error.
    if (response.status() == purchaseV2::ValidationResponse::INVALID) {
        Log::e("IosPurchaseValidator", "Invalid, refreshing receipt...");
        co_await _native->RefreshReceipt(cancellation);
        response = co_await DoValidatePurchase(productId, GetValidationRequest(transaction), cancellation);
    }
    co_return response;
}

Task<> IosPurchaseValidator::SyncPurchase(SKPaymentTransaction transaction) {
    return DoSyncPurchase(std::make_shared<ServerSync::PurchaseCommand>(transaction.TransactionIdentifier, "itunes"));
}

// Restoring

void IosGrpcPurchasePersistencePlatform::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_grpcRequestContext);
    injector.Required(_native);
}

Task<std::shared_ptr<const purchaseV2::RestorePurchasesRequest>>
IosGrpcPurchasePersistencePlatform::CreateRestorePurchasesRequest(CancellationToken cancellation) {
    // Has to finish before the receipt is read below, or the request could carry an outdated one
    // that lacks purchases. The request names no transaction: the server gets the whole receipt.
    co_await _native->RefreshReceipt(cancellation);
    auto request = std::make_shared<purchaseV2::RestorePurchasesRequest>();
    *request->mutable_context() = _grpcRequestContext->Create();
    request->mutable_itunes()->set_receipt(_native->Receipt());
    co_return request;
}

} // namespace Brindle::Purchase::IOS
