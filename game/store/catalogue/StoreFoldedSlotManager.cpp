/*
 * Decides which products the shop shows, in its short form and in full. The short form walks the
 * configured slots, lets each choose by its criteria while avoiding what earlier slots took, and
 * only then arranges the result for display. The full form goes through the product list and keeps
 * each item once if it is on sale. Both rely on IsWorthACell to leave out what can't be shown or
 * is of no use to the player.
 */
#include "game/store/catalogue/StoreFoldedSlotManager.h"

#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/wheel/SpinningWheelManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/subscriptions/SubscriptionsManager.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include <algorithm>

namespace Lexmoor {

using SlotType = StoreSlotData::SlotType;

// The result only refers to the store, products, offers and category, so it sees their current
// state and must not outlive them.
ShopContents StoreFoldedSlotManager::Contents() const { return {*_store, *_products, *_offers, _category->Category}; }

std::vector<StoreItemProductData> StoreFoldedSlotManager::StoreFoldedProducts() const {
    struct SlotItemData {
        const StoreSlotData* Slot;
        StoreItemProductData ProductData;
    };
    std::vector<SlotItemData> filled;
    // `placed` keeps the order of filling, which PickPack reads to find the last pack.
    std::vector<int> placed, offers; // what stands there, and the first items of offers that present another one
    int unmadeOffers = 0;            // that an extra slot may make up for
    for (const StoreSlotData& slot : _store->SlotDataCollection) {
        // Slots are filled in the order of the collection, so an extra slot can only make up for
        // offer slots before it. If one offer slot stays empty, the first extra slot that finds a
        // product uses up the count and later ones are passed over. An extra slot that finds
        // nothing leaves the count for the next.
        if (slot.Type == SlotType::EXTRA && unmadeOffers == 0)
            continue;
        std::vector<int> excludeItems = placed;
        excludeItems.insert(excludeItems.end(), offers.begin(), offers.end());
        if (const auto found = Fill(slot, excludeItems)) {
            // An offer goes by its first item, and presents one after the other.
            const auto presented = _offers->GetCurrentProductDataInOfferItems(found->Item.ItemId);
            // The presented item must pass the same tests as a chosen one. If it can't be shown or
            // is taken already, the offer's first item stands in the slot instead.
            const bool isSold =
                presented && IsWorthACell(*presented) && std::ranges::count(excludeItems, presented->Item.ItemId) == 0;
            const StoreItemProductData& product = isSold ? *presented : *found;
            filled.push_back({&slot, product});
            placed.push_back(product.Item.ItemId);
            // The first item is excluded as well, because PickOffer knows an offer by that id and
            // would otherwise choose the same offer for a later slot.
            if (product.Item.ItemId != found->Item.ItemId)
                offers.push_back(found->Item.ItemId);
            unmadeOffers -= slot.Type == SlotType::EXTRA;
        } else {
            unmadeOffers += slot.Type == SlotType::OFFER;
        }
    }
    std::ranges::sort(filled, {}, [](const SlotItemData& item) { return item.Slot->Order; });
    // The packs stand side by side, the cheapest first.
    const auto isPack = [](const SlotItemData& item) { return item.Slot->Type == SlotType::PACK; };
    const auto firstPack = std::ranges::find_if(filled, isPack);
    // Sorts only the first unbroken run of packs. Pack 4.99, pack 1.99, bundle, pack 0.99 becomes
    // 1.99, 4.99, bundle, 0.99. Without packs the range is empty and nothing moves.
    std::sort(firstPack, std::find_if_not(firstPack, filled.end(), isPack),
              [](const auto& a, const auto& b) { return PriceOf(a.ProductData) < PriceOf(b.ProductData); });

    std::vector<StoreItemProductData> products;
    for (SlotItemData& item : filled)
        products.push_back(std::move(item.ProductData));
    return products;
}

std::optional<StoreItemProductData> StoreFoldedSlotManager::Fill(const StoreSlotData& slot,
                                                                 const std::vector<int>& excludeItems) const {
    for (const auto& criteria : slot.SlotCriterias) {
        // Each criteria gets one try. If its product isn't worth a cell, the next criteria
        // follows, not the same one's second choice.
        const auto product = criteria->GetProduct(Contents(), excludeItems);
        if (product && IsWorthACell(*product))
            return product;
    }
    return std::nullopt;
}

std::vector<StoreItemProductData> StoreFoldedSlotManager::PlayerStoreProducts() const {
    std::vector<StoreItemProductData> products;
    const ShopContents shop = Contents();
    for (const StoreItemProductData& product : _products->ProductData()) {
        const StoreItem& item = product.Item;
        // An item may have several entries in the product list; the first that passes the tests is
        // shown.
        const bool isListed =
            std::ranges::any_of(products, [&](const auto& other) { return other.Item.ItemId == item.ItemId; });
        if (!isListed && IsWorthACell(product) && (!item.IsSubscription || _subscriptions->IsOnSale(item)) &&
            shop.IsOnSale(item.ItemId))
            products.push_back(product);
    }
    return products;
}

bool StoreFoldedSlotManager::IsWorthACell(const StoreItemProductData& product) const {
    const StoreItem& item = product.Item;
    // Find also returns none for a product that waits in the inbox, which keeps it out of both
    // forms of the shop.
    if (!product.Template || !_products->Find(item.ItemId))
        return false;
    // Concerns only a reward of nothing but these tickets. A bundle that holds them among other
    // things is shown even while the premium wheel is locked.
    const bool isForGoldenWheel =
        item.Reward && item.Reward->Count() == 1 && item.Reward->Get(ResourceType::VIP_SPINNING_WHEEL_TICKET) > 0;
    if (isForGoldenWheel && !_wheel->IsPremiumWheelUnlocked())
        return false;
    const auto* reminder = FindService<IRemoveAdsReminder>();
    // The reminder service may be absent, and then nothing is held back. Otherwise its one item
    // disappears once the player has NO_ADS.
    return !reminder || item.ItemId != reminder->ShopOfferItemId() ||
           LXResourcesUtils::GetResource(*_player, ResourceType::NO_ADS) == 0;
}

void StoreFoldedSlotManager::InjectMembers(Dependency::Injector& injector) {
    // The methods above use these pointers without a check, so injection has to come before the
    // first request for products.
    injector.Required(_player);
    injector.Required(_store);
    injector.Required(_category);
    injector.Required(_products);
    injector.Required(_offers);
    injector.Required(_subscriptions);
    injector.Required(_wheel);
}

} // namespace Lexmoor
