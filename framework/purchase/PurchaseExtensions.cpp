/*
 * Looks up products and their states by id or by name, and offers purchases to callers who want a
 * callback instead of a task. The lookups share one linear search that accepts a missing list, so
 * a missing provider and products not yet loaded both end as "not found". The callback versions
 * start the operation and translate the finished task into an error or none.
 */
#include "framework/purchase/PurchaseExtensions.h"

#include "framework/purchase/PurchaseErrors.h"

#include <algorithm>

namespace Brindle::Purchase {
namespace {

/// None when the list is none or nothing matches.
template <class List, class Match>
auto* Find(const List* list, Match match) {
    using Item = const typename List::value_type;
    if (!list)
        return static_cast<Item*>(nullptr);
    const auto found = std::ranges::find_if(*list, match);
    // Points into the list itself, so the result is good only as long as the list keeps that
    // element.
    return found == list->end() ? nullptr : &*found;
}

template <class T>
std::optional<T> ToOptional(const T* value) {
    return value ? std::optional(*value) : std::nullopt;
}

template <class List, class Match>
std::optional<ProductState> FindState(const List* states, Match match) {
    const auto* found = Find(states, match);
    return found ? std::optional(found->second) : std::nullopt;
}

} // namespace

std::optional<ProductState> PurchaseServiceExtensions::GetProductState(const IPurchaseProductStateProvider* service,
                                                                       const ProductId& productId) {
    // The address of the provider's own map is taken, with no copy; this relies on ProductStates()
    // returning a reference.
    return FindState(service ? &service->ProductStates() : nullptr,
                     [&](const auto& entry) { return entry.first == productId; });
}

std::optional<ProductState> PurchaseServiceExtensions::GetProductState(const IPurchaseProductStateProvider* service,
                                                                       std::string_view productName) {
    // Ids may differ in other parts and share a name; the first in the map's order is taken.
    return FindState(service ? &service->ProductStates() : nullptr,
                     [&](const auto& entry) { return entry.first.Name == productName; });
}

void PurchaseServiceExtensions::PurchaseCallback(IPurchaseService& service, ProductId productId,
                                                 ErrorDelegate callback) {
    // The callback moves into the continuation, because this method returns without waiting for
    // the purchase.
    service.Purchase(std::move(productId)).Then([callback = std::move(callback)](const auto& purchase) {
        ErrorPtr error;
        // Needs its own message: ToPurchaseError gives none for a cancellation, and none would
        // tell the caller that the product was bought. The result is read last, once the task is
        // known to have neither failed nor been cancelled.
        if (purchase.IsCancelled())
            error = std::make_shared<Error>("The purchase was canceled.");
        else if (purchase.IsFaulted())
            error = PurchaseErrorExtensions::ToPurchaseError(purchase.Error());
        else if (purchase.Result().State != PurchaseResultState::Finished)
            error = std::make_shared<Error>("The purchase is not paid: " + EnumName(purchase.Result().State) + ".");
        if (callback)
            callback(error);
    });
}

void PurchaseServiceExtensions::RestorePurchasesCallback(IPurchaseService& service, ErrorDelegate callback) {
    service.RestorePurchases().Then([callback = std::move(callback)](const Task<>& restore) {
        // Unlike in PurchaseCallback, a cancellation has no message of its own here and arrives as
        // no error.
        if (callback)
            callback(PurchaseErrorExtensions::ToPurchaseError(restore.Error()));
    });
}

bool PurchaseProductIdProviderExtensions::HasProductId(const IPurchaseProductIdProvider& provider,
                                                       const ProductId& productId) {
    const auto productIds = provider.ProductIds();
    // While the game doesn't know its products yet, the answer is false.
    return productIds && std::ranges::find(*productIds, productId) != productIds->end();
}

std::optional<ProductId> PurchaseProductIdProviderExtensions::GetProductId(const IPurchaseProductIdProvider* provider,
                                                                           std::string_view name) {
    const auto productIds = provider ? provider->ProductIds() : std::nullopt;
    // The list is a local copy that ends with this method, so the match is returned by value and
    // not as a pointer.
    return ToOptional(Find(productIds ? &*productIds : nullptr, [&](const ProductId& id) { return id.Name == name; }));
}

const Product* PurchaseProductProviderExtensions::GetProduct(const IPurchaseProductProvider* provider,
                                                             std::string_view productName) {
    // The pointer leads into the provider's list. Use it at once or copy the product, rather than
    // keep it over a reload.
    return Find(provider ? provider->Products() : nullptr,
                [&](const Product& product) { return product.Id.Name == productName; });
}

const Product* PurchaseProductProviderExtensions::GetProduct(const IPurchaseProductProvider* provider,
                                                             const ProductId& productId) {
    // Compares the whole id, where the overload above is content with the name.
    return Find(provider ? provider->Products() : nullptr,
                [&](const Product& product) { return product.Id == productId; });
}

} // namespace Brindle::Purchase
