/*
 * Turns the offer data in the player's document into records and back, and keeps them current
 * while the game runs. Parse empties what was held before it reads, and Serialize writes the same
 * sections, so loading a second document leaves nothing of the first. Store records and unlocked
 * offers are keyed by item id; documents that carry a platform product id instead are translated
 * through the optional `_itemIds`. The popup counts hang on a stored date: loading adds a session
 * to the day, and a change of date starts the day afresh.
 */
#include "game/model/offers/OfferRecords.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Lexmoor {
namespace {

// How the first offers were called, and the items that took their places.
constexpr std::pair<std::string_view, int> kOneTimeOffers[] = {
    {"one_time_offer_01", 15}, {"one_time_offer_02", 16}, {"one_time_offer_03", 3}};

// Reading and writing share this list of keys: Parse passes a record that can be changed,
// Serialize a const one. A field added here reaches both, while a renamed key leaves values saved
// under the old one unread.
void VisitHistory(auto& history, const auto& field) {
    field("purchase_amount", history.PurchaseAmount);
    field("shown", history.Shown);
    field("last_purchase_ts", history.LastPurchaseTs);
    field("last_offer_ts", history.LastTimeOfferStartTs);
    field("last_offer_trigger_ts", history.LastTimeOfferTriggerTs);
}

} // namespace

// Appends an empty record when the item has none. Growing a deque at its end leaves references to
// its elements valid, so a returned record can be held while others are added, until Parse clears
// them all.
ProductHistory& StoreHistory::GetHistory(int itemId) {
    const auto found = std::ranges::find(_products, itemId, [](const auto& entry) { return entry.first; });
    return found != _products.end() ? found->second : _products.emplace_back(itemId, ProductHistory()).second;
}

const ProductHistory* StoreHistory::Find(int itemId) const {
    const auto found = std::ranges::find(_products, itemId, [](const auto& entry) { return entry.first; });
    return found != _products.end() ? &found->second : nullptr;
}

void StoreHistory::AddPurchase(int itemId, std::int64_t timestamp) {
    ProductHistory& history = GetHistory(itemId);
    ++history.PurchaseAmount;
    history.LastPurchaseTs = timestamp;
}

// Goes through `GetHistory`, so items without a record gain an empty one, which is then saved too.
// An id listed twice is counted twice.
int StoreHistory::GetPurchaseCount(const std::vector<int>& itemIds) {
    int count = 0;
    for (const int itemId : itemIds)
        count += GetHistory(itemId).PurchaseAmount;
    return count;
}

void StoreHistory::AddOfferStart(int itemId, std::int64_t startTimestamp, std::int64_t triggerTimestamp) {
    ProductHistory& history = GetHistory(itemId);
    history.LastTimeOfferStartTs = startTimestamp;
    history.LastTimeOfferTriggerTs = triggerTimestamp;
}

// Dates the start back by the offer's length: at 1000 with a duration of 300 it becomes 700, and
// 700 + 300 is now. The trigger time keeps its value.
void StoreHistory::StartCooldown(int itemId, std::int64_t duration) {
    GetHistory(itemId).LastTimeOfferStartTs = DateUtils::NowServerTimestamp() - duration;
}

void StoreHistory::Parse(const AttrDic& document) {
    _products.clear();
    for (const Attr& node : document["store_history"].AsDic()["products"].AsList()) {
        const AttrDic entry = node.AsDic();
        int itemId = entry.GetValue("item_id").ToInt();
        // The product id is consulted just when there is no usable item id. A product without an
        // item, or a missing catalogue, gives 0 and the entry is dropped.
        if (itemId == 0 && entry.ContainsKey("id")) {
            itemId = _itemIds ? _itemIds->ItemIdOf(entry.GetValue("id").ToString()) : 0;
            if (itemId == 0)
                continue;
        }
        // Of two entries for one item the first wins. The test has to come before `GetHistory`,
        // which would add the record and make each entry look like a duplicate.
        if (Find(itemId)) {
            Log::e(Format("Error: Duplicated product store history with itemId: {0}", itemId));
            continue;
        }
        // `T` follows the field that is visited, so amounts are read as int and times as 64-bit
        // numbers.
        VisitHistory(GetHistory(itemId), [history = entry["history"].AsDic()]<class T>(const char* key, T& field) {
            field = history.GetValue(key).template ToValue<T>();
        });
    }
    // The old list holds bare names, so the moment of loading stands in for the time of purchase.
    for (const Attr& name : document["one_time_offers_bought"].AsList())
        for (const auto& [offer, itemId] : kOneTimeOffers)
            if (name.AsValue().ToString() == offer)
                AddPurchase(itemId, DateUtils::NowServerTimestamp());
}

void StoreHistory::Serialize(AttrDic& document) const {
    AttrList products;
    for (const auto& [itemId, record] : _products) {
        AttrDic entry, history;
        entry.SetValue("item_id", itemId);
        // The product id is written beside the item id when the catalogue knows one; Parse turns
        // to it when the item id is 0.
        if (const std::string iapId = _itemIds ? _itemIds->IapIdOf(itemId) : std::string(); !iapId.empty())
            entry.SetValue("id", iapId);
        VisitHistory(record, [&](const char* key, const auto& field) { history.SetValue(key, field); });
        entry.Set("history", history);
        products.Add(entry);
    }
    AttrDic data;
    data.Set("products", products);
    document.Set("store_history", data);
}

// Optional, so `_itemIds` may stay null; Parse and Serialize test it before use.
void StoreHistory::InjectMembers(Dependency::Injector& injector) { injector.Optional(_itemIds); }

void LocallyUnlockedOffers::Parse(const AttrDic& document) {
    ItemIds.clear();
    for (const Attr& node : document["locally_enabled_offers"].AsList()) {
        const AttrValue value = node.AsValue();
        // Old documents name the platform's products.
        const int itemId = value.ValueType() != Attributes::AttrValueType::STRING ? value.ToInt()
                           : _itemIds                                             ? _itemIds->ItemIdOf(value.ToString())
                                                                                  : 0;
        // 0 marks an item that could not be found and is kept out of the set. The log speaks of
        // strings alone, as those are the names that were looked up.
        if (itemId != 0)
            ItemIds.insert(itemId);
        else if (value.ValueType() == Attributes::AttrValueType::STRING)
            Log::e("An unlocked offer is lost, since no store item is called " + value.ToString());
    }
}

// Writes numbers, whatever form the entries were loaded from, in the ascending order of the set.
void LocallyUnlockedOffers::Serialize(AttrDic& document) const {
    AttrList itemIds;
    for (const int itemId : ItemIds)
        itemIds.AddValue(itemId);
    document.Set("locally_enabled_offers", itemIds);
}

void LocallyUnlockedOffers::InjectMembers(Dependency::Injector& injector) { injector.Optional(_itemIds); }

// An unset date differs from today as well, so the first call also starts a day. `DailySession`
// becomes 1, not 0, because the running session counts as the new day's first. Session counts go
// on across midnight.
void OfferPopupSpotPlayerData::UpdateDate() {
    const YearMonthDay today = YearMonthDay::NowLocal();
    if (_date == today)
        return;
    _date = today;
    DailySession = 1;
    DailyInterstitials = 0;
    DailyEventOpen = 0;
    DailySpotTriggered.clear();
}

void OfferPopupSpotPlayerData::CountInterstitial() {
    // The date comes first: after midnight the counts are cleared and this interstitial is the new
    // day's first. The other way round it would be wiped out.
    UpdateDate();
    ++DailyInterstitials;
    ++SessionInterstitials;
}

void OfferPopupSpotPlayerData::Parse(const AttrDic& document) {
    const AttrDic data = document["offers_spots"].AsDic();
    _date = YearMonthDay::Parse(data["date"].AsDic());
    // Loading begins a session, hence the 1: a stored 2 becomes 3 on the same day, while
    // `UpdateDate` below sets it to 1 on another.
    DailySession = data.GetValue("daily_session").ToInt() + 1;
    DailyInterstitials = data.GetValue("daily_interstitials").ToInt();
    DailyEventOpen = data.GetValue("daily_event_open").ToInt();
    const auto triggered = data["daily_spot_triggered"].AsList().ToList<std::string>();
    DailySpotTriggered = {triggered.begin(), triggered.end()};

    SessionStart = DateUtils::NowServerTimestamp();
    SessionLevel = SessionInterstitials = 0;
    ResourceLevelSpend = {};
    PopupOnLastLevel = false;
    // Has to follow the reading of the stored date and counts, which it compares with today and
    // clears if they are from another day.
    UpdateDate();
}

// The session's fields are left out, since Parse starts them anew.
void OfferPopupSpotPlayerData::Serialize(AttrDic& document) const {
    AttrDic data;
    data.Set("date", _date ? _date->Serialize() : AttrDic());
    data.SetValue("daily_interstitials", DailyInterstitials);
    data.SetValue("daily_session", DailySession);
    data.SetValue("daily_event_open", DailyEventOpen);
    data.Set("daily_spot_triggered",
             AttrList::Of(std::vector<std::string>(DailySpotTriggered.begin(), DailySpotTriggered.end())));
    document.Set("offers_spots", data);
}

} // namespace Lexmoor
