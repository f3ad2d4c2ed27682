#pragma once

// The App Store as the platform's store. An App Store build binds these in the place of Google's, with a native side.

#include "framework/purchase/BasePlatformPurchaseService.h"
#include "framework/purchase/PurchasePersistenceService.h"
#include "framework/purchase/ios/NativeInterface.h"

namespace Brindle::Connectivity {
class IConnectivityWatcher;
}
namespace Brindle::Login {
class IUserService;
}

namespace Brindle::Purchase::IOS {

class IosPurchaseService : public BasePlatformPurchaseService<SKPaymentTransaction>, public INativeDelegate {
public:
    Task<bool> Init(CancellationToken cancellation) override;
    void Reset(ResetCause cause) override;
    /// None when the store is out of reach.
    Task<ProductList> LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) override;
    Task<DetailedPurchaseResult> Purchase(ProductId productId) override;
    /// What is restored arrives as transactions.
    Task<> RestorePurchases(CancellationToken cancellation) override;
    Task<std::vector<ProductId>> UpdatePurchases(CancellationToken cancellation) override;
    void OnTransactionsUpdated(const std::vector<SKPaymentTransaction>& transactions) override;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    Task<> Consume(ProductId productId, SKPaymentTransaction transaction, CancellationToken cancellation) override;
    std::string GetOrderId(const ProductId&, const SKPaymentTransaction& transaction) const override {
        return transaction.TransactionIdentifier;
    }

private:
    bool IsConnected() const;
    ProductId GetTransactionProductId(const SKPaymentTransaction& transaction) const;
    Task<> HandleTransactions(std::vector<SKPaymentTransaction> transactions, CancellationToken cancellation);
    Task<DetailedPurchaseResult> HandleTransaction(ProductId productId, SKPaymentTransaction transaction,
                                                   CancellationToken cancellation);

    Login::IUserService* _userService = nullptr;
    INativeInterface* _native = nullptr;
    Connectivity::IConnectivityWatcher* _connWatcher = nullptr;

    std::vector<ProductId> _products;
    std::string _hashedUserId;
};

class IosPurchaseValidator : public BasePurchaseValidator<SKPaymentTransaction> {
public:
    /// An invalid receipt may only be old: it is refreshed once.
    Task<purchaseV2::ValidationResponse> ValidatePurchase(ProductId productId, SKPaymentTransaction transaction,
                                                          CancellationToken cancellation) override;
    Task<> SyncPurchase(SKPaymentTransaction transaction) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    purchaseV2::ValidationRequest GetValidationRequest(const SKPaymentTransaction& transaction) const;

    INativeInterface* _native = nullptr;
};

/// The backend restores purchases from a fresh receipt.
class IosGrpcPurchasePersistencePlatform : public Object,
                                           public IGrpcPurchasePersistencePlatform,
                                           public Dependency::IInjectable {
public:
    Task<std::shared_ptr<const purchaseV2::RestorePurchasesRequest>>
    CreateRestorePurchasesRequest(CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    GRPC::IGRPCRequestContext* _grpcRequestContext = nullptr;
    INativeInterface* _native = nullptr;
};

} // namespace Brindle::Purchase::IOS
