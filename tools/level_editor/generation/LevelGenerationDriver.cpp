/*
 * Replaces or appends levels of a table, one per call, each modelled on a row of a reference
 * table. SetReference and Begin come before GenerateLevel: the first supplies the models, the
 * second notes the word use and master words of the target. GenerateLevel turns the reference row
 * into a LevelRequest and lets LevelSearch fill a BestGeneratedGrid. Store then writes that into
 * the table and brings _wordUse and _masterWords up to date, so that the next level is chosen with
 * this one in view. When a level can't be made, the table is left alone and the log says why.
 */
#include "tools/level_editor/generation/LevelGenerationDriver.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/utils/Format.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

constexpr int kDoNoHaveSameMasterWordInLevelCount = 100;

} // namespace

std::string SpecialModeText(const LevelData& levelData, int level) {
    return Format("skipping {0} level at index {1}", levelData.Mode(), level);
}

LevelGenerationDriver::LevelGenerationDriver(const WordFreqDictionary& dictionary, DifficultyHelper difficulties,
                                             Random& random, LogLine log)
    : _dictionary(dictionary), _difficulties(std::move(difficulties)), _random(random), _log(std::move(log)) {}

// The collectibles came from the old reference, so RandomizeCollectibles has to return false until
// a level is generated again.
void LevelGenerationDriver::SetReference(std::optional<SectionData> reference) {
    _reference = std::move(reference);
    _referenceCollectibles.reset();
}

// The reference may grow by one level at its end; a level further on is ignored, as it would leave
// a gap.
void LevelGenerationDriver::UpdateReference(int level, const LevelData& row) {
    if (_reference && level <= _reference->Count() + 1)
        _reference->UpdateLevel(level, row.Data.value()) = row;
}

// Index level - 1 holds a level's letters; a row without a layout gets an empty entry, which keeps
// the indexes in step with the table.
void LevelGenerationDriver::Begin(const SectionData& target) {
    _wordUse.Init(target);
    _masterWords.clear();
    for (const LevelData& row : target.Data)
        _masterWords.push_back(row.Data ? OrderLetters(row.Data->Wheel) : Letters());
}

// `first` is a level number used as an index, and so names the level after it: first 10 and last
// 12 clear indexes 10 and 11, which are levels 11 and 12. Levels beyond the reference keep their
// entries. Throws when no reference is set.
void LevelGenerationDriver::FreeMasterWords(int first, int last) {
    const int end = std::min({last, _reference.value().Count(), static_cast<int>(_masterWords.size())});
    for (int index = std::max(first, 0); index < end; ++index)
        _masterWords[index].clear();
}

BestGeneratedGrid LevelGenerationDriver::GenerateLevel(SectionData& target, int level, const LayoutRules& layout,
                                                       const GeneratedLevelDataCollection* generatedLevelsData) {
    BestGeneratedGrid grid{level};
    const LevelData* reference = FindReference(level);
    // Noted before the early returns, so that RandomizeCollectibles works for a level that is not
    // generated too.
    _referenceCollectibles = reference ? std::optional(reference->Collectibles) : std::nullopt;
    if (reference && reference->IsSpecialMode()) {
        _log(SpecialModeText(*reference, level));
        return grid;
    }
    if (!reference || !reference->HasBoard()) {
        _log(Format("Level {0} has no reference level and stays as it is", level));
        return grid;
    }
    // Store can append one row at most; a level further on would leave a hole in the table.
    if (level > target.Count() + 1) {
        _log(Format("Level {0} can't be added: level {1} is missing", level, target.Count() + 1));
        return grid;
    }

    LevelRequest request = RequestFor(level, *reference);
    if (generatedLevelsData)
        request.RefusesWordSet = [=](const std::vector<Letters>& words) {
            return generatedLevelsData->Contains(words);
        };
    const LevelSearch search{_dictionary, _wordUse, _random, layout, Tries};
    if (!search.TryGenerateLevel(request, grid, Widening::Allowed)) {
        _log(Format("Level {0} could not be generated and stays as it is", level));
        return grid;
    }
    // A reference board with coin cells asks for a word that stands apart, of about as many
    // letters as there are coin cells.
    if (const auto coinCells = reference->Data->Board.FindCoinsCells(); !coinCells.empty())
        search.SeparateCoinWord(grid, static_cast<int>(coinCells.size()));
    Store(target, grid);
    return grid;
}

bool LevelGenerationDriver::RandomizeCollectibles(LevelData& row) {
    if (!_referenceCollectibles)
        return false;
    row.Collectibles = *_referenceCollectibles;
    ValidateCollectibles(row, _random);
    return true;
}

bool LevelGenerationDriver::HasOwnReference(int level) const {
    return level >= 1 && level < _reference.value().Count() && _reference->Level(level) != LevelData{};
}

// With the shift of 1000, level 1500 without a row of its own follows level 500. The pointer leads
// into _reference and holds only until that changes.
const LevelData* LevelGenerationDriver::FindReference(int level) const {
    const int model = HasOwnReference(level) ? level : level - kNewGridReferenceShift;
    return _reference->HasLevel(model) ? &_reference->Level(model) : nullptr;
}

LevelRequest LevelGenerationDriver::RequestFor(int level, const LevelData& reference) {
    LevelRequest request{.Level = level};
    float difficulty = 0;
    for (const CrossWord& crossWord : BoardScan(reference.Data->Board, _dictionary).ValidCrossWords) {
        const float frequency = _dictionary.Find(crossWord.Word)->Frequency;
        request.Words.push_back({crossWord.Length(), frequency});
        difficulty += ComputeWordDifficulty(frequency);
    }
    const float average = request.Words.empty() ? 0 : difficulty / static_cast<float>(request.Words.size());
    // The reference's own average takes effect only where the level's pattern has a negative
    // value.
    request.TargetDifficulty = _difficulties.GetLevelDifficulty(level, average);

    // A level that extends the table must not repeat the one it is modelled on.
    const Letters forbiddenLetters = HasOwnReference(level) ? Letters() : reference.Data->Wheel;
    // The closure holds `this` and its own copy of the letters, so the request must not outlive
    // the driver.
    request.RefusesMasterWord = [this, level, forbiddenLetters](const WordFreq& word) {
        return CanBeGeneratedBy(word.Text, forbiddenLetters) || IsNearSameMasterWord(word.Text, level);
    };
    return request;
}

// Letters are compared in sorted order, so an anagram counts as the same master word. The level's
// own entry, at index level - 1, lies within the range: a level made anew gets another master word
// unless FreeMasterWords has cleared the entry.
bool LevelGenerationDriver::IsNearSameMasterWord(const Letters& word, int level) const {
    const Letters ordered = OrderLetters(word);
    const int last = std::min(level + kDoNoHaveSameMasterWordInLevelCount, static_cast<int>(_masterWords.size()) - 1);
    for (int index = std::max(level - kDoNoHaveSameMasterWordInLevelCount, 0); index <= last; ++index)
        if (_masterWords[index] == ordered)
            return true;
    return false;
}

void LevelGenerationDriver::Store(SectionData& target, const BestGeneratedGrid& grid) {
    const int level = grid.LevelId;
    // The old row's words must leave the count before UpdateLevel overwrites them.
    if (target.HasLevel(level))
        _wordUse.Remove(target.Level(level));
    LevelData& row = target.UpdateLevel(level, *grid.Layout);
    RandomizeCollectibles(row);
    _wordUse.Add(row);
    // The table may just have grown by a row, and the next line needs an entry for it.
    _masterWords.resize(target.Data.size());
    _masterWords[level - 1] = OrderLetters(row.Data->Wheel);
}

} // namespace Lexmoor::LevelEditor
