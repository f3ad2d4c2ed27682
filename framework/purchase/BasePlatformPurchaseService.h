#pragma once

// The way that every order takes, whatever store it comes from: the backend validates it, the game grants it, the
// backend hears of the grant, and only then does the store forget it. A stop anywhere on the way leaves the order in the
// store, and the next look at the store's open orders finishes it.

#include "framework/dependency/Injector.h"
#include "framework/purchase/BasePurchaseValidator.h"
#include "framework/purchase/IPlatformPurchaseService.h"
#include "framework/purchase/PurchaseErrors.h"

#include <set>

namespace Brindle::Purchase {

template <class T>
class BasePlatformPurchaseService : public Object, public IPlatformPurchaseService, public Dependency::IInjectable {
public:
    void Reset(ResetCause cause) override {
        if (cause == ResetCause::GameEnd)
            _finishingOrderIds.clear();
    }
    void InjectMembers(Dependency::Injector& injector) override {
        injector.Required(_validator);
        injector.Required(_delegate);
    }

protected:
    /// For every purchase that the store reports as paid. Fails with a `PurchaseInProgressException` while the same order
    /// is being finished. What goes wrong after the grant is logged: the player has the goods.
    Task<> FinishPurchase(ProductId productId, T purchase, CancellationToken cancellation);

    virtual Task<ValidationResult> ValidatePurchase(ProductId productId, T purchase, CancellationToken cancellation);
    /// Settles the purchase in the store.
    virtual Task<> Consume(ProductId productId, T purchase, CancellationToken cancellation) = 0;
    virtual std::string GetOrderId(const ProductId& productId, const T& purchase) const = 0;

    IPurchaseValidator<T>* _validator = nullptr;
    IPlatformPurchaseDelegate* _delegate = nullptr;

private:
    Task<> Settle(ProductId productId, T purchase, ValidationResult result, CancellationToken cancellation);

    std::set<std::string> _finishingOrderIds;
};

} // namespace Brindle::Purchase
