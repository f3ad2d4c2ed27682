#pragma once

#include "game/cosmetics/items/CustomItems.h"

#include "framework/core/attributes/AttrDic.h"

#include <unordered_map>

namespace Lexmoor {

enum class VanityMenuSection { Tiles, Avatar, Costume, Background };
ENUM_TEXTS(VanityMenuSection, (Tiles, "Tiles"), (Avatar, "Avatar"), (Costume, "Costume"), (Background, "Background"))

/// Items by id, in the order of their table.
template <class Item>
class VanityItems {
public:
    void Add(std::shared_ptr<Item> item) {
        _places.emplace(item->Id, _items.size());
        _items.push_back(std::move(item));
    }
    /// None for an unknown id.
    std::shared_ptr<Item> Find(const std::string& id) const {
        const auto found = _places.find(id);
        return found == _places.end() ? nullptr : _items[found->second];
    }
    bool Contains(const std::string& id) const { return _places.contains(id); }

    size_t size() const { return _items.size(); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

private:
    std::vector<std::shared_ptr<Item>> _items;
    std::unordered_map<std::string, size_t> _places;
};

/// The table "vanity". A missing global reads as nothing.
struct VanityConfig {
    std::vector<std::shared_ptr<VanityItem>> GetItemsByType(VanityItem::ItemType type) const;
    static std::vector<VanityItem::ItemType> TypesOf(VanityMenuSection section);
    std::vector<VanityItem::ItemType> GetEnabledStoreTypes() const;
    /// The first avatar for an unknown id; none without any.
    std::shared_ptr<CustomAvatar> GetAvatarById(const std::string& id) const;

    void SetConfigGlobals(AttrDic globals);
    bool WatchVideoToUnlockByPieces() const { return Globals.GetValue("watch_video_to_unlock_by_pieces").ToBool(); }
    bool LosePiecesIfReject() const { return Globals.GetValue("lose_pieces_if_reject").ToBool(); }
    bool ShowInactiveCollections() const { return Globals.GetValue("show_inactive_collections").ToBool(); }
    bool ShowTutorialPopup() const { return Globals.GetValue("show_vanity_tutorial_popup").ToBool(); }
    bool TilePieceShadow() const { return Globals.GetValue("tile_piece_shadow").ToBool(); }
    int64_t TimeBetweenAdsPurchase() const { return Globals.GetValue("time_between_ads_purchase").ToLong(); }
    int AdsBeforeCooldown() const { return Globals.GetValue("ads_before_cooldown").ToInt(); }
    std::shared_ptr<CustomTile> OpponentDefaultTile() const;

    AttrDic Globals;
    VanityItems<VanityItem> AllVanityItems;
    VanityItems<CustomTile> Tiles;
    VanityItems<CustomBackground> Backgrounds;
    VanityItems<CustomWheel> Wheels;
    VanityItems<CustomAvatar> Avatars;
    VanityItems<CustomCostumePiggy> CostumePiggys;
    VanityItems<CustomCostumeSquirrel> CostumeSquirrels;
    VanityItems<CustomCostumeRediz> CostumeKaties;
    std::vector<std::shared_ptr<VanityGroup>> Groups;
    std::vector<VanityMenuSection> EnabledStoreSections;
    std::vector<VanityMenuSection> EnabledCollectionSections;
    bool Enabled = false;
    int MinLevel = 0;
    std::string MinVersion;
    int MinTutorialLevel = 0;
};

namespace VanityConfigParser {

/// Rows that can't be used are left out. Adds a background for each world, and hands the map the avatars of its levels.
VanityConfig Parse(const Attr& data);

} // namespace VanityConfigParser
} // namespace Lexmoor
