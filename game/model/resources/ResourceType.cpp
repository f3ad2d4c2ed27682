/*
 * Translates between resource kinds and the names used for them in pools, in analytics and in
 * developer labels. Fixed kinds are answered from constant tables. Cosmetic items, their pieces
 * and gacha pools lie in pools under their own ids, so turning such an id into a kind takes the
 * bound catalogs, which are asked after the table. ResourcePool relies on these names as keys
 * whenever it is addressed by kind.
 */
#include "game/model/resources/ResourceType.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using enum ResourceType;

/// Each with its key name.
constexpr EnumEntry<ResourceType> kKinds[] = {
    {GOLD, "GOLD", "gold"},
    {POWER_UP_SELECT, "POWER_UP_SELECT", "select_power_up"},
    {POWER_UP_HINT, "POWER_UP_HINT", "hint_power_up"},
    {POWER_UP_SUPER_HINT, "POWER_UP_SUPER_HINT", "super_hint_power_up"},
    {POWER_UP_FIREFLY, "POWER_UP_FIREFLY", "firefly_power_up"},
    {STAR, "STAR", "star"},
    {BONUS_WORD, "BONUS_WORD", "bonus_words"},
    {TRAVEL_POINTS, "TRAVEL_POINTS", "travel_points"},
    {CURRENT_LEVEL_TRAVEL_POINTS, "CURRENT_LEVEL_TRAVEL_POINTS", "current_level_travel_points"},
    {BUTTERFLY_POINTS, "BUTTERFLY_POINTS", "butterfly_points"},
    {NO_ADS, "NO_ADS", "no_ads"},
    {LIVE, "LIVE", "lives"},
    {MULTI_PLAYER_TROPHIES, "MULTI_PLAYER_TROPHIES", "trophies"},
    {CURRENT_LEVEL_EVENT_POINTS, "CURRENT_LEVEL_EVENT_POINTS", "current_level_event_points"},
    {EVENT_POINTS, "EVENT_POINTS", "event_points"},
    {VANITY_ITEM, "VANITY_ITEM", "vanity_item"},
    {SPINNING_WHEEL_TICKET, "SPINNING_WHEEL_TICKET", "ticket"},
    {TRIVIA_SPINNING_WHEEL_TICKET, "TRIVIA_SPINNING_WHEEL_TICKET", "trivia_ticket"},
    {TIMED_NO_ADS, "TIMED_NO_ADS", "timed_no_ads"},
    {VIP_SPINNING_WHEEL_TICKET, "VIP_SPINNING_WHEEL_TICKET", "vip_wheel_ticket"},
    {POWER_UP_DEFINITION, "POWER_UP_DEFINITION", "definition_power_up"},
    {VANITY_ITEM_PIECE, "VANITY_ITEM_PIECE", "vanity_item_piece"},
    {GACHA, "GACHA", "gacha"},
    {STAR_POINTS, "STAR_POINTS", "star_points"},
    {GEMS, "GEMS", "gems"},
    {NONE, "NONE", "none"},
};

// Kinds that go by their own id have no label here, so ResourceTypeNiceName answers "None" for
// them, as it does for NONE.
constexpr std::pair<ResourceType, std::string_view> kNiceNames[] = {
    {GOLD, "Gold"},
    {POWER_UP_SELECT, "Select PowerUp"},
    {POWER_UP_HINT, "Hint PowerUp"},
    {POWER_UP_SUPER_HINT, "Super hint PowerUp"},
    {POWER_UP_FIREFLY, "Super hint Firefly"},
    {STAR, "Star"},
    {BONUS_WORD, "Bonus words"},
    {TRAVEL_POINTS, "Travel miles"},
    {CURRENT_LEVEL_TRAVEL_POINTS, "Current level travel miles"},
    {BUTTERFLY_POINTS, "Butterfly points"},
    {NO_ADS, "No Ads"},
    {LIVE, "Lives"},
    {MULTI_PLAYER_TROPHIES, "Trophies"},
    {CURRENT_LEVEL_EVENT_POINTS, "Current level event points"},
    {EVENT_POINTS, "Event Points"},
    {SPINNING_WHEEL_TICKET, "Spinning Wheel Tickets"},
    {TRIVIA_SPINNING_WHEEL_TICKET, "Trivia Wheel Tickets"},
    {TIMED_NO_ADS, "No ADS for"},
    {VIP_SPINNING_WHEEL_TICKET, "VIP Wheel Tickets"},
    {POWER_UP_DEFINITION, "Definition PowerUp"},
    {STAR_POINTS, "Star Points"},
    {GEMS, "Gems"},
};

/// Pools hold things of these kinds under their own ids.
bool GoesByOwnId(ResourceType type) { return type == VANITY_ITEM || type == VANITY_ITEM_PIECE || type == GACHA; }

} // namespace

// The argument only selects the overload by its type; its value is not used.
EnumEntryList<ResourceType> EnumTable(ResourceType) { return kKinds; }

namespace LXResourcesUtils {

std::string ResourceTypeToName(ResourceType type) {
    // `description` holds the pool name. A number outside the table, cast to the enum, ends up as
    // "none" instead of reading past the end.
    const auto* kind = std::ranges::find(kKinds, type, &EnumEntry<ResourceType>::value);
    return std::string(kind == std::end(kKinds) ? "none" : kind->description);
}

ResourceType ResourceNameToType(std::string_view name) {
    // Fixed names win, so no catalog can claim "gold". The table's "vanity_item",
    // "vanity_item_piece", "gacha" and "none" are passed over and go on to the catalogs like any
    // other id, so this does not simply reverse ResourceTypeToName.
    for (const auto& kind : kKinds)
        if (kind.description == name && kind.value != NONE && !GoesByOwnId(kind.value))
            return kind.value;
    // The first catalog that knows the name decides, so the order of binding matters if two share
    // an id. An empty name is NONE without asking.
    if (!name.empty())
        for (const auto* catalog : FindServices<IResourceCatalog>())
            if (const ResourceType type = catalog->TypeOf(name); type != NONE)
                return type;
    return NONE;
}

std::string ResourceTypeToTrackName(ResourceType resourceType, std::string_view resourceName) {
    if (resourceType == GOLD)
        return "cash";
    if (resourceType == TRAVEL_POINTS)
        return "points";
    // All power-ups share one name, so a hint and a firefly both report "booster". `resourceName`
    // counts only for kinds with their own ids; the rest fall back to the pool name.
    if (IsPowerUp(resourceType))
        return "booster";
    return GoesByOwnId(resourceType) ? std::string(resourceName) : ResourceTypeToName(resourceType);
}

std::string ResourceTypeNiceName(ResourceType type) {
    for (const auto& [kind, name] : kNiceNames)
        if (kind == type)
            return std::string(name);
    return "None";
}

// Adding a kind to BoosterTypes therefore also changes its tracking name to "booster".
bool IsPowerUp(ResourceType type) { return std::ranges::count(BoosterTypes, type) > 0; }

} // namespace LXResourcesUtils
} // namespace Lexmoor
