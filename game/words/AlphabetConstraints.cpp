/*
 * Turns words into 64-bit numbers by reading their lower-case letters as digits. `Lang` finds a
 * language's entry in a fixed table, and `ComputeLongValue` takes its base and digits from that
 * entry. Changing an entry therefore changes the codes of its language, and sets that were written
 * before no longer match.
 */
#include "game/words/AlphabetConstraints.h"

#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <map>

namespace Lexmoor {
namespace {

const std::map<std::string_view, AlphabetConstraints>& Alphabets() {
    // 96 is the character before the Latin a, 1071 the one before the Russian а.
    static const std::map<std::string_view, AlphabetConstraints> alphabets{
        {"en", {96, U"", 26}},    {"it", {96, U"", 26}},  {"fr", {96, U"", 26}},   {"es", {96, U"ñ", 27}},
        {"de", {96, U"äöü", 29}}, {"pt", {96, U"ç", 27}}, {"ru", {1071, U"", 33}},
    };
    return alphabets;
}

} // namespace

const AlphabetConstraints& AlphabetConstraints::Lang(std::string_view code) {
    if (!HasLang(code))
        throw KeyNotFoundException("The language '" + std::string(code) + "' has no alphabet");
    return Alphabets().at(code);
}

bool AlphabetConstraints::HasLang(std::string_view code) { return Alphabets().contains(code); }

bool AlphabetConstraints::IsLetterValid(char32_t letter) const {
    const int digit = static_cast<int>(letter) - CharacterOffset;
    // The bound is `Size + 1` because of the Russian ё: 1105 - 1071 is 34, one more than the 33
    // letters.
    return (digit >= 0 && digit <= Size + 1) || OtherChars.find(letter) != std::u32string::npos;
}

std::int64_t WordFreqExtensions::ComputeLongValue(std::string_view word,
                                                  const AlphabetConstraints& alphabetConstraints) {
    const int base = alphabetConstraints.Size + 2;
    std::uint64_t value = 0; // Unsigned, since the codes of very long words wrap around.
    for (const char32_t letter : ToCodePoints(ToLower(word))) {
        int digit = static_cast<int>(letter) - alphabetConstraints.CharacterOffset;
        // Other letters get digits from the top down, clear of the 26 that start at 1. German has
        // base 31, so ä, ö and ü become 30, 29 and 28.
        if (const auto other = alphabetConstraints.OtherChars.find(letter);
            digit >= base && other != std::u32string::npos)
            digit = base - 1 - static_cast<int>(other);
        // "cab" in English, with base 28: 3, then 3 * 28 + 1 = 85, then 85 * 28 + 2 = 2382.
        value = value * static_cast<std::uint64_t>(base) + static_cast<std::uint64_t>(digit);
    }
    return static_cast<std::int64_t>(value);
}

} // namespace Lexmoor
