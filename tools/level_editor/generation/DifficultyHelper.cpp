/*
 * Answers which average word difficulty a level aims at, from level ranges that are read out of a
 * JSON file on the first question and kept from then on.
 */
#include "tools/level_editor/generation/DifficultyHelper.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/collections/ListExtensions.h"

#include "engine/base/Exception.h"

namespace Lexmoor::LevelEditor {

void DifficultyHelper::Load() {
    std::vector<DifficultyPattern> patterns;
    const AttrDic file = Attributes::JsonAttrParser().Parse(ReadTextFile(_file)).AsDic();
    for (const Attr& each : file["grid_patterns"].AsList()) {
        const AttrDic row = each.AsDic();
        DifficultyPattern pattern{row.GetValue("min_level").ToInt(), row.GetValue("max_level").ToInt(),
                                  row["difficulties"].AsList().ToList<float>()};
        // GetLevelDifficulty searches by halves, which needs the ranges in order of their upper
        // ends.
        Collections::AddSorted(patterns, std::move(pattern), &DifficultyPattern::Max);
    }
    // Set only after the whole file has been parsed, so a throw leaves nothing half loaded and the
    // next call reads the file again.
    _patterns = std::move(patterns);
}

float DifficultyHelper::GetLevelDifficulty(int level, float baseBoardAverageDifficulty) {
    if (!_patterns)
        Load();
    const auto pattern = std::ranges::lower_bound(*_patterns, level, {}, &DifficultyPattern::Max);
    if (pattern == _patterns->end())
        return 0;
    // The range found is the first that ends at or after the level; a level in a gap before it is
    // an error.
    if (level < pattern->Min || pattern->Values.empty())
        throw ArgumentOutOfRangeException(
            Format("{0} has no difficulty for level {1}", _file.filename().string(), level));
    // The values repeat through the range: with Min 10 and three values, level 14 gives (14 - 10)
    // % 3 = 1, the second value.
    const float value = pattern->Values[(level - pattern->Min) % pattern->Values.size()];
    return value < 0 ? baseBoardAverageDifficulty : value;
}

} // namespace Lexmoor::LevelEditor
