#pragma once

// What kind of customer a player is, and which packs each kind is shown. The server decides; without it everybody is
// at the lowest levels.

#include "game/model/config/ConfigParser.h"

#include "engine/base/Enum.h"

#include <vector>

namespace Lexmoor {

enum class CategoryLevel { Invalid, Low, Medium, High };
ENUM_NAMES(CategoryLevel, Invalid, Low, Medium, High)

struct PlayerCategoryData {
    CategoryLevel Gold = CategoryLevel::Low;
    CategoryLevel Boosters = CategoryLevel::Low;
    /// How much the player spends.
    CategoryLevel Price = CategoryLevel::Low;
    /// Item ids by product name.
    std::vector<std::pair<std::string, std::vector<int>>> Products = {};

    PlayerCategoryData() = default;
    explicit PlayerCategoryData(const AttrDic& row);

    bool IsValid() const;
    const std::vector<int>* FindProducts(std::string_view product) const;
    /// "Category data -> Gold Low - Boosters Low - Price Low"
    std::string ToString() const;

    /// Below the lowest lies `Invalid`.
    static CategoryLevel GetPreviousCategory(CategoryLevel level);
    static CategoryLevel StringToCategoryLevel(const std::string& text);
};

class PlayerCategories {
public:
    PlayerCategories() = default;
    explicit PlayerCategories(const Attr& tab);

    /// Where a level isn't configured the one below it counts: of gold first, then of boosters, then of price.
    std::vector<int> GetPacksForCategory(CategoryLevel gold, CategoryLevel boosters, CategoryLevel price,
                                         std::string_view product) const;

private:
    bool Has(CategoryLevel gold, std::optional<CategoryLevel> boosters = {}) const;

    std::vector<PlayerCategoryData> _categories;
};

/// The current player's.
class PlayerCategoryModel : public Object, public CustomDataParser {
public:
    PlayerCategoryData Category;

    void Parse(const Attr& gameData) override;
};

} // namespace Lexmoor
