#pragma once

// The game holds no words as text: a word is its code, a number made of its letters in its language's alphabet.

#include "game/Forward.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lexmoor {

struct AlphabetConstraints {
    /// The character just below the first letter.
    int CharacterOffset = 0;
    /// The letters outside the range that `CharacterOffset` begins.
    std::u32string OtherChars;
    /// All letters, the others included.
    int Size = 0;

    /// The alphabet of "en", "it", "fr", "es", "de", "pt" or "ru"; raises a `KeyNotFoundException` for another code.
    static const AlphabetConstraints& Lang(std::string_view code);
    static bool HasLang(std::string_view code);

    bool IsLetterValid(char32_t letter) const;
};

namespace WordFreqExtensions {

/// The word's code, the same in upper and lower case. Any text has one; only words of the alphabet are in the sets.
std::int64_t ComputeLongValue(std::string_view word, const AlphabetConstraints& alphabetConstraints);

} // namespace WordFreqExtensions

} // namespace Lexmoor
