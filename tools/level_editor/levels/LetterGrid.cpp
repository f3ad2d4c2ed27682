/*
 * Stores a board row by row in one string and reads words, limits and coin cells off it. `Runs` is
 * the base of the word reading: it collects the lines of adjacent letters, which `BoardScan` sorts
 * into valid and invalid ones by the dictionary. Moving and cropping build a new grid from
 * `FilledCells` and leave the old one as it was.
 */
#include "tools/level_editor/levels/LetterGrid.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "engine/base/Exception.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

constexpr Cell kRight{0, 1};
constexpr Cell kDown{1, 0};

/// Each letter as often as the word with more of it has it, its copies side by side.
Letters Union(const Letters& first, const Letters& second) {
    Letters all;
    // "AAB" and "ABB" give "AABB"; a letter met again is skipped, as its full count was added the
    // first time.
    for (const char32_t letter : first + second)
        if (all.find(letter) == Letters::npos)
            all.append(std::max(std::ranges::count(first, letter), std::ranges::count(second, letter)), letter);
    return all;
}

} // namespace

void LetterGrid::Set(Cell cell, char32_t letter) {
    if (!Contains(cell))
        throw ArgumentOutOfRangeException("The cell lies outside the grid");
    _cells[cell.Row * _columns + cell.Column] = letter;
}

std::optional<Letters> LetterGrid::FillBoardCells(const CrossWords& crossWords) {
    for (const CrossWord& crossWord : crossWords) {
        for (int i = 0; i < crossWord.Length(); ++i) {
            if (!Contains(crossWord.CellOf(i)))
                return crossWord.Word;
            // Where words share a cell, the later one's letter stands.
            Set(crossWord.CellOf(i), crossWord.Word[i]);
        }
    }
    return std::nullopt;
}

LetterGrid LetterGrid::Placed(int rows, int columns, Cell step) const {
    LetterGrid placed(rows, columns);
    for (const Cell cell : FilledCells())
        if (placed.Contains(cell + step))
            placed.Set(cell + step, At(cell));
    return placed;
}

std::optional<LetterGrid::Limits> LetterGrid::GetBoardLimits() const {
    const std::vector<Cell> cells = FilledCells();
    if (cells.empty())
        return std::nullopt;
    // The cells come in reading order, so the first and last give the rows, but the columns must
    // be searched for; `minmax` needs at least one cell.
    const auto [left, right] = std::ranges::minmax(cells, {}, &Cell::Column);
    return Limits{{cells.front().Row, left.Column}, {cells.back().Row, right.Column}};
}

LetterGrid LetterGrid::Cropped() const {
    const auto limits = GetBoardLimits();
    if (!limits)
        return {};
    // Both limits are filled cells, hence the added 1: from (2, 3) to (5, 9) makes 4 rows and 7
    // columns, moved by (-2, -3).
    const Cell size = limits->Last - limits->First + Cell{1, 1};
    return Placed(size.Row, size.Column, -limits->First);
}

std::vector<Cell> LetterGrid::FilledCells() const {
    std::vector<Cell> cells;
    for (int i = 0; const char32_t letter : _cells) {
        if (letter != kEmpty)
            cells.push_back({i / _columns, i % _columns});
        // Empty cells count as well, since row and column come from the index.
        ++i;
    }
    return cells;
}

CrossWords LetterGrid::Runs(int shortest) const {
    CrossWords runs;
    const auto readLine = [&](Cell cell, Cell step, WordDirection direction) {
        for (; Contains(cell); cell = cell + step) {
            if (!HasLetter(cell))
                continue;
            CrossWord run{{}, cell, direction};
            // Moves the outer loop's own cell to the gap or edge behind the run, so that the rest
            // of the run isn't read as another. `HasLetter` is false outside the grid, which ends
            // a run at the edge.
            for (; HasLetter(cell); cell = cell + step)
                run.Word += At(cell);
            if (run.Length() >= shortest)
                runs.push_back(std::move(run));
        }
    };
    for (int row = 0; row < _rows; ++row)
        readLine({row, 0}, kRight, WordDirection::Horizontal);
    for (int column = 0; column < _columns; ++column)
        readLine({0, column}, kDown, WordDirection::Vertical);
    return runs;
}

bool LetterGrid::IsCrossing(Cell cell) const {
    return HasLetter(cell) && (HasLetter(cell - kRight) || HasLetter(cell + kRight)) &&
           (HasLetter(cell - kDown) || HasLetter(cell + kDown));
}

std::vector<Cell> LetterGrid::FindCoinsCells() const {
    std::vector<Cell> coins;
    for (const CrossWord& run : Runs(2)) {
        std::vector<Cell> cells;
        for (int i = 0; i < run.Length(); ++i)
            cells.push_back(run.CellOf(i));
        // A letter that stood in two of these runs would be a crossing, so no cell gets in twice.
        if (std::ranges::none_of(cells, [this](Cell cell) { return IsCrossing(cell); }))
            coins.insert(coins.end(), cells.begin(), cells.end());
    }
    std::ranges::sort(coins);
    return coins;
}

BoardScan::BoardScan(const LetterGrid& grid, const WordFreqDictionary& dictionary) {
    for (CrossWord& run : grid.Runs(2)) {
        const Letters& word = run.Word;
        if (word.size() > LongestBoardWord.size())
            LongestBoardWord = word;
        else if (word.size() == LongestBoardWord.size() && !CanBeGeneratedBy(word, LongestBoardWord))
            LongestBoardWord = Union(LongestBoardWord, word);
        // `HasFound` knows only the valid words so far, so the first copy of a known word is valid
        // and later ones aren't. The move must come last, since `word` refers into `run`.
        const bool isValid = run.Length() >= kMinWordSize && !HasFound(word) && dictionary.Contains(word);
        (isValid ? ValidCrossWords : InvalidCrossWords).push_back(std::move(run));
    }
}

bool BoardScan::HasFound(const Letters& word) const {
    return std::ranges::find(ValidCrossWords, word, &CrossWord::Word) != ValidCrossWords.end();
}

CrossWords BoardScan::GetCoinWords(const LetterGrid& grid) const {
    const auto isAlone = [&](const CrossWord& word) {
        const Cell side = word.CellOf(1) - word.CellOf(0);
        // Swapping the parts of the step turns it from along the word to across it: (0, 1) becomes
        // (1, 0).
        const Cell across{side.Column, side.Row};
        for (int i = 0; i < word.Length(); ++i)
            if (grid.HasLetter(word.CellOf(i) + across) || grid.HasLetter(word.CellOf(i) - across))
                return false;
        return true;
    };
    CrossWords words;
    std::ranges::copy_if(ValidCrossWords, std::back_inserter(words), isAlone);
    return words;
}

ReorganizedGrid::ReorganizedGrid(const LetterGrid& grid) {
    // An empty cell counts by the larger of its row and column, so (2, 7) counts 7; a grid without
    // empty cells gets 0.
    for (int row = 0; row < grid.Rows(); ++row)
        for (int column = 0; column < grid.Columns(); ++column)
            if (!grid.HasLetter({row, column}))
                _biggestDimension = std::max({_biggestDimension, row, column});
}

} // namespace Lexmoor::LevelEditor
