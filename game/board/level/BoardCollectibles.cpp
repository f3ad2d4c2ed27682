// The board's collectibles: where they lie, where they may go, and how a saved level gets them back.

#include "engine/base/Random.h"
#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/CollectibleModels.h"

namespace Lexmoor {
namespace {

// A tile that may take a new collectible: its letter is still hidden and nothing lies on it yet.
bool IsFree(const Tile& tile) { return tile.IsHidden() && !tile.HasCollectible(); }

} // namespace

// `NONE` stands for every type. The result follows the order of `TileList` and is a list of its
// own, so callers may remove or move collectibles while they walk through it.
std::vector<Ref<ICollectible>> BaseBoardController::GetAllCollectibles(CollectibleType type) const {
    std::vector<Ref<ICollectible>> all;
    for (const Ref<Tile>& tile : TileList)
        if (tile->HasCollectible() && (type == CollectibleType::NONE || tile->GetCollectibleType() == type))
            all.emplace_back(tile->Collectible());
    return all;
}

Tile* BaseBoardController::GetTileFromPosition(GridPosition position) const {
    // A negative coordinate turns into a huge unsigned number, so the size checks below turn away
    // -1 as they do a place past the end.
    const auto row = static_cast<size_t>(position.Row), column = static_cast<size_t>(position.Column);
    return row < TileBoard.size() && column < TileBoard[row].size() ? TileBoard[row][column].Get() : nullptr;
}

std::shared_ptr<BaseCollectibleModel> BaseBoardController::GetCollectibleAtPos(GridPosition position) const {
    return _gameMode->AllowsCollectibles() ? _level->GetCollectibleAtPos(position) : nullptr;
}

std::vector<Ref<ICollectible>> BaseBoardController::SpawnResourcesOnRandomTiles(int maxResources,
                                                                                const AttrDic& resource) {
    std::vector<Ref<ICollectible>> spawned;
    auto candidates = TileBoardHelper::PickTiles(TileList, IsFree);
    // A tile that has no collectible after the spawn does not count, so another candidate is
    // tried. Fewer than `maxResources` come back when the free tiles run out.
    while (!candidates.empty() && std::ssize(spawned) < maxResources) {
        const Ref<Tile> tile = Random::Shared().Take(candidates);
        tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(resource, tile->BoardPosition()));
        if (tile->HasCollectible())
            spawned.emplace_back(tile->Collectible());
    }
    return spawned;
}

int BaseBoardController::CountOpenWords(const Tile& tile) const {
    return static_cast<int>(_finder.GetWordsForTile(tile).size() - _finder.GetCompletedWordsForTile(tile).size());
}

bool BaseBoardController::CheckRemoveCollectibleType(CollectibleType type) {
    const auto all = GetAllCollectibles(type);
    const int count = static_cast<int>(all.size()), remaining = RemainingWords();
    // With 3 collectibles, 5 remaining words and one open word through each tile, this starts at 3
    // - 5 + 1 = -1 and the loop brings it to 2, so the first two are removed. At zero or below
    // none is.
    int tooMany = count - remaining + 1;
    for (const Ref<ICollectible>& collectible : all)
        tooMany += CountOpenWords(*collectible->GetTile());
    for (int i = 0; i < std::min(tooMany, count); ++i)
        all[i]->Remove();
    // Compares the count from before the removals, so false does not mean that all of them stayed.
    return count >= remaining;
}

GridPosition BaseBoardController::GetRandomPositionOnAvailableWord(GridPosition from) const {
    const int remaining = RemainingWords();
    auto candidates = TileBoardHelper::PickTiles(TileList, [&](const Tile& tile) {
        // At least one remaining word must not run through the tile. When a single word is left,
        // its own tiles are therefore ruled out.
        return IsFree(tile) && tile.BoardPosition() != from && CountOpenWords(tile) < remaining;
    });
    // Getting `from` back means that no tile qualified.
    return candidates.empty() ? from : Random::Shared().Take(candidates)->BoardPosition();
}

// Both positions must have a tile, as neither is checked for a gap. If another collectible holds
// the target, a random free tile takes its place; if there is none either, the target becomes
// `from` itself.
void BaseBoardController::ChangeCollectiblePosition(ICollectible& collectible, GridPosition from, GridPosition to) {
    const Ref<Tile> source = GetTileFromPosition(from);
    Ref<Tile> target = GetTileFromPosition(to);
    if (target->HasCollectible() && target->Collectible() != &collectible)
        target = GetTileFromPosition(GetRandomPositionOnAvailableWord(from));
    if (target->Collectible() == &collectible)
        return;
    // A collectible that was lifted is no longer on its source tile. Swapping then would carry
    // over whatever lies there instead, so it is only put on the target.
    if (source->Collectible() == &collectible)
        Tile::SwapCollectible(*source, *target);
    else
        target->UpdateCollectible(&collectible);
}

/// The place where one begins may be found by now, or be where another one was left.
std::vector<Ref<ICollectible>> BaseBoardController::LiftMovingCollectibles() const {
    auto lifted = GetAllCollectibles();
    std::erase_if(lifted, [](const Ref<ICollectible>& collectible) { return !collectible->CanMove(); });
    // Only the tile lets go. `RestoreCollectibles` still asks each lifted collectible for its
    // tile, to learn where it began.
    for (const Ref<ICollectible>& collectible : lifted)
        collectible->GetTile()->ForgetCollectible(*collectible);
    return lifted;
}

void BaseBoardController::CollectClaimedPrizes() {
    using enum CollectibleType;
    for (const Ref<Tile>& tile : TileList) {
        const CollectibleType kind = tile->GetCollectibleType();
        if (tile->MarkedForReveal && (kind == RESOURCE || kind == BAG || kind == SQUIRREL))
            tile->CollectCollectible();
    }
}

void BaseBoardController::RestoreCollectibles(const SavedLevelModel& savedLevel,
                                              std::vector<Ref<ICollectible>> lifted) {
    for (const Ref<Tile>& tile : TileList) {
        const SavedTileInfo* saved = savedLevel.TileAt(tile->BoardPosition());
        // Collectibles that cannot move were never lifted, so their tiles are still taken and are
        // passed over here.
        if (!saved || !saved->Hidden || tile->HasCollectible())
            continue;
        // Matched by type alone: of two lifted ones of a type, the first goes to the first saved
        // tile in `TileList` order. Erasing it below keeps it from being placed twice, and comes
        // last because it invalidates `mover`.
        const auto mover = std::ranges::find(lifted, saved->Type, &ICollectible::Type);
        if (saved->HasCollectibleAndCanMove() && mover != lifted.end()) {
            tile->UpdateCollectible(*mover);
            (*mover)->SnapToTile();
            tile->LoadTileState(*saved);
            lifted.erase(mover);
        } else if (saved->HasResourceToRestore()) {
            tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(
                saved->ResourceType, saved->ResourceAmount, tile->BoardPosition()));
        }
    }

    // What found no saved place goes back to its first tile if the save does not know that tile.
    // Otherwise it is disabled: with two lifted and one saved, the second goes.
    for (const Ref<ICollectible>& left : lifted) {
        const bool isNewBoard = !savedLevel.TileAt(left->GetTile()->BoardPosition());
        if (isNewBoard)
            left->GetTile()->UpdateCollectible(left);
        else
            left->Disable();
    }
}

} // namespace Lexmoor
