#pragma once

#include "game/Forward.h"

#include <filesystem>
#include <optional>
#include <vector>

namespace Lexmoor::LevelEditor {

/// The average word difficulty that each level aims at, from the designers' "difficultyPatterns.json".
class DifficultyHelper {
public:
    /// The file is read when first asked for.
    explicit DifficultyHelper(const std::filesystem::path& folder) : _file(folder / "difficultyPatterns.json") {}

    /// 0 past the last pattern; the given average where a pattern's value is negative.
    float GetLevelDifficulty(int level, float baseBoardAverageDifficulty);

private:
    struct DifficultyPattern {
        int Min = 0;
        int Max = 0;
        std::vector<float> Values;
    };

    void Load();

    std::filesystem::path _file;
    std::optional<std::vector<DifficultyPattern>> _patterns;
};

} // namespace Lexmoor::LevelEditor
