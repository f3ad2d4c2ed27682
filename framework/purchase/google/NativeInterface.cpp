/*
 * Wraps the Java billing class so that its callbacks become tasks. A query or a purchase step gets
 * a listener of its own through Request, which completes one task. Connection setup, disconnects
 * and purchase updates use two listeners that live as long as the object, and OnMainThread brings
 * their calls to member functions. Since Java may call on other threads, answers hop to the main
 * thread before they touch any state. At most one connection attempt is open at a time, held in
 * `_connection`.
 */
#include "framework/purchase/google/NativeInterface.h"

#include "framework/dependency/Injector.h"

namespace Brindle::Purchase::Google {
namespace {

/// A question to the library: `ask` hands it a listener whose one method `read` turns into the answer.
template <class... Given, class Read, class Ask>
auto Request(CancellationToken cancellation, const char* method, Read read, Ask ask) {
    using Response = std::invoke_result_t<Read, Given...>;
    // The copies in the lambdas below all complete the same task. Answer, cancellation and a
    // failed call may compete for it, so everything uses the Try variants and the first one wins.
    const TaskCompletion<Response> answer;
    // Shared because the listener's lambda and the one sent to the main thread both hold it.
    auto cancel = std::make_shared<Subscription>(cancellation.Register([answer] { answer.TrySetCanceled(); }));
    const auto listener = std::make_shared<JavaProxy>();
    // Captures by value, as Request has long returned when Java answers.
    listener->Method(method, [answer, cancel, read](Given... given) {
        MainThread::Run([answer, cancel, read, given...] {
            // The answer is here, so cancelling has nothing left to stop.
            cancel->Reset();
            try {
                // `read` parses Java objects and may throw. Caught here, the error reaches whoever
                // awaits the task and not the main thread's loop.
                answer.TrySetResult(read(given...));
            } catch (...) {
                answer.TrySetException(std::current_exception());
            }
        });
    });
    try {
        // Runs before Request returns, which is why callers may capture by reference in `ask`.
        ask(listener);
    } catch (...) {
        answer.TrySetException(std::current_exception());
    }
    return answer.GetTask();
}

template <class T>
BillingResponse<T> ReadResponse(const JavaObjectPtr& result, const JavaObjectPtr& items) {
    return {BillingResult::FromJava(result), ReadRecords<T>(items)};
}

} // namespace

// The lambda holds a copy of the `_isAlive` pointer, so the flag outlives the object. It is read
// after the hop, just before the call: if the destructor ran while the call was queued, the flag
// is false and `this` isn't touched.
template <class... Given>
auto NativeInterface::OnMainThread(void (NativeInterface::*answer)(Given...)) {
    return [this, isAlive = _isAlive, answer](Given... given) {
        MainThread::Run([=, this] {
            if (*isAlive)
                (this->*answer)(given...);
        });
    };
}

NativeInterface::NativeInterface() {
    // The handlers are set before the Java object exists, so it can't call a listener that has
    // none.
    _billingClientStateListener->Method("onBillingSetupFinished",
                                        OnMainThread(&NativeInterface::OnBillingSetupFinished));
    _billingClientStateListener->Method("onBillingServiceDisconnected",
                                        OnMainThread(&NativeInterface::OnBillingServiceDisconnected));
    _purchasesUpdatedListener->Method("onPurchasesUpdated", OnMainThread(&NativeInterface::OnPurchasesUpdated));
    _native = JavaClass::Find(FullClassName).New();
}

void NativeInterface::InjectMembers(Dependency::Injector& injector) { injector.Required(_delegate); }

void NativeInterface::OnBillingSetupFinished(JavaObjectPtr result) {
    // Emptied before the task completes, so code resumed by the result may start a new attempt at
    // once. An answer with no attempt open, say after a cancellation, is ignored.
    if (const auto connection = std::exchange(_connection, std::nullopt))
        connection->TrySetResult(BillingResult::FromJava(result));
}

void NativeInterface::OnPurchasesUpdated(JavaObjectPtr result, JavaObjectPtr purchases) {
    const QueryPurchasesResponse update = ReadResponse<Purchase>(result, purchases);
    _delegate->OnPurchasesUpdated(update.Result, update.Items);
}

// Completed by OnBillingSetupFinished, or cancelled by the token or EndConnection. The returned
// result may still be a failure, which the caller has to check.
Task<BillingResult> NativeInterface::StartConnection(CancellationToken cancellation) {
    if (_connection)
        throw InvalidOperationException("StartConnection already in progress");
    _connection.emplace();
    // Taken now because `_connection` may be empty by the time of the await: the callbacks clear
    // it when they complete the task.
    const Task<BillingResult> connection = _connection->GetTask();
    const Subscription cancel = cancellation.Register([this] {
        if (const auto cancelled = std::exchange(_connection, std::nullopt))
            cancelled->TrySetCanceled();
    });
    try {
        _native->Call("startConnection", _billingClientStateListener, _purchasesUpdatedListener);
    } catch (...) {
        // Without this a failed call would leave the attempt open, and each later one would be
        // refused as already in progress.
        _connection.reset();
        throw;
    }
    co_return co_await connection;
}

// Cancels an open attempt first, so that nobody goes on waiting for a setup answer after the
// connection is closed.
void NativeInterface::EndConnection() {
    if (const auto cancelled = std::exchange(_connection, std::nullopt))
        cancelled->TrySetCanceled();
    _native->Call("endConnection");
}

Task<QueryProductDetailsResponse> NativeInterface::QueryProductDetails(ProductType productType,
                                                                       std::vector<std::string> productIds,
                                                                       CancellationToken cancellation) {
    return Request<JavaObjectPtr, JavaObjectPtr>(
        std::move(cancellation), "onProductDetailsResponse", ReadResponse<ProductDetails>, [&](const auto& listener) {
            _native->Call("queryProductDetailsAsync", ProductTypeExtensions::ToJava(productType), productIds, listener);
        });
}

Task<QuerySkuDetailsResponse> NativeInterface::QuerySkuDetails(ProductType productType, std::vector<std::string> skus,
                                                               CancellationToken cancellation) {
    return Request<JavaObjectPtr, JavaObjectPtr>(
        std::move(cancellation), "onSkuDetailsResponse", ReadResponse<SkuDetails>, [&](const auto& listener) {
            _native->Call("querySkuDetailsAsync", ProductTypeExtensions::ToJava(productType), skus, listener);
        });
}

Task<QueryPurchasesResponse> NativeInterface::QueryPurchases(ProductType productType, CancellationToken cancellation) {
    return Request<JavaObjectPtr, JavaObjectPtr>(
        std::move(cancellation), "onQueryPurchasesResponse", ReadResponse<Purchase>, [&](const auto& listener) {
            _native->Call("queryPurchasesAsync", ProductTypeExtensions::ToJava(productType), listener);
        });
}

Task<BillingResult> NativeInterface::AcknowledgePurchase(std::string purchaseToken, CancellationToken cancellation) {
    return Request<JavaObjectPtr>(
        std::move(cancellation), "onAcknowledgePurchaseResponse", BillingResult::FromJava,
        [&](const auto& listener) { _native->Call("acknowledgePurchase", purchaseToken, listener); });
}

Task<BillingResult> NativeInterface::Consume(std::string purchaseToken, CancellationToken cancellation) {
    // This callback also passes the token back, so the listener takes two arguments. The token is
    // ignored, as the caller already has it.
    return Request<JavaObjectPtr, std::string>(
        std::move(cancellation), "onConsumeResponse",
        [](const JavaObjectPtr& result, const std::string&) { return BillingResult::FromJava(result); },
        [&](const auto& listener) { _native->Call("consumeAsync", purchaseToken, listener); });
}

// Unlike the queries this returns at once, and the result only covers opening the screen. What the
// player does there arrives through OnPurchasesUpdated.
BillingResult NativeInterface::LaunchBillingFlow(const ProductDetails& productDetails, int offerIndex) {
    return BillingResult::FromJava(
        _native->Call<JavaObjectPtr>("launchBillingFlow", productDetails.JavaObject, offerIndex));
}

BillingResult NativeInterface::LaunchBillingFlow(const SkuDetails& skuDetails) {
    return BillingResult::FromJava(_native->Call<JavaObjectPtr>("launchBillingFlow", skuDetails.JavaObject));
}

} // namespace Brindle::Purchase::Google
