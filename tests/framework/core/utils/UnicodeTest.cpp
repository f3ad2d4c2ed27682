/*
 * Checks that text is split, counted and cut by what a reader sees as one character, such as a
 * letter with a combining accent, a flag or a joined emoji.
 */
#include "framework/core/utils/Unicode.h"

#include <gtest/gtest.h>

using namespace Brindle;

TEST(Unicode, SplitsIntoWhatReadersTakeForCharacters) {
    const std::vector<std::string> cases[] = {
        {},
        {"a", " ", "b"},
        {"Ñ", "e\u0301", "ß"},
        {"بِ", "س"},
        {"🇪🇸", "👩\u200d👩\u200d👧", "!"},
        {"a", "\r\n"},
        {"\xFF", "a"},
    };
    for (const auto& characters : cases) {
        std::string text;
        for (const std::string& character : characters) {
            // Cutting at the old count must give the old text, which proves that the new character
            // did not merge with the one before.
            EXPECT_EQ(FirstCharacters(text + character, CountCharacters(text)), text);
            text += character;
        }
        EXPECT_EQ(SplitCharacters(text), characters);
        EXPECT_EQ(FirstCharacters(text, 99), text);
    }
}
