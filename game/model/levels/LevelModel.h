#pragma once

// One crossword, made from a row of a language's level content:
//
//     {"data": {"letters": ["C", "A", "T"], "board": [["C", "A", "T"]]}, "collectibles": null, "difficulty": "easy"}
//
// Words are UTF-8; single letters are code points, and 0 is no letter.

#include "game/model/levels/LevelKinds.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Lexmoor {

struct WordData {
    enum class WordDirection { VERTICAL, HORIZONTAL };

    // Of its first letter.
    int Row = 0;
    int Column = 0;
    WordDirection Direction = WordDirection::HORIZONTAL;
    std::string Word;

    /// In letters.
    int Length() const;
    GridPosition PositionOf(int letter) const;

    /// From rows of pointers to tiles; stops early at the board's edge or at a gap.
    template <class Tile>
    std::vector<Tile> GetWordTiles(const std::vector<std::vector<Tile>>& board) const {
        std::vector<Tile> tiles;
        for (int letter = 0, length = Length(); letter < length; ++letter) {
            const GridPosition at = PositionOf(letter);
            const auto row = static_cast<size_t>(at.Row), column = static_cast<size_t>(at.Column);
            if (row >= board.size() || column >= board[row].size() || !board[row][column])
                break;
            tiles.push_back(board[row][column]);
        }
        return tiles;
    }
};

class GameModeInfo {
public:
    /// The key of the text that says why the level was lost.
    static std::string GetLoseTid(LevelType type);
};

/// What all variants of a level have in common.
struct LevelModelShared {
    explicit LevelModelShared(LevelType type) : Type(type) {}
    LevelModelShared(const AttrDic& data, int level, LevelType type);

    int Level = 0;
    bool KeepLettersOrder = false;
    bool BackToMapOnFinish = false;
    LevelType Type;
    LevelDifficulty Difficulty = LevelDifficulty::Easy;

    std::string ModeLoseTid() const { return GameModeInfo::GetLoseTid(Type); }
    /// No text is normal; an unknown one is easy.
    static LevelDifficulty GetDifficultyFromString(std::string_view difficulty);
    static std::string ConcatValidNodeVisuals();
};

class LevelModel {
public:
    static constexpr int kFirstLevelNumber = 1;
    static constexpr int kInvalidLevelNumber = -1;
    static constexpr int kDailyPuzzleLevelNumber = -10;

    /// Without shared data it makes its own, of the forced type or else of the one that the collectibles tell.
    LevelModel(const AttrDic& model, int levelModelIndex, int level,
               std::shared_ptr<LevelModelShared> levelModelShared = nullptr,
               std::optional<LevelType> forcedLevelType = {});
    /// A daily puzzle.
    LevelModel(const AttrDic& data, int level);
    /// Without a row, for modes that fill it themselves.
    LevelModel(int levelModelIndex, int level, std::shared_ptr<LevelModelShared> levelModelShared);
    virtual ~LevelModel() = default;

    std::shared_ptr<LevelModelShared> SharedData;
    int Level = 0;
    int LevelHash = 0;
    /// Which variant of the level this is.
    int LevelModelIndex = 0;

    std::u32string OriginalLetters;
    /// The wheel's; a mode may add to them.
    std::u32string Letters;
    int Rows = 0;
    int Columns = 0;
    /// Row by row.
    std::vector<std::u32string> Board;

    /// The time limit in seconds; 0 is none.
    virtual std::int64_t Time() const { return 0; }
    /// True outside the grid, too.
    virtual bool IsBoardTileEmpty(int row, int column) const { return IsEmpty(LetterAt(row, column)); }
    virtual std::vector<std::string> GetWordsList() const;

    char32_t LetterAt(int row, int column) const;
    static bool IsEmpty(char32_t character) { return character == 0; }
    bool KeepLettersOrder() const { return SharedData && SharedData->KeepLettersOrder; }

    /// Every run of two letters or more, in reading order; a word that stands twice, once.
    const std::vector<WordData>& Words() const;
    /// None when it is no word of the grid.
    const WordData* FindWord(std::string_view word) const;

    const std::vector<std::shared_ptr<BaseCollectibleModel>>& Collectibles() const { return _collectibles; }
    std::shared_ptr<BaseCollectibleModel> GetCollectibleAtPos(GridPosition pos) const;

private:
    void ReadLetters(const AttrList& letters);
    void ReadBoard(const AttrList& board);
    void ReadCollectibles(const Attr& collectibles);
    LevelType TypeByCollectibles() const;
    void FindWords() const;
    void AddWordAt(int row, int column, WordData::WordDirection direction) const;

    std::vector<std::shared_ptr<BaseCollectibleModel>> _collectibles;
    mutable std::vector<WordData> _words;
};

} // namespace Lexmoor
