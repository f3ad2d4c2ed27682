#include "game/board/collectibles/BoardCollectibles.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/CollectibleModels.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

bool IsFree(const Tile& tile) { return tile.IsHidden() && !tile.HasCollectible(); }

} // namespace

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
    while (!candidates.empty() && std::ssize(spawned) < maxResources) {
        const Ref<Tile> tile = Random::Shared().Take(candidates);
        tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(resource, tile->BoardPosition()));
        if (tile->HasCollectible())
            spawned.emplace_back(tile->Collectible());
    }
    return spawned;
}

int BoardCollectibles::CountOpenWords(const Tile& tile) const {
    return static_cast<int>(_board.Finder().GetWordsForTile(tile).size() -
                            _board.Finder().GetCompletedWordsForTile(tile).size());
}

bool BoardCollectibles::CheckRemoveCollectibleType(CollectibleType type) {
    const auto all = GetAllCollectibles(type);
    const int count = static_cast<int>(all.size()), remaining = _board.RemainingWords();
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
        return IsFree(tile) && tile.BoardPosition() != from && CountOpenWords(tile) < remaining;
    });
    return candidates.empty() ? from : Random::Shared().Take(candidates)->BoardPosition();
}

void BoardCollectibles::ChangeCollectiblePosition(ICollectible& collectible, GridPosition from, GridPosition to) {
    const Ref<Tile> source = _board.GetTileFromPosition(from);
    Ref<Tile> target = _board.GetTileFromPosition(to);
    if (target->HasCollectible() && target->Collectible() != &collectible)
        target = _board.GetTileFromPosition(GetRandomPositionOnAvailableWord(from));
    if (target->Collectible() == &collectible)
        return;
    if (source->Collectible() == &collectible)
        Tile::SwapCollectible(*source, *target);
    else
        target->UpdateCollectible(&collectible);
}

/// The tile where the level puts one may be revealed by now, or be where another one was left.
std::vector<Ref<ICollectible>> BoardCollectibles::LiftMovingCollectibles() const {
    auto lifted = GetAllCollectibles();
    std::erase_if(lifted, [](const Ref<ICollectible>& collectible) { return !collectible->CanMove(); });
    for (const Ref<ICollectible>& collectible : lifted)
        collectible->GetTile()->ForgetCollectible(*collectible);
    return lifted;
}

void BoardCollectibles::CollectClaimedPrizes() {
    using enum CollectibleType;
    const auto hasPrize = [](const Ref<Tile>& tile) {
        const CollectibleType kind = tile->GetCollectibleType();
        return tile->MarkedForReveal && kind != NONE && kind != BOMB && kind != EXTRA_SCORE;
    };
    // From the start each time: a power-up claims further letters.
    const auto& tiles = _board.TileList;
    for (auto next = tiles.begin(); (next = std::ranges::find_if(tiles, hasPrize)) != tiles.end();)
        (*next)->CollectCollectible();
}

void BoardCollectibles::RestoreCollectibles(const SavedLevelModel& savedLevel, std::vector<Ref<ICollectible>> lifted) {
    for (const Ref<Tile>& tile : _board.TileList) {
        const SavedTileInfo* saved = savedLevel.TileAt(tile->BoardPosition());
        if (!saved || !saved->Hidden || tile->HasCollectible())
            continue;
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

    for (const Ref<ICollectible>& left : lifted) {
        const bool isNewBoard = !savedLevel.TileAt(left->GetTile()->BoardPosition());
        if (isNewBoard)
            left->GetTile()->UpdateCollectible(left);
        else
            left->Disable();
    }
}

} // namespace Lexmoor
