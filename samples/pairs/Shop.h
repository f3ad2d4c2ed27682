#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPurchaseService.h"

#include "engine/base/Object.h"

namespace Pairs {

using namespace Brindle;

class Progress;

/// Sells coins for real money.
class Shop : public Engine::Object,
             public Purchase::IPurchaseProductIdProvider,
             public Purchase::IPurchaseGranter,
             public Dependency::IInjectable {
public:
    /// Says so when that doesn't work out.
    Engine::Task<> BuyCoins();

    std::optional<std::vector<Purchase::ProductId>> ProductIds() const override;
    Engine::Task<Purchase::GrantResult> GrantPurchase(Purchase::ProductId productId, std::string orderId,
                                                      Purchase::PurchaseContext context, bool deferred) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    Progress* _progress = nullptr;
};

} // namespace Pairs
