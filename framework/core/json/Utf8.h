#pragma once

// Where bytes become text: whatever comes in, texts hold valid UTF-8 afterwards.

#include "framework/Forward.h"

#include <string>
#include <string_view>

namespace Brindle::Json {

inline constexpr char32_t kReplacementCharacter = 0xFFFD;

constexpr bool IsHighSurrogate(char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
constexpr bool IsLowSurrogate(char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; }
constexpr char32_t JoinSurrogates(char32_t high, char32_t low) {
    return 0x10000 + ((high - 0xD800) << 10) + low - 0xDC00;
}

/// Bytes of the character that begins here; 0 when it is malformed.
size_t Utf8Length(const char* begin, const char* end);

/// Surrogates and numbers beyond Unicode become the replacement character.
void AppendUtf8(std::string& text, char32_t character);

/// The text after a UTF-16 or UTF-32 byte-order mark as UTF-8; empty when there is no such mark.
std::string Utf8FromMarked(std::string_view bytes);

} // namespace Brindle::Json
