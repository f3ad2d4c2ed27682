/*
 * Converts with `to_chars` and `from_chars`, which pay no heed to the locale, and handles by
 * itself the names of the special values, zero and the signs. Each `ParseNumber` only picks the
 * type for `Parse`, where all rules for reading are kept.
 */
#include "framework/core/utils/Numbers.h"

#include "framework/core/utils/StringUtils.h"

#include <array>
#include <charconv>
#include <cmath>
#include <limits>
#include <type_traits>

namespace Brindle {
namespace {

constexpr std::string_view kNaN = "NaN";
constexpr std::string_view kInfinity = "Infinity";
constexpr std::string_view kMinusInfinity = "-Infinity";

bool IsDigitOrPoint(char c) { return (c >= '0' && c <= '9') || c == '.'; }

template <class T>
std::optional<T> Parse(std::string_view text) {
    text = StringUtils::Trim(text);
    // Integers skip this, and the check of the first digit below then refuses these names.
    if constexpr (std::is_floating_point_v<T>) {
        using Limits = std::numeric_limits<T>;
        if (text == kNaN)
            return Limits::quiet_NaN();
        if (text == kInfinity || text == kMinusInfinity)
            return text == kInfinity ? Limits::infinity() : -Limits::infinity();
    }
    const bool hasSign = !text.empty() && (text[0] == '+' || text[0] == '-');
    // The library would also read "inf" and "nan".
    if (text.size() <= hasSign || !IsDigitOrPoint(text[hasSign]))
        return std::nullopt;
    // `from_chars` takes a "-" but no "+". A second sign, as in "+-5", has been refused above.
    if (text[0] == '+')
        text.remove_prefix(1);
    T value{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    // Stopping early means that something follows the number, as in "12px"; a value too big for
    // the type sets `error`. An unsigned type refuses "-5" here.
    return error == std::errc() && stop == end ? std::optional(value) : std::nullopt;
}

} // namespace

std::string NumberText(double value, int significantDigits) {
    if (std::isnan(value))
        return std::string(kNaN);
    if (std::isinf(value))
        return std::string(value > 0 ? kInfinity : kMinusInfinity);
    // Negative zero equals 0 too, so it loses its sign here.
    if (value == 0)
        return "0";
    std::array<char, 64> text;
    const auto end =
        std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::general, significantDigits).ptr;
    // `to_chars` writes a small "e": "1e-05" becomes "1E-05".
    for (char* c = text.data(); c != end; ++c)
        if (*c == 'e')
            *c = 'E';
    return std::string(text.data(), end);
}

std::string NumberText(float value) { return NumberText(static_cast<double>(value), kSingleDigits); }

template <>
std::optional<std::int32_t> ParseNumber(std::string_view text) {
    return Parse<std::int32_t>(text);
}

template <>
std::optional<std::int64_t> ParseNumber(std::string_view text) {
    return Parse<std::int64_t>(text);
}

template <>
std::optional<std::uint64_t> ParseNumber(std::string_view text) {
    return Parse<std::uint64_t>(text);
}

template <>
std::optional<float> ParseNumber(std::string_view text) {
    return Parse<float>(text);
}

template <>
std::optional<double> ParseNumber(std::string_view text) {
    return Parse<double>(text);
}

} // namespace Brindle
