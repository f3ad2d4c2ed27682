#pragma once

#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/store/StoreItem.h"
#include "game/model/resources/ResourceType.h"

#include "framework/core/logging/Error.h"

#include <vector>

namespace Lexmoor {

class IShop {
public:
    virtual ~IShop() = default;

    /// Without a shop, what leads to it is hidden.
    virtual bool IsAvailable() const { return true; }
    /// Opens the shop screen, where a resource is named at the first product that brings it. False when there is no
    /// shop: `onClose` is not called then.
    virtual bool Open(TrackingOpenSource source, ResourceType resourceToScroll = ResourceType::NONE,
                      Callback<> onClose = {}) = 0;
};

/// The catalogue. What it doesn't hold is none.
class IStoreModel {
public:
    virtual ~IStoreModel() = default;

    virtual const StoreItem* FindStoreItem(int itemId) const = 0;
    virtual const BasicStoreDisplayData* FindDisplayData(int itemId) const = 0;
    /// What kind of customer the player is, for analytics.
    virtual std::string PlayerCategoryText() const = 0;
};

/// What can be bought right now.
class IGameProductProvider {
public:
    virtual ~IGameProductProvider() = default;

    /// Changes when the platform's store reports anew.
    virtual const std::vector<StoreItemProductData>& ProductData() const = 0;
    bool HasAnyProducts() const { return !ProductData().empty(); }
    /// None for an item that can't be bought.
    virtual const StoreItemProductData* Find(int itemId) const {
        for (const StoreItemProductData& product : ProductData())
            if (product.Item.ItemId == itemId)
                return &product;
        return nullptr;
    }

    Event<const std::vector<StoreItemProductData>&> ProductsLoaded;
};

enum class GameStoreTrackingSource { StorePopup, RemoveAdsReminderPopup, SubscriptionsReminderPopup, PiggyBankPopup };
ENUM_NAMES(GameStoreTrackingSource, StorePopup, RemoveAdsReminderPopup, SubscriptionsReminderPopup, PiggyBankPopup)

/// A purchase that the player cancels calls only `OnFinish`.
struct PurchaseCallbacks {
    /// The player has closed the popup with the reward. An item with a reward box never calls it.
    Callback<> OnSuccess = {};
    Callback<> OnFailure = {};
    /// The purchase no longer covers the screens, however it ended.
    Callback<> OnFinish = {};
};

/// The one way to sell something for money.
class IGameStorePurchaseHandler {
public:
    virtual ~IGameStorePurchaseHandler() = default;

    /// Covers the screens with the purchase blocker, buys, grants and shows how it went. The blocker takes the place of
    /// the seller's screen where that is named; else the seller stays below it.
    virtual void StartPurchase(const StoreItem& item, GameStoreTrackingSource source, PurchaseCallbacks callbacks = {},
                               UI::UIScreen* sellerToReplace = nullptr) = 0;
};

class IPurchaseRestorer {
public:
    virtual ~IPurchaseRestorer() = default;

    /// Asks the platform's store what the player has bought before. No error is a success.
    virtual void RestorePurchases(Callback<const ErrorPtr&> onDone) = 0;
};

class ISubscriptions {
public:
    virtual ~ISubscriptions() = default;

    virtual bool IsEnabled() const = 0;
    virtual bool IsSubscriptionActive() const = 0;
    /// A subscription keeps adverts away.
    virtual bool NoAds() const = 0;
    /// In percent.
    virtual double VanityDiscount() const = 0;
    virtual void OnANewDay() = 0;
    virtual bool PendingDailyReward() const { return false; }
    /// Nothing opens while there is no subscription to sell.
    virtual void TryShowSubscriptionPopup(TrackingOpenSource, ScreenCallback = {}) {}

    Event<> SubscriptionActivation;
};

} // namespace Lexmoor
