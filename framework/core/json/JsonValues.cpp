/*
 * Converts JSON tokens of whatever plain kind to numbers, truth values, enum members and colors.
 * `ReadInteger` and `ReadUnsigned` share `ReadWhole`; like `ReadNumber`, it parses strings,
 * converts numbers and leaves the rest to `ReadBool`, which takes null as false and throws for
 * objects and arrays. `FindEnum` and `ReadEnum` search a table of members that the caller passes
 * in.
 */
#include "framework/core/json/JsonValues.h"

#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace Brindle::Json {
namespace {

// Shared by `ReadColor` and `WriteColor`, so both use the same names; the order here is the order
// in which the members are written.
constexpr std::array kChannels{std::pair{"r", &Color::r}, std::pair{"g", &Color::g}, std::pair{"b", &Color::b},
                               std::pair{"a", &Color::a}};

bool IsSameName(std::string_view a, std::string_view b) {
    // Folds ASCII letters only, whatever the locale: `A` is 65 and `a` is 97, hence the 32.
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

std::optional<std::int64_t> FindNamed(std::string_view name, std::span<const EnumEntry<std::int64_t>> members) {
    const auto found = std::ranges::find_if(members, [&](const auto& member) { return IsSameName(member.name, name); });
    return found == members.end() ? std::nullopt : std::optional(found->value);
}

template <class T>
T ParseText(const JsonToken& text) {
    if (const auto number = ParseNumber<T>(text.get_ref<const std::string&>()))
        return *number;
    throw FormatException(WriteToken(text) + " is no number.");
}

[[noreturn]] void FailAsNoValue(const JsonToken& token) {
    throw InvalidCastException("An " + std::string(token.type_name()) + " is no plain value.");
}

/// `end` is the first number that is too large.
template <class T>
T ReadWhole(const JsonToken& token, double end) {
    if (token.is_string())
        return ParseText<T>(token);
    if (!token.is_number())
        return ReadBool(token);
    // In the default rounding mode halves go to the even neighbor: 2.5 becomes 2, 3.5 becomes 4.
    const double rounded = std::nearbyint(token.get<double>());
    // Integers are compared in their own type, since a double can't hold each 64-bit number
    // exactly. Unsigned comes first because `is_number_integer` is true for it as well. Fractions
    // are compared with `end`, a power of two that a double holds exactly; NaN fails both
    // comparisons.
    const bool fits = token.is_number_unsigned()  ? std::in_range<T>(token.get<std::uint64_t>())
                      : token.is_number_integer() ? std::in_range<T>(token.get<std::int64_t>())
                                                  : rounded < end && rounded >= (std::is_signed_v<T> ? -end : 0);
    if (!fits)
        throw OverflowException(WriteToken(token) + " is out of an integer's range.");
    // The cast has to wait for the check: converting a double that doesn't fit is undefined.
    return token.is_number_float() ? static_cast<T>(rounded) : token.get<T>();
}

} // namespace

std::int64_t ReadInteger(const JsonToken& token) { return ReadWhole<std::int64_t>(token, 0x1p63); }
std::uint64_t ReadUnsigned(const JsonToken& token) { return ReadWhole<std::uint64_t>(token, 0x1p64); }

double ReadNumber(const JsonToken& token) {
    if (token.is_string())
        return ParseText<double>(token);
    return token.is_number() ? token.get<double>() : ReadBool(token);
}

bool ReadBool(const JsonToken& token) {
    if (token.is_structured())
        FailAsNoValue(token);
    if (token.is_number())
        return token.get<double>() != 0;
    // Besides booleans only null gets this far, and it is false.
    if (!token.is_string())
        return token.is_boolean() && token.get<bool>();
    const auto& text = token.get_ref<const std::string&>();
    if (!IsSameName(text, "true") && !IsSameName(text, "false"))
        throw FormatException(WriteToken(token) + " is neither true nor false.");
    return IsSameName(text, "true");
}

std::optional<std::int64_t> FindEnum(const JsonToken& token, std::span<const EnumEntry<std::int64_t>> members) {
    if (token.is_string())
        return FindNamed(token.get_ref<const std::string&>(), members);
    // A number with a fraction part in its text, such as 1.0, is a float token and matches no
    // member.
    const auto found = token.is_number_integer()
                           ? std::ranges::find(members, token.get<std::int64_t>(), &EnumEntry<std::int64_t>::value)
                           : members.end();
    return found == members.end() ? std::nullopt : std::optional(found->value);
}

std::int64_t ReadEnum(const JsonToken& token, std::span<const EnumEntry<std::int64_t>> members,
                      std::string_view fallback) {
    // The token's own member wins over the fallback's.
    for (const auto& found : {FindEnum(token, members), FindNamed(fallback, members)})
        if (found)
            return *found;
    // Compared as unsigned, negative numbers come last: of -1, 0 and 2 the result is 0. `members`
    // must have at least one entry here.
    return std::ranges::min_element(members, {},
                                    [](const auto& member) { return static_cast<std::uint64_t>(member.value); })
        ->value;
}

void ReadColor(const JsonToken& token, Color& color) {
    if (token.is_null())
        return;
    if (!token.is_object())
        throw JsonException("Unexpected token!");
    for (const auto& [name, channel] : kChannels) {
        const auto value = token.find(name);
        if (value == token.end())
            continue;
        if (!value->is_number_integer())
            throw JsonException("Unexpected token!");
        // 255 becomes 1 and 128 about 0.502. Channels are set one after another, so those before
        // an unsuitable member have already changed when the exception is thrown.
        color.*channel = value->get<float>() / 255;
    }
}

JsonToken WriteColor(const Color& color) {
    JsonToken token = JsonToken::object();
    // Rounding to the nearest number brings back what `ReadColor` took in: 128 / 255 * 255 may
    // come out slightly off 128, and cutting off the fraction could give 127.
    for (const auto& [name, channel] : kChannels)
        token[name] = std::lrint(color.*channel * 255);
    return token;
}

} // namespace Brindle::Json
