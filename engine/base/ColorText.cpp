/*
 * Reads colours from hex digits or names, and writes them back as hex. Names are looked up in a
 * table whose entries hold digits themselves, so both ways end in `ParseDigits`, which brings each
 * form to eight digits before reading it. What can't be read gives no colour and no exception.
 */
#include "engine/base/ColorText.h"

#include <charconv>
#include <cstdint>
#include <cstdio>
#include <string>

namespace Engine {
namespace {

struct NamedColor {
    std::string_view name;
    std::string_view digits;
};

constexpr NamedColor kNames[] = {
    {"aqua", "#00FFFF"},    {"black", "#000000"},    {"blue", "#0000FF"},      {"brown", "#A52A2A"},
    {"cyan", "#00FFFF"},    {"darkblue", "#0000A0"}, {"fuchsia", "#FF00FF"},   {"gray", "#808080"},
    {"green", "#008000"},   {"grey", "#808080"},     {"lightblue", "#ADD8E6"}, {"lime", "#00FF00"},
    {"magenta", "#FF00FF"}, {"maroon", "#800000"},   {"navy", "#000080"},      {"olive", "#808000"},
    {"orange", "#FFA500"},  {"purple", "#800080"},   {"red", "#FF0000"},       {"silver", "#C0C0C0"},
    {"teal", "#008080"},    {"white", "#FFFFFF"},    {"yellow", "#FFFF00"},
};

std::optional<Color> ParseDigits(std::string_view digits) {
    std::string full;
    // Short forms double each digit, and a missing alpha becomes opaque: "F80" turns into
    // "FF8800", then "FF8800FF".
    if (digits.size() == 3 || digits.size() == 4)
        for (const char digit : digits)
            full.append(2, digit);
    else
        full = digits;
    if (full.size() == 6)
        full += "FF";
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(full.data(), full.data() + full.size(), bits, 16);
    // `from_chars` stops quietly at the first character that is no hex digit, so the end must be
    // checked as well as the length.
    if (full.size() != 8 || end != full.data() + full.size())
        return std::nullopt;
    const auto channel = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

} // namespace

std::optional<Color> ParseColor(std::string_view text) {
    if (text.starts_with('#'))
        return ParseDigits(text.substr(1));
    // Names match in lower case only: "red" is found, "Red" is not.
    for (const auto& [name, digits] : kNames)
        if (name == text)
            return ParseDigits(digits.substr(1));
    return std::nullopt;
}

std::string ColorText(const Color& color) {
    const auto byte = [](float part) { return static_cast<unsigned>(std::lround(Clamp01(part) * 255)); };
    // Room for '#', eight digits and the closing zero.
    char text[10];
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    // The alpha itself decides, not its byte: 0.999 rounds to FF but is still written, with nine
    // characters.
    return std::string(text, color.a == 1 ? 7 : 9);
}

} // namespace Engine
