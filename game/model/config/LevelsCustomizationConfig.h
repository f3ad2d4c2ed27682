/*
 * Declares a configuration section that keeps colours and ambiance music under the name of a
 * level's background. The getters are const and take that same name. A colour is optional, so
 * callers must be ready for none, while the music is a plain string.
 */
#pragma once

#include "game/model/Sections.h"

#include "engine/base/Math.h"

#include <map>
#include <optional>

namespace Lexmoor {

/// The look and sound of a level, by its background in the map's table.
class LevelsCustomizationConfig : public Object, public IConfigSection {
public:
    void Parse(const AttrDic& config) override;

    std::optional<Color> GetBaseColor(const std::string& levelBackground) const;
    std::optional<Color> GetBoardLetterColor(const std::string& levelBackground) const;
    std::optional<Color> GetWheelLetterColor(const std::string& levelBackground) const;
    std::string GetAmbianceMusic(const std::string& levelBackground) const;

private:
    struct LevelCustomizationConfig {
        std::optional<Color> Base;
        std::optional<Color> BoardText;
        std::optional<Color> WheelLetter;
        std::string AmbianceMusic;
    };

    // Returns a copy, which later changes to the map don't touch.
    LevelCustomizationConfig Of(const std::string& levelBackground) const;

    std::map<std::string, LevelCustomizationConfig> _backgrounds;
};

} // namespace Lexmoor
