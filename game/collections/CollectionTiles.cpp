/*
 * Chooses the tiles that get a collection event's items. A level qualifies only if items are
 * needed and, on the saga map, if it is the player's next one. The amount comes from the share and
 * minimum that the derived class gives, and the places from a generator seeded with the level
 * number.
 */
#include "game/collections/CollectionTiles.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/EventModeHandlers.h"

#include "framework/core/utils/SeededRandom.h"

#include <cmath>

namespace Lexmoor {

int CollectionTilesModifier::GetCollectibleAmount(size_t allTiles, size_t freeTiles, float share, int atLeast) {
    // With 24 tiles, a share of 0.1 and a minimum of 3, 2.4 rounds to 2 and is raised to 3; with
    // only 2 free tiles it ends at 2.
    const auto wanted = static_cast<int>(std::nearbyint(share * static_cast<float>(allTiles)));
    return std::min(std::max(wanted, atLeast), static_cast<int>(freeTiles));
}

bool CollectionTilesModifier::CanModifyTilesCustomCheck(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                                        const LevelModel& levelModel) {
    if (tiles.empty() || !NeedsItems())
        return false;
    // A level that was won before would give its items again and again. An event's map counts its own.
    return gameType != GameType::SAGA_MAP ||
           levelModel.Level == tiles.front()->Board().Handlers().LevelProvider->NextLevel();
}

void CollectionTilesModifier::ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) {
    SeededRandom random(levelModel.Level);
    auto freeTiles = GetValidTilesToPlaceCollectibles(tiles);
    const int amount = GetCollectibleAmount(tiles.size(), freeTiles.size(), BoardShare(), BoardMinAmount());
    while (TilesModified < amount) {
        const auto chosen = freeTiles.begin() + random.Next(0, static_cast<std::int32_t>(freeTiles.size()));
        // Taken before the erase, which invalidates the iterator. Erasing keeps a tile from being
        // drawn twice.
        Tile& tile = **chosen;
        freeTiles.erase(chosen);
        Lay(CreateCollectibleModel(tile.BoardPosition()), tile);
    }
}

} // namespace Lexmoor
