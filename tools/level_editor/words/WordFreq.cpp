/*
 * Holds the letter arithmetic behind words and wheels, on UTF-32 text so that one element is one
 * letter. `GetMissingChars` is the core: `CanBeGeneratedBy` asks whether it finds nothing, and
 * `FindMasterWord` adds what it finds to a growing set.
 */
#include "tools/level_editor/words/WordFreq.h"

#include "framework/core/utils/Unicode.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {

Letters ToLetters(std::string_view text) { return ToCodePoints(ToLower(text)); }

std::string ToText(LettersView letters) { return FromCodePoints(letters); }

std::string ToUpperText(LettersView letters) { return ToUpper(FromCodePoints(letters)); }

// The cube spreads the rare words apart: frequency 10 gives 0, 7 gives 27 and 0 gives 1000. Above
// 10 the result turns negative.
float ComputeWordDifficulty(float frequency) {
    const float rarity = kWordMaxFrequency - frequency;
    return rarity * rarity * rarity;
}

Letters OrderLetters(LettersView word) {
    Letters ordered(word);
    std::ranges::sort(ordered);
    return ordered;
}

// The listed characters are refused whatever the alphabet says. Among them are the soft hyphen,
// which is normally invisible, and U+FFFD, which stands for text that could not be decoded. An
// empty word passes.
bool HasInvalidChar(LettersView word, const AlphabetConstraints& alphabetConstraints) {
    constexpr LettersView kFilterWordsWithChars = U"0123456789.-\u00AD_@/\u00BA'\uFFFD";
    return word.find_first_of(kFilterWordsWithChars) != LettersView::npos ||
           !std::ranges::all_of(word, [&](char32_t letter) { return alphabetConstraints.IsLetterValid(letter); });
}

bool CanBeGeneratedBy(LettersView testWord, LettersView masterWord) {
    return GetMissingChars(masterWord, testWord).empty();
}

// Compares the counts of each letter and adds the shortfall at the letter's first appearance. With
// "act" as master, "attach" lacks one a, one t and the h, which gives "ath".
Letters GetMissingChars(LettersView masterWord, LettersView secondaryWord) {
    Letters missing;
    for (const char32_t letter : secondaryWord) {
        const auto lacking = std::ranges::count(secondaryWord, letter) - std::ranges::count(masterWord, letter);
        // A repeated letter comes up again in the loop; its whole shortfall was added the first
        // time, so it is skipped.
        if (lacking > 0 && missing.find(letter) == Letters::npos)
            missing.append(static_cast<std::size_t>(lacking), letter);
    }
    return missing;
}

// Extends the longer of the two by what the other needs, so each letter ends up as often as the
// word that uses it most. "tree" and then "eat" give "treea". No words give an empty set.
Letters FindMasterWord(const std::vector<Letters>& allWords) {
    Letters master;
    for (const Letters& word : allWords)
        master =
            word.size() < master.size() ? master + GetMissingChars(master, word) : word + GetMissingChars(word, master);
    return master;
}

} // namespace Lexmoor::LevelEditor
