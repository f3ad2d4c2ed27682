#pragma once

#include "tools/level_editor/levels/CrossWord.h"

namespace Lexmoor::LevelEditor {

/// `Other` is whatever the editor can't change, a squirrel for one: it moves with its letter and is kept as it is.
enum class CollectibleType { Bomb, Bag, Gold, Other };
enum class BagType { CurrentLevelTravelPoints, Gold };

struct Collectible {
    CollectibleType Type = CollectibleType::Gold;
    Cell Position{};
    int Tries = 0;
    BagType Bag = BagType::CurrentLevelTravelPoints;
    int RewardQuantity = 0;
    /// The JSON of an `Other`.
    std::string Source{};

    bool operator==(const Collectible&) const = default;
};

using Collectibles = std::vector<Collectible>;

/// Reads a row's "collectibles": a list, a single one or null. Raises a `FormatException` for one without a place.
Collectibles LoadAllCollectibles(std::string_view json);
/// The JSON list; empty text for none.
std::string WriteCollectibles(const Collectibles& collectibles);
Collectibles Moved(Collectibles collectibles, Cell step);

} // namespace Lexmoor::LevelEditor
