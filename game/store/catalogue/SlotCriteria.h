#pragma once

// The shop's short form has slots, and each slot looks for a product by its criteria. The offer button and the popups
// at certain moments choose by the same ones:
//
//     [{"type": "offer", "config": "cheap"}, {"type": "contains", "config": "booster"}]
//
//     offer, event_offer       "order", "cheap", "expensive" or "random" among the running offers
//     player_category          {"level": "next", "category": "gold", "cost": "cheap", "product": "main"}
//     config_pack              "previous" or "next" to the pack that was placed last
//     most_popular_pack, subscription, random
//     item_id                  an item
//     contains                 a resource, or "booster" for all five; "event": true for event offers only
//     multipack                a popup with several products

#include "game/contracts/store/Store.h"
#include "game/store/catalogue/PlayerCategory.h"
#include "game/store/catalogue/StoreVisuals.h"

namespace Lexmoor {

struct Offer;
class StoreModel;

struct RunningOfferData {
    std::shared_ptr<const Lexmoor::Offer> Offer;
    /// Of the offer's first item.
    StoreItemProductData ProductData;
};

class IRunningOffers {
public:
    virtual ~IRunningOffers() = default;

    /// In the order in which they began.
    virtual const std::vector<RunningOfferData>& RunningOffersList() const = 0;
    bool HasRunningOffer(int itemId) const;
};

/// What there is to choose from.
struct ShopContents {
    const StoreModel& Store;
    const IGameProductProvider& Products;
    const IRunningOffers& Offers;
    const PlayerCategoryData& Category;

    /// Whether the item is no offer, or one that runs.
    bool IsOnSale(int itemId) const;
};

/// What the configuration sells, but the platform's store doesn't know, is an error in the log.
std::optional<StoreItemProductData> GetItemGivenId(const IGameProductProvider& products, int itemId);

/// One without a price counts as the dearest.
double PriceOf(const StoreItemProductData& product);

/// `excludeItems` are taken already, in this order.
class ISlotCriteria {
public:
    virtual ~ISlotCriteria() = default;

    virtual std::optional<StoreItemProductData> GetProduct(const ShopContents& shop,
                                                           const std::vector<int>& excludeItems) const = 0;
    virtual std::shared_ptr<const MultiPackPopupData> GetMultiPackPopup(const ShopContents&) const { return nullptr; }
};

struct StoreSlotData {
    enum class SlotType { NONE, OFFER, BUNDLE, PACK, EXTRA };

    std::string Id;
    /// The slot's place in the shop.
    int Order = 0;
    SlotType Type = SlotType::NONE;
    std::vector<std::shared_ptr<const ISlotCriteria>> SlotCriterias;
};
ENUM_NAMES(StoreSlotData::SlotType, NONE, OFFER, BUNDLE, PACK, EXTRA)

class StoreSlotDataParser {
public:
    static std::vector<StoreSlotData> Parse(const Attr& tab);
    /// `id` says in messages whose they are.
    static std::vector<std::shared_ptr<const ISlotCriteria>> GetCriterias(const std::string& id, const Attr& list);
};

} // namespace Lexmoor
