#pragma once

// The time of the game (see SharedTimeUtils.h) and durations as players read them: "2 hours 5 minutes", "2h 5m".

#include "framework/core/time/SharedTimeUtils.h"

#include <vector>

namespace Brindle::Locale {
class ILocalization;
}

namespace Brindle::Time {

class TimeUtils : public SharedTimeUtils {
public:
    enum class TimeType { DAY, HOUR, MIN, SEC };
    enum class RoundingMode { CEIL, ROUND, FLOOR };

    static constexpr int SecondsInADay = 86400;

    /// Where the names of the units come from; English without one.
    static void SetLocalization(Locale::ILocalization* localization);

    using SharedTimeUtils::FormatTime;

    /// A duration in seconds by its biggest units.
    static std::string FormatTime(double time, bool separateNumberAndUnit = true, bool useShortUnits = false,
                                  int maxTypesToShow = 2);

    /// Rounds to the last of the given units, then writes them in order, beginning with the first one that is not zero.
    static std::string GetLocalizedTimeWithTypes(TimeSpan ts, const std::vector<TimeType>& typesTimeFormat,
                                                 int maxTypesToShow = 0,
                                                 RoundingMode roundingMode = RoundingMode::FLOOR,
                                                 bool separateNumberAndUnit = true, bool useShortUnits = false,
                                                 bool showZeroValues = true);
};

} // namespace Brindle::Time

namespace Brindle {
using Time::TimeUtils;
} // namespace Brindle
