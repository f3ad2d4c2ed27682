#pragma once

// Asks the backend about a store's receipts. Each store fills in its own part of the request.

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/Clients.h"
#include "framework/purchase/IPurchaseService.h"

namespace Brindle::ServerSync {
class ICommandQueue;
class PurchaseCommand;
} // namespace Brindle::ServerSync

namespace Brindle::Purchase {

/// `T` is the store's record of a purchase.
template <class T>
class IPurchaseValidator {
public:
    virtual ~IPurchaseValidator() = default;

    virtual Task<purchaseV2::ValidationResponse> ValidatePurchase(ProductId productId, T purchase,
                                                                  CancellationToken cancellation) = 0;
    /// Tells the backend that the purchase was granted. Over when it has answered.
    virtual Task<> SyncPurchase(T purchase) = 0;
};

/// What the validators of all stores have in common.
class PurchaseValidation : public Object, public Dependency::IInjectable {
public:
    /// Seconds after which the player is no longer kept waiting. The order stays open.
    static constexpr double ValidationTimeout = 30;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    Task<purchaseV2::ValidationResponse> DoValidatePurchase(ProductId productId, purchaseV2::ValidationRequest request,
                                                            CancellationToken cancellation) const;
    Task<> DoSyncPurchase(std::shared_ptr<ServerSync::PurchaseCommand> cmd) const;

private:
    PurchaseServiceClient* _purchaseServiceClient = nullptr;
    GRPC::IGRPCRequestContext* _grpcRequestContext = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;
    IPurchaseProductProvider* _products = nullptr;
};

template <class T>
class BasePurchaseValidator : public PurchaseValidation, public IPurchaseValidator<T> {};

} // namespace Brindle::Purchase
