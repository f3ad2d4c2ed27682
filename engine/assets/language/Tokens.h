#pragma once

// The words and signs of a file in the template language, with comments and line ends.

#include "engine/assets/language/Faults.h"

#include <string_view>
#include <vector>

namespace Engine {

struct Token {
    enum class Kind {
        Word,  // panel/title, 12, true
        Text,  // "Hello", quotes included
        Color, // #FFCC00
        Named, // $accent
        Colon,
        Equals,
        Comma,
        OpenBlock,
        CloseBlock,
        OpenList,
        CloseList,
        Comment,
        LineEnd,
        End,
    };

    Kind kind;
    std::string_view source; // as it is written
    int line;
};

/// The tokens point into `text`. The last one is an `End`.
std::vector<Token> Tokenize(std::string_view text, Faults& faults);

} // namespace Engine
