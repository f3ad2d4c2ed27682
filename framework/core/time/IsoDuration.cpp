/*
 * Parses, writes, multiplies and adds durations made of seven separate counts. Each new duration
 * passes through the one constructor, which carries full units upwards, so parsed and multiplied
 * ones are normalized alike. Adding to a date treats weeks down to seconds as fixed lengths, and
 * months and years as steps in the calendar.
 */
#include "framework/core/time/IsoDuration.h"

#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <map>

namespace Brindle::Time {
namespace {

/// Moves full units of `unit` into the next bigger one.
void Carry(std::int64_t& unit, std::int64_t& bigger, std::int64_t size) {
    // Counts below `size`, negative ones included, stay as they are.
    if (unit < size)
        return;
    bigger += unit / size;
    unit %= size;
}

void Append(std::string& text, std::int32_t count, char designator) {
    if (count > 0)
        text.append(std::to_string(count)).append(1, designator);
}

std::int32_t ParseCount(const std::string& digits) {
    // Only digits get here, so a failed parse means the number doesn't fit 32 bits.
    if (const auto count = ParseNumber<std::int32_t>(digits))
        return *count;
    throw FormatException("'" + digits + "' is too much for a duration");
}

} // namespace

IsoDuration::IsoDuration(std::int64_t years, std::int64_t months, std::int64_t weeks, std::int64_t days,
                         std::int64_t hours, std::int64_t minutes, std::int64_t seconds) {
    Carry(months, years, 12);
    // Runs from the smallest unit up, so that each carry can cause the next: 90000 seconds become
    // 1500 minutes, then 25 hours, then 1 day and 1 hour. Days don't go into weeks or months.
    Carry(seconds, minutes, 60);
    Carry(minutes, hours, 60);
    Carry(hours, days, 24);
    _years = static_cast<std::int32_t>(years);
    _months = static_cast<std::int32_t>(months);
    _weeks = static_cast<std::int32_t>(weeks);
    _days = static_cast<std::int32_t>(days);
    _hours = static_cast<std::int32_t>(hours);
    _minutes = static_cast<std::int32_t>(minutes);
    _seconds = static_cast<std::int32_t>(seconds);
}

std::optional<IsoDuration> IsoDuration::FromString(std::string_view v) {
    if (v.empty())
        return std::nullopt;
    // Two maps because "M" has two meanings: in "P2MT5M" the first is 2 months and the one after
    // "T" 5 minutes.
    std::map<char, std::int32_t> dates, times;
    bool isTime = false;
    std::string digits;
    for (const char c : v) {
        if (c >= '0' && c <= '9') {
            digits += c;
        } else if (c == 'T') {
            // A letter without digits before it, such as the leading "P", is skipped.
            isTime = true;
        } else if (!digits.empty()) {
            (isTime ? times : dates)[c] = ParseCount(digits);
            digits.clear();
        }
    }
    // `[]` gives 0 for a unit the text doesn't name.
    return IsoDuration(dates['Y'], dates['M'], dates['W'], dates['D'], times['H'], times['M'], times['S']);
}

std::string IsoDuration::ToString() const {
    std::string text = "P";
    Append(text, _years, 'Y');
    Append(text, _months, 'M');
    Append(text, _weeks, 'W');
    Append(text, _days, 'D');
    // Without the "T", 5 minutes would be written "P5M" and read back as 5 months.
    if (_hours > 0 || _minutes > 0 || _seconds > 0)
        text += 'T';
    Append(text, _hours, 'H');
    Append(text, _minutes, 'M');
    Append(text, _seconds, 'S');
    return text;
}

IsoDuration IsoDuration::operator*(std::int32_t f) const {
    // Multiplying in 64 bits keeps the products from overflowing before the constructor carries
    // them: "P7M" times 2 is 14 months, which becomes "P1Y2M".
    const std::int64_t factor = f;
    return {_years * factor, _months * factor,  _weeks * factor,  _days * factor,
            _hours * factor, _minutes * factor, _seconds * factor};
}

DateTime operator+(const DateTime& a, const IsoDuration& b) {
    using namespace std::chrono;
    const seconds time = seconds(b._seconds) + minutes(b._minutes) + hours(b._hours) + days(b._days) + weeks(b._weeks);
    // Longer than the calendar, which the date refuses, is long enough: its own count ends soon after.
    constexpr seconds kTooLong = days(4'000'000);
    // The order affects the result. February 28, 2023 plus "P1M1D" goes to March 1 and then April
    // 1; with the month first it would be March 29.
    return (a + std::clamp(time, -kTooLong, kTooLong)).AddMonths(b._months).AddYears(b._years);
}

} // namespace Brindle::Time
