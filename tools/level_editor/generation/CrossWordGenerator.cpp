/*
 * Turns a list of words into a board. The crossed layout is found by trial: many random boards are
 * grown word by word from crossings of equal letters, each is scored for completeness, shape and
 * density, and the best is kept. The uncrossed layout simply fills rows from the top.
 * `BoardAttempt` puts a crossed layout on a grid and records what went wrong with it.
 */
#include "tools/level_editor/generation/CrossWordGenerator.h"

#include "engine/base/Exception.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <numeric>

namespace Lexmoor::LevelEditor {
namespace {

// Whole boards laid for each call of `Generate`, so its running time grows in step with this
// number.
constexpr int kAttempts = 1000;

/// Finds the places where `word` can cross the board. It is moved about meanwhile, and not copied for each place.
void FindPlaces(const CrossWords& board, CrossWord& word, std::vector<std::pair<Cell, WordDirection>>& places) {
    // The caller passes the same vector for each word, so the places of the last one must go
    // first.
    places.clear();
    for (const CrossWord& placed : board) {
        word.Direction = placed.OppositeDirection();
        for (int i = 0; i < placed.Length(); ++i) {
            for (int j = 0; j < word.Length(); ++j) {
                if (placed.Word[i] != word.Word[j])
                    continue;
                // Moves the word so that its letter `j` lies on letter `i` of the placed one: for
                // a cell in row 3, column 5 and `j` = 2, a horizontal word starts in column 3.
                // Rows and columns may become negative.
                word.Position = placed.CellOf(i) - (word.IsHorizontal() ? Cell{0, j} : Cell{j, 0});
                const auto allowsIt = [&](const CrossWord& other) { return other.IsValidIntersection(word); };
                // A place that crosses two words is found from each of them and listed twice,
                // which makes it more likely to be drawn.
                if (std::ranges::all_of(board, allowsIt) && CrossWordGenerator::IsValidBoard(board, word))
                    places.emplace_back(word.Position, word.Direction);
            }
        }
    }
}

void MoveToOrigin(CrossWords& board) {
    // The first word was laid at the default cell, so the board's smallest row and column never
    // lie beyond this start. A word in row -2 moves the whole board down by 2.
    Cell first;
    for (const CrossWord& word : board)
        first = {std::min(first.Row, word.Position.Row), std::min(first.Column, word.Position.Column)};
    for (CrossWord& word : board)
        word.Position = word.Position - first;
}

CrossWords Attempt(const std::vector<Letters>& wordList, Random& random) {
    std::vector<Letters> remaining = random.Shuffled(wordList);
    CrossWords board;
    board.reserve(wordList.size());
    board.push_back(
        {std::move(remaining.front()), {}, random.FlipCoin() ? WordDirection::Vertical : WordDirection::Horizontal});
    remaining.erase(remaining.begin());

    std::vector<std::pair<Cell, WordDirection>> places;
    // Passes are repeated until one places nothing, because a word without a crossing at first may
    // find one on a later word. What never fits is left off the board.
    for (std::size_t placedBefore = 0; placedBefore < board.size();) {
        placedBefore = board.size();
        // Runs backwards, so that erasing a word doesn't shift those still to be visited.
        for (auto i = std::ssize(remaining) - 1; i >= 0; --i) {
            CrossWord word{remaining[i], {}};
            FindPlaces(board, word, places);
            if (places.empty())
                continue;
            std::tie(word.Position, word.Direction) = random.Pick(places);
            board.push_back(std::move(word));
            remaining.erase(remaining.begin() + i);
        }
    }
    // The score measures from the origin: what lay left of it or above it would count as free.
    MoveToOrigin(board);
    return board;
}

} // namespace

CrossWords CrossWordGenerator::Generate(const std::vector<Letters>& wordList, const LayoutRules& rules,
                                        Random& random) {
    if (wordList.empty())
        throw ArgumentOutOfRangeException("No word is selected");
    // Stays empty if no board scores above 0, as when all are too large for the rules. Among equal
    // scores the first board wins.
    CrossWords best;
    float bestScore = 0;
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        CrossWords board = Attempt(wordList, random);
        if (const float score = CrossWordBoardScore(board, static_cast<int>(wordList.size()), rules);
            score > bestScore) {
            best = std::move(board);
            bestScore = score;
        }
    }
    return best;
}

// False if the new word would complete a filled block of two by two cells. Only blocks that touch
// its line are looked for, as those elsewhere don't depend on it.
bool CrossWordGenerator::IsValidBoard(const CrossWords& crossWordBoard, const CrossWord& newWord) {
    // A bit for each filled cell of the word's own line and the two beside it, from the cell before the word on.
    std::uint64_t lines[3] = {};
    const auto mark = [&](const CrossWord& word) {
        for (int i = 0; i < word.Length(); ++i) {
            // The added 1 puts the word's own line at index 1 and its first letter at bit 1.
            const Cell offset = word.CellOf(i) - newWord.Position + Cell{1, 1};
            const int line = newWord.IsHorizontal() ? offset.Row : offset.Column;
            const int along = newWord.IsHorizontal() ? offset.Column : offset.Row;
            // Cells further away don't matter, and a shift by a negative number or by 64 and more
            // would be undefined.
            if (line >= 0 && line < 3 && along >= 0 && along < 64)
                lines[line] |= std::uint64_t{1} << along;
        }
    };
    std::ranges::for_each(crossWordBoard, mark);
    mark(newWord);
    // The argument has the bits that are set in both lines; two neighbouring ones make a square.
    // For 0110 the shifted value is 0011, and 0010 remains.
    const auto hasSquare = [](std::uint64_t both) { return (both & both >> 1) != 0; };
    return !hasSquare(lines[0] & lines[1]) && !hasSquare(lines[1] & lines[2]);
}

float CrossWordGenerator::CrossWordBoardScore(const CrossWords& crossWordBoard, int numWords,
                                              const LayoutRules& rules) {
    float width = 0;
    float height = 0;
    float letters = 0;
    for (const CrossWord& word : crossWordBoard) {
        width = std::max(width, static_cast<float>(word.MaxX()));
        height = std::max(height, static_cast<float>(word.MaxY()));
        letters += static_cast<float>(word.Length());
    }
    const auto columns = static_cast<float>(rules.Columns);
    // An empty board must leave here, because the number of letters is a divisor below.
    if (crossWordBoard.empty() || height > static_cast<float>(rules.Rows) || width > columns)
        return 0;
    // A crossing counts in both of its words, so a dense board scores higher. Ten letters with
    // width and height 4 give (10 - 25) / 10 = -1.5.
    const float intersectionScore = (letters - (width + 1) * (height + 1)) / letters;
    // Placing all words is worth 4 points; four of five give 3.2.
    return 4 * static_cast<float>(crossWordBoard.size()) / static_cast<float>(numWords) +
           rules.SquareShapeWeight * (columns - std::abs(width - height)) / columns +
           rules.SmallBoardWeight * (columns * columns - width * height) / (columns * columns) +
           rules.IntersectionsWeight * intersectionScore;
}

CrossWords UncrossWordGenerator::Generate(const std::vector<Letters>& wordList, const LayoutRules& rules) {
    LetterGrid taken(rules.Rows, rules.Columns);
    const auto findPlace = [&](int length) -> std::optional<Cell> {
        // Every second row stays free, so that words don't touch from above. Within a row, cell
        // `i` is the gap and the word starts after it: behind a word in columns 0 to 2 the next
        // starts in column 4.
        for (int row = 0; row < rules.Rows; row += 2)
            for (int i = 0; i + length < rules.Columns; ++i)
                if (!taken.HasLetter({row, i}) && (i == 0 || !taken.HasLetter({row, i + 1})))
                    return Cell{row, i == 0 ? 0 : i + 1};
        return std::nullopt;
    };
    CrossWords board;
    for (const Letters& word : wordList) {
        // A word without a place is left out, and shorter ones after it may still fit.
        if (const auto place = findPlace(static_cast<int>(word.size()))) {
            board.push_back({word, *place});
            taken.FillBoardCells({board.back()});
        }
    }
    return board;
}

BoardAttempt::BoardAttempt(const std::vector<Letters>& words, const WordFreqDictionary& dictionary,
                           const LayoutRules& rules, Random& random)
    : Grid(rules.Rows, rules.Columns) {
    const CrossWords placed = CrossWordGenerator::Generate(words, rules, random);
    // If no layout fits the rules, `placed` is empty and all words count as missing. An empty word
    // list raises an exception in `Generate` instead.
    MissingWords = static_cast<int>(words.size() - placed.size());
    WordOutside = Grid.FillBoardCells(placed);
    // Reads the grid, so it has to be filled before.
    Scan = BoardScan(Grid, dictionary);
}

} // namespace Lexmoor::LevelEditor
