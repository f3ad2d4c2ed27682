/*
 * Stateless helpers for query texts, URI escapes, wildcards and the casing of names. `Split` and
 * `Trim` return views into the caller's text, which must outlive them; the other text results are
 * new strings. Wildcard matching first brings both sides to upper case and code points, then
 * `Match` works through the pattern recursively.
 */
#include "framework/core/utils/StringUtils.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/TextDictionary.h"
#include "framework/core/utils/Unicode.h"

#include <algorithm>
#include <charconv>

namespace Brindle::Strings {
namespace {

constexpr char32_t kDirectorySeparator = U'/';

bool IsUnreserved(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') ||
           std::string_view("-_.~").find(c) != std::string_view::npos;
}

/// Replaces every "**" by "*"; false when there was none.
bool LowerDoubleStars(std::u32string& pattern) {
    bool isFound = false;
    for (size_t i = 0; (i = pattern.find(U"**", i)) != std::u32string::npos; ++i) {
        pattern.erase(i, 1);
        isFound = true;
    }
    return isFound;
}

bool HaveSamePartCount(std::u32string_view a, std::u32string_view b) {
    return std::count(a.begin(), a.end(), kDirectorySeparator) == std::count(b.begin(), b.end(), kDirectorySeparator);
}

bool Match(std::u32string pattern, std::u32string_view value) {
    if (!LowerDoubleStars(pattern) && !HaveSamePartCount(pattern, value))
        return false;
    for (size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] == U'*') {
            // Tries the rest of the pattern on every possible remainder, the shortest first, down
            // to a star that stands for nothing. For "A*C" and "ABC" the remainder "" fails and
            // "C" fits.
            for (size_t cut = value.size() + 1; cut-- > i;)
                if (Match(pattern.substr(i + 1), value.substr(cut)))
                    return true;
            return false;
        }
        if (i >= value.size() || (pattern[i] != U'?' && pattern[i] != value[i]))
            return false;
    }
    // The loop ends with the pattern, so a longer value such as "ABC" for "AB" is refused here.
    return pattern.size() == value.size();
}

} // namespace

void StringUtils::ToQueryDictionary(std::string_view query, std::map<std::string, std::string>& dict,
                                    const QueryConfig& config) {
    // Keys already in `dict` are overwritten, and those the query doesn't name stay.
    for (const auto& [key, value] : TextDictionary::FromQuery(query, config))
        dict[key] = value;
}

std::map<std::string, std::string> StringUtils::ToQueryDictionary(std::string_view query, const QueryConfig& config) {
    std::map<std::string, std::string> dict;
    ToQueryDictionary(query, dict, config);
    return dict;
}

// Works byte by byte, so a UTF-8 letter of two bytes becomes two escapes: "é" gives "%C3%A9".
std::string StringUtils::EscapeUriData(std::string_view text) {
    constexpr std::string_view kDigits = "0123456789ABCDEF";
    std::string escaped;
    for (const char c : text) {
        // `char` may be signed, and a negative value would make a wrong index into the digits.
        const auto byte = static_cast<unsigned char>(c);
        if (IsUnreserved(c))
            escaped += c;
        else
            escaped.append(1, '%').append(1, kDigits[byte >> 4]).append(1, kDigits[byte & 15]);
    }
    return escaped;
}

// What is no full escape stays as it is: "%41%" gives "A%", and "%zz" is unchanged. A "+" isn't
// turned into a blank.
std::string StringUtils::UnescapeUriData(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            plain += static_cast<char>(byte);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// There is always one part more than separators: "a,,b" gives "a", "" and "b", and an empty text
// gives one empty part.
std::vector<std::string_view> StringUtils::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

std::string_view StringUtils::Trim(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\n\v\f\r";
    const size_t begin = text.find_first_not_of(kBlanks);
    if (begin == std::string_view::npos)
        return {};
    return text.substr(begin, text.find_last_not_of(kBlanks) - begin + 1);
}

bool StringUtils::IsWildcard(std::string_view path) { return path.find_first_of("?*") != std::string_view::npos; }

// Code points let "?" stand for a whole non-ASCII letter instead of one of its bytes.
bool StringUtils::GlobMatch(std::string_view pattern, std::string_view value) {
    return Match(ToCodePoints(ToUpper(pattern)), ToCodePoints(ToUpper(value)));
}

// Works both ways: it also holds when `b` is the longer text and starts with `a`. An empty text
// fits any other.
bool StringUtils::StartsWithNoAlloc(std::string_view a, std::string_view b) {
    return a.starts_with(b) || b.starts_with(a);
}

bool StringUtils::EndsWithNoAlloc(std::string_view a, std::string_view b) { return a.ends_with(b) || b.ends_with(a); }

// Each capital starts a word unless it comes first or follows "." or "_": "Foo.BarID" becomes
// "foo.bar_i_d".
std::string StringUtils::ToSnakeCase(std::string_view str, bool trimUnderscores) {
    std::string snake;
    bool isAtBoundary = true;
    for (const char c : str) {
        if (IsUpperInvariant(c)) {
            if (!isAtBoundary)
                snake += '_';
            snake += static_cast<char>(c - 'A' + 'a');
            isAtBoundary = false;
        } else {
            snake += c;
            isAtBoundary = c == '.' || c == '_';
        }
    }
    if (trimUnderscores) {
        // For nothing but underscores the search finds no position, and the whole text is erased.
        snake.erase(0, snake.find_first_not_of('_'));
        snake.erase(snake.find_last_not_of('_') + 1);
    }
    return snake;
}

// The first letter becomes a capital too; underscores go, while points stay: "my_key.name" becomes
// "MyKey.Name".
std::string StringUtils::ToCamelCase(std::string_view str) {
    std::string camel;
    bool isNextCapital = true;
    for (const char32_t c : ToCodePoints(str)) {
        const std::string letter = FromCodePoints({&c, 1});
        if (c != '_')
            camel += isNextCapital ? ToUpper(letter) : letter;
        isNextCapital = c == '.' || c == '_';
    }
    return camel;
}

// Removes the prefix once at most; a text without it comes back unchanged.
std::string StringUtils::RemovePrefix(std::string_view str, std::string_view prefix) {
    return std::string(str.starts_with(prefix) ? str.substr(prefix.size()) : str);
}

std::string StringUtils::RemoveSuffix(std::string_view str, std::string_view suffix) {
    return std::string(str.ends_with(suffix) ? str.substr(0, str.size() - suffix.size()) : str);
}

// The default ends with a blank, so that pairs can be strung together. A broken format raises a
// `FormatException`.
std::string StringUtils::FormatPair(std::string_view format, std::string_view key, std::string_view value) {
    return Format(format.empty() ? "{0}='{1}' " : format, key, value);
}

} // namespace Brindle::Strings
