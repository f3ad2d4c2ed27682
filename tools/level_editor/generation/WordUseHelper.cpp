/*
 * Keeps, for each word, the ordered set of level ids whose boards hold it, and judges from that
 * how worn the word is. Adding and removing both read the words off the board, so a level must be
 * removed with its old layout before it is changed and added again. Special levels and those
 * without a wheel give no words.
 */
#include "tools/level_editor/generation/WordUseHelper.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

constexpr int kRepeatLevelLimit = 50;

std::vector<Letters> CountedWords(const LevelData& levelData) {
    if (levelData.IsSpecialMode() || !levelData.Data || levelData.Data->Wheel.empty())
        return {};
    return levelData.Data->Board.GetWordsFromBoard();
}

} // namespace

void WordUseHelper::Init(const SectionData& sectionData) {
    _wordUsage.clear();
    for (const LevelData& levelData : sectionData.Data)
        Add(levelData);
}

void WordUseHelper::Add(const LevelData& levelData) {
    for (const Letters& word : CountedWords(levelData))
        _wordUsage[word].insert(levelData.LevelId);
}

void WordUseHelper::Remove(const LevelData& levelData) {
    for (const Letters& word : CountedWords(levelData))
        _wordUsage[word].erase(levelData.LevelId);
}

bool WordUseHelper::IsUsedWithin(const Letters& word, int level, int levels) const {
    const auto uses = _wordUsage.find(word);
    // Looks from `level - levels` up to, but not including, `level`: for level 100 and 10 levels,
    // 90 to 99.
    return uses != _wordUsage.end() && uses->second.lower_bound(level - levels) != uses->second.lower_bound(level);
}

float WordUseHelper::ComputeWordRepeatLevel(const Letters& word, int level) const {
    int sum = 0;
    if (const auto uses = _wordUsage.find(word); uses != _wordUsage.end())
        for (auto use = uses->second.upper_bound(level - kRepeatLevelLimit); use != uses->second.end() && *use < level;
             ++use)
            sum += kRepeatLevelLimit - (level - *use);
    return static_cast<float>(sum);
}

float WordUseHelper::ComputeWordMediocrity(const WordFreq& word, int level) const {
    // At top frequency a word bears 25: one use ten levels back adds 40, so (40 - 25) / (50 - 25)
    // = 0.6, against 0.8 at frequency 0. Several near uses can pass 1.
    const float borne = kRepeatLevelLimit * 0.5f * word.Frequency / kWordMaxFrequency;
    const float rest = ComputeWordRepeatLevel(word.Text, level) - borne;
    return rest <= 0 ? 0 : rest / (kRepeatLevelLimit - borne);
}

} // namespace Lexmoor::LevelEditor
