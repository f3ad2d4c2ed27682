/*
 * Converts between UTF-8 and code points and handles texts by the characters a reader sees, with
 * the tables of ICU. CharacterEnds finds the boundaries on which splitting, counting and cutting
 * rest. Changes of case and the removal of accents go through code points and back to UTF-8.
 */
#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <unicode/bytestream.h>
#include <unicode/normalizer2.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utext.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cstdint>

namespace Brindle {
namespace {

// One code point becomes exactly one other, so "ß" stays "ß" in capitals. The number of bytes may
// still change.
std::string Map(std::string_view text, UChar32 (*change)(UChar32)) {
    std::u32string codePoints = ToCodePoints(text);
    std::transform(codePoints.begin(), codePoints.end(), codePoints.begin(),
                   [change](char32_t c) { return static_cast<char32_t>(change(static_cast<UChar32>(c))); });
    return FromCodePoints(codePoints);
}

/// The offset behind each character.
std::vector<size_t> CharacterEnds(std::string_view text) {
    std::vector<size_t> ends;
    // Plain ASCII needs no rules, since each byte is a character. The exception is "\r\n", which
    // counts as one, so a text with "\r" takes the long way.
    if (std::ranges::all_of(text, [](unsigned char c) { return c < 0x80 && c != '\r'; })) {
        for (size_t end = 1; end <= text.size(); ++end)
            ends.push_back(end);
        return ends;
    }
    UErrorCode status = U_ZERO_ERROR;
    // An ICU iterator holds its text and position, so each thread opens its own and keeps it for
    // later calls.
    thread_local const icu::LocalUBreakIteratorPointer breaks(ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &status));
    const icu::LocalUTextPointer source(
        utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &status));
    if (breaks.isValid())
        ubrk_setUText(breaks.getAlias(), source.getAlias(), &status);
    // Opening is tried once per thread. After a failure later calls find a fresh status but still
    // no iterator, hence both checks.
    if (!breaks.isValid() || U_FAILURE(status))
        throw InvalidOperationException("The rules for splitting texts are missing.");
    // Positions in a UTF-8 source are byte offsets: "e" with a combining acute accent gives the
    // single end 3.
    for (std::int32_t end; (end = ubrk_next(breaks.getAlias())) != UBRK_DONE;)
        ends.push_back(static_cast<size_t>(end));
    return ends;
}

} // namespace

std::vector<std::string> SplitCharacters(std::string_view text) {
    std::vector<std::string> characters;
    size_t start = 0;
    for (const size_t end : CharacterEnds(text)) {
        characters.emplace_back(text.substr(start, end - start));
        start = end;
    }
    return characters;
}

size_t CountCharacters(std::string_view text) { return CharacterEnds(text).size(); }

std::string FirstCharacters(std::string_view text, size_t count) {
    const auto ends = CharacterEnds(text);
    // A count of 0 is handled apart, because `ends[count - 1]` would lie outside the list.
    return std::string(count >= ends.size() ? text : text.substr(0, count == 0 ? 0 : ends[count - 1]));
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codePoints;
    codePoints.reserve(text.size());
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(text.data());
    for (size_t i = 0; i < text.size();) {
        UChar32 c;
        // Moves `i` on by at least one byte, broken input included, so the loop ends.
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
        // Writes one to four bytes without checking the value, so callers have to pass valid code
        // points.
        U8_APPEND_UNSAFE(bytes, count, c);
        text.append(bytes, count);
    }
    return text;
}

std::string ToUpper(std::string_view text) { return Map(text, u_toupper); }

std::string ToLower(std::string_view text) { return Map(text, u_tolower); }

bool IsLetter(char32_t character) { return u_isalpha(static_cast<UChar32>(character)); }

std::string WithoutAccents(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    std::string parts; // an accent stands behind its letter
    icu::StringByteSink<std::string> sink(&parts);
    icu::Normalizer2::getNFDInstance(status)->normalizeUTF8(0, {text.data(), static_cast<std::int32_t>(text.size())},
                                                            sink, nullptr, status);
    std::u32string plain;
    for (const char32_t part : ToCodePoints(parts)) {
        // "ß" has no decomposition and is replaced by hand. "É" has become "E" and U+0301, whose
        // combining class is 230, so just the "E" stays.
        if (part == U'ß')
            plain += U"ss";
        else if (u_getCombiningClass(static_cast<UChar32>(part)) == 0)
            plain += part;
    }
    return FromCodePoints(plain);
}

} // namespace Brindle
