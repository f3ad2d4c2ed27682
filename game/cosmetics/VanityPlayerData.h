#pragma once

#include "game/cosmetics/items/VanityItem.h"

#include <map>

namespace Lexmoor {

struct VanityConfig;

/// What the player wears and has seen.
struct VanityPlayerData {
    static std::string GetDefaultId(VanityItem::ItemType type);
    /// A kind without a choice takes its default.
    std::string GetActiveItem(VanityItem::ItemType type) const;
    void SetActiveItem(VanityItem::ItemType type, std::string id) { ActiveItemIds[type] = std::move(id); }

    std::map<VanityItem::ItemType, std::string> ActiveItemIds;
    // The event's skin under which a costume was chosen: under that one the costume wins.
    std::string SkipPiggyCostumeId;
    std::string SkipSquirrelCostumeId;
    std::string SkipRedizCostumeId;
    std::map<std::string, int64_t> ObtainedTimestamp;
    int64_t NextAdsPurchaseTimestamp = 0;
    std::set<std::string> SeenItems;
    int AdsBeforeCooldown = 0;
};

namespace VanityPlayerDataParser {
VanityPlayerData Parse(const Attr& data, const VanityConfig& config);
Attr Serialize(const VanityPlayerData& data);
} // namespace VanityPlayerDataParser

} // namespace Lexmoor
