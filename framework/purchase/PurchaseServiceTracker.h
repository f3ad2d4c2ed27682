/*
 * Declares a listener that hears about orders, phases and products of the purchase service and
 * reports them. The callbacks share one piece of state, the session ids, which
 * BeforePurchaseRequest writes and the const helpers below only read. Callbacks with an empty body
 * are there because the interfaces demand them; nothing is reported for them.
 */
#pragma once

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IInjectable.h"
#include "framework/purchase/PurchaseListeners.h"

namespace Brindle::ServerEvents {
// Declared only, since the header holds just a pointer; the .cpp includes the whole interface.
class IEventTracker;
}

namespace Brindle::Purchase {

/// Analytics of every purchase, and a line in the log for each failure that shouldn't happen.
class PurchaseServiceTracker : public Object,
                               public IPurchaseUpdateListener,
                               public IPurchasePhaseListener,
                               public IPurchaseProductListener,
                               public Dependency::IInjectable {
public:
    // Starts a new session for the product, so it has to be called before the other steps of a
    // purchase.
    void BeforePurchaseRequest(const ProductId& productId) override;
    void AfterPurchaseRequest(const ProductId& productId) override;
    void BeforeValidation(const ProductId& productId, const std::string& orderId) override;
    void AfterValidation(const ProductId& productId, const std::string& orderId,
                         const ValidationResult& result) override;
    // For failures with an order id. The overload that takes a context has none; both end in
    // OnFailure.
    void OnPurchaseException(const ProductId& productId, const std::string& orderId,
                             const std::exception_ptr& e) override;
    // The context is not reported, only whether the grant was deferred.
    void OnPurchaseGranted(const ProductId& productId, const std::string& orderId, const PurchaseContext& context,
                           bool deferred) override;

    void BeforeInit() override {}
    // Sends an event only when `success` is false.
    void AfterInit(bool success, const std::exception_ptr& e) override;
    void BeforeLoadProducts(const std::vector<ProductId>& productIds) override;
    // A null `e` means that the products were loaded.
    void AfterLoadProducts(const std::exception_ptr& e) override;
    void BeforePurchase(const ProductId&, const PurchaseContext&) override {}
    void AfterPurchase(const ProductId& productId, const PurchaseContext& context,
                       const DetailedPurchaseResult& result) override;
    void OnPurchaseException(const ProductId& productId, const PurchaseContext& context,
                             const std::exception_ptr& e) override;
    void BeforeUpdatePurchases() override {}
    void AfterUpdatePurchases(const std::exception_ptr& e) override;
    void BeforeRestorePurchases() override {}
    void AfterRestorePurchases(const std::exception_ptr& e) override;

    void OnProductsLoaded(const ProductList&) override {}
    void OnProductStateChanged(const ProductId&, const ProductState&) override {}

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Track(const char* name, const Json::JsonToken& data) const;
    void TrackFunnel(const ProductId& productId, const char* step) const;
    Json::JsonToken SessionOf(const ProductId& productId) const;
    // The result is wrapped in "order"; leave out `error` for events that are no failure.
    Json::JsonToken PurchaseData(const ProductId& productId, const std::string& orderId,
                                 const ErrorPtr& error = {}) const;
    // Writes only what is critical for a purchase, then hands over to the overload below, which
    // writes unconditionally.
    void Log(const std::string& line, const std::exception_ptr& e) const;
    void Log(const std::string& line, const ErrorPtr& error) const;
    void OnFailure(const ProductId& productId, const std::string& orderId, const std::exception_ptr& e) const;

    // Not owned; set by InjectMembers and null until then.
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    IPurchaseProductProvider* _products = nullptr;
    /// Ties the events of one purchase together.
    std::map<ProductId, std::string> _purchaseSessions;
};

} // namespace Brindle::Purchase
