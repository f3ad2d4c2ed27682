/*
 * Turns written escapes into the characters they stand for, and doubles backslashes for the way
 * back. `Unescape` copies up to each backslash and lets `ReadEscape` judge what follows; the
 * returned length says how much input to skip. The readers return none for a malformed escape,
 * which then stays in the text as written.
 */
#include "framework/locale/text/TextEscapes.h"

#include "framework/core/utils/Unicode.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace Brindle::Locale {
namespace {

struct Escape {
    /// With the backslash.
    size_t Length;
    char32_t Character;
};

bool IsAsciiLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

/// The number that the first `digits` characters write; none when they are no digits.
std::optional<char32_t> ReadNumber(std::string_view text, size_t digits, int base) {
    unsigned number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + std::min(digits, text.size()), number, base);
    // All digits must be there: with two asked for, "4" and "4g" both give none, though
    // `from_chars` itself would accept the 4.
    if (error != std::errc() || end != text.data() + digits)
        return std::nullopt;
    return static_cast<char32_t>(number);
}

/// Characters beyond the first 65536 are written as two numbers.
std::optional<Escape> ReadUnicode(std::string_view text) {
    const auto first = ReadNumber(text.substr(2), 4, 16);
    if (!first)
        return std::nullopt;
    const bool isPair = (*first & 0xFC00) == 0xD800 && text.substr(6).starts_with("\\u");
    const auto second = isPair ? ReadNumber(text.substr(8), 4, 16) : std::nullopt;
    if (!second || (*second & 0xFC00) != 0xDC00)
        return Escape{6, *first};
    return Escape{12, 0x10000 + ((*first & 0x3FF) << 10) + (*second & 0x3FF)};
}

/// The escape that the text begins with.
std::optional<Escape> ReadEscape(std::string_view text) {
    constexpr std::string_view kNames = "abefnrtv";
    constexpr std::string_view kCharacters = "\a\b\x1B\f\n\r\t\v";
    if (text.size() < 2)
        return std::nullopt;
    const char mark = text[1];
    if (const size_t index = kNames.find(mark); index != std::string_view::npos)
        return Escape{2, static_cast<char32_t>(kCharacters[index])};
    if (mark == 'u')
        return ReadUnicode(text);
    if (mark == 'x') {
        const auto number = ReadNumber(text.substr(2), 2, 16);
        return number ? std::optional(Escape{4, *number}) : std::nullopt;
    }
    if (mark == 'c' && text.size() > 2 && IsAsciiLetter(text[2]))
        return Escape{3, static_cast<char32_t>(text[2] & 31)};
    if (mark >= '0' && mark <= '7') {
        // One to three octal digits, ending at the first other character: \101 has three and gives
        // 65, \18 has one and leaves the 8 as text. The mask keeps larger numbers such as \777
        // within a byte.
        const size_t digits = std::min(text.find_first_not_of("01234567", 1), std::min<size_t>(text.size(), 4)) - 1;
        return Escape{1 + digits, *ReadNumber(text.substr(1), digits, 8) & 0xFF};
    }
    const bool isAscii = static_cast<unsigned char>(mark) < 0x80; // `char` has no sign on ARM
    const bool isSign = isAscii && mark != 0 && !IsAsciiLetter(mark) && mark != '_' && mark != '8' && mark != '9';
    return isSign ? std::optional(Escape{2, static_cast<char32_t>(mark)}) : std::nullopt;
}

} // namespace

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t backslash; (backslash = text.find('\\')) != std::string_view::npos;) {
        plain += text.substr(0, backslash);
        text.remove_prefix(backslash);
        // An unknown escape consumes just the backslash, so \q comes out unchanged and the loop
        // still moves forward.
        const Escape escape = ReadEscape(text).value_or(Escape{1, '\\'});
        plain += FromCodePoints({&escape.Character, 1});
        text.remove_prefix(escape.Length);
    }
    return plain += text;
}

std::string EscapeBackslashes(std::string_view text) {
    std::string escaped;
    for (const char character : text)
        escaped.append(character == '\\' ? 2 : 1, character);
    return escaped;
}

} // namespace Brindle::Locale
