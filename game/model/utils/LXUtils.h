#pragma once

// Small functions that the whole game uses. Those that move things on the screen are in game/ui/utils/LXMotions.h.

#include "game/model/levels/LevelKinds.h"

#include "framework/core/utils/Unicode.h"

#include "engine/base/Math.h"

#include <cstdint>
#include <string>
#include <typeinfo>

namespace Lexmoor {

class IRewardValidator {
public:
    virtual ~IRewardValidator() = default;
    virtual bool IsValidReward(const ResourcePool& rewards, const PlayerModel& player) const = 0;
};

/// Refuses "no ads" for a player who has it.
class NoAdsRewardValidator : public IRewardValidator {
public:
    bool IsValidReward(const ResourcePool& rewards, const PlayerModel& player) const override;
};

namespace LXUtils {

using Lexmoor::WordValidationResult;

inline constexpr int PointsPerWord = 1;
inline constexpr Color ColorBasicGreen{57 / 255.f, 193 / 255.f, 67 / 255.f, 1};

/// "01:02:05"; with `cutZeroMetrics` less than an hour is "02:05".
std::string GetLocalizedTime(std::int64_t seconds, bool cutZeroMetrics);
/// "2h 5m"; 0 values to show are all.
std::string GetLocalizedTimeWithTypes(std::int64_t secondsLeft, int valuesToShow);
/// "12.5%", as the menus' language writes it.
std::string GetLocalizedPercentage(double percent);
/// "1.5 KB"
std::string GetBytesReadable(std::int64_t i);
/// How many placeholders a pattern has.
int StringParameters(std::string_view pattern);
std::string GetScreenShotPath(bool fullPath);
bool ValidateReward(const ResourcePool& rewards, const PlayerModel& player);
std::int32_t HashCombine(std::int32_t combined, std::int32_t hash);

/// The number that a text is; else none, and an error in the log.
std::optional<int> ParseEnumNumber(const std::type_info& type, std::string_view value);

template <NamedEnum E>
std::string GetEnumStringLowercaseInvariant(E enumValue) {
    return ToLower(EnumName(enumValue));
}

/// Reads a name in any case, or a number. What is neither is logged, unless it is empty, and changes nothing.
template <NamedEnum E>
bool TryParseEnum(E& enumType, std::string_view value) {
    const std::string name = ToLower(value);
    for (const auto& entry : EnumEntries<E>())
        if (ToLower(entry.name) == name) {
            enumType = entry.value;
            return true;
        }
    const auto number = ParseEnumNumber(typeid(E), value);
    if (number)
        enumType = static_cast<E>(*number);
    return number.has_value();
}

} // namespace LXUtils
} // namespace Lexmoor
