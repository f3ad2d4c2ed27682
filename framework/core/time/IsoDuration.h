#pragma once

#include "framework/core/utils/DateTime.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Brindle::Time {

/// A calendar duration such as a subscription period: "P1M" is a month, however long that month is.
/// Seconds, minutes, hours and months carry over into the next unit; days stay days.
class IsoDuration {
public:
    IsoDuration(std::int64_t years, std::int64_t months, std::int64_t weeks, std::int64_t days, std::int64_t hours = 0,
                std::int64_t minutes = 0, std::int64_t seconds = 0);

    /// No value for an empty text. Raises a `FormatException` for a number that is too big.
    static std::optional<IsoDuration> FromString(std::string_view v);
    std::string ToString() const;

    std::int32_t Years() const { return _years; }
    std::int32_t Months() const { return _months; }
    std::int32_t Weeks() const { return _weeks; }
    std::int32_t Days() const { return _days; }
    std::int32_t Hours() const { return _hours; }
    std::int32_t Minutes() const { return _minutes; }
    std::int32_t Seconds() const { return _seconds; }

    bool operator==(const IsoDuration&) const = default;
    IsoDuration operator*(std::int32_t f) const;
    /// The day of the month is kept where the month has it.
    friend DateTime operator+(const DateTime& a, const IsoDuration& b);

private:
    std::int32_t _days;
    std::int32_t _weeks;
    std::int32_t _months;
    std::int32_t _years;
    std::int32_t _hours;
    std::int32_t _minutes;
    std::int32_t _seconds;
};

} // namespace Brindle::Time
