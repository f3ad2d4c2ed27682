/*
 * Answers questions about the parsed vanity table: which items are of a kind, which kinds the
 * store offers, and which avatar or tile to use. Menu sections are the link between the globals
 * and the item types, and TypesOf holds that mapping. SetConfigGlobals must run before the section
 * lists and level limits mean anything.
 */
#include "game/cosmetics/config/VanityConfig.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/EnumUtils.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;

std::vector<VanityMenuSection> ReadSections(const Attr& texts) {
    std::vector<VanityMenuSection> sections;
    for (const Attr& text : texts.AsList())
        sections.push_back(EnumUtils::FromDescription<VanityMenuSection>(text.ToString()));
    return sections;
}

} // namespace

std::vector<ItemType> VanityConfig::TypesOf(VanityMenuSection section) {
    switch (section) {
    case VanityMenuSection::Tiles:
        return {ItemType::Tile};
    case VanityMenuSection::Avatar:
        return {ItemType::Avatar};
    case VanityMenuSection::Costume:
        // One section can cover several types, so code that walks sections must expect more than
        // one type from each.
        return {ItemType::CostumePiggy, ItemType::CostumeSquirrel, ItemType::CostumeRediz};
    case VanityMenuSection::Background:
        return {ItemType::Background, ItemType::Wheel};
    }
    return {};
}

void VanityConfig::SetConfigGlobals(AttrDic globals) {
    // The globals are moved into the member first; the lines below read the member, as the
    // parameter has been emptied into it.
    Globals = std::move(globals);
    Enabled = Globals.GetValue("enabled").ToBool();
    MinLevel = Globals.GetValue("minimum_level").ToInt();
    MinVersion = Globals.GetValue("minimum_version").ToString();
    MinTutorialLevel = Globals.GetValue("minimum_tutorial_level").ToInt();
    EnabledStoreSections = ReadSections(Globals["enabled_store_sections"]);
    EnabledCollectionSections = ReadSections(Globals["enabled_collection_sections"]);
}

std::vector<std::shared_ptr<VanityItem>> VanityConfig::GetItemsByType(ItemType type) const {
    std::vector<std::shared_ptr<VanityItem>> items;
    std::ranges::copy_if(AllVanityItems, std::back_inserter(items),
                         [type](const auto& item) { return item->Type() == type; });
    return items;
}

std::vector<ItemType> VanityConfig::GetEnabledStoreTypes() const {
    std::vector<ItemType> types;
    // The types follow the order of the configured sections: "Costume", "Tiles" gives piggy,
    // squirrel, rediz, tile.
    for (const VanityMenuSection section : EnabledStoreSections)
        std::ranges::copy(TypesOf(section), std::back_inserter(types));
    return types;
}

std::shared_ptr<CustomAvatar> VanityConfig::GetAvatarById(const std::string& id) const {
    const auto avatar = Avatars.Find(id);
    // With avatars "a" and "b", asking for "x" gives "a". The size check keeps begin() from being
    // dereferenced on an empty list.
    return avatar || Avatars.size() == 0 ? avatar : *Avatars.begin();
}

std::shared_ptr<CustomTile> VanityConfig::OpponentDefaultTile() const {
    // Unlike GetAvatarById this has no fallback, so callers must be ready for null when the global
    // names no known tile.
    return Tiles.Find(Globals.GetValue("opponent_default_tile").ToString());
}

} // namespace Lexmoor
