#pragma once

#include "game/contracts/store/Store.h"
#include "game/model/resources/Costs.h"

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPurchaseService.h"

#include <set>

namespace Lexmoor {

class GrantedOrders;
class IGachaFeature;
class IGameSaver;
class IInbox;
class IPiggyBank;
class StoreModel;

/// Buys, and gives what was bought: at once where a screen waits for it, else through the inbox.
class GameStorePurchaseHandler : public Object,
                                 public IGameStorePurchaseHandler,
                                 public Purchase::IPurchaseGranter,
                                 public IPurchaseRestorer,
                                 public IProductPurchaser,
                                 public Dependency::IInjectable {
public:
    /// How a screen that waits for its purchase hears of the end; one of them is called.
    struct Feedback {
        /// The player has the reward of this item.
        Callback<const StoreItem&> OnGranted;
        Callback<> OnFailed;
        /// An earlier order of the same goods waits for its payment: nothing was bought now.
        Callback<> OnUnpaid;
        /// Cancelled, to be paid later, or given before.
        Callback<> OnNothing;
    };

    /// Its reward comes next.
    Event<const StoreItem&> OnPaid;
    // With the item and the `GameStoreTrackingSource` by name, which a late order has kept.
    Event<const StoreItem&, const std::string&> OnPurchaseSuccess;
    Event<const StoreItem&, const std::string&> OnPurchaseCancel;
    Event<const StoreItem&, const std::string&> OnPurchaseFailure;

    void StartPurchase(const StoreItem& item, GameStoreTrackingSource source, PurchaseCallbacks callbacks,
                       UI::UIScreen* sellerToReplace) override;
    /// Without the blocker, which calls this.
    void Buy(const StoreItem& item, GameStoreTrackingSource source, Feedback feedback);

    Task<Purchase::GrantResult> GrantPurchase(Purchase::ProductId productId, std::string orderId,
                                              Purchase::PurchaseContext context, bool deferred) override;
    void RestorePurchases(Callback<const ErrorPtr&> onDone) override;
    /// For costs that are paid with money.
    void Purchase(const std::string& productIdName, ErrorDelegate finished) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    struct StartedPurchase {
        StoreItem Item;
        std::string Source;
        Lexmoor::GameStorePurchaseHandler::Feedback Feedback;
        bool IsGranted = false;
    };

    Task<> Run(std::shared_ptr<StartedPurchase> purchase);
    /// The item with what is really given: gacha pools are rolled, and a piggy bank is emptied.
    StoreItem PrepareClone(const StoreItem& item, std::string& subcategory, bool isAwaited) const;
    void SendToInbox(const StoreItem& item, const std::string& subcategory, const std::string& orderId);

    PlayerModel* _player = nullptr;
    StoreModel* _store = nullptr;
    GrantedOrders* _grantedOrders = nullptr;
    IGameSaver* _saver = nullptr;
    IGachaFeature* _gacha = nullptr;
    IPiggyBank* _piggyBank = nullptr;
    IInbox* _inbox = nullptr;
    Purchase::IPurchaseService* _purchases = nullptr;

    std::shared_ptr<StartedPurchase> _started;
    /// The products that costs are paid with; they need bring nothing of their own.
    std::set<std::string> _costs;
};

} // namespace Lexmoor
