#pragma once

// Makes levels of a table anew, each after the model of a reference level: as many words of the same lengths, the
// same collectibles, other letters.

#include "tools/level_editor/generation/DifficultyHelper.h"
#include "tools/level_editor/generation/LevelSearch.h"
#include "tools/level_editor/generation/WordUseHelper.h"
#include "tools/level_editor/levels/LevelValidation.h"

#include <set>

namespace Lexmoor::LevelEditor {

/// Word sets that a level has had already.
class GeneratedLevelDataCollection {
public:
    void AddIfNeeded(const std::vector<Letters>& words) { _levels.emplace(words.begin(), words.end()); }
    bool Contains(const std::vector<Letters>& words) const { return _levels.contains({words.begin(), words.end()}); }

private:
    std::set<std::set<Letters>> _levels;
};

class LevelGenerationDriver {
public:
    /// A level that the reference lacks is modelled on the one so many before it.
    static constexpr int kNewGridReferenceShift = 1000;

    LevelGenerationDriver(const WordFreqDictionary& dictionary, DifficultyHelper difficulties, Random& random,
                          LogLine log);

    bool HasReference() const { return _reference.has_value(); }
    void SetReference(std::optional<SectionData> reference);
    /// From now on the level follows what a designer has made of it.
    void UpdateReference(int level, const LevelData& row);
    /// Notes the table's words and master words; `GenerateLevel` keeps them up to date.
    void Begin(const SectionData& target);
    /// Lets the levels after `first`, up to `last`, take their old master words again.
    void FreeMasterWords(int first, int last);

    /// A level that can't be made is logged and left as it was; the result then has no layout.
    BestGeneratedGrid GenerateLevel(SectionData& target, int level, const LayoutRules& layout,
                                    const GeneratedLevelDataCollection* generatedLevelsData = nullptr);
    /// Gives the row the collectibles of the latest generation's reference level; false when there was none.
    bool RandomizeCollectibles(LevelData& row);

    TriesSettings Tries;

private:
    bool HasOwnReference(int level) const;
    const LevelData* FindReference(int level) const;
    LevelRequest RequestFor(int level, const LevelData& reference);
    bool IsNearSameMasterWord(const Letters& word, int level) const;
    void Store(SectionData& target, const BestGeneratedGrid& grid);

    const WordFreqDictionary& _dictionary;
    DifficultyHelper _difficulties;
    Random& _random;
    LogLine _log;
    std::optional<SectionData> _reference;
    std::optional<JsonText> _referenceCollectibles;
    WordUseHelper _wordUse;
    std::vector<Letters> _masterWords; // each level's ordered letters
};

/// The log's line for a special-mode level that a pass leaves alone.
std::string SpecialModeText(const LevelData& levelData, int level);

} // namespace Lexmoor::LevelEditor
