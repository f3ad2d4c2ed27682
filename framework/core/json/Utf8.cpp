/*
 * Checks single UTF-8 characters, appends code points as UTF-8 and converts marked UTF-16 or
 * UTF-32 input. `Utf8FromMarked` takes the first encoding whose mark fits and gives the bytes
 * after it to `Decode`, which builds units and joins surrogate pairs. Its output goes through
 * `AppendUtf8`, where surrogates left without a partner are replaced.
 */
#include "framework/core/json/Utf8.h"

#include "framework/core/utils/Unicode.h"

#include <array>

namespace Brindle::Json {
namespace {

using namespace std::string_view_literals;

struct Encoding {
    std::string_view Mark;
    size_t UnitSize;
    bool IsBigEndian;
};

// The UTF-32 marks come first: the little-endian one begins like that of UTF-16.
constexpr std::array kEncodings{
    Encoding{"\xFF\xFE\0\0"sv, 4, false},
    Encoding{"\0\0\xFE\xFF"sv, 4, true},
    Encoding{"\xFF\xFE"sv, 2, false},
    Encoding{"\xFE\xFF"sv, 2, true},
};

// The most significant byte is shifted in first: 41 00 in little-endian order is taken from the
// back, 00 and then 41, and gives 0x41.
char32_t Unit(std::string_view bytes, bool isBigEndian) {
    char32_t unit = 0;
    for (size_t i = 0; i < bytes.size(); ++i)
        unit = unit << 8 | static_cast<unsigned char>(bytes[isBigEndian ? i : bytes.size() - 1 - i]);
    return unit;
}

std::string Decode(std::string_view bytes, const Encoding& encoding) {
    std::string text;
    // A high surrogate waiting for its partner; 0 means none. D83D followed by DE00 joins to
    // 0x1F600.
    char32_t high = 0;
    for (size_t at = 0; at < bytes.size(); at += encoding.UnitSize) {
        const char32_t unit = Unit(bytes.substr(at, encoding.UnitSize), encoding.IsBigEndian);
        if (high && IsLowSurrogate(unit)) {
            AppendUtf8(text, JoinSurrogates(high, unit));
            high = 0;
            continue;
        }
        // The partner didn't come. The waiting surrogate goes out before the current unit, which
        // keeps the order of the text.
        if (high)
            AppendUtf8(text, high);
        high = IsHighSurrogate(unit) ? unit : 0;
        if (!high)
            AppendUtf8(text, unit);
    }
    // The input may end right after a high surrogate.
    if (high)
        AppendUtf8(text, high);
    return text;
}

bool IsContinuation(char c) { return (static_cast<unsigned char>(c) & 0xC0) == 0x80; }

} // namespace

size_t Utf8Length(const char* begin, const char* end) {
    // Read without a check, so `begin` must lie before `end`.
    const auto first = static_cast<unsigned char>(*begin);
    // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only start overlong forms, and
    // from 0xF5 on the result would exceed 0x10FFFF.
    const size_t length = first < 0x80   ? 1
                          : first < 0xC2 ? 0
                          : first < 0xE0 ? 2
                          : first < 0xF0 ? 3
                          : first < 0xF5 ? 4
                                         : 0;
    // Must precede the loop, which reads `length` bytes.
    if (static_cast<size_t>(end - begin) < length)
        return 0;
    for (size_t i = 1; i < length; ++i)
        if (!IsContinuation(begin[i]))
            return 0;
    if (length < 3)
        return length;
    // Too long a form, a surrogate, or beyond the last character.
    const auto second = static_cast<unsigned char>(begin[1]);
    // The second byte decides: ED A0 80 would be the surrogate 0xD800, and F4 90 80 80 would be
    // 0x110000.
    const bool isWrong = (first == 0xE0 && second < 0xA0) || (first == 0xED && second >= 0xA0) ||
                         (first == 0xF0 && second < 0x90) || (first == 0xF4 && second >= 0x90);
    return isWrong ? 0 : length;
}

void AppendUtf8(std::string& text, char32_t character) {
    if (character > 0x10FFFF || IsHighSurrogate(character) || IsLowSurrogate(character))
        character = kReplacementCharacter;
    text += FromCodePoints({&character, 1});
}

std::string Utf8FromMarked(std::string_view bytes) {
    for (const auto& encoding : kEncodings)
        if (bytes.starts_with(encoding.Mark))
            return Decode(bytes.substr(encoding.Mark.size()), encoding);
    return {};
}

} // namespace Brindle::Json
