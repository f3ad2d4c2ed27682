#include "tools/level_editor/generation/DifficultyHelper.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/json/JsonToken.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::LevelEditor {

void DifficultyHelper::Load() {
    std::vector<DifficultyPattern> patterns;
    for (const auto& each : Json::ParseToken(ReadTextFile(_file)).value("grid_patterns", Json::JsonToken())) {
        DifficultyPattern pattern{each.value("min_level", 0), each.value("max_level", 0),
                                  each.value("difficulties", std::vector<float>())};
        Collections::AddSorted(patterns, std::move(pattern), &DifficultyPattern::Max);
    }
    _patterns = std::move(patterns);
}

float DifficultyHelper::GetLevelDifficulty(int level, float baseBoardAverageDifficulty) {
    if (!_patterns)
        Load();
    const auto pattern = std::ranges::lower_bound(*_patterns, level, {}, &DifficultyPattern::Max);
    if (pattern == _patterns->end())
        return 0;
    if (level < pattern->Min || pattern->Values.empty())
        throw ArgumentOutOfRangeException(
            Format("{0} has no difficulty for level {1}", _file.filename().string(), level));
    const float value = pattern->Values[(level - pattern->Min) % pattern->Values.size()];
    return value < 0 ? baseBoardAverageDifficulty : value;
}

} // namespace Lexmoor::LevelEditor
