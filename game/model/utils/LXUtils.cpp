/*
 * Formats times, percentages and sizes for the screen, and holds small helpers for reward checks,
 * text patterns, hashes and enum parsing. The functions keep no state of their own; what depends
 * on the player or the language is read from the arguments or from services at the time of the
 * call.
 */
#include "game/model/utils/LXUtils.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"

#include "framework/core/logging/Log.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Numbers.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/runtime/device/InfoToStringExtension.h"

#include "engine/base/TypeName.h"

namespace Lexmoor {

bool NoAdsRewardValidator::IsValidReward(const ResourcePool& rewards, const PlayerModel& player) const {
    // A reward without the resource passes for everyone; one that contains it passes only while
    // the player holds none.
    return rewards.Get(ResourceType::NO_ADS) <= 0 || LXResourcesUtils::GetResource(player, ResourceType::NO_ADS) <= 0;
}

namespace LXUtils {

std::string GetLocalizedTime(std::int64_t seconds, bool cutZeroMetrics) {
    // Hours aren't wrapped into days: 3725 gives "01:02:05" and 90000 gives "25:00:00". Minutes
    // and seconds are formatted apart, so that 125 can be shown as "02:05" when the hours are cut.
    const std::int64_t hours = seconds / 3600;
    const std::string rest = Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
    return cutZeroMetrics && hours <= 0 ? rest : Format("{0:00}:{1}", hours, rest);
}

std::string GetLocalizedTimeWithTypes(std::int64_t secondsLeft, int valuesToShow) {
    using enum TimeUtils::TimeType;
    return TimeUtils::GetLocalizedTimeWithTypes(TimeUtils::FromSeconds(static_cast<double>(secondsLeft)),
                                                {DAY, HOUR, MIN, SEC}, valuesToShow, TimeUtils::RoundingMode::FLOOR,
                                                false);
}

std::string GetLocalizedPercentage(double percent) {
    return Format(Service<Locale::ILocalizationManager>().ActiveCultureInfo(), "{0:0.##}", percent) +
           Locale::LocalizeTextKey("vip_wheel_popup_info_text").Localize();
}

std::string GetBytesReadable(std::int64_t i) {
    // Negated as unsigned, because the smallest 64-bit value has no positive counterpart and
    // negating it as signed would overflow.
    const std::uint64_t magnitude = i < 0 ? 0 - static_cast<std::uint64_t>(i) : static_cast<std::uint64_t>(i);
    return (i < 0 ? "-" : "") + Hardware::MemoryInfoHelper::GetBytesReadable(magnitude);
}

int StringParameters(std::string_view pattern) {
    // The first pass drops doubled braces, which stand for literal ones, so that the second sees
    // only real placeholders: "{{0}} {1}" becomes "0 {1}" and counts 1. A number used twice counts
    // twice.
    std::string single;
    for (size_t i = 0; i < pattern.size(); ++i) {
        if (pattern.substr(i, 2) == "{{" || pattern.substr(i, 2) == "}}")
            ++i;
        else
            single += pattern[i];
    }
    int count = 0;
    bool isOpen = false;
    for (size_t i = 0; i < single.size(); ++i) {
        // At the last character the index i + 1 reads the string's terminating zero, which is no
        // digit.
        if (single[i] == '{' && single[i + 1] >= '0' && single[i + 1] <= '9')
            isOpen = true;
        else if (single[i] == '}')
            count += std::exchange(isOpen, false);
    }
    return count;
}

std::string GetScreenShotPath(bool fullPath) {
    const std::string name = Format("ScreenShot_{0}.png", FindService<PlayerModel>()->ScreenShotIndex);
    return fullPath ? Documents::PathOf(name) : name;
}

bool ValidateReward(const ResourcePool& rewards, const PlayerModel& player) {
    return NoAdsRewardValidator().IsValidReward(rewards, player);
}

std::int32_t HashCombine(std::int32_t combined, std::int32_t hash) {
    // Sums are made unsigned, so that overflow wraps instead of being undefined. The shift by 2
    // works on the signed value and carries its sign. The arguments aren't interchangeable, so the
    // order of combining changes the result.
    const auto bits = [](std::int32_t value) { return static_cast<std::uint32_t>(value); };
    return static_cast<std::int32_t>(bits(combined) ^
                                     (bits(hash) + bits(combined) * 64 + bits(combined >> 2) + 486187739));
}

std::optional<int> ParseEnumNumber(const std::type_info& type, std::string_view value) {
    const auto number = ParseNumber<std::int32_t>(value);
    // Tests whether a number was read, not its value, so "0" is accepted. Empty text gives none
    // without a log entry.
    if (!number && !value.empty())
        Log::e(
            Format("TryParseEnum<{0}>() --> Exception: no such name. String Value [{1}] ", ShortTypeName(type), value));
    return number;
}

} // namespace LXUtils
} // namespace Lexmoor
