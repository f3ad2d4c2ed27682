#pragma once

#include "game/contracts/store/Offers.h"
#include "game/contracts/store/Store.h"

namespace Lexmoor {

class NoStore : public Object,
                public IShop,
                public IStoreModel,
                public IGameProductProvider,
                public IGameStorePurchaseHandler,
                public IPurchaseRestorer {
public:
    bool IsAvailable() const override { return false; }
    // False is the whole answer; the callback isn't called, as no shop was opened.
    bool Open(TrackingOpenSource, ResourceType, Callback<>) override { return false; }

    // Null for every id, so callers have to check before they use the item.
    const StoreItem* FindStoreItem(int) const override { return nullptr; }
    const BasicStoreDisplayData* FindDisplayData(int) const override { return nullptr; }
    // A fixed text in place of the player's categories, with each of the three marked invalid.
    std::string PlayerCategoryText() const override {
        return "Category data -> Gold Invalid - Boosters Invalid - Price Invalid";
    }

    const std::vector<StoreItemProductData>& ProductData() const override { return _nothing; }

    // The failure comes first and the finish after it, both during the call. A caller must be
    // ready for them before StartPurchase() returns.
    void StartPurchase(const StoreItem&, GameStoreTrackingSource, PurchaseCallbacks callbacks, UI::UIScreen*) override {
        callbacks.OnFailure();
        callbacks.OnFinish();
    }
    // The error is never null here, which tells the caller that nothing was restored.
    void RestorePurchases(Callback<const ErrorPtr&> onDone) override {
        onDone(std::make_shared<ErrorHandling::Error>("There is no store."));
    }

private:
    // Stays empty. It is a member because ProductData() returns a reference, which is valid as
    // long as this object lives.
    std::vector<StoreItemProductData> _nothing;
};

class NoSubscriptions : public Object, public ISubscriptions {
public:
    bool IsEnabled() const override { return false; }
    bool IsSubscriptionActive() const override { return false; }
    bool NoAds() const override { return false; }
    // A discount of 0 leaves a price as it is.
    double VanityDiscount() const override { return 0; }
    void OnANewDay() override {}
};

class NoOffers : public Object, public IOfferManager, public IOfferPopupSpotManager {
public:
    bool TryTriggerOffer() override { return false; }
    bool HasTimeLimitedRunningOffer() const override { return false; }
    void OnVanityItemPurchased(const std::string&) override {}

    // False at each of these spots means that no popup was opened, and the ScreenCallback is
    // dropped without a call.
    bool OnOpenMap(ScreenCallback) override { return false; }
    bool OnStartLevel(ScreenCallback) override { return false; }
    bool OnEndLevelAnimationComplete(ScreenCallback) override { return false; }
    bool OnAfterLevel(ScreenCallback) override { return false; }
    bool OnBeforeInterstitial(ScreenCallback) override { return false; }
    bool OnAfterInterstitial(ScreenCallback) override { return false; }
    bool OnOpenEvent(ScreenCallback) override { return false; }
    bool OnWordRowBeforeLevel(ScreenCallback) override { return false; }
    void OnAfterLevelNoPopup() override {}
    bool IsPopupAvailable(OfferPopupSpotType) override { return false; }
    // A constant 0, not a time at which a session began.
    int64_t SessionStart() const override { return 0; }
};

} // namespace Lexmoor
