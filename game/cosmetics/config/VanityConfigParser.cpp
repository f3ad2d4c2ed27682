/*
 * Turns the vanity table into a VanityConfig. Rows of each item list pass through ParseVanityItem
 * for the shared fields, a ParseLook overload for the fields of their kind, and FaultOfId for the
 * id. A row that survives becomes one shared object, held both by the list of its kind and by
 * AllVanityItems. That common list supports the later steps: it exposes repeated ids, keeps a
 * world's background from doubling one in the table, and resolves the members of groups. Hence the
 * order of items first, then the map, then the groups.
 */
#include "game/cosmetics/VanityListeners.h"
#include "game/cosmetics/config/VanityConfig.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IAppInfo.h"

#include "engine/base/TypeName.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;
using UnlockTypes = VanityItem::UnlockTypes;

// Shared by the backgrounds made from worlds, so display order alone doesn't tell them apart.
constexpr int kWorldBackgroundOrder = 999;

std::string TextOf(const AttrDic& row, std::string_view key) { return row.GetValue(key).ToString(); }

std::shared_ptr<const SkeletalAssetData> FigureOf(const AttrDic& row, std::string_view key) {
    // A missing key gives null instead of a figure built from an empty dictionary, so null is the
    // sign that the row names none.
    return row.ContainsKey(key) ? std::make_shared<SkeletalAssetData>(row[key].AsDic()) : nullptr;
}

/// A price of nothing is one, too, but an amount that can't be read isn't nothing.
bool HasReadablePrice(const VanityItem& item) {
    // An item without any unlock value counts as readable, so a purchase row that leaves it out
    // stays for sale.
    if (item.UnlockValue.IsNullOrEmpty())
        return true;
    try {
        const Attr price = item.UnlockDicValue();
        const auto isZero = [](const auto& amount) { return amount.Node.AsValue() == "0"; };
        // Amounts that are all "0" pass, and so does an empty dictionary, since all_of holds for
        // no elements. Any other price must parse to a pool that isn't empty; this is how an
        // amount that parses to nothing is told apart from a real zero.
        return price.IsDic() &&
               (std::ranges::all_of(price.AsDic(), isZero) || !ResourcePoolParser::Parse(price).IsEmpty());
    } catch (const Exception&) {
        // A price that throws while being read makes only this item unsellable; the exception
        // doesn't reach the loop over the table.
        return false;
    }
}

/// False for a row that can't be used.
bool ParseVanityItem(const AttrDic& row, VanityItem& item, const std::string& currentVersion) {
    // A row without an id or unlock type, or one that the running app's version doesn't satisfy,
    // is dropped without a log entry.
    if (!row.ContainsKey("id") || !row.ContainsKey("unlock_type") ||
        !VersionUtils::IsValidVersion(currentVersion, TextOf(row, "min_version"), {}))
        return false;
    item.Id = TextOf(row, "id");
    item.NameTid = TextOf(row, "name_tid");
    item.UnlockValue = row["unlock_value"];
    item.DisplayOrder = row.GetValue("display_order").ToInt();

    // Case and underscores are ignored in the match: "unlock_by_level" becomes "unlockbylevel",
    // the same as UnlockByLevel in lower case.
    std::string unlockType = ToLower(TextOf(row, "unlock_type"));
    std::erase(unlockType, '_');
    for (const auto& entry : EnumEntries<UnlockTypes>()) {
        if (ToLower(entry.name) != unlockType)
            continue;
        item.UnlockType = entry.value;
        // The item is kept, since players or groups may refer to its id, but it becomes a reward.
        // The unreadable value is cleared with it, so that nothing later tries to read it as a
        // price.
        if (item.UnlockType == UnlockTypes::UnlockByPurchase && !HasReadablePrice(item)) {
            Log::e("Error: Invalid price of item " + item.Id + "; it is not for sale");
            item.UnlockType = UnlockTypes::UnlockByReward;
            item.UnlockValue = {};
        }
        return true;
    }
    Log::e("Error: Invalidy UnlockType " + unlockType + " in item " + item.Id);
    // By now the item is partly filled, so a caller must discard it on false.
    return false;
}

void ParseLook(const AttrDic& row, CustomTile& tile) {
    tile.ImageBackground = TextOf(row, "image_background");
    tile.ImageFilled = TextOf(row, "image_filled");
    tile.LetterColorHinted = ColorHelper::GetColor(row, "letter_color_hinted");
    tile.LetterFilledColor = TileGradientColor(row, "letter_color_filled_grad", "letter_color_filled");
}

void ParseLook(const AttrDic& row, CustomBackground& background) {
    background.Image = TextOf(row, "image");
    background.Particles = TextOf(row, "particles");
}

void ParseLook(const AttrDic& row, CustomWheel& wheel) {
    wheel.ImageWheel = TextOf(row, "image_wheel");
    wheel.LetterColor = ColorHelper::GetColor(row, "letter_color");
    wheel.PreviewColor = ColorHelper::GetColor(row, "preview_color");
    wheel.PreviewLetterColor = ColorHelper::GetColor(row, "preview_letter_color");
}

void ParseLook(const AttrDic& row, CustomAvatar& avatar) { avatar.Image = TextOf(row, "image"); }
void ParseLook(const AttrDic& row, CustomCostumePiggy& piggy) { piggy.AssetData = FigureOf(row, "asset_data"); }
void ParseLook(const AttrDic& row, CustomCostumeSquirrel& squirrel) {
    squirrel.AssetData = FigureOf(row, "asset_data");
}

void ParseLook(const AttrDic& row, CustomCostumeRediz& cat) {
    // The places are fixed as kid, teen, adult. A missing figure leaves null in its own place and
    // doesn't shift the others.
    cat.AnimationsAssets = {FigureOf(row, "asset_data_kid"), FigureOf(row, "asset_data_teen"),
                            FigureOf(row, "asset_data_adult")};
    cat.CardCatsAssets = row["card_cats"].AsList().ToList<std::string>();
    cat.ProgressDecorationsAsset = row["progress_decos"];
}

/// Empty when the item may have its id.
std::string FaultOfId(const VanityItem& item, const std::string& className, const VanityConfig& config) {
    // Only tiles and backgrounds have rules for the form of their ids. If TypeId() gives "tile",
    // then "tile_gold" passes while "gold" is refused for lack of the prefix.
    if (item.Type() == ItemType::Tile || item.Type() == ItemType::Background) {
        if (item.Id.ends_with(VanityItem::kPieceSuffix))
            return Format("Error: Invalid {0} id: {1}, the {2} suffix reserved to item pieces", className, item.Id,
                          VanityItem::kPieceSuffix);
        if (const std::string prefix = item.TypeId() + "_"; !item.Id.starts_with(prefix))
            return Format("Error: Invalid {0} id: {1}, doesn't have {2} prefix", className, item.Id, prefix);
    }
    // The check runs against the items of all kinds, so an avatar can't reuse the id of a tile.
    // The row read first keeps the id.
    return config.AllVanityItems.Contains(item.Id) ? Format("Error: Duplicated {0} id: {1}", className, item.Id) : "";
}

template <class Item>
void ParseVanityItemList(const Attr& rows, VanityItems<Item>& items, VanityConfig& config) {
    const std::string currentVersion = Service<Hardware::IAppInfo>().ShortVersion();
    ForEachRow("vanity", rows, [&](const AttrDic& row) {
        const auto item = std::make_shared<Item>();
        // Returning leaves only the callback for this row; the remaining rows are still read.
        if (!ParseVanityItem(row, *item, currentVersion))
            return;
        // The static type of the item picks the overload, so a new kind of item needs a ParseLook
        // of its own to compile here.
        ParseLook(row, *item);
        // Tiles and avatars don't derive from ThumbnailVanityItem and have no such field, so the
        // line must not be compiled for them.
        if constexpr (std::derived_from<Item, ThumbnailVanityItem>)
            item->ImageThumbnail = TextOf(row, "image_thumbnail");
        if (const std::string fault = FaultOfId(*item, ShortTypeName<Item>(), config); !fault.empty()) {
            Log::e(fault);
            return;
        }
        // Both lists must receive the item. Missing from the first, it would escape the duplicate
        // check and couldn't join a group; missing from the second, lookups by kind wouldn't find
        // it.
        config.AllVanityItems.Add(item);
        items.Add(item);
    });
}

/// An avatar that a level unlocks shows as a reward of the level before.
void ExtraAvatarParser(const VanityConfig& config, IVanityMap& map) {
    for (const auto& avatar : config.Avatars)
        if (avatar->UnlockType == UnlockTypes::UnlockByLevel)
            map.AddAvatarReward(avatar->UnlockIntValue() - 1, avatar);
}

void UpdateBackgroundFromMapData(VanityConfig& config, const IVanityMap& map) {
    for (const auto& world : map.WorldBackgrounds()) {
        const auto background = std::make_shared<CustomBackground>();
        // A world whose node is named "w3" gets "background_w3". If the table has a background of
        // that id, the table's row wins and the world adds nothing.
        background->Id = "background_" + world.WorldMapNodeName;
        if (config.AllVanityItems.Contains(background->Id))
            continue;
        background->NameTid = world.NameTid;
        background->UnlockType = UnlockTypes::UnlockByLevel;
        // The starting level is wrapped as an attribute, the same form that table rows give to
        // unlock values.
        background->UnlockValue = AttrValue(world.StartingLevel);
        background->DisplayOrder = kWorldBackgroundOrder;
        background->ImageThumbnail = world.Thumbnail;
        background->Image = world.Image;
        config.AllVanityItems.Add(background);
        config.Backgrounds.Add(background);
    }
}

std::shared_ptr<VanityGroup> ParseGroup(const AttrDic& row, const VanityItems<VanityItem>& allVanityItems) {
    const auto group = std::make_shared<VanityGroup>();
    group->Id = TextOf(row, "id");
    group->NameTid = TextOf(row, "name_tid");
    group->TsStart = row.GetValue("start_timestamp").ToLong();
    group->TsFinish = row.GetValue("end_timestamp").ToLong();
    group->DisplayOrder = row.GetValue("display_order").ToInt();
    for (const std::string& id : row["members"].AsList().ToList<std::string>()) {
        if (const auto item = allVanityItems.Find(id)) {
            // The group stores ids while the item stores the group, so the two don't keep each
            // other alive.
            group->Members.insert(id);
            item->Groups.push_back(group);
        } else {
            // An unknown member, which includes an item whose row was dropped earlier, is logged
            // and skipped. The group itself is kept, even if no member remains.
            Log::e("Vanity Group " + group->Id + " has invalid member " + id);
        }
    }
    return group;
}

} // namespace

VanityConfig VanityConfigParser::Parse(const Attr& data) {
    const AttrDic table = data.AsDic();
    VanityConfig config;
    config.SetConfigGlobals(ConfigParser::ParseGlobalJson(table["globals"]));
    ParseVanityItemList(table["tiles"], config.Tiles, config);
    ParseVanityItemList(table["backgrounds"], config.Backgrounds, config);
    ParseVanityItemList(table["wheels"], config.Wheels, config);
    ParseVanityItemList(table["avatars_v2"], config.Avatars, config);
    ParseVanityItemList(table["costume_piggy"], config.CostumePiggys, config);
    ParseVanityItemList(table["costume_squirrel"], config.CostumeSquirrels, config);
    ParseVanityItemList(table["costume_rediz"], config.CostumeKaties, config);
    // The map is optional. Without it no avatar becomes a level reward and no world background is
    // added. The avatars must have been read by now, and so must the backgrounds, whose ids take
    // precedence.
    if (auto* map = FindService<IVanityMap>()) {
        ExtraAvatarParser(config, *map);
        UpdateBackgroundFromMapData(config, *map);
    }
    // Groups come last because ParseGroup resolves ids through AllVanityItems. This also lets a
    // group name a background that was made from a world.
    ForEachRow("vanity/groups", table["groups"],
               [&config](const AttrDic& row) { config.Groups.push_back(ParseGroup(row, config.AllVanityItems)); });
    return config;
}

} // namespace Lexmoor
