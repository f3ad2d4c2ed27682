#pragma once

// Short ways to what the purchase interfaces hold. Any of them may be none; names are compared letter by letter.

#include "framework/purchase/IPurchaseService.h"

namespace Brindle::Purchase {

class PurchaseServiceExtensions {
public:
    static std::optional<ProductState> GetProductState(const IPurchaseProductStateProvider* service,
                                                       const ProductId& productId);
    static std::optional<ProductState> GetProductState(const IPurchaseProductStateProvider* service,
                                                       std::string_view productName);

    /// No error means that the product was bought: one that the player cancelled, or pays later, gives an error.
    static void PurchaseCallback(IPurchaseService& service, ProductId productId, ErrorDelegate callback);
    static void RestorePurchasesCallback(IPurchaseService& service, ErrorDelegate callback);
};

class PurchaseProductIdProviderExtensions {
public:
    static bool HasProductId(const IPurchaseProductIdProvider& provider, const ProductId& productId);
    static std::optional<ProductId> GetProductId(const IPurchaseProductIdProvider* provider, std::string_view name);
};

class PurchaseProductProviderExtensions {
public:
    static const Product* GetProduct(const IPurchaseProductProvider* provider, std::string_view productName);
    static const Product* GetProduct(const IPurchaseProductProvider* provider, const ProductId& productId);
};

} // namespace Brindle::Purchase
