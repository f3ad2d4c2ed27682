#pragma once

// The App Store's payment queue. Only text crosses to its native side: JSON of the records in StoreKitRecords.h.

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/ios/StoreKitRecords.h"

#include "engine/base/Task.h"

namespace Brindle::Purchase::IOS {

class INativeInterface {
public:
    virtual ~INativeInterface() = default;

    virtual Task<RequestProductsResponse> RequestProducts(std::vector<std::string> productIds,
                                                          CancellationToken cancellation) = 0;
    /// The payment's outcome arrives as a transaction. `appUser` is a name for the player.
    virtual void AddPayment(const std::string& productId, const std::string& appUser, int quantity) = 0;
    virtual bool CanMakePayments() = 0;
    virtual std::string Receipt() = 0;
    virtual Task<> RefreshReceipt(CancellationToken cancellation) = 0;
    /// The transactions that aren't finished.
    virtual std::vector<SKPaymentTransaction> Transactions() = 0;
    /// The store forgets the transaction.
    virtual bool FinishTransaction(const std::string& transactionId) = 0;
    virtual Task<> RestoreCompletedTransactions(std::string appUser, CancellationToken cancellation) = 0;
};

class INativeDelegate {
public:
    virtual ~INativeDelegate() = default;
    virtual void OnTransactionsUpdated(const std::vector<SKPaymentTransaction>& transactions) = 0;
};

/// The answer to one request; the error is empty when all went well.
struct NativeSerializedResponse {
    std::string Data;
    std::string Error;
};

/// The native side itself.
class INativeSerializedInterface {
public:
    virtual ~INativeSerializedInterface() = default;

    virtual bool CanMakePayments() = 0;
    virtual std::string ReceiptResponse() = 0;
    virtual std::string Transactions() = 0;
    virtual Task<NativeSerializedResponse> RefreshReceipt(CancellationToken cancellation) = 0;
    virtual bool FinishTransaction(const std::string& transactionId) = 0;
    virtual Task<NativeSerializedResponse> RequestProducts(std::vector<std::string> productIds,
                                                           CancellationToken cancellation) = 0;
    virtual void AddPayment(const std::string& productId, const std::string& appUser, int quantity) = 0;
    virtual Task<NativeSerializedResponse> RestoreCompletedTransactions(std::string appUser,
                                                                        CancellationToken cancellation) = 0;
};

class INativeSerializedDelegate {
public:
    virtual ~INativeSerializedDelegate() = default;
    virtual void OnTransactionsUpdated(const std::string& transactionsJson) = 0;
};

class NativeInterface : public Object,
                        public INativeInterface,
                        public INativeSerializedDelegate,
                        public Dependency::IInjectable {
public:
    Task<RequestProductsResponse> RequestProducts(std::vector<std::string> productIds,
                                                  CancellationToken cancellation) override;
    void AddPayment(const std::string& productId, const std::string& appUser, int quantity) override {
        _serialized->AddPayment(productId, appUser, quantity);
    }
    bool CanMakePayments() override { return _serialized->CanMakePayments(); }
    std::string Receipt() override;
    Task<> RefreshReceipt(CancellationToken cancellation) override;
    std::vector<SKPaymentTransaction> Transactions() override;
    bool FinishTransaction(const std::string& transactionId) override {
        return _serialized->FinishTransaction(transactionId);
    }
    Task<> RestoreCompletedTransactions(std::string appUser, CancellationToken cancellation) override;
    void OnTransactionsUpdated(const std::string& transactionsJson) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    INativeSerializedInterface* _serialized = nullptr;
    INativeDelegate* _delegate = nullptr;
};

} // namespace Brindle::Purchase::IOS
