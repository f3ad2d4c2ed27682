#pragma once

// The way that every order takes, whatever store it comes from: the backend validates it, the game grants it, the
// backend hears of the grant, and only then does the store forget it. A stop anywhere on the way leaves the order in
// the store, and the next look at the store's open orders finishes it.

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/purchase/BasePurchaseValidator.h"
#include "framework/purchase/IPlatformPurchaseService.h"
#include "framework/purchase/PurchaseErrors.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"
#include "framework/runtime/scheduler/TaskCompletionQueue.h"

#include <map>
#include <memory>

namespace Brindle::Purchase {

template <class T>
class BasePlatformPurchaseService : public Object, public IPlatformPurchaseService, public Dependency::IInjectable {
public:
    void Reset(ResetCause cause) override {
        _pendingPurchases.Clear();
        if (cause == ResetCause::Reconnect)
            return;
        Platform::CancellationTokenUtils::Refresh(_game);
        _finishingOrders = std::make_shared<std::map<std::string, ProductId>>();
    }
    bool IsFinishing(const ProductId& productId) const override {
        return std::ranges::any_of(*_finishingOrders, [&](const auto& order) { return order.second == productId; });
    }
    void InjectMembers(Dependency::Injector& injector) override {
        injector.Required(_validator);
        injector.Required(_delegate);
    }

protected:
    /// For every purchase that the store reports as paid. Fails with a `PurchaseInProgressException` while the same
    /// order is being finished. What goes wrong after the grant is logged: the player has the goods.
    Task<> FinishPurchase(ProductId productId, T purchase, CancellationToken cancellation);

    /// The oldest request for the product learns what became of it. Without a request, a failure goes to the delegate.
    Task<> Answer(ProductId productId, std::string orderId, Task<DetailedPurchaseResult> outcome);

    virtual Task<ValidationResult> ValidatePurchase(ProductId productId, T purchase, CancellationToken cancellation);
    /// Settles the purchase in the store.
    virtual Task<> Consume(ProductId productId, T purchase, CancellationToken cancellation) = 0;
    virtual std::string GetOrderId(const ProductId& productId, const T& purchase) const = 0;

    /// For work that nobody else cancels: it ends with the game.
    CancellationToken GameToken() const { return _game->Token(); }

    IPurchaseValidator<T>* _validator = nullptr;
    IPlatformPurchaseDelegate* _delegate = nullptr;
    /// Purchases that wait for the player.
    Threading::TaskCompletionQueue<ProductId, DetailedPurchaseResult> _pendingPurchases;

private:
    /// False when the order stays open.
    Task<bool> Settle(ProductId productId, T purchase, ValidationResult result, CancellationToken cancellation);

    Platform::CancellationTokenUtils::Source _game{std::in_place};
    std::shared_ptr<std::map<std::string, ProductId>> _finishingOrders =
        std::make_shared<std::map<std::string, ProductId>>();
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
Task<> BasePlatformPurchaseService<T>::FinishPurchase(ProductId productId, T purchase, CancellationToken cancellation) {
    const std::string orderId = GetOrderId(productId, purchase);
    if (!_finishingOrders->emplace(orderId, productId).second)
        throw PurchaseInProgressException("order id already finishing");
    // Also when the game ends meanwhile and this never goes on.
    const Subscription end([orders = _finishingOrders, orderId] { orders->erase(orderId); });

    _delegate->BeforeValidation(productId, orderId);
    const ValidationResult result = co_await ValidatePurchase(productId, purchase, cancellation);
    if (result.Grant() && co_await _delegate->GrantPurchase(productId, orderId) == GrantResult::Failed)
        throw PurchaseValidationException("Order " + orderId + " was not granted.");
    if (!co_await Settle(productId, purchase, result, cancellation))
        co_return;
    _delegate->AfterValidation(productId, orderId, result);
    if (!Error::IsNullOrEmpty(result.Error))
        throw PurchaseValidationException(result.Error->ToString());
}

template <class T>
Task<bool> BasePlatformPurchaseService<T>::Settle(ProductId productId, T purchase, ValidationResult result,
                                                  CancellationToken cancellation) {
    try {
        if (result.Sync())
            co_await _validator->SyncPurchase(purchase);
        if (result.Consume())
            co_await Consume(productId, purchase, cancellation);
        co_return true;
    } catch (...) {
        if (PurchaseErrorExtensions::IsCriticalForPurchase(std::current_exception()))
            Log::x(std::current_exception(), this);
        co_return false;
    }
}

template <class T>
Task<> BasePlatformPurchaseService<T>::Answer(ProductId productId, std::string orderId,
                                              Task<DetailedPurchaseResult> outcome) {
    try {
        _pendingPurchases.TrySetResult(productId, co_await outcome);
    } catch (const PurchaseInProgressException&) {
        // The run that finishes the order answers for it.
    } catch (const TaskCancelledException&) {
        _pendingPurchases.TrySetCanceled(productId);
    } catch (...) {
        const std::exception_ptr failure = std::current_exception();
        if (!_pendingPurchases.TrySetException(productId, failure))
            _delegate->OnPurchaseException(productId, orderId, failure);
    }
}

template <class T>
Task<ValidationResult> BasePlatformPurchaseService<T>::ValidatePurchase(ProductId productId, T purchase,
                                                                        CancellationToken cancellation) {
    try {
        const auto response = co_await _validator->ValidatePurchase(productId, purchase, cancellation);
        co_return ValidationResult::FromResponse(&response);
    } catch (const std::exception& e) {
        throw PurchaseValidationException(e.what(), std::current_exception());
    }
}

} // namespace Brindle::Purchase
