/*
 * Fills the placeholders of a pattern with values. FormatValues walks through the pattern once,
 * copies plain text and hands what stands between braces to ReadPlaceholder; the chosen value is
 * then written by ToString and padded by Align. Bad braces, widths or indexes raise a
 * FormatException that quotes the whole pattern, so a caller never gets a half-filled text.
 */
#include "framework/core/utils/Format.h"

#include "framework/core/utils/NumberFormat.h"
#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <type_traits>

namespace Brindle {
namespace {

constexpr int kMaxWidth = 1000;

/// "{index,width:format}" without its braces.
struct Placeholder {
    size_t Index = 0;
    int Width = 0;
    std::string_view Format;
};

[[noreturn]] void FailOnPattern(std::string_view pattern) {
    throw FormatException("The text '" + std::string(pattern) + "' can't be filled");
}

Placeholder ReadPlaceholder(std::string_view text, std::string_view pattern) {
    Placeholder placeholder;
    // The format is split off first because it may contain commas itself: "0:#,##0" has the index
    // 0, the format "#,##0" and no width.
    if (const size_t colon = text.find(':'); colon != std::string_view::npos) {
        placeholder.Format = text.substr(colon + 1);
        text = text.substr(0, colon);
    }
    if (const size_t comma = text.find(','); comma != std::string_view::npos) {
        const auto width = ParseNumber<std::int32_t>(text.substr(comma + 1));
        // The limit applies to both signs and keeps a pattern from demanding enormous padding.
        if (!width || std::abs(*width) > kMaxWidth)
            FailOnPattern(pattern);
        placeholder.Width = *width;
        text = text.substr(0, comma);
    }
    const auto index = ParseNumber<std::int32_t>(text);
    if (!index || *index < 0)
        FailOnPattern(pattern);
    placeholder.Index = static_cast<size_t>(*index);
    return placeholder;
}

size_t CountCharacters(std::string_view text) {
    // In UTF-8 the bytes after a character's first have the form 10xxxxxx and are skipped, so "é"
    // counts once despite its two bytes.
    return static_cast<size_t>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

/// Blanks go in front, for a negative width behind.
std::string Align(std::string text, int width) {
    const auto wanted = static_cast<size_t>(std::abs(width));
    const size_t count = CountCharacters(text);
    // "42" with width 5 gets three blanks in front, with -5 three behind. Longer text is never
    // cut.
    if (count < wanted)
        text.insert(width > 0 ? 0 : text.size(), wanted - count, ' ');
    return text;
}

} // namespace

std::string FormatValue::ToString(std::string_view format, const Culture& culture) const {
    return std::visit(
        [&](const auto& value) -> std::string {
            // Text goes in as it is; format and culture matter for numbers only.
            if constexpr (std::is_same_v<std::decay_t<decltype(value)>, std::string>)
                return value;
            else
                return FormatNumber(value, format, culture);
        },
        _value);
}

std::string FormatValues(const Culture& culture, std::string_view pattern, std::span<const FormatValue> values) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if (c != '{' && c != '}') {
            text += c;
        } else if (i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            // A doubled brace stands for a single one, so its second half is passed over.
            ++i;
        } else {
            // The first closing brace ends the placeholder, so a format can't contain one.
            const size_t end = pattern.find('}', i);
            if (c == '}' || end == std::string_view::npos)
                FailOnPattern(pattern);
            const auto placeholder = ReadPlaceholder(pattern.substr(i + 1, end - i - 1), pattern);
            if (placeholder.Index >= values.size())
                FailOnPattern(pattern);
            text += Align(values[placeholder.Index].ToString(placeholder.Format, culture), placeholder.Width);
            // Moves to the closing brace; the loop's own step then goes past it.
            i = end;
        }
    }
    return text;
}

} // namespace Brindle
