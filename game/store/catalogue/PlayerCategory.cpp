/*
 * Reads customer categories from configuration and finds the packs for a given mix of gold,
 * booster and price levels. A row becomes a PlayerCategoryData, and PlayerCategories keeps the
 * valid ones, one per combination of levels. A lookup that meets no exact match lowers one level
 * at a time until a row fits or a level falls to `Invalid`. PlayerCategoryModel holds the levels
 * of the current player, which a caller passes into that lookup.
 */
#include "game/store/catalogue/PlayerCategory.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"

#include <algorithm>

namespace Lexmoor {

PlayerCategoryData::PlayerCategoryData(const AttrDic& row)
    : Gold(StringToCategoryLevel(row.GetValue("gold").ToString())),
      Boosters(StringToCategoryLevel(row.GetValue("boosters").ToString())),
      Price(StringToCategoryLevel(row.GetValue("price").ToString())) {
    for (const auto& [name, items] : row) {
        if (name == "gold" || name == "boosters" || name == "price")
            continue;
        // Whatever key isn't one of the three levels is taken as a product name, with its item ids
        // as the value.
        const auto& product = Products.emplace_back(name, items.AsList().ToList<int>());
        if (product.second.empty()) {
            Log::e(Format("Player {0} should have at least 1 element in {1}. Setting it as invalid", ToString(),
                          product.first));
            // One empty list spoils the whole row: PlayerCategories drops it, products and levels
            // alike. The message above is built first, while the levels still tell which row it
            // was.
            Gold = Boosters = Price = CategoryLevel::Invalid;
        }
    }
}

bool PlayerCategoryData::IsValid() const {
    return Gold != CategoryLevel::Invalid && Boosters != CategoryLevel::Invalid && Price != CategoryLevel::Invalid;
}

// Points into `Products`, so it holds only as long as that vector stays unchanged. Null means the
// row doesn't name the product, which differs from an empty list.
const std::vector<int>* PlayerCategoryData::FindProducts(std::string_view product) const {
    for (const auto& [name, items] : Products)
        if (name == product)
            return &items;
    return nullptr;
}

std::string PlayerCategoryData::ToString() const {
    return Format("Category data -> Gold {0} - Boosters {1} - Price {2}", Gold, Boosters, Price);
}

CategoryLevel PlayerCategoryData::GetPreviousCategory(CategoryLevel level) {
    // Relies on the enum's order: High 3, Medium 2, Low 1, Invalid 0. `Invalid` stays put, so the
    // result can't leave the enum.
    return level == CategoryLevel::Invalid ? level : static_cast<CategoryLevel>(static_cast<int>(level) - 1);
}

CategoryLevel PlayerCategoryData::StringToCategoryLevel(const std::string& text) {
    if (text == "low")
        return CategoryLevel::Low;
    if (text == "medium")
        return CategoryLevel::Medium;
    if (text == "high")
        return CategoryLevel::High;
    Log::e("Wrong dynamic shop player category level: " + text + " ");
    return CategoryLevel::Invalid;
}

PlayerCategories::PlayerCategories(const Attr& tab) {
    for (const Attr& row : tab.AsList()) {
        PlayerCategoryData category(row.AsDic());
        if (!category.IsValid())
            continue;
        const auto isSame = [&](const PlayerCategoryData& other) {
            return other.Gold == category.Gold && other.Boosters == category.Boosters && other.Price == category.Price;
        };
        // The first row with a combination wins, and a later one is only logged.
        if (std::ranges::any_of(_categories, isSame))
            Log::e(Format("Tried to add twice category: {0}", category.ToString()));
        else
            _categories.push_back(std::move(category));
    }
}

bool PlayerCategories::Has(CategoryLevel gold, std::optional<CategoryLevel> boosters) const {
    return std::ranges::any_of(_categories, [&](const PlayerCategoryData& category) {
        return category.Gold == gold && (!boosters || category.Boosters == *boosters);
    });
}

std::vector<int> PlayerCategories::GetPacksForCategory(CategoryLevel gold, CategoryLevel boosters, CategoryLevel price,
                                                       std::string_view product) const {
    // Each pass lowers one level by one, so the loop ends. With only Medium/Low/Low configured, a
    // request for High/Medium/Low first drops gold to Medium, then boosters to Low, and matches.
    // Levels above the requested ones aren't tried.
    while (gold != CategoryLevel::Invalid && boosters != CategoryLevel::Invalid && price != CategoryLevel::Invalid) {
        const auto found = std::ranges::find_if(_categories, [&](const PlayerCategoryData& category) {
            return category.Gold == gold && category.Boosters == boosters && category.Price == price;
        });
        if (found != _categories.end()) {
            // A matching category ends the search even when it lacks the product. The result is
            // then empty, without a look at lower levels.
            const std::vector<int>* items = found->FindProducts(product);
            return items ? *items : std::vector<int>();
        }
        CategoryLevel& tooHigh = !Has(gold) ? gold : !Has(gold, boosters) ? boosters : price;
        tooHigh = PlayerCategoryData::GetPreviousCategory(tooHigh);
    }
    return {};
}

void PlayerCategoryModel::Parse(const Attr& gameData) {
    // Without the key the earlier category stays. One with a wrong word is stored all the same,
    // and fails IsValid() later.
    if (const auto category = gameData.AsDic()["dynamic_shop"].AsDic().TryGet("player_category"))
        Category = PlayerCategoryData(category->AsDic());
}

} // namespace Lexmoor
