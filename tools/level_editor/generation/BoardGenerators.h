#pragma once

// Two ways to reshape a level that exists: other word lengths, or other words in the same places.

#include "tools/level_editor/levels/CrossWord.h"

#include <optional>

namespace Engine {
class Random;
}

namespace Lexmoor::LevelEditor {

class WordFreqDictionary;

/// The words that a level should have.
using Pattern = std::vector<WordDescription>;

namespace BoardPatternGenerator {

/// `RemoveWord` when words are to go, which changes the pattern itself; else `AddLetter`.
std::vector<Pattern> GenerateNewPatterns(Pattern& pattern, int addLetters, int removeWord, Random& random);
/// All ways to share the pattern's letters and the added ones among its words, the least changed first.
std::vector<Pattern> AddLetter(Pattern pattern, int addLetters);
/// The two longest words always stay.
void RemoveWord(Pattern& pattern, int removeWord, Random& random);

} // namespace BoardPatternGenerator

namespace BoardLayoutGenerator {

/// The board's places, every one filled with a word of another letter set.
std::optional<CrossWords> GetNewLayout(const Letters& currentMasterWord, const CrossWords& currentBoard,
                                       const WordFreqDictionary& wordFreqDictionary, Random& random);

} // namespace BoardLayoutGenerator

} // namespace Lexmoor::LevelEditor
