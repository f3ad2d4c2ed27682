#pragma once

// A service bound under one of these interfaces hears of every purchase, without subscribing. Errors are none on
// success. A listener's exception ends the operation that it was told of.

#include "framework/purchase/IPurchaseService.h"

#include <exception>

namespace Brindle::Purchase {

class IPurchaseProductListener {
public:
    virtual ~IPurchaseProductListener() = default;
    virtual void OnProductsLoaded(const ProductList& products) = 0;
    virtual void OnProductStateChanged(const ProductId& productId, const ProductState& state) = 0;
};

/// The platform store's part in one purchase.
class IPlatformPurchaseUpdateListener {
public:
    virtual ~IPlatformPurchaseUpdateListener() = default;
    virtual void BeforePurchaseRequest(const ProductId& productId) = 0;
    virtual void AfterPurchaseRequest(const ProductId& productId) = 0;
    virtual void BeforeValidation(const ProductId& productId, const std::string& orderId) = 0;
    /// The purchase is settled, or stays open when the result carries an error.
    virtual void AfterValidation(const ProductId& productId, const std::string& orderId,
                                 const ValidationResult& result) = 0;
    /// A purchase that nobody waits for has failed.
    virtual void OnPurchaseException(const ProductId& productId, const std::string& orderId,
                                     const std::exception_ptr& e) = 0;
};

class IPurchaseUpdateListener : public IPlatformPurchaseUpdateListener {
public:
    /// Not called for an order that was granted before.
    virtual void OnPurchaseGranted(const ProductId& productId, const std::string& orderId,
                                   const PurchaseContext& context, bool deferred) = 0;
};

/// The phases of the purchase service.
class IPurchasePhaseListener {
public:
    virtual ~IPurchasePhaseListener() = default;
    virtual void BeforeInit() = 0;
    virtual void AfterInit(bool success, const std::exception_ptr& e) = 0;
    virtual void BeforeLoadProducts(const std::vector<ProductId>& productIds) = 0;
    virtual void AfterLoadProducts(const std::exception_ptr& e) = 0;
    virtual void BeforePurchase(const ProductId& productId, const PurchaseContext& context) = 0;
    virtual void AfterPurchase(const ProductId& productId, const PurchaseContext& context,
                               const DetailedPurchaseResult& result) = 0;
    virtual void OnPurchaseException(const ProductId& productId, const PurchaseContext& context,
                                     const std::exception_ptr& e) = 0;
    virtual void BeforeUpdatePurchases() = 0;
    virtual void AfterUpdatePurchases(const std::exception_ptr& e) = 0;
    virtual void BeforeRestorePurchases() = 0;
    virtual void AfterRestorePurchases(const std::exception_ptr& e) = 0;
};

class IPurchaseObserver {
public:
    virtual ~IPurchaseObserver() = default;

    // None, and a listener that is there already, are ignored.
    virtual void AddProductListener(IPurchaseProductListener* listener) = 0;
    virtual void AddUpdateListener(IPurchaseUpdateListener* listener) = 0;
    virtual void AddPhaseListener(IPurchasePhaseListener* listener) = 0;
    virtual void RemoveProductListener(IPurchaseProductListener* listener) = 0;
    virtual void RemoveUpdateListener(IPurchaseUpdateListener* listener) = 0;
    virtual void RemovePhaseListener(IPurchasePhaseListener* listener) = 0;
};

} // namespace Brindle::Purchase
