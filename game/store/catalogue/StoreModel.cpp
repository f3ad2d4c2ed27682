/*
 * Turns the configuration's store table into what can be sold and shown, and answers lookups over
 * it by item, product or visuals id. Parse fills the lists as a chain: the items decide which
 * display rows count, and those decide which visuals are built and which textures are fetched
 * ahead. Item lookups hand out pointers into the lists, which the next Parse clears, so none may
 * be kept across a new configuration. Running offers matter twice: their times outlive a new
 * Parse, and they settle which of several items with one product is meant.
 */
#include "game/store/catalogue/StoreModel.h"

#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/UnknownNames.h"
#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Lexmoor {
namespace {

// The exception leaves Parse at once, so the steps after the repeated row don't run.
void RefuseRepeated(bool isRepeated, std::string_view tab, const std::string& id) {
    if (isRepeated)
        throw InvalidDataException("The store's table '" + std::string(tab) + "' has '" + id + "' twice");
}

// Builds only the rows whose id is in `wanted`, but remembers the ids of all rows, so that a
// wanted id without a row can be told from one that was skipped. With "a" and "b" wanted and rows
// "b" and "c", "b" is built, "c" is left out and "a" is noted as unknown.
template <class T>
std::vector<std::shared_ptr<const T>> ReadVisuals(const AttrDic& table, std::string_view tab,
                                                  const std::set<std::string>& wanted) {
    std::vector<std::shared_ptr<const T>> visuals;
    std::set<std::string> known;
    ForEachRow(tab, table[tab], [&](const AttrDic& row) {
        const std::string id = row.GetValue("id").ToString();
        known.insert(id);
        if (id.empty() || !wanted.contains(id))
            return;
        // Comes after the filter, so a repeated row that nobody wants does no harm.
        RefuseRepeated(std::ranges::any_of(visuals, [&](const auto& other) { return other->Id == id; }), tab, id);
        visuals.push_back(std::make_shared<T>(row));
    });
    for (const std::string& id : wanted)
        if (!known.contains(id))
            NoteUnknownName(id, known);
    return visuals;
}

template <class T>
std::shared_ptr<const T> FindById(const std::vector<std::shared_ptr<const T>>& all, std::string_view id) {
    // Takes the first match. The shared pointer keeps the visuals alive for whoever holds them,
    // even when a new Parse replaces the list.
    const auto found = std::ranges::find(all, id, [](const auto& one) { return std::string_view(one->Id); });
    return found != all.end() ? *found : nullptr;
}

} // namespace

const StoreItem* StoreModel::FindStoreItem(int itemId) const {
    const auto found = std::ranges::find(StoreItems, itemId, &StoreItem::ItemId);
    return found != StoreItems.end() ? &*found : nullptr;
}

// The result can be written to, and it is the list's own object, not a copy: a change to its times
// shows up in FindDisplayData too.
std::shared_ptr<BasicStoreDisplayData> StoreModel::DisplayDataOf(int itemId) const {
    const auto found = std::ranges::find(StoreItemsDisplayData, itemId, [](const auto& entry) { return entry.first; });
    return found != StoreItemsDisplayData.end() ? found->second : nullptr;
}

std::string StoreModel::PlayerCategoryText() const { return _category->Category.ToString(); }

std::shared_ptr<const StoreTemplateData> StoreModel::GetTemplateData(std::string_view id) const {
    return FindById(StoreTemplateDatas, id);
}

std::shared_ptr<const TimedOfferPopupDisplayData> StoreModel::GetPopupDisplayData(std::string_view id) const {
    const auto found = FindById(TimedOfferPopupsDisplayData, id);
    return found ? found : FindById(TimedOfferPopupsDisplayData, "default");
}

std::shared_ptr<const MultiPackPopupData> StoreModel::GetMultiPackPopup(std::string_view id) const {
    return FindById(MultiPackPopups, id);
}

// Looks only at items on sale. GetPaidItem and ProductIds rely on this: an empty list tells them
// that an item off sale may stand in.
std::vector<const StoreItem*> StoreModel::GetStoreItemListWithIapId(std::string_view iapId) const {
    std::vector<const StoreItem*> items;
    for (const StoreItem& item : StoreItems)
        if (item.IapId == iapId)
            items.push_back(&item);
    return items;
}

// `missingLogError` silences only the case of no item at all; an ambiguous product is logged
// either way. If items 11, 12 and 13 share a product and only the offer of 12 runs, the result is
// 12. If no offer runs, or those of 11 and 12 both do, it is 13.
const StoreItem* StoreModel::GetStoreItemWithIapId(const std::string& iapId, bool missingLogError) const {
    const std::vector<const StoreItem*> items = GetStoreItemListWithIapId(iapId);
    if (items.size() == 1)
        return items.front();
    if (items.empty()) {
        if (missingLogError)
            Log::e("Trying to get a store item by iap id (" + iapId + ") but there is none");
        return nullptr;
    }
    // A copy, because the fallback below needs the full list, not what the filter leaves of it.
    std::vector<const StoreItem*> running = items;
    std::erase_if(running, [this](const StoreItem* item) { return !_runningOffers->HasRunningOffer(item->ItemId); });
    if (running.size() == 1)
        return running.front();
    Log::e("There are more than 1 store item with the same iap id " + iapId + ".");
    return items.back();
}

// An item on sale wins over one off sale with the same product. Among those off sale the search
// runs backwards and finds the last, as the fallback for items on sale does. A product found in
// neither list is logged and gives null.
const StoreItem* StoreModel::GetPaidItem(const std::string& iapId) const {
    const auto offSale = std::ranges::find(ItemsOffSale.rbegin(), ItemsOffSale.rend(), iapId, &StoreItem::IapId);
    const bool isOffSale = offSale != ItemsOffSale.rend() && GetStoreItemListWithIapId(iapId).empty();
    return isOffSale ? &*offSale : GetStoreItemWithIapId(iapId, true);
}

// Rows off sale may repeat an item id, since ParseItems refuses repeats only among those on sale;
// the first of them is taken here.
const StoreItem* StoreModel::FindPaidItem(int itemId) const {
    const StoreItem* onSale = FindStoreItem(itemId);
    const auto offSale = std::ranges::find(ItemsOffSale, itemId, &StoreItem::ItemId);
    return onSale || offSale == ItemsOffSale.end() ? onSale : &*offSale;
}

// A missing product is an ordinary answer here and isn't logged; it gives InvalidItemId.
int StoreModel::ItemIdOf(const std::string& iapId) const {
    const StoreItem* item = GetStoreItemWithIapId(iapId, false);
    return item ? item->ItemId : StoreItem::InvalidItemId;
}

std::string StoreModel::IapIdOf(int itemId) const {
    const StoreItem* item = FindStoreItem(itemId);
    return item ? item->IapId : "";
}

Purchase::ProductId StoreModel::ProductIdOf(const StoreItem& item) {
    return {item.IapId, item.IsSubscription ? Purchase::PurchaseProductType::Subscription
                                            : Purchase::PurchaseProductType::Consumable};
}

// None and an empty list differ: the first says that it is too early to ask, the second that the
// configuration has no item with a product id.
std::optional<std::vector<Purchase::ProductId>> StoreModel::ProductIds() const {
    if (!_isParsed)
        return std::nullopt;
    std::vector<Purchase::ProductId> productIds;
    for (const StoreItem& item : StoreItems)
        if (!item.IapId.empty())
            productIds.push_back(ProductIdOf(item));
    for (const StoreItem& item : ItemsOffSale) // may be paid for, and not delivered yet
        if (!item.IapId.empty() && GetStoreItemListWithIapId(item.IapId).empty())
            productIds.push_back(ProductIdOf(item));
    return productIds;
}

// The order matters. ParseDisplayData drops rows whose item isn't on sale, so it needs the items,
// and ParseVisuals collects its ids from the display data. OffersModel is handed this model, which
// by then holds both.
void StoreModel::Parse(const AttrDic& config) {
    const AttrDic table = config["store_v11"].AsDic();
    ParseItems(table["items"]);
    ParseDisplayData(table["store_items_display_data"]);
    Globals = ConfigParser::ParseGlobalJson(table["store_globals"]);
    ParseVisuals(table);
    Categories = PlayerCategories(table["player_category"]);
    Offers = OffersModel(table, *this, *_rules);
    SlotDataCollection = StoreSlotDataParser::Parse(table["store_fold_spots"]);
    PackIds = Globals["store_packs"].AsList().ToList<int>();
    // An empty table as a whole isn't reported, only one that has content but no packs. The
    // message tells a missing global from one without elements.
    if (PackIds.empty() && table.Count() > 0)
        Log::e(Globals.ContainsKey("store_packs") ? "Global store_packs in store_globals needs to have elements"
                                                  : "Need global store_packs in store_globals");
    // Set only once all has been read: if the first Parse throws, ProductIds still answers none.
    _isParsed = true;
    PreDownloadTextures();
}

void StoreModel::ParseItems(const Attr& tab) {
    StoreItems.clear();
    ItemsOffSale.clear();
    ForEachRow("store_v11/items", tab, [this](const AttrDic& row) {
        const auto text = [&](const char* key) { return row.GetValue(key).ToString(); };
        const auto flag = [&](const char* key) { return row.GetValue(key).ToBool(); };
        // Both conditions must hold. A row that fails either is still read in full and kept in
        // ItemsOffSale, as an order for it may be open.
        const bool isOnSale = flag("enabled") && VersionUtils::IsAppWithin(text("min_version"), text("max_version"));
        const int itemId = row.GetValue("item_id").ToInt();
        // Compares with the rows on sale read so far. An id may therefore stand once on sale and
        // also off sale, such as one row for each range of app versions.
        RefuseRepeated(isOnSale && FindStoreItem(itemId), "items", std::to_string(itemId));
        (isOnSale ? StoreItems : ItemsOffSale)
            .push_back({.ItemId = itemId,
                        .IapId = text("store_id"),
                        .Reward = std::make_shared<ResourcePool>(ResourcePoolParser::Parse(row["rewards"])),
                        .TrackingInfo = text("tracking_info"),
                        .PriceInUSD = text("price"),
                        .Order = row.GetValue("display_order").ToInt(),
                        .RewardVisualsId = text("reward_visuals_id"),
                        .IsSubscription = flag("subscription"),
                        .IsFreePeriod = flag("free_period"),
                        .IsAutoRenewable = flag("auto_renewable"),
                        .IsMostPopular = flag("most_popular")});
    });
}

// Taking the old list away first leaves StoreItemsDisplayData empty, so the check for repeats sees
// only rows of this table and not those of the last Parse.
void StoreModel::ParseDisplayData(const Attr& tab) {
    // Offers that run go on with their times.
    const auto earlier = std::exchange(StoreItemsDisplayData, {});
    ForEachRow("store_v11/store_items_display_data", tab, [&](const AttrDic& row) {
        const auto text = [&](const char* key) { return row.GetValue(key).ToString(); };
        const int itemId = row.GetValue("item_id").ToInt();
        if (!FindStoreItem(itemId))
            return;
        RefuseRepeated(DisplayDataOf(itemId) != nullptr, "store_items_display_data", std::to_string(itemId));
        const auto display = std::make_shared<BasicStoreDisplayData>(
            BasicStoreDisplayData{.ImageName = text("image"),
                                  .Title = text("title"),
                                  .SpecialText = text("special_text"),
                                  .DiscountPercentage = row.GetValue("discount_percentage").ToInt(),
                                  .StoreTemplateId = text("store_visuals"),
                                  .MapImageName = text("map_image"),
                                  .PopupVisualsId = text("popup_visuals")});
        // The table has no start or duration; TryAddRunningOffer writes them into the display
        // data. Without this step, a running offer would lose its times when the configuration is
        // read again. An offer that no longer runs starts without them.
        for (const auto& [id, old] : earlier)
            if (id == itemId && _runningOffers->HasRunningOffer(id)) {
                display->StartTime = old->StartTime;
                display->Duration = old->Duration;
            }
        StoreItemsDisplayData.emplace_back(itemId, display);
    });
}

void StoreModel::ParseVisuals(const AttrDic& table) {
    std::set<std::string> templates, popups{"default"}; // which offers without one of their own have
    for (const auto& [itemId, display] : StoreItemsDisplayData) {
        templates.insert(display->StoreTemplateId);
        popups.insert(display->PopupVisualsId);
    }
    StoreTemplateDatas = ReadVisuals<StoreTemplateData>(table, "store_visuals", templates);
    TimedOfferPopupsDisplayData = ReadVisuals<TimedOfferPopupDisplayData>(table, "popup_visuals", popups);

    MultiPackPopups.clear();
    ForEachRow("multipack_popups", table["multipack_popups"], [this](const AttrDic& row) {
        auto popup = std::make_shared<MultiPackPopupData>(row);
        // One item that can't be shown drops the whole popup. This comes before the check for
        // repeats, so a dropped popup doesn't count as the first of its id. A popup with no items
        // passes, as all_of holds for an empty list.
        if (!std::ranges::all_of(popup->ItemIds, [this](int itemId) { return FindDisplayData(itemId) != nullptr; }))
            return;
        RefuseRepeated(GetMultiPackPopup(popup->Id) != nullptr, "multipack_popups", popup->Id);
        MultiPackPopups.push_back(std::move(popup));
    });
}

// Runs last in Parse, when the visuals have been narrowed to those in use, so textures of unused
// rows aren't fetched. Nothing waits for the downloads.
void StoreModel::PreDownloadTextures() const {
    const auto download = [this](const std::string& name) { _bundles->DownloadPngAsyncRequestAndForget(name); };
    for (const auto& [itemId, display] : StoreItemsDisplayData) {
        download(display->ImageName);
        download(display->MapImageName);
    }
    for (const auto& visuals : StoreTemplateDatas) {
        download(visuals->BackgroundName);
        if (visuals->DecoAsset)
            download(visuals->DecoAsset->Texture);
    }
    for (const auto& popup : TimedOfferPopupsDisplayData) {
        download(popup->Background);
        for (const auto& decoration : popup->Decorations)
            if (decoration)
                download(decoration->Texture);
    }
}

// Must come before the first Parse, which uses `_rules` and `_bundles` without a check.
void StoreModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_rules);
    injector.Required(_category);
    injector.Required(_runningOffers);
    injector.Required(_bundles);
}

} // namespace Lexmoor
