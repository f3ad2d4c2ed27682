#include "framework/locale/text/TextEscapes.h"

#include <gtest/gtest.h>

TEST(TextEscapes, StandForCharacters) {
    const struct {
        const char* text;
        const char* plain;
    } cases[] = {
        {R"(a\nb\tc)", "a\nb\tc"},
        {R"(\x41\u00e9\101\cA)", "A\u00e9A\x01"},
        {R"(\ud83d\ude00)", "\U0001F600"},
        {R"(\{0\} \\)", "{0} \\"},
        // A stray backslash stays.
        {R"(50\)", R"(50\)"},
        {R"(\x4 \u12 \q \_ \8)", R"(\x4 \u12 \q \_ \8)"},
        {R"(\مرحبا)", R"(\مرحبا)"},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(Brindle::Locale::Unescape(expected.text), expected.plain) << expected.text;
}
