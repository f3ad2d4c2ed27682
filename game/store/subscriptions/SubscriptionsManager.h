#pragma once

// A product that is paid again and again, and what its subscribers get each day. The benefits are switched off: nobody
// else sees a subscriber in the player. What is bought all the same is followed and kept.

#include "game/contracts/store/Store.h"
#include "game/model/Sections.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/PurchaseListeners.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Lexmoor {

class StoreModel;
class VanityManager;

/// The table "subscriptions".
struct SubscriptionsConfig : Object, IConfigSection {
    int MinLevel = 0;
    std::string MinVersion;
    /// In percent.
    double VanityDiscount = 0;
    bool NoAds = false;
    int ExtraDailySpinTicket = 0;
    std::string StoreIcon;
    std::int64_t TimeBetweenPurchaseReminder = 0;
    /// In seconds: so long a subscription goes on where the store can't be asked.
    std::int64_t TimeOfflineBeforeDeactivation = 0;
    ResourcePool DailyRewards;
    /// Players for whom the configuration switches subscriptions on before all others.
    std::set<std::string> EnabledIds;

    void Parse(const AttrDic& config) override;
    /// Of whoever is logged in.
    bool IsUserIdEnabled() const;
};

struct SubscriptionsPlayerData : Object, IPlayerSection {
    bool PendingDailyReward = false;
    bool HasBeenSubscribed = false;
    bool ActiveSubscription = false;
    std::int64_t ActivationTimestamp = 0;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
};

class SubscriptionsManager : public Object,
                             public ISubscriptions,
                             public INoAdsSource,
                             public Purchase::IPurchaseProductListener,
                             public AppEvents::IGameWasLoadedListener,
                             public Dependency::IInjectable {
public:
    // The benefits.
    bool IsEnabled() const override { return false; }
    bool IsSubscriptionActive() const override { return false; }
    bool NoAds() const override { return _config->NoAds; }
    double VanityDiscount() const override { return _config->VanityDiscount; }
    bool GrantsNoAds() const override { return IsSubscriptionActive() && NoAds(); }

    // What is known all the same.
    const SubscriptionsConfig& Config() const { return *_config; }
    bool PlayerIsEnoughLevel() const;
    bool IsCorrectVersion() const;
    const SubscriptionsPlayerData& PlayerData() const { return *_data; }
    bool PendingDailyReward() const override { return _data->PendingDailyReward; }
    void OnANewDay() override;
    /// Once for each day.
    void GiveDailyReward();

    /// The trial for those who never subscribed, and what costs money for all others.
    bool IsOnSale(const StoreItem& item) const;
    const StoreItemProductData* GetSubscriptionStoreItemProductData() const;
    void TryShowSubscriptionPopup(TrackingOpenSource source, ScreenCallback onCreated = {}) override;
    void OnSubscriptionPurchase(const std::string& productId);

    void OnProductsLoaded(const Purchase::ProductList&) override {}
    void OnProductStateChanged(const Purchase::ProductId& productId, const Purchase::ProductState& state) override;
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Activate(const std::string& productId);
    void OnSubscriptionEnd();

    SubscriptionsConfig* _config = nullptr;
    SubscriptionsPlayerData* _data = nullptr;
    PlayerModel* _player = nullptr;
    StoreModel* _store = nullptr;
    IGameProductProvider* _products = nullptr;
    VanityManager* _vanity = nullptr;

    /// The subscriptions that run, by the store's word in this session.
    std::vector<Purchase::ProductId> _ownedProducts;
};

} // namespace Lexmoor
