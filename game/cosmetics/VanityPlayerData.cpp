/*
 * Turns the player's cosmetic choices and shop history into the saved document and back. The table
 * kKinds ties each item type to its key in the document and its default id, and parsing, saving
 * and defaults all go through it. Parse checks choices against the configuration and leaves out
 * bad ones, whereupon GetActiveItem falls back to the default.
 */
#include "game/cosmetics/VanityPlayerData.h"

#include "game/cosmetics/config/VanityConfig.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;

// One row for each item type. A changed Key would orphan the choices already saved under the old
// one.
struct Kind {
    ItemType Type;
    const char* Key;
    const char* DefaultId;
};
// The rows must stand in the order of ItemType, because GetDefaultId uses the type's value as the
// index.
constexpr Kind kKinds[] = {
    {ItemType::Tile, "tiles", "tile_default"},
    {ItemType::Background, "backgrounds", "background_default"},
    {ItemType::Wheel, "wheels", "wheel_default"},
    {ItemType::Avatar, "avatars", "avatar_default"},
    {ItemType::CostumePiggy, "piggy_costume", "costume_piggy_default"},
    {ItemType::CostumeSquirrel, "squirrel_costume", "costume_squirrel_default"},
    {ItemType::CostumeRediz, "rediz_costume", "costume_rediz_default"},
};

// An id that the table lacks, or has under another type, isn't stored, so the kind falls back to
// its default. That is logged except for avatars and for the default id itself.
void ParseActiveId(VanityPlayerData& data, const Kind& kind, const std::string& id, const VanityConfig& config) {
    const auto item = config.AllVanityItems.Find(id);
    const bool hasNoTable = config.AllVanityItems.size() == 0; // the choices last until there is one again
    if (hasNoTable || (item && item->Type() == kind.Type))
        data.SetActiveItem(kind.Type, id);
    else if (kind.Type != ItemType::Avatar && id != kind.DefaultId)
        Log::e("Error: Player was using an invalid Custom" + EnumName(kind.Type) + ": " + id);
}

} // namespace

std::string VanityPlayerData::GetDefaultId(ItemType type) {
    // An avatar's default is the one in the player model; the row's id serves only where no
    // PlayerModel is found.
    if (type == ItemType::Avatar)
        if (const auto* player = FindService<PlayerModel>())
            return player->AvatarId;
    return kKinds[static_cast<size_t>(type)].DefaultId;
}

std::string VanityPlayerData::GetActiveItem(ItemType type) const {
    const auto chosen = ActiveItemIds.find(type);
    return chosen == ActiveItemIds.end() ? GetDefaultId(type) : chosen->second;
}

VanityPlayerData VanityPlayerDataParser::Parse(const Attr& data, const VanityConfig& config) {
    const AttrDic saved = data.AsDic();
    VanityPlayerData result;
    for (const Kind& kind : kKinds)
        if (saved.ContainsKey(kind.Key))
            ParseActiveId(result, kind, saved.GetValue(kind.Key).ToString(), config);
    result.SkipPiggyCostumeId = saved.GetValue("piggy_costume_skip").ToString();
    result.SkipSquirrelCostumeId = saved.GetValue("squirrel_costume_skip").ToString();
    result.SkipRedizCostumeId = saved.GetValue("rediz_costume_skip").ToString();
    result.ObtainedTimestamp = saved["obtained_timestamp"].AsDic().ToDictionary<int64_t>();
    // Caps the wait at one full interval from now. At time 1000 with an interval of 600, a saved
    // 5000 becomes 1600, while a saved 1200 stays.
    result.NextAdsPurchaseTimestamp = std::min(saved.GetValue("next_ads_purchase_timestamp").ToLong(),
                                               DateUtils::NowServerTimestamp() + config.TimeBetweenAdsPurchase());
    for (const Attr& id : saved["seen_items"].AsList())
        result.SeenItems.insert(id.ToString());
    // A missing count starts at the full allowance. Zero would make CountVideo start the cooldown
    // at the very first video.
    result.AdsBeforeCooldown = saved.ContainsKey("ads_before_cooldown") ? saved.GetValue("ads_before_cooldown").ToInt()
                                                                        : config.AdsBeforeCooldown();
    return result;
}

Attr VanityPlayerDataParser::Serialize(const VanityPlayerData& data) {
    AttrDic saved;
    for (const Kind& kind : kKinds) {
        // Gives the default where nothing was chosen, so the document then names it like a choice.
        const std::string id = data.GetActiveItem(kind.Type);
        // A blank background isn't written, and without its key the next Parse leaves the default
        // in force.
        if (kind.Type != ItemType::Background || !StringUtils::Trim(id).empty())
            saved.SetValue(kind.Key, id);
    }
    saved.SetValue("piggy_costume_skip", data.SkipPiggyCostumeId);
    saved.SetValue("squirrel_costume_skip", data.SkipSquirrelCostumeId);
    saved.SetValue("rediz_costume_skip", data.SkipRedizCostumeId);
    AttrDic obtained;
    for (const auto& [id, timestamp] : data.ObtainedTimestamp)
        obtained.SetValue(id, timestamp);
    saved.Set("obtained_timestamp", obtained);
    saved.SetValue("next_ads_purchase_timestamp", data.NextAdsPurchaseTimestamp);
    AttrList seen;
    for (const std::string& id : data.SeenItems)
        seen.AddValue(id);
    saved.Set("seen_items", seen);
    saved.SetValue("ads_before_cooldown", data.AdsBeforeCooldown);
    return saved;
}

} // namespace Lexmoor
