/*
 * Tests how two words lie to each other on a board. For words of different directions each test
 * first sorts them into the one across and the one down, so it doesn't matter which of them is
 * asked.
 */
#include "tools/level_editor/levels/CrossWord.h"

namespace Lexmoor::LevelEditor {

bool CrossWord::IsCrossing(const CrossWord& other) const {
    if (Direction == other.Direction)
        return false;
    const CrossWord& across = IsHorizontal() ? *this : other;
    const CrossWord& down = IsHorizontal() ? other : *this;
    // An across word of four letters from row 2, column 1 covers columns 1 to 4; a down word of
    // three from row 0 in column 4 meets it at (2, 4).
    return across.Position.Column <= down.Position.Column && down.Position.Column < across.MaxX() &&
           down.Position.Row <= across.Position.Row && across.Position.Row < down.MaxY();
}

bool CrossWord::IsValidCrossing(const CrossWord& other) const {
    const CrossWord& across = IsHorizontal() ? *this : other;
    const CrossWord& down = IsHorizontal() ? other : *this;
    // The crossing is tested first, so that both indexes lie inside the words.
    return IsCrossing(other) && across.Word[down.Position.Column - across.Position.Column] ==
                                    down.Word[across.Position.Row - down.Position.Row];
}

bool CrossWord::IsValidIntersection(const CrossWord& other) const {
    if (Direction == other.Direction) {
        if (IsHorizontal())
            return Position.Row != other.Position.Row || Position.Column - 1 > other.MaxX() ||
                   MaxX() < other.Position.Column;
        return Position.Column != other.Position.Column || Position.Row - 1 > other.MaxY() ||
               MaxY() < other.Position.Row;
    }
    const CrossWord& across = IsHorizontal() ? *this : other;
    const CrossWord& down = IsHorizontal() ? other : *this;
    // A down word in the column just beyond either end could lengthen the across word, so it is
    // refused whatever its rows; the next test does the same for the down word.
    if (down.Position.Column == across.MaxX() || down.Position.Column == across.Position.Column - 1)
        return false;
    if (across.Position.Row == down.MaxY() || across.Position.Row == down.Position.Row - 1)
        return false;
    return !IsCrossing(other) || IsValidCrossing(other);
}

std::vector<Letters> WordsOf(const CrossWords& crossWords) {
    std::vector<Letters> words;
    for (const CrossWord& crossWord : crossWords)
        words.push_back(crossWord.Word);
    return words;
}

} // namespace Lexmoor::LevelEditor
