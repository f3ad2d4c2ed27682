#include "framework/core/utils/Unicode.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cstdint>

namespace Brindle {
namespace {

std::string Map(std::string_view text, UChar32 (*change)(UChar32)) {
    std::u32string codePoints = ToCodePoints(text);
    std::transform(codePoints.begin(), codePoints.end(), codePoints.begin(),
                   [change](char32_t c) { return static_cast<char32_t>(change(static_cast<UChar32>(c))); });
    return FromCodePoints(codePoints);
}

} // namespace

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codePoints;
    codePoints.reserve(text.size());
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(text.data());
    for (size_t i = 0; i < text.size();) {
        UChar32 c;
        U8_NEXT_OR_FFFD(bytes, i, text.size(), c);
        codePoints += static_cast<char32_t>(c);
    }
    return codePoints;
}

std::string FromCodePoints(std::u32string_view codePoints) {
    std::string text;
    text.reserve(codePoints.size());
    for (const char32_t c : codePoints) {
        char bytes[U8_MAX_LENGTH];
        size_t count = 0;
        U8_APPEND_UNSAFE(bytes, count, c);
        text.append(bytes, count);
    }
    return text;
}

std::string ToUpper(std::string_view text) { return Map(text, u_toupper); }

std::string ToLower(std::string_view text) { return Map(text, u_tolower); }

} // namespace Brindle
