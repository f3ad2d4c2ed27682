/*
 * Finds, places, moves and clears the collectibles that lie on the board's tiles. The tiles hold
 * the items, so most methods walk the board's tile list and keep no list of their own. When a
 * saved level is resumed, Lift first takes the freshly laid items off their tiles, and Restore
 * then matches them with the save, drops those already gone and finds room for new ones. Hidden
 * tiles without an item count as free throughout.
 */
#include "game/board/collectibles/BoardCollectibles.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/modes/EventModeHandlers.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

bool IsFree(const Tile& tile) { return tile.IsHidden() && !tile.HasCollectible(); }

/// The items of one run are alike.
bool IsOfEvent(const std::string& laidBy) { return !laidBy.empty() && laidBy != BaseCollectibleModel::kLevel; }

/// Documents of earlier versions don't say who it was.
bool IsLaidBy(const std::string& laidBy, const ICollectible& item) {
    return laidBy.empty() || item.Model()->LaidBy == laidBy;
}

/// The one that was laid there, else, where they are alike, any. It leaves the list.
Ref<ICollectible> Take(std::vector<Ref<ICollectible>>& items, GridPosition place, bool areAlike, const auto& isMeant) {
    auto found = std::ranges::find_if(
        items, [&](const Ref<ICollectible>& item) { return item->Model()->Position == place && isMeant(*item); });
    // Only alike items may stand in for one another. With a saved item at A and the only matching
    // one now laid at B, the search by place fails and this one finds B.
    if (found == items.end() && areAlike)
        found = std::ranges::find_if(items, [&](const Ref<ICollectible>& item) { return isMeant(*item); });
    if (found == items.end())
        return nullptr;
    // Copied before the erase, which would leave the iterator invalid.
    const Ref<ICollectible> taken = *found;
    items.erase(found);
    return taken;
}

void Put(ICollectible& item, Tile& tile) {
    // The tile gets the item first, since SnapToTile takes no tile and relies on the one the item
    // already has.
    tile.UpdateCollectible(&item);
    item.SnapToTile();
}

} // namespace

// NONE asks for items of every type. The result is a list of its own, so callers can remove items
// from the tiles while they walk it.
std::vector<Ref<ICollectible>> BoardCollectibles::GetAllCollectibles(CollectibleType type) const {
    std::vector<Ref<ICollectible>> all;
    for (const Ref<Tile>& tile : _board.TileList)
        if (tile->HasCollectible() && (type == CollectibleType::NONE || tile->GetCollectibleType() == type))
            all.emplace_back(tile->Collectible());
    return all;
}

std::shared_ptr<BaseCollectibleModel> BoardCollectibles::GetCollectibleAtPos(GridPosition position) const {
    return _board.GameMode().AllowsCollectibles() ? _board.LevelInPlay().GetCollectibleAtPos(position) : nullptr;
}

std::vector<Ref<ICollectible>> BoardCollectibles::SpawnResourcesOnRandomTiles(int maxResources,
                                                                              const AttrDic& resource) {
    std::vector<Ref<ICollectible>> spawned;
    auto candidates = TileBoardHelper::PickTiles(_board.TileList, IsFree);
    // Taking a tile out of the candidates keeps it from being drawn twice. A spawn may leave the
    // tile empty and then doesn't count, so fewer than maxResources can come back when the tiles
    // run out.
    while (!candidates.empty() && std::ssize(spawned) < maxResources) {
        const Ref<Tile> tile = Random::Shared().Take(candidates);
        tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(resource, tile->BoardPosition()));
        if (tile->HasCollectible())
            spawned.emplace_back(tile->Collectible());
    }
    return spawned;
}

// A tile where two words cross, one of them completed, gives 1.
int BoardCollectibles::CountOpenWords(const Tile& tile) const {
    return static_cast<int>(_board.Finder().GetWordsForTile(tile).size() -
                            _board.Finder().GetCompletedWordsForTile(tile).size());
}

bool BoardCollectibles::CheckRemoveCollectibleType(CollectibleType type) {
    const auto all = GetAllCollectibles(type);
    const int count = static_cast<int>(all.size()), remaining = _board.RemainingWords();
    // With 2 items, 4 words remaining and one open word through each item's tile, this is 2 - 4 +
    // 1 + 2 = 1, so the first item goes. A result of zero or less removes nothing, and one above
    // the count is capped in the loop. The return value uses the count from before the removal.
    int tooMany = count - remaining + 1;
    for (const Ref<ICollectible>& collectible : all)
        tooMany += CountOpenWords(*collectible->GetTile());
    for (int i = 0; i < std::min(tooMany, count); ++i)
        all[i]->Remove();
    return count >= remaining;
}

GridPosition BoardCollectibles::GetRandomPositionOnAvailableWord(GridPosition from) const {
    const int remaining = _board.RemainingWords();
    auto candidates = TileBoardHelper::PickTiles(_board.TileList, [&](const Tile& tile) {
        // A tile that all remaining words run through is left out. With one word left, a tile on
        // it has 1 open word, which isn't below 1. If no tile qualifies, the caller gets its own
        // position back.
        return IsFree(tile) && tile.BoardPosition() != from && CountOpenWords(tile) < remaining;
    });
    return candidates.empty() ? from : Random::Shared().Take(candidates)->BoardPosition();
}

void BoardCollectibles::ChangeCollectiblePosition(ICollectible& collectible, GridPosition from, GridPosition to) {
    const Ref<Tile> source = _board.GetTileFromPosition(from);
    Ref<Tile> target = _board.GetTileFromPosition(to);
    // Another item is never pushed off the wanted tile; a random free place is used instead. That
    // may turn out to be the starting tile, which the next check catches.
    if (target->HasCollectible() && target->Collectible() != &collectible)
        target = _board.GetTileFromPosition(GetRandomPositionOnAvailableWord(from));
    if (target->Collectible() == &collectible)
        return;
    // The swap applies only while the source tile really holds this item. Otherwise whatever lies
    // on the source stays there and only the target is set.
    if (source->Collectible() == &collectible)
        Tile::SwapCollectible(*source, *target);
    else
        target->UpdateCollectible(&collectible);
}

void BoardCollectibles::CollectClaimedPrizes() {
    using enum CollectibleType;
    const auto hasPrize = [](const Ref<Tile>& tile) {
        const CollectibleType kind = tile->GetCollectibleType();
        return tile->MarkedForReveal && kind != NONE && kind != BOMB && kind != EXTRA_SCORE;
    };
    // From the start each time: a power-up claims further letters.
    const auto& tiles = _board.TileList;
    // There is no step to the next tile: the loop ends when hasPrize matches none, so collecting
    // must take the prize off its tile.
    for (auto next = tiles.begin(); (next = std::ranges::find_if(tiles, hasPrize)) != tiles.end();)
        (*next)->CollectCollectible();
}

// Removes what the player has already had: bags, resources and squirrels on a level below the next
// one to play, and the items noted for a board that wasn't won.
void BoardCollectibles::RemoveCollected() {
    using enum CollectibleType;
    auto laid = GetAllCollectibles();
    if (_board.Level().Level < _board.Handlers().LevelProvider->NextLevel())
        for (const Ref<ICollectible>& item : laid)
            if (const auto kind = item->Type(); kind == BAG || kind == RESOURCE || kind == SQUIRREL)
                item->Disable();
    if (const UnwonBoard* board = _board.Handlers().FindUnwonBoard(_board.Level()))
        for (const auto& [laidBy, place] : board->Items)
            if (const auto item = Take(laid, place, IsOfEvent(laidBy), std::bind_front(IsLaidBy, laidBy)))
                item->Disable();
}

std::vector<Ref<ICollectible>> BoardCollectibles::Lift() const {
    auto lifted = GetAllCollectibles();
    // The tile forgets the item, but the item still knows its tile, which Restore needs for those
    // the save doesn't mention.
    for (const Ref<ICollectible>& item : lifted)
        item->GetTile()->ForgetCollectible(*item);
    return lifted;
}

// Works in three passes: saved tiles get their items back, leftovers the save should have known
// are disabled, and the rest are laid as new. What is learnt about who laid items is written back
// to savedLevel.
void BoardCollectibles::Restore(SavedLevelModel& savedLevel, std::vector<Ref<ICollectible>> lifted) {
    for (const Ref<Tile>& tile : _board.TileList) {
        const SavedTileInfo* saved = savedLevel.TileAt(tile->BoardPosition());
        // Revealed tiles get nothing back. Their freshly laid items stay in the list for the
        // passes below.
        if (!saved || !saved->HasCollectible || !tile->IsHidden())
            continue;
        // An item that can move may have been saved away from where it was laid, so any of its
        // kind will do.
        const bool canMove = saved->HasCollectibleAndCanMove();
        const auto isMeant = [&](const ICollectible& item) {
            return IsLaidBy(saved->LaidBy, item) && item.Type() == saved->Type && item.CanMove() == canMove;
        };
        const auto item = Take(lifted, tile->BoardPosition(), canMove || IsOfEvent(saved->LaidBy), isMeant);
        if (item) {
            Put(*item, *tile);
            // Tries and data come from the save, replacing those the item was newly laid with.
            item->SetRemainingTries(saved->CollectibleRemainingTries);
            item->ReadCollectibleData(saved->CollectibleData);
        } else if (saved->HasResourceToRestore()) {
            tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(
                saved->ResourceType, saved->ResourceAmount, tile->BoardPosition()));
        } else if (IsOfEvent(saved->LaidBy)) {
            savedLevel.LaidBy.erase(saved->LaidBy); // it has laid nothing this time, and may do so again
        }
    }

    // Left over on a saved tile and from a known source means that the item was there before and
    // is gone. The split is finished before the next loop adds names to LaidBy, as those would
    // change the answer for later items.
    const auto firstNew = std::partition(lifted.begin(), lifted.end(), [&](const Ref<ICollectible>& left) {
        return savedLevel.TileAt(left->GetTile()->BoardPosition()) && savedLevel.KnowsItemsOf(left->Model()->LaidBy);
    });
    for (const Ref<ICollectible>& gone : std::ranges::subrange(lifted.begin(), firstNew)) {
        savedLevel.LaidBy.insert(gone->Model()->LaidBy); // also in a save of an earlier version
        gone->Disable();
    }
    for (const Ref<ICollectible>& added : std::ranges::subrange(firstNew, lifted.end())) {
        // Picked anew for each item, because the one before may have filled a tile. An item keeps
        // its own tile if that is free and is disabled if none is.
        const auto freeTiles = TileBoardHelper::PickTiles(_board.TileList, IsFree);
        if (freeTiles.empty())
            added->Disable();
        else
            Put(*added, IsFree(*added->GetTile()) ? *added->GetTile() : *Random::Shared().Pick(freeTiles));
    }
}

} // namespace Lexmoor
