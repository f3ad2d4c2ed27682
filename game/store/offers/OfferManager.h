#pragma once

#include "game/contracts/store/Offers.h"
#include "game/model/player/PlayerServices.h"
#include "game/store/catalogue/SlotCriteria.h"
#include "game/store/offers/OffersModel.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class GameStorePurchaseHandler;
class StoreHistory;

/// Starts and stops the offers. What must outlive the program is in the player's history; the running offers are found
/// there again at each start.
class OfferManager : public Object,
                     public IOfferManager,
                     public IRunningOffers,
                     public Scheduler::IUpdateable,
                     public AppEvents::IGameWasLoadedListener,
                     public AppEvents::IGameWillRestartListener,
                     public Dependency::IInjectable {
public:
    Event<const RunningOfferData&> OnRunningOfferStopped;

    ~OfferManager() override;

    /// One at most.
    bool TryTriggerOffer() override;
    const std::vector<RunningOfferData>& RunningOffersList() const override { return _runningOffers; }
    bool HasTimeLimitedRunningOffer() const override;
    /// The products of the platform's store are known, and the session is online.
    bool IsReady() const;
    /// An offer was bought a short while ago.
    bool OffersInPurchaseCooldown() const;

    const RunningOfferData* FindRunning(int itemId) const;
    /// An offer of several items shows another one each time.
    std::optional<StoreItemProductData> GetCurrentProductDataInOfferItems(int offerItemId) const;
    std::optional<StoreItemProductData> GetLatestTriggeredOfferProductData() const;
    void AddActiveOfferShown(int offerItemId);

    void OnVanityItemPurchased(const std::string& itemId) override;
    void OnPurchaseSuccess(const StoreItem& item);

    /// Once a second.
    void Update() override;
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;
    int GameWillRestartPriority() const override { return IGameSaver::kBeforeSaving; }
    void OnGameWillRestart() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void OnProductsLoaded();
    void RestoreRunningOffers();
    void StopEndedOffers();

    bool ShouldOfferBeRunning(const Offer& offer) const;
    bool ShouldOfferBeInCooldown(const Offer& offer) const;
    bool IsBoughtOut(const Offer& offer) const;
    bool IsOfferConfigValid(const Offer& offer) const;
    std::vector<std::shared_ptr<const Offer>> PickValidOffers() const;
    bool TryStartOffer(const std::shared_ptr<const Offer>& offer);
    bool TryAddRunningOffer(const std::shared_ptr<const Offer>& offer, std::int64_t start);
    bool IsOfUse(const StoreItem& item) const;

    void StopOffer(int itemId, StopOfferReason reason);
    void StopOffersWith(std::string_view resource);
    void StopBoughtOutOffers();
    void Run(const OfferAction& action);

    PlayerModel* _player = nullptr;
    StoreHistory* _history = nullptr;
    LocallyUnlockedOffers* _unlocked = nullptr;
    StoreModel* _store = nullptr;
    IGameProductProvider* _products = nullptr;
    GameStorePurchaseHandler* _purchases = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    std::vector<RunningOfferData> _runningOffers;
    bool _areProductsLoaded = false;
    bool _areOffersRestored = false;
};

} // namespace Lexmoor
