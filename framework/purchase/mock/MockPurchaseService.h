#pragma once

// A store for developers: each purchase ends as they choose in a dialog, and the backend says what it is told to. Only
// a server that was started to obey it does so.

#include "framework/core/storage/IJsonStorage.h"
#include "framework/purchase/BasePlatformPurchaseService.h"

namespace Brindle::Alert {
class IAlertView;
class IAlertViewFactory;
} // namespace Brindle::Alert

namespace Brindle::Purchase {

/// In the order of the dialog's buttons.
enum class MockedPurchaseResponse { Success, Error, Cancel, Pending };
ENUM_NAMES(MockedPurchaseResponse, Success, Error, Cancel, Pending)

struct MockedPurchase {
    std::string OrderId;
    /// What the backend shall say of it: a `ValidationResponse.Status`.
    int ValidationStatus = 0;
};

class MockPurchaseService : public BasePlatformPurchaseService<MockedPurchase> {
public:
    /// Orders that are being finished, kept for the next start.
    static constexpr const char* PendingPurchasesStorageKey = "KeystonePurchaseMockPending";

    int InitDelayMillis = 0;
    int PurchaseDelayMillis = 0;

    // Switches for whoever tries something out.
    /// The end of every purchase; none asks each time.
    std::optional<MockedPurchaseResponse> PurchaseResponse;
    /// Of every new order: a `ValidationResponse.Status`. The default is one that is valid and not yet synced.
    int ValidationStatus = 1;
    /// Takes that status without asking the backend.
    bool SkipValidation = false;
    std::exception_ptr ForceLoadProductsException;

    Task<bool> Init(CancellationToken cancellation) override;
    void Reset(ResetCause cause) override;
    /// Invents what nobody provides.
    Task<ProductList> LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) override;
    Task<DetailedPurchaseResult> Purchase(ProductId productId) override;
    Task<> RestorePurchases(CancellationToken) override { return {}; }
    Task<std::vector<ProductId>> UpdatePurchases(CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    Task<ValidationResult> ValidatePurchase(ProductId productId, MockedPurchase purchase,
                                            CancellationToken cancellation) override;
    Task<> Consume(ProductId productId, MockedPurchase purchase, CancellationToken cancellation) override;
    std::string GetOrderId(const ProductId&, const MockedPurchase& purchase) const override { return purchase.OrderId; }

private:
    struct PendingPurchase {
        Brindle::Purchase::ProductId ProductId;
        std::string OrderId;

        bool operator==(const PendingPurchase&) const = default;
    };

    Task<MockedPurchaseResponse> ShowPurchasePopUp(ProductId productId);
    Task<DetailedPurchaseResult> Finish(ProductId productId, std::string orderId, CancellationToken cancellation);
    std::vector<PendingPurchase> LoadPendingPurchases() const;
    void SavePendingPurchases(const std::vector<PendingPurchase>& purchases) const;

    Alert::IAlertViewFactory* _alertViewFactory = nullptr;
    IPurchaseProductProvider* _mockedProductProvider = nullptr;
    IJsonStorage* _storage = nullptr;

    std::shared_ptr<Alert::IAlertView> _alert;
    std::optional<TaskCompletion<MockedPurchaseResponse>> _answer;
};

class MockPurchaseValidator : public BasePurchaseValidator<MockedPurchase> {
public:
    std::exception_ptr ForceException;

    Task<purchaseV2::ValidationResponse> ValidatePurchase(ProductId productId, MockedPurchase purchase,
                                                          CancellationToken cancellation) override;
    Task<> SyncPurchase(MockedPurchase purchase) override;
};

} // namespace Brindle::Purchase
