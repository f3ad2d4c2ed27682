#pragma once

#include "framework/core/storage/IJsonStorage.h"
#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPlatformPurchaseService.h"

namespace Brindle::Purchase {

/// A queue for each product's name, in one object in the device's preferences.
class PurchaseContextStorage : public Object, public IPurchaseContextStorage, public Dependency::IInjectable {
public:
    static constexpr const char* StorageKey = "KeystonePurchaseContexts";

    Task<PurchaseContext> Get(ProductId productId, CancellationToken cancellation) override;
    Task<> Add(ProductId productId, PurchaseContext context, CancellationToken cancellation) override;
    Task<bool> Remove(ProductId productId, CancellationToken cancellation) override;
    Task<bool> RemoveLatest(ProductId productId, CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    using JsonToken = Json::JsonToken;

    Task<> Load(CancellationToken cancellation);
    Task<bool> Remove(ProductId productId, bool isLatest, CancellationToken cancellation);
    /// None when the product has none.
    JsonToken* QueueOf(const ProductId& productId) const;

    IJsonStorage* _storage = nullptr;
    /// None until something was stored or found.
    std::shared_ptr<JsonToken> _productContexts;
};

} // namespace Brindle::Purchase
