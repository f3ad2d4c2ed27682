#pragma once

#include "tools/level_editor/words/WordFreq.h"

#include <compare>

namespace Lexmoor::LevelEditor {

/// Counted from the top left. Ordered as one reads.
struct Cell {
    int Row = 0;
    int Column = 0;

    auto operator<=>(const Cell&) const = default;
    Cell operator+(Cell step) const { return {Row + step.Row, Column + step.Column}; }
    Cell operator-(Cell step) const { return {Row - step.Row, Column - step.Column}; }
    Cell operator-() const { return {-Row, -Column}; }
};

enum class WordDirection { Horizontal, Vertical };

/// A word at its place, which may lie left of or above the origin while a board is being built.
struct CrossWord {
    Letters Word;
    Cell Position;
    WordDirection Direction = WordDirection::Horizontal;

    int Length() const { return static_cast<int>(Word.size()); }
    bool IsHorizontal() const { return Direction == WordDirection::Horizontal; }
    WordDirection OppositeDirection() const {
        return IsHorizontal() ? WordDirection::Vertical : WordDirection::Horizontal;
    }
    Cell CellOf(int letter) const { return Position + (IsHorizontal() ? Cell{0, letter} : Cell{letter, 0}); }
    /// One past the last letter along the word, the position itself across it.
    int MaxX() const { return CellOf(Length()).Column; }
    int MaxY() const { return CellOf(Length()).Row; }

    bool IsCrossing(const CrossWord& other) const;
    /// Whether the two words cross, in a letter that both have there.
    bool IsValidCrossing(const CrossWord& other) const;
    /// Whether `other` may join a board that has this word. Some boards pass that hold a stray run: scan them.
    bool IsValidIntersection(const CrossWord& other) const;
};

using CrossWords = std::vector<CrossWord>;

std::vector<Letters> WordsOf(const CrossWords& crossWords);

} // namespace Lexmoor::LevelEditor
