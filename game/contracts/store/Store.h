#pragma once

#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/store/StoreItem.h"

#include "framework/core/logging/Error.h"

#include <vector>

namespace Lexmoor {

class IShop {
public:
    virtual ~IShop() = default;

    /// Without a shop, what leads to it is hidden.
    virtual bool IsAvailable() const { return true; }
    /// Opens the shop screen. False when there is none: `onClose` is not called then.
    virtual bool Open(TrackingOpenSource source, Callback<> onClose = {}) = 0;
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

    virtual std::vector<StoreItemProductData> ProductData() const = 0;
    bool HasAnyProducts() const { return !ProductData().empty(); }
};

enum class GameStoreTrackingSource { StorePopup, RemoveAdsReminderPopup, SubscriptionsReminderPopup, PiggyBankPopup };

/// A purchase that the player cancels calls only `OnFinish`.
struct PurchaseCallbacks {
    Callback<> OnSuccess = {};
    Callback<> OnFailure = {};
    /// However it ended.
    Callback<> OnFinish = {};
};

class IGameStorePurchaseHandler {
public:
    virtual ~IGameStorePurchaseHandler() = default;

    /// Covers the screens with the purchase blocker, buys, grants and shows how it went.
    virtual void StartPurchase(const StoreItem& item, GameStoreTrackingSource source, PurchaseCallbacks callbacks) = 0;
};

class IPurchaseRestorer {
public:
    virtual ~IPurchaseRestorer() = default;

    /// Asks the platform's store what the player has bought before. No error is a success.
    virtual void RestorePurchases(Callback<const ErrorPtr&> onDone) = 0;
};

enum class PurchaseResultState { Finished, Deferred, Canceled };

/// Bound by those who follow every purchase.
class IPurchasePhaseListener {
public:
    virtual ~IPurchasePhaseListener() = default;

    virtual void BeforePurchase(const std::string& productId) = 0;
    virtual void AfterPurchase(const std::string& productId, PurchaseResultState result) = 0;
    virtual void OnPurchaseException(const std::string& productId) = 0;
};

class ISubscriptions {
public:
    virtual ~ISubscriptions() = default;

    virtual bool IsEnabled() const = 0;
    virtual bool IsSubscriptionActive() const = 0;
    /// A subscription keeps adverts away.
    virtual bool NoAds() const = 0;
    /// In percent.
    virtual int VanityDiscount() const = 0;
    virtual void OnANewDay() = 0;

    Event<> SubscriptionActivation;
};

} // namespace Lexmoor
