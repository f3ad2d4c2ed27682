#pragma once

// Ways to find tiles and words on a board.

#include "game/board/Forward.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/base/Exception.h"
#include "engine/base/Ref.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Lexmoor {

using TileRun = std::vector<Ref<Tile>>;
using WordCondition = std::function<bool(const TileRun&)>;

/// Exactly so many of the word's letters are hidden.
WordCondition WordConditionMissingLetters(int count);
/// Each letter is shown or on its way.
bool WordConditionCompletedOrCompleting(const TileRun& tiles);

/// The words through a tile, as its neighbours spell them: the one across, then the one down.
class WordsFinder {
public:
    explicit WordsFinder(const BaseBoardController& board) : _board(board) {}

    std::vector<TileRun> GetTiledWords(GridPosition position) const;
    std::vector<std::string> GetWordsForTile(const Tile& tile, const WordCondition& condition = {}) const;
    std::vector<std::string> GetCompletedWordsForTile(const Tile& tile) const;
    std::vector<std::string> GetCompletedOrCompletingWordsForTile(const Tile& tile) const;

private:
    const BaseBoardController& _board;
};

/// Tiles come row by row, as in the board's `TileList`.
namespace TileBoardHelper {

std::vector<Ref<Tile>> PickTiles(const std::vector<Ref<Tile>>& tiles,
                                 const std::function<bool(const Tile&)>& predicate);
std::vector<Ref<Tile>> GetNeighborTiles(const BaseBoardController& board, const Tile& tile);
/// Where two words cross.
std::vector<Ref<Tile>> GetIntersectionTiles(const BaseBoardController& board);
/// None when no tile holds one of the kind.
Tile* FirstWithCollectible(const BaseBoardController& board, CollectibleType kind);

} // namespace TileBoardHelper

/// Things by their place on the board. With a key function they know their place themselves, and are not told it.
template <class T>
class BoardDictionary {
public:
    BoardDictionary() = default;
    explicit BoardDictionary(std::function<GridPosition(const T&)> getKey) : _getKey(std::move(getKey)) {}

    void Add(T element) {
        if (!_getKey)
            throw InvalidOperationException(
                "Error: Trying to add element to BoardDictionary without proper function to know its position");
        const GridPosition position = _getKey(element);
        Insert(position, std::move(element));
    }
    void Add(GridPosition position, T element) {
        if (_getKey)
            throw InvalidOperationException(
                "Error: Trying to add element to BoardDictionary overriding its own function to know its position");
        Insert(position, std::move(element));
    }
    void Remove(GridPosition position) { _elements.erase(position); }

    bool ContainsPosition(GridPosition position) const { return _elements.contains(position); }
    bool Contains(const T& element) const {
        if (!_getKey)
            throw InvalidOperationException(
                "Error: Trying to find an element to BoardDictionary without proper function to know its position");
        return ContainsPosition(_getKey(element));
    }
    const T* TryGetValue(GridPosition position) const {
        return ContainsPosition(position) ? &_elements.at(position) : nullptr;
    }
    auto begin() const { return _elements.begin(); }
    auto end() const { return _elements.end(); }

private:
    void Insert(GridPosition position, T element) {
        if (!_elements.emplace(position, std::move(element)).second)
            throw ArgumentException("This place of the board is taken.");
    }

    std::function<GridPosition(const T&)> _getKey;
    std::map<GridPosition, T> _elements;
};

} // namespace Lexmoor
