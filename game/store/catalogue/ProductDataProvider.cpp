/*
 * Builds the list of things the shop can sell and writes other prices in the style of the
 * platform's store. When products are loaded, each is matched to catalogue items by its purchase
 * id, one displayed item without a purchase is added, and the list is sorted before listeners hear
 * of it. Lookups by item id then go through Find, which hides what already waits in the inbox.
 * Price formatting stands apart from the list and works only from a product's own price text.
 */
#include "game/store/catalogue/ProductDataProvider.h"

#include "game/contracts/social/IInbox.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include <algorithm>

namespace Lexmoor {
namespace {

/// Arabic and Persian prices have digits of their own.
bool IsDigit(char32_t character) {
    return (character >= U'0' && character <= U'9') || (character >= U'\u0660' && character <= U'\u0669') ||
           (character >= U'\u06F0' && character <= U'\u06F9');
}

// How a price text uses its signs, worked out by FormatOf.
struct PriceFormat {
    bool IsDotDecimal = true;
    // False when the price is at least 1000 and its text doesn't hold both signs.
    bool HasDecimals = true;
};

// With both signs, the later one marks the decimals: "1,234.50" has a decimal dot. With one sign
// the amount decides: "1.234" for 1234 has a dot between thousands and no decimals, while "4,99"
// for 4.99 has a decimal comma.
PriceFormat FormatOf(const std::string& text, double price) {
    const size_t comma = text.find(','), dot = text.find('.');
    const bool hasComma = comma != std::string::npos, hasDot = dot != std::string::npos;
    const bool isBig = price >= 1000;
    if (hasComma && hasDot)
        return {.IsDotDecimal = dot > comma};
    // One sign alone parts thousands in a big price, and cents in a small one.
    return {.IsDotDecimal = hasDot ? !isBig : hasComma ? isBig : true, .HasDecimals = !isBig};
}

bool IsAwaited(const ResourcePool::Entry& reward) {
    const ResourceType type = LXResourcesUtils::ResourceNameToType(reward.Name);
    const bool isNeededOnce = type == ResourceType::NO_ADS || type == ResourceType::VANITY_ITEM;
    // The inbox matters only while the player owns none of the resource.
    return isNeededOnce && Service<PlayerModel>().Resources().Get(reward.Name) == 0 &&
           Service<IInbox>().Holds(reward.Name);
}

} // namespace

bool WaitsInInbox(const StoreItem& item) { return item.Reward && std::ranges::any_of(*item.Reward, IsAwaited); }

const StoreItemProductData* ProductDataProvider::Find(int itemId) const {
    // The qualified call runs the base class's lookup; a plain Find would call this override again
    // without end.
    const StoreItemProductData* product = IGameProductProvider::Find(itemId);
    return product && WaitsInInbox(product->Item) ? nullptr : product;
}

void ProductDataProvider::OnProductsLoaded(const Purchase::ProductList& products) {
    // A new load replaces the old list, so pointers into it don't survive this call.
    _productData.clear();
    for (const Purchase::Product& product : products)
        AddProduct(product);
    AddFirstWithoutProduct();
    std::ranges::sort(_productData, {}, [](const StoreItemProductData& entry) { return entry.Item.Order; });
    ProductsLoaded(_productData);
}

// Several items may share one purchase id, and each gets an entry of its own. Those with display
// data are added first.
void ProductDataProvider::AddProduct(const Purchase::Product& product) {
    const auto items = _store->GetStoreItemListWithIapId(product.Id.Name);
    for (const bool isShown : {true, false})
        for (const StoreItem* item : items)
            if ((_store->FindDisplayData(item->ItemId) != nullptr) == isShown)
                Add(product, *item);
}

void ProductDataProvider::AddFirstWithoutProduct() {
    // The return ends the search at the first match, so at most one item without a purchase enters
    // the list.
    for (const auto& [itemId, display] : _store->StoreItemsDisplayData)
        if (const StoreItem* item = _store->FindStoreItem(itemId); item && item->IapId.empty())
            return Add(std::nullopt, *item);
}

void ProductDataProvider::Add(std::optional<Purchase::Product> product, const StoreItem& item) {
    // Display data may be missing. The template is then null too, and StoreFoldedSlotManager gives
    // such an entry no cell.
    const auto display = _store->DisplayDataOf(item.ItemId);
    _productData.push_back({.Item = item,
                            .IapProduct = std::move(product),
                            .DisplayData = display,
                            .Template = display ? _store->GetTemplateData(display->StoreTemplateId) : nullptr});
}

void ProductDataProvider::InjectMembers(Dependency::Injector& injector) { injector.Required(_store); }

std::string GetFormattedPrice(const Purchase::Product& product, double price) {
    const PriceFormat format = FormatOf(product.FormattedPrice, product.Price.To<double>());
    Culture culture = Culture::Invariant();
    // The invariant culture writes 1,234.5, and after the swap 1.234,5.
    if (!format.IsDotDecimal)
        std::swap(culture.DecimalSign, culture.GroupSign);
    // Digits are sought by code point, as an Arabic or Persian digit takes more than one byte in
    // UTF-8.
    const std::u32string text = ToCodePoints(product.FormattedPrice);
    const auto first = std::ranges::find_if(text, IsDigit);
    // `base()` of the reverse iterator lies just behind the last digit. In "4,99 €" the tail is
    // therefore " €", and what stands between the first and last digit gives way to the new price.
    const auto end = std::find_if(text.rbegin(), text.rend(), IsDigit).base();
    return FromCodePoints({text.begin(), first}) +
           Format(culture, format.HasDecimals ? "{0:#,###.##}" : "{0:#,###}", price) +
           FromCodePoints({end, text.end()});
}

} // namespace Lexmoor
