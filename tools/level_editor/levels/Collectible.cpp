/*
 * Turns a level's collectibles from JSON into plain structs and back. Each entry is an object
 * whose first member names the kind and holds its values; loading finds the position first and
 * only then reads the rest. An entry that has a position but matches no known shape is kept as its
 * own JSON, and writing gives it back with just the position renewed.
 */
#include "tools/level_editor/levels/Collectible.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::LevelEditor {
namespace {

using Json::JsonToken;

/// The game's names of the two resources.
const char* NameOf(BagType type) { return type == BagType::Gold ? "gold" : "current_level_travel_points"; }

/// Older tables spell them "Gold" and "CurrentLevelTravelPoints".
std::optional<BagType> ParseBagType(std::string name) {
    // Without underscores and in lower case, both spellings come to the same text.
    std::erase(name, '_');
    name = ToLower(name);
    if (name == "gold")
        return BagType::Gold;
    if (name == "currentleveltravelpoints")
        return BagType::CurrentLevelTravelPoints;
    return std::nullopt;
}

std::optional<Cell> GetCollectiblePosition(const JsonToken& entry) {
    // The checks go from the outside in, since `front` needs a member and `value` an object. A
    // missing "pos" becomes null, which fails the list test below.
    const bool hasValues = entry.is_object() && !entry.empty() && entry.front().is_object();
    const JsonToken pos = hasValues ? entry.front().value("pos", JsonToken()) : JsonToken();
    if (!pos.is_array() || pos.size() != 2 || !pos[0].is_number_integer() || !pos[1].is_number_integer())
        return std::nullopt;
    return Cell{pos[0].get<int>(), pos[1].get<int>()};
}

/// As the game, which passes over what it doesn't know.
bool MayBeLeftOut(const JsonToken& entry) {
    return entry.is_object() && !entry.empty() && !entry.contains("bomb") && !entry.contains("bag") &&
           !entry.contains("resource");
}

// Counts on `GetCollectiblePosition` having found a position, which proves that there is a first
// member and that it is an object.
Collectible Read(const JsonToken& entry, Cell position) {
    const std::string& kind = entry.begin().key();
    const JsonToken& values = entry.front();
    const JsonToken tries = values.value("tries", JsonToken());
    const JsonToken reward = values.value("reward", JsonToken());

    if (kind == "resource" && values.value("type", JsonToken()) == "gold")
        return {CollectibleType::Gold, position};
    if (kind == "bomb" && tries.is_number_integer())
        return {CollectibleType::Bomb, position, tries.get<int>()};
    if (kind == "bag" && tries.is_number_integer() && reward.is_object() && reward.size() == 1 &&
        reward.front().is_number_integer())
        if (const auto type = ParseBagType(reward.begin().key()))
            return {CollectibleType::Bag, position, tries.get<int>(), *type, reward.front().get<int>()};
    // A known kind with other values lands here too, such as a bomb without an integer "tries" or
    // a bag with two rewards.
    return {.Type = CollectibleType::Other, .Position = position, .Source = entry.dump()};
}

JsonToken Write(const Collectible& collectible) {
    const auto pos = JsonToken::array({collectible.Position.Row, collectible.Position.Column});
    JsonToken entry;
    switch (collectible.Type) {
    case CollectibleType::Bomb:
        entry["bomb"] = {{"pos", pos}, {"tries", collectible.Tries}};
        break;
    case CollectibleType::Bag:
        entry["bag"] = {{"pos", pos}, {"tries", collectible.Tries}};
        entry["bag"]["reward"][NameOf(collectible.Bag)] = collectible.RewardQuantity;
        break;
    case CollectibleType::Gold:
        entry["resource"] = {{"type", "gold"}, {"amount", 1}, {"pos", pos}};
        break;
    case CollectibleType::Other:
        entry = Json::ParseToken(collectible.Source);
        // The source still holds the position as it was read, since `Moved` changes only
        // `Position`.
        entry.front()["pos"] = pos;
        break;
    }
    return entry;
}

} // namespace

Collectibles LoadAllCollectibles(std::string_view json) {
    JsonToken entries = json.empty() ? JsonToken() : Json::ParseToken(json);
    // A single entry becomes a list of one; null, empty text or a plain value gives no
    // collectibles.
    if (entries.is_object())
        entries = JsonToken::array({entries});
    Collectibles collectibles;
    if (!entries.is_array())
        return collectibles;
    for (const JsonToken& entry : entries) {
        // An unknown kind without a position is skipped, while a bomb, bag or resource without one
        // raises an exception, as does an entry that isn't an object.
        if (const auto position = GetCollectiblePosition(entry))
            collectibles.push_back(Read(entry, *position));
        else if (!MayBeLeftOut(entry))
            throw FormatException("This collectible has no \"pos\" of two integers: " + entry.dump());
    }
    return collectibles;
}

std::string WriteCollectibles(const Collectibles& collectibles) {
    JsonToken list;
    for (const Collectible& collectible : collectibles)
        list.push_back(Write(collectible));
    // With no collectibles `list` is still null and would dump as "null", hence the test.
    return collectibles.empty() ? "" : list.dump();
}

Collectibles Moved(Collectibles collectibles, Cell step) {
    for (Collectible& collectible : collectibles)
        collectible.Position = collectible.Position + step;
    return collectibles;
}

} // namespace Lexmoor::LevelEditor
