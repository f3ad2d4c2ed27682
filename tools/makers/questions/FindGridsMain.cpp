// Chooses the seeds of the word searches in tools/makers/questions/search_*.txt: with them all words find their place,
// and no line of the grid spells anything offensive. Run it after words have changed there, then
// tools/makers/make_questions.

#include "game/minigames/bonus_games/RidoZudGrid.h"
#include "game/words/WordValueSet.h"

#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <sstream>

using namespace Brindle;
using namespace Lexmoor;

namespace {

constexpr int kSide = 7;
constexpr size_t kShortestSwear = 3;

// Holds what one language needs across all lines of its file: the alphabet, the offensive values
// and the last seed tried. Each language gets its own object, so its seeds start again from 1.
class Language {
public:
    explicit Language(const std::string& code)
        : _alphabet(AlphabetConstraints::Lang(code)),
          _offensive(WordValueSet::Read(Read("assets/levels/bundled/Offensive_" + code + ".bytes"))) {}

    static std::string Read(const std::string& path) {
        const auto text = Engine::ReadWholeFile(path);
        if (!text)
            throw Engine::InvalidOperationException("There is no " + path);
        return *text;
    }

    /// Each is used once: it also says where words of these lengths lie.
    int FindSeed(const std::vector<std::string>& words) {
        // Only success ends this loop, so the words must be able to fit the grid together.
        // Rejected seeds are used up too, so a change to one line can shift the seeds of the lines
        // after it.
        for (;;) {
            const int seed = ++_lastSeed;
            const auto grid = RidoZudGrid::Generate(kSide, kSide, seed, words, _alphabet);
            if (grid.PlacedWords == std::ssize(words) && IsDecent(grid.Letters))
                return seed;
        }
    }

private:
    bool IsDecent(const std::vector<std::u32string>& rows) const {
        for (size_t i = 0; i < rows.size(); ++i) {
            std::u32string column;
            for (const std::u32string& row : rows)
                column += row[i];
            // The lines are copies, so reversing one below leaves the grid as it was.
            for (std::u32string line : {rows[i], column}) {
                const bool isDecent = IsDecent(line);
                std::ranges::reverse(line);
                if (!isDecent || !IsDecent(line))
                    return false;
            }
        }
        return true;
    }
    bool IsDecent(const std::u32string& line) const {
        // Tests each run of three or more letters. A line of 7 has 5 + 4 + 3 + 2 + 1 = 15 runs;
        // from index 5 on, none is long enough.
        for (size_t from = 0; from < line.size(); ++from)
            for (size_t length = kShortestSwear; from + length <= line.size(); ++length) {
                const std::string run = FromCodePoints(line.substr(from, length));
                if (_offensive.Contains(WordFreqExtensions::ComputeLongValue(run, _alphabet)))
                    return false;
            }
        return true;
    }

    const AlphabetConstraints& _alphabet;
    WordValueSet _offensive;
    int _lastSeed = 0;
};

void FindSeeds(const std::string& code) {
    Language language(code);
    const std::string path = "tools/makers/questions/search_" + code + ".txt";
    std::istringstream lines(Language::Read(path));
    std::string found;
    // The line break is added in the loop header so that comment lines, which leave by `continue`,
    // get theirs too.
    for (std::string line; std::getline(lines, line); found += "\n") {
        if (line.starts_with('#')) {
            found += line;
            continue;
        }
        std::istringstream parts(line);
        std::string word;
        parts >> word; // the old seed
        std::vector<std::string> words;
        while (parts >> word)
            words.push_back(ToUpper(word));
        // Swaps the seed alone: with 15 found, "12 cat dog" becomes "15 cat dog", in its own case.
        // A line without a space makes `substr` throw.
        found += std::to_string(language.FindSeed(words)) + line.substr(line.find(' '));
    }
    // Written after the last line has its seed, so an error before this leaves the file unchanged.
    Engine::WriteWholeFile(path, found);
}

} // namespace

int main() {
    for (const char* code : {"en", "es", "de"})
        FindSeeds(code);
}
