#pragma once

// Fills the placeholders of a text with values in argument order:
//
//     Format("{0}: {1}", 404, "Not found")       "404: Not found"
//     Format("{0}{1:00}", 2024, 3)               "202403"
//     Format("{0:#,##0.00}K", 1234.5)            "1,234.50K"
//     Format("{0,5}|{0,-5}|", 42)                "   42|42   |"
//
// "{{" and "}}" stand for braces. Number formats are patterns of "0" (always a digit), "#" (a digit when there is one),
// "," (groups) and ".", or D4 (digits), F2 (decimals) and N2 (decimals and groups).
// Signs are those of the device's culture unless another one is given.

#include "framework/core/utils/Culture.h"

#include "engine/base/Enum.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace Brindle {

/// What a placeholder can be filled with: text, a number, a truth value or a named enumeration.
class FormatValue {
public:
    template <class T>
        requires std::convertible_to<T, std::string_view>
    FormatValue(const T& text) : _value(std::string(std::string_view(text))) {}
    FormatValue(bool value) : _value(value ? "True" : "False") {}
    template <std::integral T>
        requires(!std::same_as<T, char>)
    FormatValue(T value) : _value(static_cast<std::int64_t>(value)) {}
    FormatValue(float value) : _value(value) {}
    FormatValue(double value) : _value(value) {}
    template <NamedEnum E>
    FormatValue(E value) : _value(EnumName(value)) {}

    /// Texts take no format.
    std::string ToString(std::string_view format, const Culture& culture) const;

private:
    std::variant<std::string, std::int64_t, float, double> _value;
};

/// Raises a `FormatException` for a broken pattern and for a placeholder without a value.
std::string FormatValues(const Culture& culture, std::string_view pattern, std::span<const FormatValue> values);

template <class... Args>
std::string Format(const Culture& culture, std::string_view pattern, const Args&... args) {
    const std::array<FormatValue, sizeof...(Args)> values{FormatValue(args)...};
    return FormatValues(culture, pattern, values);
}

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    return Format(Culture::Current(), pattern, args...);
}

} // namespace Brindle
