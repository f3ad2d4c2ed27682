/*
 * Asks the backend which subscriptions run, and has it restore purchases with a request that the
 * store's platform makes. Both calls hand their RPC failures to PassOn: a lost session or offline
 * mode gives a load without an answer and a restore that ends quietly. A cancelled call becomes a
 * TaskCancelledException, and other failures reach the caller unchanged.
 */
#include "framework/purchase/PurchasePersistenceService.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/dependency/Injector.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"
#include "BR/Rpc/Cindral/errors.pb.h"

namespace Brindle::Purchase {
namespace {

/// Goes on where the backend is out of reach for the whole session; raises everything else.
void PassOn(const GRPC::RpcException& failure) {
    const GRPC::PlatformError error = GRPC::RpcExceptionExtensions::GetError(failure);
    if (error.has_session_lost_error() || error.has_offline_mode_error())
        return;
    // The RPC failure goes along as the cause, while callers can handle this like any other
    // cancellation.
    if (error.has_cancelled_error())
        throw TaskCancelledException("rpc cancelled", std::current_exception());
    // Raises the exception being handled, with its own type, so PassOn may only be called from
    // within a catch block.
    throw;
}

} // namespace

void PurchasePersistenceService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_purchaseServiceClient);
    injector.Required(_grpcRequestContext);
    injector.Optional(_platform);
}

Task<std::optional<std::vector<ActivePurchase>>>
PurchasePersistenceService::LoadActivePurchases(CancellationToken cancellation) {
    purchaseV2::ActiveSubscriptionsRequest request;
    *request.mutable_context() = _grpcRequestContext->Create();
    try {
        const auto response =
            co_await _purchaseServiceClient->ActiveSubscriptionsAsync(request, {.Cancellation = cancellation});
        std::vector<ActivePurchase> purchases;
        for (const purchaseV2::ActiveSubscription& subscription : response.active_subscriptions()) {
            ActivePurchase& purchase =
                purchases.emplace_back(ProductId(subscription.id(), PurchaseProductType::Subscription));
            if (subscription.has_expiration_ts())
                purchase.Expiration = GRPC::TimestampExtensions::ToDateTime(subscription.expiration_ts());
        }
        co_return purchases;
    } catch (const GRPC::RpcException& e) {
        PassOn(e);
        // None rather than an empty list, which would say that no subscription runs.
        co_return std::nullopt;
    }
}

Task<> PurchasePersistenceService::OnRestorePurchases(CancellationToken cancellation) {
    // Stands outside the try block: a failure to make the request reaches the caller without
    // passing through PassOn.
    const auto request = _platform ? co_await _platform->CreateRestorePurchasesRequest(cancellation) : nullptr;
    if (!request)
        co_return;
    try {
        co_await _purchaseServiceClient->RestorePurchasesAsync(*request, {.Cancellation = cancellation});
    } catch (const GRPC::RpcException& e) {
        PassOn(e);
    }
}

} // namespace Brindle::Purchase
