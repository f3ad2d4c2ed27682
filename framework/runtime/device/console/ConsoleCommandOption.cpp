/*
 * Stores an option's value as text and reads it as a number, a truth value or a list. AddValue
 * merges repeated values into that one text, and the readers interpret it anew on each call. A
 * default is kept apart: it is read only while no value was given and is never merged with one.
 */
#include "framework/runtime/device/console/ConsoleCommandOption.h"

#include "framework/core/utils/Numbers.h"
#include "framework/runtime/device/console/Words.h"

#include <algorithm>
#include <cstdint>

namespace Brindle::Console {
namespace {

bool IsFalse(std::string_view text) {
    constexpr std::string_view kFalse = "false";
    // Setting bit 0x20 makes an ASCII capital small, so "False" and "FALSE" match too; texts of
    // another length do not.
    return std::ranges::equal(text, kFalse, [](char a, char b) { return (a | 0x20) == b; });
}

/// Goes round at the ends of the range.
std::string Sum(std::int32_t a, std::int32_t b) {
    // Unsigned addition wraps, where signed overflow would be undefined: 2147483647 and 1 give
    // -2147483648.
    return std::to_string(static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b)));
}

} // namespace

ConsoleCommandOption& ConsoleCommandOption::WithDescription(std::string text) {
    _description = std::move(text);
    return *this;
}

ConsoleCommandOption& ConsoleCommandOption::WithDefaultValue(std::string text) {
    _defaultValue = std::move(text);
    return *this;
}

std::vector<std::string> ConsoleCommandOption::Names() const { return Split(_config, '|'); }

bool ConsoleCommandOption::HasName(std::string_view name) const {
    const auto names = Names();
    return std::ranges::find(names, name) != names.end();
}

int ConsoleCommandOption::IntValue() const { return Value() ? ParseNumber<std::int32_t>(*Value()).value_or(1) : 0; }

bool ConsoleCommandOption::BoolValue() const { return Value() && !IsFalse(*Value()); }

std::vector<std::string> ConsoleCommandOption::ListValue() const {
    // Takes apart what AddValue joined with commas. An empty value gives a list with one empty
    // text, a missing value an empty list.
    return Value() ? Split(*Value(), ',') : std::vector<std::string>();
}

void ConsoleCommandOption::AddValue(const std::string& value) {
    if (!_value) {
        _value = value;
        return;
    }
    // A flag arrives as an empty text and counts as 1. Two flags give "2" and a third "3"; "4" and
    // "5" give "9"; "a" and "b" give "a,b".
    const auto number = ParseNumber<std::int32_t>(*_value);
    const auto added = value.empty() ? std::optional<std::int32_t>(1) : ParseNumber<std::int32_t>(value);
    if (_value->empty() && value.empty())
        _value = "2";
    else if (number && added)
        _value = Sum(*number, *added);
    else
        *_value += "," + value;
}

} // namespace Brindle::Console
