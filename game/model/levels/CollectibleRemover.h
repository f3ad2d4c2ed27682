#pragma once

#include "game/model/levels/LevelKinds.h"

namespace Lexmoor {

/// What was collected in the level that the player has yet to win: it stays collected when they try again.
class CollectibleRemover {
public:
    CollectibleRemover() = default;
    /// From the entry "collectible_remover" of a document.
    explicit CollectibleRemover(const AttrDic& dataDic);
    void Serialize(AttrDic& attrDic) const;

    /// For each tile with a collectible, when a board is built. Starts afresh when the player has moved on.
    bool ShouldRemoveCollectible(GridPosition tile, int levelPlaying, int nextLevelToProgress);
    void OnCollectingCollectible(int levelPlaying, GridPosition position);

private:
    int _highestLevelSaved = 0;
    std::vector<GridPosition> _positions;
};

} // namespace Lexmoor
