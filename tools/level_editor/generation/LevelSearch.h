#pragma once

// The search for one level: tries master words, lays out the best words of each, and keeps the crossword that is
// nearest to the difficulty asked for and least worn.

#include "tools/level_editor/generation/BoardGenerators.h"
#include "tools/level_editor/generation/CrossWordGenerator.h"
#include "tools/level_editor/levels/LevelTable.h"

#include <functional>
#include <limits>

namespace Lexmoor::LevelEditor {

class WordUseHelper;

/// When a search is content.
struct TriesSettings {
    int MaxTriesPerGrid = 2;
    int MinTriesPerGrid = 1;
    std::optional<float> TargetGridDifference = 0.1f;
};

struct LevelRequest {
    int Level = 0;
    Pattern Words{};
    /// The average word difficulty.
    float TargetDifficulty = 0;
    /// Without it: a tenth below the pattern's rarest word.
    std::optional<float> MinFrequency{};

    // Each of these may be left out.
    std::function<bool(const WordFreq& masterWord)> RefusesMasterWord{};
    /// Takes words out of those that the master word spells; it must stay.
    std::function<void(WordList& words, const WordFreq& masterWord)> ThinOut{};
    std::function<bool(const std::vector<Letters>& words)> RefusesWordSet{};
};

/// The best crossword found for one level.
struct BestGeneratedGrid {
    static constexpr float kUnknown = std::numeric_limits<float>::max();

    int LevelId = 0;
    std::optional<LevelLayoutData> Layout{};
    /// How far it is from the target, as a share of that.
    float BoardValue = kUnknown;
    float GridMediocrityScore = kUnknown;
    float TargetDifficulty = kUnknown;
    bool IssueWhileSeparatingWord = false;

    bool IsOtherBetter(float boardValue, float gridMediocrityScore) const;
    std::string GenerateReportString() const;
};

enum class Widening { Forbidden, Allowed };

struct LevelSearch {
    const WordFreqDictionary& Dictionary;
    const WordUseHelper& WordUse;
    Random& Draws;
    LayoutRules Layout{};
    TriesSettings Tries{};

    /// True when `grid` has taken a crossword. Widening tries patterns with more letters, then with fewer words.
    bool TryGenerateLevel(const LevelRequest& request, BestGeneratedGrid& grid, Widening widening) const;
    /// Sets the word nearest to that length apart from the crossword, or notes in `grid` that it can't.
    void SeparateCoinWord(BestGeneratedGrid& grid, int coinCells) const;
};

/// For each place the possible word that is nearest to its difficulty; the master word is always among them.
WordList SelectBestWords(const Pattern& pattern, const WordFreq& masterWord, WordList possibleWords);
/// The board with the word behind an empty line, on its shorter side.
LetterGrid AddCoinWord(const LetterGrid& board, const Letters& word, Random& random);

} // namespace Lexmoor::LevelEditor
