/*
 * Builds a word-search grid from a seed: words go one after another into empty cells, then the
 * gaps are filled. Generate drives a GridMaker in a fixed order. Place comes before Fill, because
 * Fill works out the leftover letters from what stands in the grid, and Take comes last, because
 * it moves the grid out. A cell of 0 means empty throughout. All choices draw on one seeded
 * generator, so the number and order of draws are part of what a seed gives.
 */
#include "game/minigames/bonus_games/RidoZudGrid.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"

#include <limits>
#include <map>

namespace Lexmoor {
namespace {

constexpr int kInitialWords = 3;

class GridMaker {
public:
    GridMaker(int rows, int columns, std::int32_t seed)
        : _rows(rows), _columns(columns), _grid(rows, std::u32string(columns, 0)), _random(seed) {}

    int Place(const std::vector<std::u32string>& words) {
        int placed = 0;
        // Each word gets one try, and one that fails still uses up its turn, so fewer than
        // kInitialWords may end up in one piece.
        const auto shuffled = Shuffled(words);
        for (size_t i = 0; i < shuffled.size(); ++i) {
            // Drawn even for a word that then finds no room. Leaving out or moving a draw would
            // change the later choices for the same seed.
            const bool isHorizontal = _random.Next(0, 2) == 1;
            placed += Insert(shuffled[i], isHorizontal, i < kInitialWords);
        }
        return placed;
    }

    /// With the letters that found no place, and then with any.
    void Fill(const std::vector<std::u32string>& words, const std::u32string& alphabet) {
        // Starts with the letters of all words and strikes one out for each taken cell. With BOAT
        // placed and BELL not, BOATBELL is cut down to BELL.
        std::u32string left;
        for (const std::u32string& word : words)
            left += word;
        // Points into the grid's own strings, so the rows must not be resized before the loop
        // below has written through it.
        std::vector<char32_t*> empty;
        for (std::u32string& row : _grid) {
            for (char32_t& cell : row) {
                if (cell == 0)
                    empty.push_back(&cell);
                else
                    left.erase(left.find(cell), 1);
            }
        }
        for (char32_t* cell : Shuffled(empty)) {
            // When there are more leftover letters than empty cells, the rest are dropped.
            if (left.empty()) {
                *cell = alphabet[static_cast<size_t>(_random.Next(0, static_cast<std::int32_t>(alphabet.size())))];
            } else {
                *cell = left.front();
                left.erase(0, 1);
            }
        }
    }

    std::vector<std::u32string> Take() { return std::move(_grid); }

private:
    template <class T>
    std::vector<T> Shuffled(std::vector<T> list) {
        constexpr auto kAny = std::numeric_limits<std::int32_t>::max();
        Collections::Shuffle(list, _random.Next(0, kAny));
        return list;
    }

    bool Insert(const std::u32string& word, bool isHorizontal, bool isContinuous) {
        const int length = static_cast<int>(word.size());
        // Starts from which the word would fit if nothing were in its way. On a 7 by 7 grid a
        // horizontal word of 5 has 7 rows times 3 columns, so 21. A word too long for the grid has
        // none.
        std::vector<std::pair<int, int>> starts;
        for (int row = 0; row <= _rows - (isHorizontal ? 1 : length); ++row)
            for (int column = 0; column <= _columns - (isHorizontal ? length : 1); ++column)
                starts.emplace_back(row, column);
        for (const auto& [row, column] : Shuffled(starts)) {
            const auto cells = isContinuous   ? Straight(row, column, length, isHorizontal)
                               : isHorizontal ? Over(row, column, length)
                                              : Down(row, column, length);
            if (cells.empty())
                continue;
            // Written only when all its cells are known, so a start that fails leaves the grid
            // untouched.
            for (size_t i = 0; i < word.size(); ++i)
                *cells[i] = word[i];
            return true;
        }
        return false;
    }

    // The cells for a word from there on; none when it has no room.

    std::vector<char32_t*> Straight(int row, int column, int length, bool isHorizontal) {
        std::vector<char32_t*> cells;
        for (int i = 0; i < length; ++i) {
            char32_t& cell = isHorizontal ? _grid[row][column + i] : _grid[row + i][column];
            if (cell != 0)
                return {};
            cells.push_back(&cell);
        }
        return cells;
    }

    /// Letters rest on those in their way, and fall into line when they are gone.
    std::vector<char32_t*> Over(int row, int column, int length) {
        std::vector<char32_t*> cells;
        for (int i = column; i < column + length; ++i) {
            // A start is refused where this cell and the one right below are both taken. Otherwise
            // the letter climbs to the first empty cell: if only row 6 is taken in a column, a
            // word along row 6 puts its letter in row 5 there.
            if (_grid[row][i] != 0 && row + 1 < _rows && _grid[row + 1][i] != 0)
                return {};
            int above = row;
            while (above >= 0 && _grid[above][i] != 0)
                --above;
            if (above < 0)
                return {};
            cells.push_back(&_grid[above][i]);
        }
        return cells;
    }

    // Skips taken cells on the way down. A word of 4 from row 1 with row 3 taken gets rows 1, 2, 4
    // and 5; if the bottom comes first, it gets none.
    std::vector<char32_t*> Down(int row, int column, int length) {
        std::vector<char32_t*> cells;
        for (; row < _rows && std::ssize(cells) < length; ++row)
            if (_grid[row][column] == 0)
                cells.push_back(&_grid[row][column]);
        return std::ssize(cells) == length ? cells : std::vector<char32_t*>();
    }

    int _rows;
    int _columns;
    std::vector<std::u32string> _grid;
    SeededRandom _random;
};

std::u32string LettersOf(const AlphabetConstraints& alphabet) {
    std::u32string letters;
    // Size counts OtherChars too, so they are taken off before the range is walked. The range
    // starts one after the offset: offset 64, size 26 and no others give 65 to 90, A to Z.
    const int inRange = alphabet.Size - static_cast<int>(alphabet.OtherChars.size());
    for (int i = 1; i <= inRange; ++i)
        letters += static_cast<char32_t>(alphabet.CharacterOffset + i);
    return ToCodePoints(ToUpper(FromCodePoints(letters + alphabet.OtherChars)));
}

} // namespace

RidoZudGrid RidoZudGrid::Generate(int rows, int columns, std::int32_t seed, const std::vector<std::string>& words,
                                  const AlphabetConstraints& alphabet) {
    std::vector<std::u32string> letters;
    for (const std::string& word : words)
        letters.push_back(ToCodePoints(word));
    GridMaker maker(rows, columns, seed);
    const int placed = maker.Place(letters);
    maker.Fill(letters, LettersOf(alphabet));
    return {maker.Take(), placed};
}

} // namespace Lexmoor
