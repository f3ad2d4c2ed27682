#pragma once

// What the player's document remembers of offers: what was bought and shown, which are unlocked, and the day's and the
// session's counts. Offer rules judge by them (OfferRules.h).

#include "game/model/Sections.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/dependency/IInjectable.h"

#include <deque>
#include <set>

namespace Lexmoor {

/// The catalogue's side: documents name items by the platform's product ids, too.
class IStoreItemIds {
public:
    virtual ~IStoreItemIds() = default;
    /// 0 for a product that no item has.
    virtual int ItemIdOf(const std::string& iapId) const = 0;
    /// Empty for an item that the catalogue lacks.
    virtual std::string IapIdOf(int itemId) const = 0;
};

/// Times are in server seconds.
struct ProductHistory {
    int PurchaseAmount = 0;
    int Shown = 0;
    std::int64_t LastPurchaseTs = 0;
    std::int64_t LastTimeOfferStartTs = 0;
    std::int64_t LastTimeOfferTriggerTs = 0;
};

/// By item. Who asks for an item without a record adds one.
class StoreHistory : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    ProductHistory& GetHistory(int itemId);
    /// Adds no record.
    const ProductHistory* Find(int itemId) const;
    auto begin() const { return _products.begin(); }
    auto end() const { return _products.end(); }

    void AddPurchase(int itemId, std::int64_t timestamp);
    int GetPurchaseCount(const std::vector<int>& itemIds);
    void AddOfferStart(int itemId, std::int64_t startTimestamp, std::int64_t triggerTimestamp);
    /// As if the offer, which lasts so long, had just run out.
    void StartCooldown(int itemId, std::int64_t duration);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::deque<std::pair<int, ProductHistory>> _products; // in the order they were added; records stay in place
    IStoreItemIds* _itemIds = nullptr;
};

/// The items whose offers are open to this player, by the end of other offers.
class LocallyUnlockedOffers : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    std::set<int> ItemIds;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    IStoreItemIds* _itemIds = nullptr;
};

/// Counts for the popups that open at certain moments. A session begins with each load.
class OfferPopupSpotPlayerData : public Object, public IPlayerSection {
public:
    // Of the day.
    int DailySession = 0;
    int DailyInterstitials = 0;
    int DailyEventOpen = 0;
    std::set<std::string> DailySpotTriggered;
    // Of the session.
    std::int64_t SessionStart = 0;
    int SessionLevel = 0;
    int SessionInterstitials = 0;
    /// During the level that is played.
    ResourcePool ResourceLevelSpend;
    /// The last level ended with a popup.
    bool PopupOnLastLevel = false;

    /// Begins the day's counts again when another one has dawned.
    void UpdateDate();
    void CountInterstitial();

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;

private:
    std::optional<YearMonthDay> _date;
};

} // namespace Lexmoor
