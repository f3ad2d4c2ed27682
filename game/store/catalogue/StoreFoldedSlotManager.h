#pragma once

#include "game/store/catalogue/SlotCriteria.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class OfferManager;
class SpinningWheelManager;
class SubscriptionsManager;

/// Which products the shop lists: all, or the few of its short form.
class StoreFoldedSlotManager : public Object, public Dependency::IInjectable {
public:
    ShopContents Contents() const;

    /// Chosen anew each time, so two lists can differ.
    std::vector<StoreItemProductData> StoreFoldedProducts() const;
    /// All that this player may buy in the shop.
    std::vector<StoreItemProductData> PlayerStoreProducts() const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::optional<StoreItemProductData> Fill(const StoreSlotData& slot, const std::vector<int>& excludeItems) const;
    /// Not without a look, nor when adverts are gone already, what it brings waits in the inbox, or its wheel hasn't
    /// opened.
    bool IsWorthACell(const StoreItemProductData& product) const;

    PlayerModel* _player = nullptr;
    StoreModel* _store = nullptr;
    PlayerCategoryModel* _category = nullptr;
    IGameProductProvider* _products = nullptr;
    OfferManager* _offers = nullptr;
    SubscriptionsManager* _subscriptions = nullptr;
    SpinningWheelManager* _wheel = nullptr;
};

} // namespace Lexmoor
