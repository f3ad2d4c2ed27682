#pragma once

#include "game/words/AlphabetConstraints.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Lexmoor::LevelEditor {

/// A word or a letter set, one character for each letter. The editor works in lower case.
using Letters = std::u32string;
using LettersView = std::u32string_view;

constexpr int kMinWordSize = 3;
constexpr int kMaxWordSize = 8;
constexpr float kWordMaxFrequency = 10;

/// What a designer typed or a file holds, in lower case.
Letters ToLetters(std::string_view text);
std::string ToText(LettersView letters);
std::string ToUpperText(LettersView letters);

/// A word of the dictionary.
struct WordFreq {
    Letters Text;
    /// Higher is more common.
    float Frequency = 0;
    std::int64_t LongValue = 0;

    int Length() const { return static_cast<int>(Text.size()); }
    bool operator==(const WordFreq& other) const { return Text == other.Text; }
};

/// Words of a dictionary, which must outlive the list.
using WordList = std::vector<const WordFreq*>;

/// A place for one word in a level's pattern.
struct WordDescription {
    int Length = 0;
    float WordFrequency = 0;
};

/// From 0 for the commonest words to 1000.
float ComputeWordDifficulty(float frequency);
/// The same for all anagrams: "cat" gives "act".
Letters OrderLetters(LettersView word);
bool HasInvalidChar(LettersView word, const AlphabetConstraints& alphabetConstraints);
/// Whether a wheel with the letters of `masterWord` spells `testWord`.
bool CanBeGeneratedBy(LettersView testWord, LettersView masterWord);
/// The letters that `masterWord` lacks to spell `secondaryWord`.
Letters GetMissingChars(LettersView masterWord, LettersView secondaryWord);
/// The smallest letter set that spells all the words.
Letters FindMasterWord(const std::vector<Letters>& allWords);

} // namespace Lexmoor::LevelEditor
