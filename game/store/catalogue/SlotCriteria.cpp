/*
 * Turns configured rows into criteria that choose a product for a slot, an offer button or a
 * popup. Parsing reads the words once and stores them in a function; the choice itself runs later,
 * against the shop's contents and the items already taken. A criteria that finds nothing returns
 * none, so the caller can go on to the next. Products are handed out as copies, looked up through
 * GetItemGivenId.
 */
#include "game/store/catalogue/SlotCriteria.h"

#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"

#include <algorithm>
#include <functional>

namespace Lexmoor {
namespace {

using Product = std::optional<StoreItemProductData>;
using Excluded = std::vector<int>;

// `Invalid` has the empty text in this and the following enums, so a missing word reads as
// `Invalid`.
enum class OfferChoice { Invalid, Order, Cheap, Expensive, Random };
ENUM_TEXTS(OfferChoice, (Invalid, ""), (Order, "order"), (Cheap, "cheap"), (Expensive, "expensive"), (Random, "random"))
enum class CategoryIncrement { Invalid, Previous, Current, Next };
ENUM_TEXTS(CategoryIncrement, (Invalid, ""), (Previous, "previous"), (Current, "current"), (Next, "next"))
enum class PackIncrement { Invalid, Previous, Next };
ENUM_TEXTS(PackIncrement, (Invalid, ""), (Previous, "previous"), (Next, "next"))
enum class CategoryType { Invalid, All, Gold, Boosters, Price };
ENUM_TEXTS(CategoryType, (Invalid, ""), (All, "all"), (Gold, "gold"), (Boosters, "boosters"), (Price, "price"))
enum class Cost { Invalid, Any, Cheap, Expensive };
ENUM_TEXTS(Cost, (Invalid, ""), (Any, "any"), (Cheap, "cheap"), (Expensive, "expensive"))

template <class E>
E ReadWord(const std::string& what, const std::string& word) {
    // Needs an enum with an `Invalid` member. The value is logged here, while parsing, and passed
    // on; PickOffer, PickForCategory and PickPack each answer it with no product.
    const E value = EnumUtils::FromDescription<E>(word);
    if (value == E::Invalid)
        Log::e("Dynamic shop -> " + what + " " + word + " is not valid");
    return value;
}

bool Contains(const Excluded& items, int itemId) { return std::ranges::count(items, itemId) > 0; }

Product ProductOf(const ShopContents& shop, int itemId) { return GetItemGivenId(shop.Products, itemId); }

/// The first item of the catalogue that can be bought and suits.
Product FirstOf(const ShopContents& shop, const Excluded& excluded,
                const std::function<bool(const StoreItem&)>& suits) {
    // Catalogue order decides. IsOnSale isn't asked here, so a caller that needs it has to put it
    // into `suits`. The product is looked up last because that lookup logs what is missing, and
    // only suitable items should get that far.
    for (const StoreItem& item : shop.Store.StoreItems)
        if (!Contains(excluded, item.ItemId) && suits(item))
            if (Product product = ProductOf(shop, item.ItemId))
                return product;
    return std::nullopt;
}

// An offer counts as taken when its own item id is excluded, whichever of its items is presented
// at the moment. The pointers lead into the list of running offers and are used only within this
// call.
Product PickOffer(const ShopContents& shop, const Excluded& excluded, OfferChoice choice, bool onlyEvents) {
    std::vector<const StoreItemProductData*> products;
    for (const RunningOfferData& running : shop.Offers.RunningOffersList())
        if (!Contains(excluded, running.Offer->ItemId()) && (!onlyEvents || running.Offer->IsEventOffer()))
            products.push_back(&running.ProductData);
    if (products.empty() || choice == OfferChoice::Invalid)
        return std::nullopt;
    const auto price = [](const auto* product) { return PriceOf(*product); };
    switch (choice) {
    case OfferChoice::Cheap:
        // The first star reads the iterator, the second the pointer it holds. Of equal prices the
        // earlier offer wins.
        return **std::ranges::min_element(products, {}, price);
    case OfferChoice::Expensive:
        return **std::ranges::max_element(products, {}, price);
    case OfferChoice::Random:
        // The index is valid only because Range is expected to leave out its upper bound. The
        // empty list has been dealt with above.
        return *products[static_cast<size_t>(RandomUtils::Range(0, static_cast<int>(products.size())))];
    default:
        // "order" means the lowest item id, not the order in which offers began: of 30, 12 and 20
        // it takes 12.
        return **std::ranges::min_element(products, {}, [](const auto* product) { return product->Item.ItemId; });
    }
}

// The limits 1 and 3 are Low and High, so the next after High is High and the one before Low is
// Low. `Invalid` would come out as Low, which is why PickForCategory checks the player's category
// first.
CategoryLevel Shift(CategoryLevel level, CategoryIncrement increment) {
    const int step = increment == CategoryIncrement::Next ? 1 : increment == CategoryIncrement::Previous ? -1 : 0;
    return static_cast<CategoryLevel>(std::clamp(static_cast<int>(level) + step, 1, 3));
}

Product PickForCategory(const ShopContents& shop, const Excluded& excluded, CategoryIncrement increment,
                        CategoryType type, Cost cost, const std::string& productName) {
    if (increment == CategoryIncrement::Invalid || type == CategoryType::Invalid || cost == Cost::Invalid ||
        !shop.Category.IsValid())
        return std::nullopt;
    const auto shifted = [&](CategoryLevel level, CategoryType own) {
        // Only the level named by `type` moves, or all three for "all". For a Low/Medium/High
        // player, "next" with "gold" asks for Medium/Medium/High, and with "all" for
        // Medium/High/High. GetPacksForCategory may still step down from there.
        return type == CategoryType::All || type == own ? Shift(level, increment) : level;
    };
    std::vector<StoreItemProductData> products;
    // The configured packs are narrowed to those that have a product, aren't taken and are on
    // sale.
    for (const int itemId : shop.Store.Categories.GetPacksForCategory(
             shifted(shop.Category.Gold, CategoryType::Gold), shifted(shop.Category.Boosters, CategoryType::Boosters),
             shifted(shop.Category.Price, CategoryType::Price), productName))
        if (const Product product = ProductOf(shop, itemId);
            product && !Contains(excluded, itemId) && shop.IsOnSale(itemId))
            products.push_back(*product);
    if (products.empty())
        return std::nullopt;
    // Without sorting, the order of the configuration stands and "any" takes its first pack. An
    // item without a price sorts last, so "expensive" prefers it.
    if (cost != Cost::Any)
        std::ranges::sort(products, {}, PriceOf);
    return cost == Cost::Expensive ? products.back() : products.front();
}

/// Counts from where the last pack was placed, and takes that place in what is left of the packs.
Product PickPack(const ShopContents& shop, const Excluded& excluded, PackIncrement increment) {
    int place = 0;
    for (int i = 0; i < std::ssize(excluded); ++i)
        if (shop.Store.IsStorePack(excluded[static_cast<size_t>(i)]))
            place = i;
    std::vector<int> remaining = shop.Store.PackIds;
    std::erase_if(remaining, [&](int itemId) { return Contains(excluded, itemId); });

    const int count = static_cast<int>(remaining.size());
    // At either end the direction turns round: place 0 has 1 as its previous, and the last place
    // has the one before it as its next.
    const int previous = place > 0 ? place - 1 : place + 1;
    const int next = place + 1 < count ? place + 1 : place - 1;
    // Checking `previous` against the count covers `next` too: that is either below the count
    // already or place - 1, which equals `previous` for a place above 0. A single remaining pack
    // at place 0 gives 1 and -1, hence no product.
    if (increment == PackIncrement::Invalid || count == 0 || previous >= count || next < 0)
        return std::nullopt;
    return ProductOf(shop, remaining[static_cast<size_t>(increment == PackIncrement::Next ? next : previous)]);
}

// "booster" adds up the amounts of the single booster types on top of what is stored under that
// name itself. Other names are read directly.
std::int64_t AmountOf(const ResourcePool& pool, const std::string& resource) {
    std::int64_t amount = pool.Get(resource);
    if (resource == "booster")
        for (const ResourceType type : LXResourcesUtils::BoosterTypes)
            amount += pool.Get(type);
    return amount;
}

// One class serves the criteria that choose a single product; they differ only in the function
// they hold. It must own what it captures, as the criteria outlives the configuration row.
class SlotCriteria : public ISlotCriteria {
public:
    explicit SlotCriteria(std::function<Product(const ShopContents&, const Excluded&)> pick) : _pick(std::move(pick)) {}
    Product GetProduct(const ShopContents& shop, const Excluded& excludeItems) const override {
        return _pick(shop, excludeItems);
    }

private:
    std::function<Product(const ShopContents&, const Excluded&)> _pick;
};

// Offers a popup instead of a product. GetProduct finds nothing, so a slot filled by product
// passes on to its next criteria. The popup is looked up by id at each request.
class MultiPackCriteria : public ISlotCriteria {
public:
    explicit MultiPackCriteria(std::string id) : _id(std::move(id)) {}
    Product GetProduct(const ShopContents&, const Excluded&) const override { return std::nullopt; }
    std::shared_ptr<const MultiPackPopupData> GetMultiPackPopup(const ShopContents& shop) const override {
        return shop.Store.GetMultiPackPopup(_id);
    }

private:
    std::string _id;
};

/// None for a type that doesn't exist.
std::shared_ptr<const ISlotCriteria> ParseCriteria(const AttrDic& row) {
    const auto picks = [](auto pick) { return std::make_shared<SlotCriteria>(std::move(pick)); };
    const std::string type = row.GetValue("type").ToString();
    const std::string config = row.GetValue("config").ToString();
    // "base" is a known type that finds no product, whereas an unknown one gives null and a
    // message.
    if (type == "base")
        return picks([](const ShopContents&, const Excluded&) { return Product(); });
    if (type == "offer" || type == "event_offer")
        return picks([choice = ReadWord<OfferChoice>("Offer criteria", config),
                      onlyEvents = type == "event_offer"](const ShopContents& shop, const Excluded& excluded) {
            return PickOffer(shop, excluded, choice, onlyEvents);
        });
    if (type == "player_category") {
        const AttrDic settings = row["config"].AsDic();
        // An empty setting takes the default: "all" for the category, "any" for the cost. The
        // level has none, so leaving it out makes the criteria `Invalid` and without a product.
        const auto word = [&](const char* key, const std::string& whenEmpty) {
            const std::string text = settings.GetValue(key).ToString();
            return text.empty() ? whenEmpty : text;
        };
        return picks(
            [increment = ReadWord<CategoryIncrement>("Player category criteria, level", word("level", "")),
             category = ReadWord<CategoryType>("Player category criteria, category", word("category", "all")),
             cost = ReadWord<Cost>("Player category criteria, cost", word("cost", "any")),
             product = settings.GetValue("product").ToString()](const ShopContents& shop, const Excluded& excluded) {
                return PickForCategory(shop, excluded, increment, category, cost, product);
            });
    }
    if (type == "config_pack")
        return picks(
            [increment = ReadWord<PackIncrement>("Config order criteria, increment", config)](
                const ShopContents& shop, const Excluded& excluded) { return PickPack(shop, excluded, increment); });
    if (type == "most_popular_pack")
        return picks([](const ShopContents& shop, const Excluded& excluded) {
            return FirstOf(shop, excluded, [](const StoreItem& item) { return item.IsMostPopular; });
        });
    if (type == "subscription")
        return picks([](const ShopContents& shop, const Excluded& excluded) {
            return FirstOf(shop, excluded, [](const StoreItem& item) { return item.IsSubscription; });
        });
    if (type == "item_id")
        return picks([itemId = row.GetValue("config").ToInt()](const ShopContents& shop, const Excluded& excluded) {
            // Find is asked first because ProductOf logs an error for an item missing from the
            // product list.
            const bool isThere = !Contains(excluded, itemId) && shop.IsOnSale(itemId) && shop.Products.Find(itemId);
            return isThere ? ProductOf(shop, itemId) : Product();
        });
    if (type == "contains")
        return picks([config, onlyEvents = row.GetValue("event").ToBool()](const ShopContents& shop,
                                                                           const Excluded& excluded) {
            return FirstOf(shop, excluded, [&](const StoreItem& item) {
                // With "event" only running event offers count. Otherwise items that are no offer
                // count as well as running offers.
                const bool isOffered =
                    onlyEvents ? shop.Store.Offers.IsEventOffer(item.ItemId) && shop.Offers.HasRunningOffer(item.ItemId)
                               : shop.IsOnSale(item.ItemId);
                return isOffered && item.Reward && AmountOf(*item.Reward, config) > 0;
            });
        });
    if (type == "random")
        return picks([](const ShopContents& shop, const Excluded& excluded) {
            std::vector<int> itemIds;
            // Unavailable items are sorted out before the draw. Drawing first could hit one of
            // them and leave the slot empty although others would do.
            for (const StoreItem& item : shop.Store.StoreItems)
                if (!Contains(excluded, item.ItemId) && shop.IsOnSale(item.ItemId) && shop.Products.Find(item.ItemId))
                    itemIds.push_back(item.ItemId);
            return itemIds.empty()
                       ? Product()
                       : ProductOf(
                             shop,
                             itemIds[static_cast<size_t>(RandomUtils::Range(0, static_cast<int>(itemIds.size())))]);
        });
    if (type == "multipack")
        return std::make_shared<MultiPackCriteria>(config);
    return nullptr;
}

} // namespace

std::optional<StoreItemProductData> GetItemGivenId(const IGameProductProvider& products, int itemId) {
    const auto hasId = [itemId](const StoreItemProductData& product) { return product.Item.ItemId == itemId; };
    // Before there are products, a missing one is no error. The list is searched directly, as Find
    // may also return none for an item that merely waits in the inbox.
    if (products.HasAnyProducts() && std::ranges::none_of(products.ProductData(), hasId))
        Log::e(Format("Couldn't find any product data with ID {0}", itemId));
    const StoreItemProductData* product = products.Find(itemId);
    return product ? Product(*product) : std::nullopt;
}

double PriceOf(const StoreItemProductData& product) {
    // Entries from ProductDataProvider::AddFirstWithoutProduct come without a purchase and get
    // this largest value, so "cheap" takes them only when nothing has a lower price.
    return product.IapProduct ? product.IapProduct->Price.To<double>() : std::numeric_limits<double>::max();
}

bool IRunningOffers::HasRunningOffer(int itemId) const {
    return std::ranges::any_of(RunningOffersList(),
                               [=](const RunningOfferData& running) { return running.Offer->ItemId() == itemId; });
}

bool ShopContents::IsOnSale(int itemId) const {
    return !Store.Offers.IsOffer(itemId) || Offers.HasRunningOffer(itemId);
}

std::vector<StoreSlotData> StoreSlotDataParser::Parse(const Attr& tab) {
    std::vector<StoreSlotData> slots;
    for (const Attr& node : tab.AsList()) {
        const AttrDic row = node.AsDic();
        // The reference holds until the next emplace_back, so it must not be kept beyond this
        // round.
        StoreSlotData& slot = slots.emplace_back(row.GetValue("id").ToString(), row.GetValue("order").ToInt());
        const std::string type = row.GetValue("type").ToString();
        for (const auto& entry : EnumEntries<StoreSlotData::SlotType>())
            if (entry.name == type)
                slot.Type = entry.value;
        // The slot is kept despite the message, and its criteria are still read.
        if (slot.Type == StoreSlotData::SlotType::NONE)
            Log::e("Slot " + slot.Id + " -> Unsupported slot type : " + type + ", set as NONE");
        slot.SlotCriterias = GetCriterias(slot.Id, row["criteria"]);
    }
    return slots;
}

std::vector<std::shared_ptr<const ISlotCriteria>> StoreSlotDataParser::GetCriterias(const std::string& id,
                                                                                    const Attr& list) {
    std::vector<std::shared_ptr<const ISlotCriteria>> criterias;
    // The order of the rows is kept, as StoreFoldedSlotManager::Fill tries them one after the
    // other. A row that can't be parsed is left out and the rest still count.
    for (const Attr& row : list.AsList())
        if (auto criteria = ParseCriteria(row.AsDic()))
            criterias.push_back(std::move(criteria));
        else
            Log::e(id + " -> Couldn't parse criteria " + row.ToString());
    return criterias;
}

} // namespace Lexmoor
