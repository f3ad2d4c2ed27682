#pragma once

// Products for real money. The game brings what it sells and what a purchase gives:
//
//     container.Bind<IPurchaseProductIdProvider>().ToLookup<Catalogue>();
//     container.Bind<IPurchaseGranter>().ToLookup<Shop>();
//     container.Bind<IPurchaseProductListener>().ToLookup<Shop>();         // and the others in PurchaseListeners.h
//
// Buying ends with the platform store's answer. What was bought comes through the granter, also when it was paid in an
// earlier run of the program:
//
//     const auto result = co_await _purchases->Purchase(item.ProductId);   // raises what went wrong

#include "framework/purchase/PurchaseModel.h"

#include "engine/base/Task.h"

#include <nlohmann/json_fwd.hpp>

#include <map>

namespace Brindle::Purchase {

/// What the game attaches to a purchase and gets back with its grant; may be none.
using PurchaseContext = std::shared_ptr<const nlohmann::ordered_json>;

class IPurchaseService {
public:
    virtual ~IPurchaseService() = default;

    virtual bool AreProductsLoaded() const = 0;
    /// Connects to the store in the background. Over at once.
    virtual Task<> RunGameLoadingOperation() = 0;
    /// Fails with one of the exceptions of PurchaseErrors.h, and a cancellation when the program's run ends.
    virtual Task<DetailedPurchaseResult> Purchase(ProductId productId, PurchaseContext context = {}) = 0;
    /// Looks for purchases that aren't settled yet.
    virtual Task<> UpdatePurchases(CancellationToken cancellation = {}) = 0;
    /// Asks the store what the player has bought before.
    virtual Task<> RestorePurchases() = 0;
};

class IPurchaseProductProvider {
public:
    virtual ~IPurchaseProductProvider() = default;
    /// None until they are loaded.
    virtual const ProductList* Products() const = 0;
};

class IPurchaseProductStateProvider {
public:
    virtual ~IPurchaseProductStateProvider() = default;
    virtual const std::map<ProductId, ProductState>& ProductStates() const = 0;
};

// The game's side.

class IPurchaseProductIdProvider {
public:
    virtual ~IPurchaseProductIdProvider() = default;
    /// All that the game sells. None while it doesn't know yet: then no products are loaded.
    virtual std::optional<std::vector<ProductId>> ProductIds() const = 0;
};

enum class GrantResult {
    /// Nothing was given, or it may be lost with the program. The order stays open and comes again.
    Failed,
    /// The player has it, and would still have it after a power cut.
    Granted,
    /// The order was granted before.
    AlreadyGranted,
};
ENUM_NAMES(GrantResult, Failed, Granted, AlreadyGranted)

class IPurchaseGranter {
public:
    virtual ~IPurchaseGranter() = default;

    /// Gives the player what a validated purchase bought; called only while the game is loaded. An order may come again
    /// until the backend knows that it was granted, so the granter remembers `orderId` along with the reward. Or it
    /// puts the reward into the command queue without sending it: it then travels in one packet with that knowledge.
    /// `deferred`: nobody waits for this purchase right now.
    virtual Task<GrantResult> GrantPurchase(ProductId productId, std::string orderId, PurchaseContext context,
                                            bool deferred) = 0;
};

} // namespace Brindle::Purchase
