/*
 * Declares the service that reads running subscriptions from the backend and has purchases
 * restored there, and the interface through which a store supplies the request for it.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/Clients.h"
#include "framework/purchase/IPlatformPurchaseService.h"

namespace Brindle::Purchase {

/// For stores whose purchases the backend restores.
class IGrpcPurchasePersistencePlatform {
public:
    virtual ~IGrpcPurchasePersistencePlatform() = default;
    /// None when there is nothing to restore.
    virtual Task<std::shared_ptr<const purchaseV2::RestorePurchasesRequest>>
    CreateRestorePurchasesRequest(CancellationToken cancellation) = 0;
};

class PurchasePersistenceService : public Object, public IPurchasePersistenceService, public Dependency::IInjectable {
public:
    // None when the backend is out of reach, an empty list when it knows of no running
    // subscription.
    Task<std::optional<std::vector<ActivePurchase>>> LoadActivePurchases(CancellationToken cancellation) override;
    Task<> OnRestorePurchases(CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    PurchaseServiceClient* _purchaseServiceClient = nullptr;
    GRPC::IGRPCRequestContext* _grpcRequestContext = nullptr;
    // May be null; OnRestorePurchases then ends without asking the backend.
    IGrpcPurchasePersistencePlatform* _platform = nullptr;
};

} // namespace Brindle::Purchase
