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
    std::erase(name, '_');
    name = ToLower(name);
    if (name == "gold")
        return BagType::Gold;
    if (name == "currentleveltravelpoints")
        return BagType::CurrentLevelTravelPoints;
    return std::nullopt;
}

Cell GetCollectiblePosition(const JsonToken& entry) {
    const bool hasValues = entry.is_object() && !entry.empty() && entry.front().is_object();
    const JsonToken pos = hasValues ? entry.front().value("pos", JsonToken()) : JsonToken();
    if (!pos.is_array() || pos.size() != 2 || !pos[0].is_number_integer() || !pos[1].is_number_integer())
        throw FormatException("This collectible has no \"pos\" of two integers: " + entry.dump());
    return {pos[0].get<int>(), pos[1].get<int>()};
}

Collectible Read(const JsonToken& entry) {
    const Cell position = GetCollectiblePosition(entry);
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
        entry.front()["pos"] = pos;
        break;
    }
    return entry;
}

} // namespace

bool IsUnknown(const JsonToken& entry) {
    if (!entry.is_object() || entry.empty() || !entry.front().is_object() || entry.front().contains("pos"))
        return false;
    const std::string& kind = entry.begin().key();
    return kind != "bomb" && kind != "bag" && kind != "resource";
}

Collectibles LoadAllCollectibles(std::string_view json) {
    const JsonToken value = json.empty() ? JsonToken() : Json::ParseToken(json);
    if (value.is_object())
        return {Read(value)};
    Collectibles collectibles;
    if (value.is_array())
        for (const JsonToken& entry : value)
            if (!IsUnknown(entry))
                collectibles.push_back(Read(entry));
    return collectibles;
}

std::string WriteCollectibles(const Collectibles& collectibles) {
    JsonToken list;
    for (const Collectible& collectible : collectibles)
        list.push_back(Write(collectible));
    return collectibles.empty() ? "" : list.dump();
}

Collectibles Moved(Collectibles collectibles, Cell step) {
    for (Collectible& collectible : collectibles)
        collectible.Position = collectible.Position + step;
    return collectibles;
}

} // namespace Lexmoor::LevelEditor
