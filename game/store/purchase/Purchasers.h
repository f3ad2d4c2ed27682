#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPurchaseService.h"
#include "game/contracts/store/Store.h"
#include "game/model/resources/Costs.h"

namespace Lexmoor {

/// Buys by a product's name, and restores: for those who sell nothing themselves.
class Purchasers : public Object, public IProductPurchaser, public IPurchaseRestorer, public Dependency::IInjectable {
public:
    /// No error means that it was paid.
    void Purchase(const std::string& productIdName, ErrorDelegate finished) override;
    void RestorePurchases(Callback<const ErrorPtr&> onDone) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    Purchase::IPurchaseService* _purchases = nullptr;
    Purchase::IPurchaseProductIdProvider* _productIds = nullptr;
};

} // namespace Lexmoor
