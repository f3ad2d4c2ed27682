#pragma once

#include "tools/level_editor/levels/LevelTable.h"

#include <set>
#include <unordered_map>

namespace Lexmoor::LevelEditor {

/// Knows in which levels of a table each word stands.
class WordUseHelper {
public:
    void Init(const SectionData& sectionData);
    void Add(const LevelData& levelData);
    void Remove(const LevelData& levelData);

    /// Whether the word stands in one of so many levels before `level`.
    bool IsUsedWithin(const Letters& word, int level, int levels) const;
    /// Each of its uses in the 49 levels before adds the more the nearer it is.
    float ComputeWordRepeatLevel(const Letters& word, int level) const;
    /// How worn the word is; a common word bears more repeats.
    float ComputeWordMediocrity(const WordFreq& word, int level) const;

private:
    std::unordered_map<Letters, std::set<int>> _wordUsage;
};

} // namespace Lexmoor::LevelEditor
