#pragma once

// A board as plain data, and what can be read off it.

#include "tools/level_editor/levels/CrossWord.h"

#include <optional>

namespace Lexmoor::LevelEditor {

class WordFreqDictionary;

/// The rows and columns that a phone's screen has room for.
constexpr int kMaxBoardSize = 11;

class LetterGrid {
public:
    static constexpr char32_t kEmpty = 0;

    struct Limits {
        Cell First;
        Cell Last;
    };

    LetterGrid() = default;
    LetterGrid(int rows, int columns) : _rows(rows), _columns(columns), _cells(rows * columns, kEmpty) {}
    bool operator==(const LetterGrid&) const = default;

    int Rows() const { return _rows; }
    int Columns() const { return _columns; }
    bool Contains(Cell cell) const {
        return cell.Row >= 0 && cell.Row < _rows && cell.Column >= 0 && cell.Column < _columns;
    }
    bool FitsInto(const LetterGrid& other) const { return _rows <= other._rows && _columns <= other._columns; }

    /// Empty outside the grid, too.
    char32_t At(Cell cell) const { return Contains(cell) ? _cells[cell.Row * _columns + cell.Column] : kEmpty; }
    bool HasLetter(Cell cell) const { return At(cell) != kEmpty; }
    void Set(Cell cell, char32_t letter);
    /// Writes the words up to the first letter that falls outside, and gives the word of that letter.
    std::optional<Letters> FillBoardCells(const CrossWords& crossWords);

    /// A grid of that size with the letters moved by `step`; those that fall outside are left out.
    LetterGrid Placed(int rows, int columns, Cell step = {}) const;
    /// None for an empty grid.
    std::optional<Limits> GetBoardLimits() const;
    LetterGrid Cropped() const;

    std::vector<Cell> FilledCells() const;
    /// Every run of at least so many letters: the rows first, then the columns.
    CrossWords Runs(int shortest) const;
    std::vector<Letters> GetWordsFromBoard() const { return WordsOf(Runs(kMinWordSize)); }
    bool IsCrossing(Cell cell) const;
    /// The cells of the words that cross no other.
    std::vector<Cell> FindCoinsCells() const;

private:
    int _rows = 0;
    int _columns = 0;
    Letters _cells;
};

/// Tells which of two grids is the more compact: the one whose outermost empty cell lies nearer to the corner.
class ReorganizedGrid {
public:
    explicit ReorganizedGrid(const LetterGrid& grid);
    bool IsBetterThan(const ReorganizedGrid& other) const { return _biggestDimension < other._biggestDimension; }

private:
    int _biggestDimension = 0;
};

/// The words on a grid, checked against the dictionary.
struct BoardScan {
    BoardScan() = default;
    BoardScan(const LetterGrid& grid, const WordFreqDictionary& dictionary);

    bool IsValidBoard() const { return InvalidCrossWords.empty(); }
    bool HasFound(const Letters& word) const;
    /// The words without a letter at their sides.
    CrossWords GetCoinWords(const LetterGrid& grid) const;

    CrossWords ValidCrossWords;
    /// Too short, unknown, or on the board already.
    CrossWords InvalidCrossWords;
    /// The letter set, as far as the longest words tell it.
    Letters LongestBoardWord;
};

} // namespace Lexmoor::LevelEditor
