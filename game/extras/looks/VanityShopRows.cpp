/*
 * Turns the cosmetics config and the player's unlocks into list rows, for a store and for a
 * collection. Both go through JoinKinds, which runs the section's kinds from top to bottom and
 * sets a title above each kind that has one. The store lists groups first, one row each, then
 * loose items cut into rows of three; the collection knows no groups. A kind with nothing to list
 * still yields one title row with kNothing, so a kind's rows are never empty, and IsSoldOut builds
 * on that.
 */
#include "game/extras/looks/VanityShopRows.h"

#include "game/contracts/social/Social.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/LXUtils.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;
using UnlockTypes = VanityItem::UnlockTypes;
using Rows = VanityShopRows::Rows;
using Cells = VanityShopRows::Cells;

// Also the limit for a group's row: three cells make a Group1Row, four a Group2Row.
constexpr size_t kCellsInRow = 3;
// Both a text's key and a mark: IsSoldOut compares the first row's title with it.
constexpr const char* kNothing = "vanity_empty_store";

struct Kind {
    ItemType Type;
    const char* Title; // in the collection; the store's has an ending
};

/// A section's kinds, from top to bottom. One kind alone needs no title.
std::vector<Kind> KindsOf(VanityMenuSection section) {
    // TypeOf takes the front of this list, so no case may return an empty one.
    switch (section) {
    case VanityMenuSection::Avatar:
        return {{ItemType::Avatar, ""}};
    case VanityMenuSection::Costume:
        return {{ItemType::CostumePiggy, "vanity_title_piggy"},
                {ItemType::CostumeSquirrel, "vanity_title_squirrel"},
                {ItemType::CostumeRediz, "vanity_title_rediz"}};
    case VanityMenuSection::Background:
        return {{ItemType::Wheel, "vanity_title_word_pad"}, {ItemType::Background, "vanity_title_background"}};
    default:
        return {{ItemType::Tile, ""}};
    }
}

void AddTitle(Rows& rows, const std::string& key) {
    rows.push_back({.Type = VanityGroupCellData::DataType::Title, .Title = key});
}

void AddInRows(Rows& rows, const Cells& cells) {
    // Seven cells give rows of 3, 3 and 1. The first cell opens a row of its own, so loose items
    // never land in a title's or a group's row; no cells add no row.
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i % kCellsInRow == 0)
            rows.emplace_back();
        rows.back().Items.push_back(cells[i]);
    }
}

template <class ListOf>
Rows JoinKinds(VanityMenuSection section, const std::string& ending, const ListOf& listOf) {
    Rows joined;
    for (const auto& [type, title] : KindsOf(section)) {
        // An empty title adds no row. In the store "vanity_title_piggy" becomes
        // "vanity_title_piggy_for_sale", in the collection it stays as it is.
        if (*title)
            AddTitle(joined, title + ending);
        std::ranges::move(listOf(type), std::back_inserter(joined));
    }
    return joined;
}

int OrderOf(const VanityListCellData& cell) { return cell.Item->DisplayOrder; }
// The level decides, and the display order only among equals: (5, 2) comes before (5, 7), and both
// before (12, 1).
auto LevelOf(const VanityListCellData& cell) { return std::pair(cell.Item->UnlockIntValue(), cell.Item->DisplayOrder); }
auto LevelFromTop(const VanityListCellData& cell) {
    // Only the level is negated, so level 12 comes before 5 while the display order within a level
    // still ascends.
    return std::pair(-cell.Item->UnlockIntValue(), cell.Item->DisplayOrder);
}

Cells Join(std::initializer_list<Cells> lists) {
    Cells all;
    for (const Cells& list : lists)
        all.insert(all.end(), list.begin(), list.end());
    return all;
}

} // namespace

ItemType VanityShopRows::TypeOf(VanityMenuSection section) {
    // The wheel stands above the backgrounds in KindsOf, so without this exception the section
    // would be named after the wheel.
    return section == VanityMenuSection::Background ? ItemType::Background : KindsOf(section).front().Type;
}

Rows VanityShopRows::Store(VanityMenuSection section) const {
    return JoinKinds(section, "_for_sale", [&](ItemType type) { return GetOrderedStoreGroupList(type, section); });
}

Rows VanityShopRows::Collection(VanityMenuSection section) const {
    return JoinKinds(section, "", [&](ItemType type) { return GetOrderedCollectionGroupList(type); });
}

bool VanityShopRows::IsSoldOut(VanityMenuSection section) const {
    // A group's row and a row of loose items have an empty title, and the title of the other items
    // only ever follows a group, so kNothing in front means an empty store.
    return GetOrderedStoreGroupList(TypeOf(section), section).front().Title == kNothing;
}

VanityListCellData VanityShopRows::CellOf(std::shared_ptr<const VanityItem> item) const {
    // Must be read before the move below takes the item away.
    const bool isNew = !_cosmetics.PlayerData.SeenItems.contains(item->Id);
    return {std::move(item), isNew};
}

// --- The store -------------------------------------------------------------------------------------------------------

/// A group that is over stays for whoever has begun to collect its pieces, unless it sold in other ways, too.
bool VanityShopRows::HasPiecesOf(const VanityGroup& group, ItemType type, const std::set<std::string>& claimed) const {
    const ResourcePool& owned = Service<IPlayerResources>().Resources();
    bool hasPieces = false;
    for (const std::string& id : group.Members) {
        // A group that is already listed shows this item, so it neither speaks for this group nor
        // against it.
        if (claimed.contains(id))
            continue;
        const auto item = _cosmetics.Config.AllVanityItems.Find(id);
        // One such member rules out the whole group, whatever its kind.
        if (item->UnlockType != UnlockTypes::UnlockByPieces)
            return false;
        // Counts a member of the wanted kind that isn't owned yet but has at least one piece. The
        // loop goes on after a hit, since a later member may still rule the group out.
        hasPieces |= item->Type() == type && owned[id] == 0 && owned[item->PieceId()] > 0;
    }
    return hasPieces;
}

std::vector<std::shared_ptr<VanityGroup>> VanityShopRows::ListedGroups(ItemType type) const {
    std::vector<std::shared_ptr<VanityGroup>> active, over;
    std::set<std::string> claimed;
    // All active groups claim their members before the first inactive one is judged; in a single
    // pass the result would hang on the config's order.
    for (const auto& group : _cosmetics.Config.Groups) {
        if (group->IsActive()) {
            active.push_back(group);
            claimed.insert(group->Members.begin(), group->Members.end());
        }
    }
    if (_cosmetics.Config.ShowInactiveCollections()) {
        for (const auto& group : _cosmetics.Config.Groups) {
            if (!group->IsActive() && HasPiecesOf(*group, type, claimed)) {
                over.push_back(group);
                // An inactive group claims, too: a later one that shares its members must qualify
                // by the rest.
                claimed.insert(group->Members.begin(), group->Members.end());
            }
        }
    }
    // Sorted apart, so that a group that is over stays below the active ones even with a lower
    // display order.
    std::ranges::sort(active, {}, &VanityGroup::DisplayOrder);
    std::ranges::sort(over, {}, &VanityGroup::DisplayOrder);
    active.insert(active.end(), over.begin(), over.end());
    return active;
}

Rows VanityShopRows::GetOrderedStoreGroupList(ItemType type, VanityMenuSection section) const {
    Rows rows;
    for (const auto& group : ListedGroups(type)) {
        Cells cells;
        for (const auto& item : _cosmetics.GetOrderedLockedGroupItems(*group))
            if (item->Type() == type)
                cells.push_back(CellOf(item));
        // The braces are evaluated from left to right: the type reads the cells' number before
        // they are moved out.
        if (!cells.empty())
            rows.push_back({.Type = cells.size() > kCellsInRow ? VanityGroupCellData::DataType::Group2Row
                                                               : VanityGroupCellData::DataType::Group1Row,
                            .Items = std::move(cells),
                            .Group = group});
    }

    Cells forSale, forSubscribers, forLevels, others;
    for (const auto& item : _cosmetics.Config.GetItemsByType(type)) {
        // Backgrounds that come with levels stay out of the store, but the collection shows them
        // once they are unlocked.
        const bool isWorld = type == ItemType::Background && item->UnlockType == UnlockTypes::UnlockByLevel;
        // Members of groups are left to the group rows above, even when their group isn't listed
        // at present.
        if (!item->IsActive() || item->IsGroupMember() || isWorld || _cosmetics.IsUnlocked(item.get()))
            continue;
        switch (item->UnlockType) {
        case UnlockTypes::UnlockByPurchase:
        case UnlockTypes::UnlockByIap:
        case UnlockTypes::UnlockByAd:
        case UnlockTypes::UnlockByPieces:
            forSale.push_back(CellOf(item));
            break;
        case UnlockTypes::UnlockBySubscription:
            forSubscribers.push_back(CellOf(item));
            break;
        case UnlockTypes::UnlockByLevel:
            forLevels.push_back(CellOf(item));
            break;
        // Left out on purpose of the list; without this case rewards would fall among the others.
        case UnlockTypes::UnlockByReward:
            break;
        default:
            others.push_back(CellOf(item));
        }
    }
    // The subscribers' items aren't sorted and keep the config's order.
    std::ranges::sort(forSale, {}, OrderOf);
    std::ranges::sort(forLevels, {}, LevelOf);
    std::ranges::sort(others, {}, OrderOf);
    const Cells items = Join({forSale, forSubscribers, forLevels, others});

    // The title parts loose items from groups, so it needs both. It is named after the section,
    // not the type: all three costume kinds share one key.
    if (!rows.empty() && !items.empty())
        AddTitle(rows, "vanity_title_other_" + LXUtils::GetEnumStringLowercaseInvariant(TypeOf(section)) + "_store");
    else if (rows.empty() && items.empty())
        AddTitle(rows, kNothing);
    AddInRows(rows, items);
    return rows;
}

// --- The collection --------------------------------------------------------------------------------------------------

/// The latest first. The player's balance knows the order.
void VanityShopRows::SortByPurchaseTime(Cells& cells) const {
    // The entries get 0, -1, -2 and so on, so an ascending sort puts the balance's last entry
    // first. An item that isn't in the balance gets 0 and goes to the end with the oldest.
    std::map<std::string, int> places;
    for (const auto& entry : Service<IPlayerResources>().Resources())
        places.emplace(entry.Name, -static_cast<int>(places.size()));
    std::ranges::sort(cells, {}, [&](const VanityListCellData& cell) { return places[cell.Item->Id]; });
}

Rows VanityShopRows::GetOrderedCollectionGroupList(ItemType type) const {
    Cells unseen, ofSubscribers, obtained, ofLevels, defaults;
    for (const auto& item : _cosmetics.Config.GetItemsByType(type)) {
        if (!item->IsActive() || !_cosmetics.IsUnlocked(item.get()))
            continue;
        const VanityListCellData cell = CellOf(item);
        // Being new outweighs the way of unlocking, so an unseen level item leads the list and
        // moves to its level's place once seen.
        if (cell.New)
            unseen.push_back(cell);
        else if (item->UnlockType == UnlockTypes::UnlockBySubscription)
            ofSubscribers.push_back(cell);
        else if (item->UnlockType == UnlockTypes::UnlockByLevel)
            ofLevels.push_back(cell);
        else if (item->UnlockType == UnlockTypes::UnlockByDefault)
            defaults.push_back(cell);
        else
            obtained.push_back(cell);
    }
    SortByPurchaseTime(obtained);
    std::ranges::sort(ofLevels, {}, LevelFromTop);
    std::ranges::sort(defaults, {}, OrderOf);
    Cells items = Join({unseen, ofSubscribers, obtained, ofLevels, defaults});
    // Added after sorting, so it keeps the first place, and before the cut into rows, so the
    // others move on by one cell.
    if (type == ItemType::Avatar && Service<IFacebookConnectionController>().IsConnected())
        items.insert(items.begin(), {.Item = CustomAvatar::CreateFBAvatar()});

    Rows rows;
    AddInRows(rows, items);
    if (rows.empty())
        AddTitle(rows, kNothing);
    return rows;
}

} // namespace Lexmoor
