/*
 * Keeps a level's collectibles, no more than one to a cell as it places them, along with the
 * chosen cell and the type active there. A click copies the values of a bomb or bag it finds, and
 * `Place` puts the last values of a type on the chosen cell. Placing ends in `BoardClicked`, so
 * the selection follows what was placed.
 */
#include "tools/level_editor/workbench/CollectiblesController.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

bool HasButton(CollectibleType type) { return type == CollectibleType::Bomb || type == CollectibleType::Bag; }

} // namespace

// The pointer leads into the vector, so it must not be kept across a change to the collectibles.
const Collectible* CollectiblesController::TryGetCollectible(Cell cell) const {
    const auto found = std::ranges::find(_collectibles, cell, &Collectible::Position);
    return found == _collectibles.end() ? nullptr : &*found;
}

void CollectiblesController::SetCollectible(Collectible collectible) {
    // Copied out first, because the collectible is moved from before the cell is needed again.
    const Cell cell = collectible.Position;
    if (const auto there = std::ranges::find(_collectibles, cell, &Collectible::Position); there != _collectibles.end())
        *there = std::move(collectible);
    else
        _collectibles.push_back(std::move(collectible));
    BoardClicked(cell);
}

void CollectiblesController::RepositionAllCollectiblePos(Cell step) {
    _collectibles = Moved(std::move(_collectibles), step);
    // The chosen cell moves by the same step, so the selection stays on the same collectible.
    if (_pos)
        _pos = *_pos + step;
}

void CollectiblesController::RemoveRow(int row) {
    std::erase_if(_collectibles, [&](const Collectible& collectible) { return collectible.Position.Row == row; });
    // The selection is dropped if its row goes; a choice in another row stays.
    if (_pos && _pos->Row == row)
        Remove();
}

void CollectiblesController::Clear() {
    _collectibles.clear();
    Remove();
}

void CollectiblesController::ClearPlaceable() {
    std::erase_if(_collectibles, [](const Collectible& each) { return each.Type != CollectibleType::Other; });
    Remove();
}

void CollectiblesController::Remove() {
    _pos.reset();
    _active.reset();
}

void CollectiblesController::BoardClicked(Cell cell) {
    _pos = cell;
    _active.reset();
    // A collectible of type `Other` has no button, so clicking it chooses the cell but leaves no
    // type active.
    if (const Collectible* there = TryGetCollectible(cell); there && HasButton(there->Type)) {
        _active = there->Type;
        // Remembers these values for the type: after a click on a bomb and then on an empty cell,
        // placing a bomb gives a copy of the first one.
        Values(there->Type) = *there;
    }
}

bool CollectiblesController::CanDelete(CollectibleType type) const {
    const Collectible* there = _pos ? TryGetCollectible(*_pos) : nullptr;
    return there && there->Type == type;
}

void CollectiblesController::Place(CollectibleType type) {
    // Placing the type that is already active does nothing. The other type replaces what stands on
    // the cell.
    if (!_pos || _active == type || !HasButton(type))
        return;
    _active = type;
    PutActive();
}

void CollectiblesController::Delete() {
    // An empty `_pos` equals no cell, so without a chosen cell nothing is removed.
    std::erase_if(_collectibles, [this](const Collectible& collectible) { return collectible.Position == _pos; });
}

// Needs both a chosen cell and an active type, which `Place` has made sure of. The remembered
// values still carry their old cell, so the position is overwritten in the copy.
void CollectiblesController::PutActive() {
    Collectible collectible = Values(*_active);
    collectible.Position = *_pos;
    SetCollectible(std::move(collectible));
}

} // namespace Lexmoor::LevelEditor
