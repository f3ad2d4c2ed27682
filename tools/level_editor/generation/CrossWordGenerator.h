#pragma once

// Lays words out on a grid.

#include "tools/level_editor/levels/LetterGrid.h"

namespace Engine {
class Random;
}

namespace Lexmoor::LevelEditor {

/// The room for a board, and what makes one layout better than another. Higher weights cost words.
struct LayoutRules {
    int Rows = kMaxBoardSize;
    int Columns = kMaxBoardSize;
    float SquareShapeWeight = 0.5f;
    float SmallBoardWeight = 0.5f;
    float IntersectionsWeight = 0.25f;
};

namespace CrossWordGenerator {

/// The best of many random attempts; it may lack some of the words, or all.
CrossWords Generate(const std::vector<Letters>& wordList, const LayoutRules& rules, Random& random);
/// Whether the new word fills no square of four cells.
bool IsValidBoard(const CrossWords& crossWordBoard, const CrossWord& newWord);
/// For a board at the origin; 0 when it is too large.
float CrossWordBoardScore(const CrossWords& crossWordBoard, int numWords, const LayoutRules& rules);

} // namespace CrossWordGenerator

namespace UncrossWordGenerator {

/// Side by side on every second row; a word that fits nowhere is left out.
CrossWords Generate(const std::vector<Letters>& wordList, const LayoutRules& rules);

} // namespace UncrossWordGenerator

/// One run of the crossword generator, written into a grid and scanned.
struct BoardAttempt {
    BoardAttempt(const std::vector<Letters>& words, const WordFreqDictionary& dictionary, const LayoutRules& rules,
                 Random& random);

    bool HasSucceeded() const { return MissingWords == 0 && !WordOutside && Scan.IsValidBoard(); }

    LetterGrid Grid;
    BoardScan Scan;
    int MissingWords = 0;
    std::optional<Letters> WordOutside;
};

} // namespace Lexmoor::LevelEditor
