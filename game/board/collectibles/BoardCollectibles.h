#pragma once

// Where the level's collectibles lie, where they may go, and how a saved level gets them back. The tiles hold them.

#include "game/board/Forward.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/base/Ref.h"

#include <memory>
#include <vector>

namespace Lexmoor {

class BoardCollectibles {
public:
    explicit BoardCollectibles(BaseBoardController& board) : _board(board) {}

    /// `NONE` gives those of every kind.
    std::vector<Ref<ICollectible>> GetAllCollectibles(CollectibleType type = CollectibleType::NONE) const;
    /// What the level has there, where the mode allows collectibles.
    std::shared_ptr<BaseCollectibleModel> GetCollectibleAtPos(GridPosition position) const;
    std::vector<Ref<ICollectible>> SpawnResourcesOnRandomTiles(int maxResources, const AttrDic& resource);
    /// Thins the kind out when few words are left. True when there are as many of it as words, or more.
    bool CheckRemoveCollectibleType(CollectibleType type);
    /// A free tile that doesn't lie in every open word; `from` when there is none.
    GridPosition GetRandomPositionOnAvailableWord(GridPosition from) const;
    /// Changes its tile, not where it is shown. For a taken tile a free one is drawn.
    void ChangeCollectiblePosition(ICollectible& collectible, GridPosition from, GridPosition to);

    /// Pays prizes whose letters are still on their way: a saved level would count them as gone.
    void CollectClaimedPrizes();

    /// From a fresh board: what was collected stays so, and a level that was won has no more gifts.
    void RemoveCollected();
    // Before and after the tiles are filled from a saved level, which gets back what it had. What has been laid by an
    // event that it doesn't know yet goes to free tiles.
    std::vector<Ref<ICollectible>> Lift() const;
    void Restore(SavedLevelModel& savedLevel, std::vector<Ref<ICollectible>> lifted);

private:
    int CountOpenWords(const Tile& tile) const;

    BaseBoardController& _board;
};

} // namespace Lexmoor
