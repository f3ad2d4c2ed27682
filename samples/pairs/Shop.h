#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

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

/// Pays for watched videos. The game may restart under one, so no screen can do it; the coins then come with the load.
class VideoCoins : public Engine::Object,
                   public Ads::IAdRewardListener,
                   public AppEvents::IGameWasLoadedListener,
                   public AppEvents::IGameWillRestartListener,
                   public Dependency::IInjectable {
public:
    void OnAdRewarded(const Ads::AdTypeData& ad, const Ads::AdReward& reward, const Ads::AdError& error) override;

    /// After the migrations, as this saves.
    int GameWasLoadedPriority() const override { return -2000; }
    void OnGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override { _isGameLoaded = false; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Pay();

    Progress* _progress = nullptr;
    int _owed = 0;
    bool _isGameLoaded = false;
};

} // namespace Pairs
