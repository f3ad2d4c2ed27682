/*
 * Gives a test its own small world: a temporary folder with word lists and difficulty patterns,
 * and draws that start from the same number. GridOf turns text into a board, and LevelOf puts such
 * a board with its wheel into a level. The constructor writes the default files, so a test that
 * needs others calls Give before it builds a dictionary or a helper from the folder.
 */
#pragma once

// What the tests of the level editor share: a folder with small word lists, and boards written as text.

#include "tests/support/TemporaryFolder.h"
#include "tools/level_editor/levels/LevelTable.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "engine/base/Files.h"
#include "engine/base/Random.h"

#include <gmock/gmock.h>

#include <sstream>

namespace Lexmoor::LevelEditor {

/// Rows between "/", "." for an empty cell: "cat/a../r..".
inline LetterGrid GridOf(LettersView rows) {
    // The first row sets the width, and a text without "/" is one row. The rows must be equally
    // long: "cat/a../r.." has 11 characters, so (11 + 1) / (3 + 1) = 3 rows.
    const auto columns = static_cast<int>(std::min(rows.find(U'/'), rows.size()));
    LetterGrid grid(static_cast<int>(rows.size() + 1) / (columns + 1), columns);
    // The index counts the separators too, which is why it is divided by columns + 1. The "r"
    // above has index 8: row 8 / 4 = 2, column 8 % 4 = 0.
    for (int i = 0; const char32_t letter : rows) {
        if (letter != U'/' && letter != U'.')
            grid.Set({i / (columns + 1), i % (columns + 1)}, letter);
        ++i;
    }
    return grid;
}

inline LevelData LevelOf(int id, LettersView rows, JsonText collectibles = "") {
    const LetterGrid board = GridOf(rows);
    return {.LevelId = id, .Collectibles = collectibles, .Data = {{FindMasterWord(WordsOf(board.Runs(2))), board}}};
}

class EditorTest : public testing::Test {
protected:
    EditorTest() {
        Give("en_bonus_words.txt", "");
        Give("en_offensive.txt", "");
        Give("difficultyPatterns.json",
             R"({"grid_patterns": [{"min_level": 1, "max_level": 5000, "difficulties": [-1]}]})");
        // The words all get the same number, 5, so no test can rely on differences between them
        // unless it gives its own list.
        std::string lines;
        std::istringstream words(
            "cat act car arc art rat tar cart cast cats scat sat star arts rats stop spot pots top pot "
            "opt team meat mate tea eat ate mat met dog god gold old log planet diamond mountain");
        for (std::string word; words >> word;)
            lines += word + " 5\n";
        Give("en_wordFreq.txt", lines);
    }

    void Give(const std::string& file, const std::string& text) const { WriteWholeFile(Folder / file, text); }
    std::string Read(const std::string& file) const { return ReadWholeFile(Folder / file).value_or("(none)"); }

    WordFreqDictionary English() const {
        WordFreqDictionary dictionary(Folder.Path());
        dictionary.OnLanguageChanged(0);
        return dictionary;
    }

    const Tests::TemporaryFolder Folder;
    Random Draws{7};
};

} // namespace Lexmoor::LevelEditor
