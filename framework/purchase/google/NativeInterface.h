#pragma once

// The phone's billing library as tasks: its answers arrive on the main thread.

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/google/BillingRecords.h"

#include "engine/base/Task.h"
#include "platform/JavaProxy.h"

namespace Brindle::Purchase::Google {

template <class T>
struct BillingResponse {
    BillingResult Result;
    /// Empty as well when the library gave no list.
    std::vector<T> Items = {};
};
using QueryProductDetailsResponse = BillingResponse<ProductDetails>;
using QuerySkuDetailsResponse = BillingResponse<SkuDetails>;
using QueryPurchasesResponse = BillingResponse<Purchase>;

class INativeInterface {
public:
    virtual ~INativeInterface() = default;

    /// Fails while another attempt is under way.
    virtual Task<BillingResult> StartConnection(CancellationToken cancellation) = 0;
    virtual void EndConnection() = 0;
    virtual Task<QueryProductDetailsResponse> QueryProductDetails(ProductType productType,
                                                                  std::vector<std::string> productIds,
                                                                  CancellationToken cancellation) = 0;
    /// Opens the store's purchase screen. Its outcome arrives as an update.
    virtual BillingResult LaunchBillingFlow(const ProductDetails& productDetails, int offerIndex) = 0;
    virtual Task<BillingResult> AcknowledgePurchase(std::string purchaseToken, CancellationToken cancellation) = 0;
    virtual Task<BillingResult> Consume(std::string purchaseToken, CancellationToken cancellation) = 0;
    /// The orders that aren't settled, and the subscriptions that run.
    virtual Task<QueryPurchasesResponse> QueryPurchases(ProductType productType, CancellationToken cancellation) = 0;
    virtual Task<QuerySkuDetailsResponse> QuerySkuDetails(ProductType productType, std::vector<std::string> skus,
                                                          CancellationToken cancellation) = 0;
    virtual BillingResult LaunchBillingFlow(const SkuDetails& skuDetails) = 0;
};

/// Hears what the library says unasked.
class INativeDelegate {
public:
    virtual ~INativeDelegate() = default;
    virtual void OnServiceDisconnected() = 0;
    virtual void OnPurchasesUpdated(const BillingResult& billingResult, const std::vector<Purchase>& purchases) = 0;
};

class NativeInterface : public Object, public INativeInterface, public Dependency::IInjectable {
public:
    static constexpr const char* FullClassName = "es.brindle.keystone.purchase.NativePurchases";

    NativeInterface();
    ~NativeInterface() override { *_isAlive = false; }

    Task<BillingResult> StartConnection(CancellationToken cancellation) override;
    void EndConnection() override;
    Task<QueryProductDetailsResponse> QueryProductDetails(ProductType productType, std::vector<std::string> productIds,
                                                          CancellationToken cancellation) override;
    BillingResult LaunchBillingFlow(const ProductDetails& productDetails, int offerIndex) override;
    Task<BillingResult> AcknowledgePurchase(std::string purchaseToken, CancellationToken cancellation) override;
    Task<BillingResult> Consume(std::string purchaseToken, CancellationToken cancellation) override;
    Task<QueryPurchasesResponse> QueryPurchases(ProductType productType, CancellationToken cancellation) override;
    Task<QuerySkuDetailsResponse> QuerySkuDetails(ProductType productType, std::vector<std::string> skus,
                                                  CancellationToken cancellation) override;
    BillingResult LaunchBillingFlow(const SkuDetails& skuDetails) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// Called by the library, on any thread: goes on on the main thread, unless this is gone by then.
    template <class... Given>
    auto OnMainThread(void (NativeInterface::*answer)(Given...));

    void OnBillingSetupFinished(JavaObjectPtr result);
    void OnBillingServiceDisconnected() { _delegate->OnServiceDisconnected(); }
    void OnPurchasesUpdated(JavaObjectPtr result, JavaObjectPtr purchases);

    INativeDelegate* _delegate = nullptr;
    std::shared_ptr<bool> _isAlive = std::make_shared<bool>(true);
    std::shared_ptr<JavaProxy> _purchasesUpdatedListener = std::make_shared<JavaProxy>();
    std::shared_ptr<JavaProxy> _billingClientStateListener = std::make_shared<JavaProxy>();
    /// Of the attempt that is under way.
    std::optional<TaskCompletion<BillingResult>> _connection;
    JavaObjectPtr _native;
};

} // namespace Brindle::Purchase::Google
