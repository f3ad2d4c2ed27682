/*
 * Declares the Google Play side of purchasing: a service that sells and restores products, and a
 * validator that has purchases checked by the server. The service calls the billing library
 * through INativeInterface and is itself the INativeDelegate that hears updates and lost
 * connections. Products must be loaded before they can be bought or recognised, as the private
 * maps are the only link between the game's ids and the store's.
 */
#pragma once

// Google Play as the platform's store.

#include "framework/purchase/BasePlatformPurchaseService.h"
#include "framework/purchase/google/NativeInterface.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Brindle::Alert {
class IAlertView;
class IAlertViewFactory;
} // namespace Brindle::Alert
namespace Brindle::Connectivity {
class IConnectivityWatcher;
class ISessionWatcher;
} // namespace Brindle::Connectivity

namespace Brindle::Purchase::Google {

class GooglePurchaseService : public BasePlatformPurchaseService<Purchase>,
                              public INativeDelegate,
                              public AppEvents::IGameWasLoadedListener {
public:
    /// False without a connection, in an offline session, and where the phone has no billing.
    Task<bool> Init(CancellationToken cancellation) override;
    void Reset(ResetCause cause) override;
    Task<ProductList> LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) override;
    // Inside this class the name hides the record type Purchase, which is why the record is
    // written Google::Purchase here.
    Task<DetailedPurchaseResult> Purchase(ProductId productId) override;
    // The ids that UpdatePurchases returns are dropped; what counts here is that the purchases get
    // handled.
    Task<> RestorePurchases(CancellationToken cancellation) override { co_await UpdatePurchases(cancellation); }
    Task<std::vector<ProductId>> UpdatePurchases(CancellationToken cancellation) override;

    // No attempt to reconnect is made here. That is left to whoever `_delegate` stands for.
    void OnServiceDisconnected() override { _delegate->OnRestartRequired(); }
    /// Without purchases the result is about the latest request.
    void OnPurchasesUpdated(const BillingResult& billingResult,
                            const std::vector<Google::Purchase>& purchases) override;

    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    Task<> Consume(ProductId productId, Google::Purchase purchase, CancellationToken cancellation) override;
    std::string GetOrderId(const ProductId&, const Google::Purchase& purchase) const override {
        return purchase.OrderId;
    }

private:
    using PurchasePtr = std::shared_ptr<const Google::Purchase>;
    // Pending means that the alert is due but couldn't be shown yet.
    enum class BillingUnavailableAlertStateType { Unknown, Pending, Shown };

    Task<ProductList> LoadProducts(ProductType type, std::vector<ProductId> productIds, CancellationToken cancellation);
    void CheckDetails(const BillingResult& result, const std::string& operation);
    BillingResult LaunchBillingFlow(const ProductId& productId) const;

    Task<> HandlePurchases(BillingResult result, std::vector<Google::Purchase> purchases,
                           CancellationToken cancellation);
    std::vector<ProductId> GetPurchaseProductIds(const Google::Purchase& purchase) const;
    Task<DetailedPurchaseResult> HandlePurchase(ProductId productId, BillingResult result, PurchasePtr purchase,
                                                CancellationToken cancellation);
    Task<DetailedPurchaseResult> HandleItemAlreadyOwned(ProductId productId, CancellationToken cancellation);
    Task<DetailedPurchaseResult> HandlePurchaseOk(ProductId productId, PurchasePtr purchase,
                                                  CancellationToken cancellation);

    /// Once the game is loaded; at most once per game.
    void ShowBillingUnavailableAlert();

    INativeInterface* _native = nullptr;
    Alert::IAlertViewFactory* _alertViewFactory = nullptr;
    Connectivity::IConnectivityWatcher* _connWatcher = nullptr;
    Connectivity::ISessionWatcher* _session = nullptr;

    // Filled by LoadProducts, emptied by Reset. `_skuDetails` is used where the store doesn't
    // support ProductDetails.
    std::map<ProductId, ProductDetails> _productDetails;
    std::map<ProductId, SkuDetails> _skuDetails;
    // Product of the latest Purchase call, empty after a Reset. It is not cleared when that
    // purchase is answered.
    ProductId _lastProductId;

    bool _gameLoaded = false;
    BillingUnavailableAlertStateType _billingUnavailableAlertState = BillingUnavailableAlertStateType::Unknown;
    // Holds the alert while it is open; its button callback lets it go.
    std::shared_ptr<Alert::IAlertView> _alert;
};

// Builds the store's part of the server messages; sending them is left to the base class.
class GooglePurchaseValidator : public BasePurchaseValidator<Purchase> {
public:
    Task<purchaseV2::ValidationResponse> ValidatePurchase(ProductId productId, Purchase purchase,
                                                          CancellationToken cancellation) override;
    Task<> SyncPurchase(Purchase purchase) override;
};

} // namespace Brindle::Purchase::Google
