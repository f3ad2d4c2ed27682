#pragma once

// Between the purchase service and the store of a platform.

#include "framework/purchase/PurchaseListeners.h"

namespace Brindle::Purchase {

enum class ResetCause {
    /// The store has dropped the connection: who waits for the player is told, orders being settled go on.
    Reconnect,
    /// The game begins anew or ends: nothing goes on.
    GameEnd,
};

class IPlatformPurchaseService {
public:
    virtual ~IPlatformPurchaseService() = default;

    /// True when the store is ready.
    virtual Task<bool> Init(CancellationToken cancellation) = 0;
    virtual void Reset(ResetCause cause) = 0;
    /// The products that the store knows.
    virtual Task<ProductList> LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) = 0;
    /// Over when the purchase is settled, put off or cancelled.
    virtual Task<DetailedPurchaseResult> Purchase(ProductId productId) = 0;
    virtual Task<> RestorePurchases(CancellationToken cancellation) = 0;
    /// Finishes what the store still holds, and names the products: also those whose payment is still to come.
    virtual Task<std::vector<ProductId>> UpdatePurchases(CancellationToken cancellation) = 0;
    /// An order for the product is paid and not settled yet.
    virtual bool IsFinishing(const ProductId& productId) const = 0;
};

/// The platform store's way back into the purchase service.
class IPlatformPurchaseDelegate : public IPlatformPurchaseUpdateListener {
public:
    /// Waits until the game is loaded.
    virtual Task<GrantResult> GrantPurchase(ProductId productId, std::string orderId) = 0;
    virtual void OnRestartRequired() = 0;
};

/// Keeps the context of each purchase until that is settled, also from one run of the program to the next.
class IPurchaseContextStorage {
public:
    virtual ~IPurchaseContextStorage() = default;

    /// The oldest of the product.
    virtual Task<PurchaseContext> Get(ProductId productId, CancellationToken cancellation) = 0;
    virtual Task<> Add(ProductId productId, PurchaseContext context, CancellationToken cancellation) = 0;
    // False when there is none.
    /// The oldest: its purchase has been settled.
    virtual Task<bool> Remove(ProductId productId, CancellationToken cancellation) = 0;
    /// The latest: its purchase came to nothing.
    virtual Task<bool> RemoveLatest(ProductId productId, CancellationToken cancellation) = 0;
};

/// What the backend knows of the player's purchases.
class IPurchasePersistenceService {
public:
    virtual ~IPurchasePersistenceService() = default;

    /// None when the backend can't be asked.
    virtual Task<std::optional<std::vector<ActivePurchase>>> LoadActivePurchases(CancellationToken cancellation) = 0;
    virtual Task<> OnRestorePurchases(CancellationToken cancellation) = 0;
};

} // namespace Brindle::Purchase
