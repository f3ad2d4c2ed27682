/*
 * Fills in what every store's validation request has in common and sends it to the backend, and
 * reports granted purchases back. Validation is a direct gRPC call; the report is a command put
 * into the command queue, whose callback is turned into a task so that the caller can await the
 * answer. Both paths work through the injected pointers, so InjectMembers has to run first.
 */
#include "framework/purchase/BasePurchaseValidator.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Injector.h"
#include "framework/purchase/PurchaseExtensions.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"
#include "BR/Rpc/Cindral/errors.pb.h"

namespace Brindle::Purchase {

void PurchaseValidation::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_purchaseServiceClient);
    injector.Required(_grpcRequestContext);
    injector.Required(_commandQueue);
    injector.Required(_products);
}

Task<purchaseV2::ValidationResponse> PurchaseValidation::DoValidatePurchase(ProductId productId,
                                                                            purchaseV2::ValidationRequest request,
                                                                            CancellationToken cancellation) const {
    *request.mutable_context() = _grpcRequestContext->Create();
    request.set_internalproductid(productId.Name);
    request.set_storeproductid(productId.StoreSpecificId);
    // Without loaded products or a match, currency and price stay as the caller's request has
    // them.
    if (const Product* product = PurchaseProductProviderExtensions::GetProduct(_products, productId)) {
        request.set_storelocalcurrency(product->Currency);
        request.set_storelocalprice(product->Price.ToString());
    }
    try {
        // Awaited inside the try: if the task were handed on unawaited, a failed call would never
        // reach the handler below.
        co_return co_await _purchaseServiceClient->ValidationAsync(
            request, {.Timeout = ValidationTimeout, .Cancellation = cancellation});
    } catch (const GRPC::RpcException& e) {
        // Turned into a cancellation, so that IsCriticalForPurchase keeps it out of the log; other
        // failures go on with their type and status intact.
        if (GRPC::RpcExceptionExtensions::GetError(e).has_cancelled_error())
            throw TaskCancelledException("rpc cancelled", std::current_exception());
        throw;
    }
}

Task<> PurchaseValidation::DoSyncPurchase(std::shared_ptr<ServerSync::PurchaseCommand> cmd) const {
    // The queue alone holds the other end: when it forgets the command, nobody waits for the answer any more.
    const Task<ErrorPtr> answer = [&] {
        // Local to this lambda, so that after it only the queued callback keeps the completion.
        const TaskCompletion<ErrorPtr> completion;
        _commandQueue->Add(
            cmd, [completion](const GRPC::AnyPtr&, const ErrorPtr& error) { completion.TrySetResult(error); });
        return completion.GetTask();
    }();
    // Comes before the await, so that the command isn't left lying in the queue while this
    // coroutine waits for its answer.
    _commandQueue->Flush();
    SendPlayersState(*_commandQueue); // it has the goods, and nobody gives them again
    if (const ErrorPtr error = co_await answer; !Error::IsNullOrEmpty(error))
        throw Exception("Purchase complete command sync had an error: " + error->Msg);
}

} // namespace Brindle::Purchase
