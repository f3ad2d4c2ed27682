/*
 * Finds words by walking from tile to tile on the board, not by looking them up in a list.
 * `GetTiledWords` gathers the runs through a place, and the methods that return strings filter
 * those runs by a condition and join their letters. The helpers below pick from the board's
 * `TileList` instead. Nothing is cached, so each answer reflects the tiles as they are at the
 * call.
 */
#include "game/board/tiles/TileLookups.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"

#include "framework/core/collections/ListExtensions.h"

namespace Lexmoor {

// A letter still on its way counts as missing here. With five tiles, three of them shown, the
// condition holds for a count of 2.
WordCondition WordConditionMissingLetters(int count) {
    return [count](const TileRun& tiles) {
        return std::ssize(tiles) - std::ranges::count_if(tiles, &Tile::IsLetterRevealed) == count;
    };
}

bool WordConditionCompletedOrCompleting(const TileRun& tiles) { return std::ranges::none_of(tiles, &Tile::IsHidden); }

// Steps back to the start of the run, then collects forward until a gap. For a word in columns 2
// to 6 and a position in column 4, `first` ends at -2 and the run gets five tiles.
std::vector<TileRun> WordsFinder::GetTiledWords(GridPosition position) const {
    std::vector<TileRun> runs;
    for (const GridPosition step : {GridPosition{0, 1}, GridPosition{1, 0}}) {
        const auto tileAt = [&](int steps) {
            return _board.GetTileFromPosition({position.Row + step.Row * steps, position.Column + step.Column * steps});
        };
        int first = 0;
        // Without a tile at the position itself, `first` stays 0 and the run stays empty.
        while (tileAt(first) && tileAt(first - 1))
            --first;
        TileRun run;
        for (int steps = first; tileAt(steps); ++steps)
            run.emplace_back(tileAt(steps));
        // A lone tile is no word in that direction.
        if (run.size() >= 2)
            runs.push_back(std::move(run));
    }
    return runs;
}

std::vector<std::string> WordsFinder::GetWordsForTile(const Tile& tile, const WordCondition& condition) const {
    std::vector<std::string> words;
    // An empty condition lets every run through, and the letters of hidden tiles are joined in as
    // well.
    for (const TileRun& run : GetTiledWords(tile.BoardPosition()))
        if (!condition || condition(run))
            words.push_back(Collections::Join(Collections::Select(run, &Tile::Letter), ""));
    return words;
}

std::vector<std::string> WordsFinder::GetCompletedWordsForTile(const Tile& tile) const {
    return GetWordsForTile(tile, WordConditionMissingLetters(0));
}

std::vector<std::string> WordsFinder::GetCompletedOrCompletingWordsForTile(const Tile& tile) const {
    return GetWordsForTile(tile, WordConditionCompletedOrCompleting);
}

namespace TileBoardHelper {

std::vector<Ref<Tile>> PickTiles(const std::vector<Ref<Tile>>& tiles,
                                 const std::function<bool(const Tile&)>& predicate) {
    return Collections::Where(tiles, [&](const Ref<Tile>& tile) { return predicate(*tile); });
}

std::vector<Ref<Tile>> GetNeighborTiles(const BaseBoardController& board, const Tile& tile) {
    return PickTiles(board.TileList, [at = tile.BoardPosition()](const Tile& other) {
        // The distances in rows and columns must add up to 1, which rules out the tile itself (0)
        // and diagonal ones (2).
        return std::abs(other.BoardPosition().Row - at.Row) + std::abs(other.BoardPosition().Column - at.Column) == 1;
    });
}

std::vector<Ref<Tile>> GetIntersectionTiles(const BaseBoardController& board) {
    return PickTiles(board.TileList,
                     [&](const Tile& tile) { return board.Finder().GetTiledWords(tile.BoardPosition()).size() >= 2; });
}

Tile* FirstWithCollectible(const BaseBoardController& board, CollectibleType kind) {
    return Collections::FirstOrDefault(board.TileList,
                                       [kind](const Ref<Tile>& tile) { return tile->GetCollectibleType() == kind; });
}

} // namespace TileBoardHelper

} // namespace Lexmoor
