#pragma once

// The collectibles of the level being edited, and the state of the panel that places bombs and bags.

#include "tools/level_editor/levels/Collectible.h"

#include <optional>

namespace Lexmoor::LevelEditor {

class CollectiblesController {
public:
    const Collectibles& All() const { return _collectibles; }
    const Collectible* TryGetCollectible(Cell cell) const;
    /// Replaces whatever lies on its cell, and chooses that cell.
    void SetCollectible(Collectible collectible);
    void RepositionAllCollectiblePos(Cell step);
    void RemoveRow(int row);
    void Clear();
    /// Keeps what only a level's row can place.
    void ClearPlaceable();

    /// Chooses the cell that the panel works on.
    void BoardClicked(Cell cell);
    /// Lets go of it; what lies there stays.
    void Remove();
    std::optional<Cell> Pos() const { return _pos; }
    /// The values of the kind whose options show; none while they are hidden.
    const Collectible* Active() const { return _active ? &Values(*_active) : nullptr; }
    bool CanDelete(CollectibleType type) const;

    /// A bomb or a bag with the values that its kind had last.
    void Place(CollectibleType type);
    void Delete();
    void SetTries(int tries) { Edit(&Collectible::Tries, tries); }
    void SetRewardQuantity(int quantity) { Edit(&Collectible::RewardQuantity, quantity); }
    void SetBagType(BagType type) { Edit(&Collectible::Bag, type); }

private:
    Collectible& Values(CollectibleType type) { return type == CollectibleType::Bag ? _bag : _bomb; }
    const Collectible& Values(CollectibleType type) const { return type == CollectibleType::Bag ? _bag : _bomb; }
    void PutActive();

    template <class T>
    void Edit(T Collectible::* value, T to) {
        if (!_active)
            return;
        Values(*_active).*value = to;
        if (CanDelete(*_active))
            PutActive();
    }

    Collectibles _collectibles;
    std::optional<Cell> _pos;
    std::optional<CollectibleType> _active;
    Collectible _bomb{CollectibleType::Bomb};
    Collectible _bag{CollectibleType::Bag};
};

} // namespace Lexmoor::LevelEditor
