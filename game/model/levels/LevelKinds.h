#pragma once

// The small words in which levels are spoken of.

#include "game/model/Forward.h"

#include "engine/base/Enum.h"

#include <compare>
#include <vector>

namespace Lexmoor {

/// Counted from 0 at the top left.
struct GridPosition {
    int Row = 0;
    int Column = 0;

    auto operator<=>(const GridPosition&) const = default;
};

enum class LevelType { DAILY_PUZZLE, BOMB, NORMAL, SQUIRREL, TRIVIA, BONUS_GAME_CHOICE, WORDROW, RIDOZUD };
EnumEntryList<LevelType> EnumTable(LevelType);

/// Described as "easy", "normal" and "hard".
enum class LevelDifficulty { Easy, Normal, Hard };
EnumEntryList<LevelDifficulty> EnumTable(LevelDifficulty);

/// Saved levels store the numbers.
enum class CollectibleType {
    BOMB,
    BAG,
    POWER_UP,
    ROCKET,
    RESOURCE,
    BUTTERFLY,
    BLOCKED,
    KEY,
    LOCK,
    EXTRA_SCORE,
    SQUIRREL,
    FEATURE_COLLECTIBLE,
    NONE = 999,
};
EnumEntryList<CollectibleType> EnumTable(CollectibleType);

/// What the board's checkers say of a word.
enum class WordValidationResult {
    Invalid,
    InBoard,
    InBonus,
    InBoardAlready,
    InBonusAlready,
    BonusCanNotBeCollected,
    BlockedWord,
    TooShort,
    Offensive,
    NotInDictionary,
    Repeated,
    /// The next checker decides.
    NO_RESULT,
};
EnumEntryList<WordValidationResult> EnumTable(WordValidationResult);

/// A board's tiles row by row; none where the grid has a gap.
using SavedTiles = std::vector<std::vector<ISavedTile*>>;

} // namespace Lexmoor
