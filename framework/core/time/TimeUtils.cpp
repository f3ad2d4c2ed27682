/*
 * Writes a duration as numbers with unit names, in the player's language while a localization is
 * set. GetLocalizedTimeWithTypes rounds the span to the last unit asked for, then splits it with
 * ComponentOf and names each part with UnitText. The localization is a plain pointer shared by the
 * whole process and not owned here, so whoever sets it must clear it before it goes away.
 */
#include "framework/core/time/TimeUtils.h"

#include "framework/core/utils/ILocalization.h"

#include <array>

namespace Brindle::Time {

using namespace std::chrono;
using Locale::LocalizedStringData;

namespace {

struct UnitNames {
    LocalizedStringData One;
    LocalizedStringData Many;
    LocalizedStringData Brief;
};

const UnitNames& NamesOf(TimeUtils::TimeType type) {
    // The rows stand in the order of TimeType, whose value is the index; a new unit needs its row
    // at the same place.
    static const auto& names = *new std::array<UnitNames, 4>{{
        {{"timeUtils.Day", "day"}, {"timeUtils.Days", "days"}, {"timeUtils.DayShort", "d"}},
        {{"timeUtils.Hour", "hour"}, {"timeUtils.Hours", "hours"}, {"timeUtils.HourShort", "h"}},
        {{"timeUtils.Min", "minute"}, {"timeUtils.Mins", "minutes"}, {"timeUtils.MinShort", "m"}},
        {{"timeUtils.Sec", "second"}, {"timeUtils.Secs", "seconds"}, {"timeUtils.SecShort", "s"}},
    }};
    return names[static_cast<size_t>(type)];
}

Locale::ILocalization*& Localization() {
    static Locale::ILocalization* localization = nullptr;
    return localization;
}

std::string UnitText(TimeUtils::TimeType type, std::int64_t value, bool isShort) {
    const UnitNames& names = NamesOf(type);
    // Short names have no plural. Otherwise exactly 1 takes the singular, so zero reads "0 hours".
    const LocalizedStringData& name = isShort ? names.Brief : value == 1 ? names.One : names.Many;
    return Localization() ? Localization()->Get(name.Key, name.DefaultText) : name.DefaultText;
}

template <class Unit>
TimeSpan RoundTo(TimeSpan span, TimeUtils::RoundingMode mode) {
    switch (mode) {
    case TimeUtils::RoundingMode::CEIL:
        return ceil<Unit>(span);
    case TimeUtils::RoundingMode::ROUND:
        // A tie goes to the even count: 90 seconds become 2 minutes, and so do 150.
        return round<Unit>(span);
    default:
        // Rounds down even below zero: -1.5 seconds become -2, where a duration_cast would give
        // -1.
        return floor<Unit>(span);
    }
}

TimeSpan RoundTo(TimeUtils::TimeType type, TimeSpan span, TimeUtils::RoundingMode mode) {
    switch (type) {
    case TimeUtils::TimeType::DAY:
        return RoundTo<days>(span, mode);
    case TimeUtils::TimeType::HOUR:
        return RoundTo<hours>(span, mode);
    case TimeUtils::TimeType::MIN:
        return RoundTo<minutes>(span, mode);
    default:
        return RoundTo<seconds>(span, mode);
    }
}

// Days are counted in full, the smaller units only as the rest after the next bigger one: 90,061
// seconds give 1 for each of the four.
std::int64_t ComponentOf(TimeUtils::TimeType type, TimeSpan span) {
    switch (type) {
    case TimeUtils::TimeType::DAY:
        return duration_cast<days>(span).count();
    case TimeUtils::TimeType::HOUR:
        return duration_cast<hours>(span).count() % 24;
    case TimeUtils::TimeType::MIN:
        return duration_cast<minutes>(span).count() % 60;
    default:
        return duration_cast<seconds>(span).count() % 60;
    }
}

} // namespace

void TimeUtils::SetLocalization(Locale::ILocalization* localization) { Localization() = localization; }

std::string TimeUtils::FormatTime(double time, bool separateNumberAndUnit, bool useShortUnits, int maxTypesToShow) {
    return GetLocalizedTimeWithTypes(FromSeconds(time), {TimeType::DAY, TimeType::HOUR, TimeType::MIN, TimeType::SEC},
                                     maxTypesToShow, RoundingMode::FLOOR, separateNumberAndUnit, useShortUnits);
}

std::string TimeUtils::GetLocalizedTimeWithTypes(TimeSpan ts, const std::vector<TimeType>& typesTimeFormat,
                                                 int maxTypesToShow, RoundingMode roundingMode,
                                                 bool separateNumberAndUnit, bool useShortUnits, bool showZeroValues) {
    if (typesTimeFormat.empty())
        return {};
    // Rounding comes before splitting so that it carries over: 59 minutes 30 seconds in hours and
    // minutes, rounded up, are 60 minutes and read "1 hour 0 minutes", not "60 minutes".
    const TimeSpan rounded = RoundTo(typesTimeFormat.back(), ts, roundingMode);
    std::string text;
    int shown = 0;
    for (const TimeType& type : typesTimeFormat) {
        // Compared by address, so a unit that is listed twice isn't taken for the last one too
        // early.
        const bool isLast = &type == &typesTimeFormat.back();
        const std::int64_t value = ComponentOf(type, rounded);
        // Leading zeros are dropped, but the last unit is written if nothing else was, so an empty
        // span reads "0 seconds". After the first number, showZeroValues decides.
        if (value == 0 && (shown == 0 ? !isLast : !showZeroValues))
            continue;
        text.append(std::to_string(value)).append(separateNumberAndUnit ? " " : "");
        text.append(UnitText(type, value, useShortUnits));
        // A limit of 0 is never reached and so means no limit. With a limit of 2, 3,725 seconds
        // read "1 hour 2 minutes" and the 5 seconds are left out.
        if (++shown == maxTypesToShow)
            break;
        if (!isLast)
            text += " ";
    }
    return text;
}

} // namespace Brindle::Time
