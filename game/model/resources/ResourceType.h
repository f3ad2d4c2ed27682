#pragma once

// The kinds of what a player can own, and their names.

#include "game/model/Forward.h"

#include "engine/base/Enum.h"

#include <string>
#include <string_view>

namespace Lexmoor {

/// Saved levels store the numbers.
enum class ResourceType {
    GOLD,
    POWER_UP_SELECT,
    POWER_UP_HINT,
    POWER_UP_SUPER_HINT,
    POWER_UP_FIREFLY,
    STAR,
    BONUS_WORD,
    TRAVEL_POINTS,
    CURRENT_LEVEL_TRAVEL_POINTS,
    BUTTERFLY_POINTS,
    NO_ADS,
    LIVE,
    MULTI_PLAYER_TROPHIES,
    CURRENT_LEVEL_EVENT_POINTS,
    EVENT_POINTS,
    VANITY_ITEM,
    SPINNING_WHEEL_TICKET,
    TRIVIA_SPINNING_WHEEL_TICKET,
    TIMED_NO_ADS,
    VIP_SPINNING_WHEEL_TICKET,
    POWER_UP_DEFINITION,
    VANITY_ITEM_PIECE,
    GACHA,
    STAR_POINTS,
    GEMS,
    NONE = 99,
};
EnumEntryList<ResourceType> EnumTable(ResourceType);

/// A feature whose things lie in pools under their own ids: cosmetic items, their pieces, gacha pools.
/// All that are bound are asked, in order.
class IResourceCatalog {
public:
    virtual ~IResourceCatalog() = default;

    /// `NONE` for a name that is not one of its own.
    virtual ResourceType TypeOf(std::string_view resourceName) const = 0;
    /// The key of the text that names it to the player; empty without one.
    virtual std::string NameKeyOf(std::string_view) const { return {}; }
};

namespace LXResourcesUtils {

using Lexmoor::ResourceType;

/// What pools, the configuration and the player document call the kind: "gold".
std::string ResourceTypeToName(ResourceType type);
ResourceType ResourceNameToType(std::string_view name);
/// What analytics call it: "cash".
std::string ResourceTypeToTrackName(ResourceType resourceType, std::string_view resourceName);
/// A label for developers.
std::string ResourceTypeNiceName(ResourceType type);

inline constexpr ResourceType BoosterTypes[] = {ResourceType::POWER_UP_SELECT, ResourceType::POWER_UP_HINT,
                                                ResourceType::POWER_UP_SUPER_HINT, ResourceType::POWER_UP_FIREFLY,
                                                ResourceType::POWER_UP_DEFINITION};
bool IsPowerUp(ResourceType type);

} // namespace LXResourcesUtils
} // namespace Lexmoor
