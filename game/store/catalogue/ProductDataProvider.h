#pragma once

#include "game/contracts/store/Store.h"

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/PurchaseListeners.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Lexmoor {

class StoreModel;

/// Joins the catalogue with what the platform's store reports. Those who keep an entry keep it as it was.
class ProductDataProvider : public Object,
                            public IGameProductProvider,
                            public Purchase::IPurchaseProductListener,
                            public AppEvents::IGameWillRestartListener,
                            public Dependency::IInjectable {
public:
    const std::vector<StoreItemProductData>& ProductData() const override { return _productData; }
    /// None, too, for what the player needs only once and has waiting in the inbox.
    const StoreItemProductData* Find(int itemId) const override;

    void OnProductsLoaded(const Purchase::ProductList& products) override;
    void OnProductStateChanged(const Purchase::ProductId&, const Purchase::ProductState&) override {}

    int GameWillRestartPriority() const override { return 0; }
    /// The next start may be without the platform's store.
    void OnGameWillRestart() override { _productData.clear(); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void AddProduct(const Purchase::Product& product);
    void AddFirstWithoutProduct();
    void Add(std::optional<Purchase::Product> product, const StoreItem& item);

    StoreModel* _store = nullptr;
    std::vector<StoreItemProductData> _productData;
};

/// Paid for already, and needed only once.
bool WaitsInInbox(const StoreItem& item);

/// Another price in the way in which the platform's store writes this product's.
std::string GetFormattedPrice(const Purchase::Product& product, double price);

} // namespace Lexmoor
