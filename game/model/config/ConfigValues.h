#pragma once

// Versions and colours as the configuration writes them.

#include "game/model/Forward.h"

#include "engine/base/Math.h"

#include <optional>
#include <string_view>
#include <vector>

namespace Lexmoor {

/// A part that is no number is a `FormatException`.
class VersionUtils {
public:
    enum class VersionComparisonResult { LOWER, BIGGER, EQUAL };

    static VersionComparisonResult CompareVersions(std::string_view versionToCheck, std::string_view referenceVersion);
    /// Bounds count as inside; an empty one is none.
    static bool IsValidVersion(std::string_view versionToCheck, std::string_view minVersion,
                               std::string_view maxVersion);
    /// The same for the version of the running game; false for a bound that can't be read.
    static bool IsAppWithin(std::string_view minVersion, std::string_view maxVersion = {});
    /// Without the zeros at the end.
    static std::vector<int> GetVersionIntValues(std::string_view version);
};

/// None for an empty text; a broken one is logged, and white.
class ColorHelper {
public:
    static std::optional<Color> GetColor(const AttrDic& table, std::string_view key);
    static std::optional<Color> GetColor(std::string_view text);
};

} // namespace Lexmoor
