#pragma once

// What the page of looks lists, row by row: first the groups of the season, then the rest.

#include "game/cosmetics/VanityManager.h"

namespace Lexmoor {

struct VanityListCellData {
    std::shared_ptr<const VanityItem> Item;
    /// The player hasn't seen it yet.
    bool New = false;
};

struct VanityGroupCellData {
    enum class DataType { Title, Group1Row, Group2Row, ItemRow };

    DataType Type = DataType::ItemRow;
    std::vector<VanityListCellData> Items = {};
    std::shared_ptr<const VanityGroup> Group = {};
    /// A text's key.
    std::string Title = {};
};

class VanityShopRows {
public:
    using Rows = std::vector<VanityGroupCellData>;
    using Cells = std::vector<VanityListCellData>;

    explicit VanityShopRows(const VanityManager& cosmetics) : _cosmetics(cosmetics) {}

    /// What is still to be had.
    Rows Store(VanityMenuSection section) const;
    /// What the player may wear.
    Rows Collection(VanityMenuSection section) const;
    /// Nothing of the section's first kind is for sale.
    bool IsSoldOut(VanityMenuSection section) const;

    /// The kind that a section is named after.
    static VanityItem::ItemType TypeOf(VanityMenuSection section);

private:
    Rows GetOrderedStoreGroupList(VanityItem::ItemType type, VanityMenuSection section) const;
    Rows GetOrderedCollectionGroupList(VanityItem::ItemType type) const;
    std::vector<std::shared_ptr<VanityGroup>> ListedGroups(VanityItem::ItemType type) const;
    bool HasPiecesOf(const VanityGroup& group, VanityItem::ItemType type, const std::set<std::string>& claimed) const;
    VanityListCellData CellOf(std::shared_ptr<const VanityItem> item) const;
    void SortByPurchaseTime(Cells& cells) const;

    const VanityManager& _cosmetics;
};

} // namespace Lexmoor
