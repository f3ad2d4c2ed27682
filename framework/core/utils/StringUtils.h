#pragma once

#include "framework/Forward.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Strings {

/// The signs of a query text: "?key=value&key=value".
struct QueryConfig {
    char Start = '?';
    char Separator = '&';
    char Assign = '=';
};

class StringUtils {
public:
    /// Writes a map or list of text pairs, escaped and without the start sign.
    template <class Pairs>
    static std::string ToQuery(const Pairs& parms, const QueryConfig& config = {}) {
        std::string query;
        for (const auto& [key, value] : parms) {
            if (!query.empty())
                query += config.Separator;
            query.append(EscapeUriData(key)).append(1, config.Assign).append(EscapeUriData(value));
        }
        return query;
    }

    /// Reads what follows the last start sign; of pairs with the same key the last one counts.
    static void ToQueryDictionary(std::string_view query, std::map<std::string, std::string>& dict,
                                  const QueryConfig& config = {});
    static std::map<std::string, std::string> ToQueryDictionary(std::string_view query, const QueryConfig& config = {});

    /// Writes every character but ASCII letters, digits and "-_.~" as "%XX".
    static std::string EscapeUriData(std::string_view text);
    static std::string UnescapeUriData(std::string_view text);

    /// Without the white space at both ends.
    static std::string_view Trim(std::string_view text);

    /// The pieces between the separators, empty ones included.
    static std::vector<std::string_view> Split(std::string_view text, char separator);

    static bool IsWildcard(std::string_view path);

    /// Compares without regard to case: "?" is any character, "*" any run of them within one part of a path,
    /// "**" also across parts.
    static bool GlobMatch(std::string_view pattern, std::string_view value);

    /// True when either text begins (ends) with the other.
    static bool StartsWithNoAlloc(std::string_view a, std::string_view b);
    static bool EndsWithNoAlloc(std::string_view a, std::string_view b);

    static bool IsUpperInvariant(char c) { return c >= 'A' && c <= 'Z'; }

    /// "config.MaxLives" as "config.max_lives".
    static std::string ToSnakeCase(std::string_view str, bool trimUnderscores = false);
    /// "config.max_lives" as "Config.MaxLives".
    static std::string ToCamelCase(std::string_view str);

    static std::string RemovePrefix(std::string_view str, std::string_view prefix);
    static std::string RemoveSuffix(std::string_view str, std::string_view suffix);

    /// Writes each pair of a map or list for logs: {0} is the key and {1} the value. An empty format is "{0}='{1}' ".
    template <class Pairs>
    static std::string ToFormatString(const Pairs& items, std::string_view format = {}) {
        std::string text;
        for (const auto& [key, value] : items)
            text += FormatPair(format, key, value);
        return text;
    }

private:
    static std::string FormatPair(std::string_view format, std::string_view key, std::string_view value);
};

} // namespace Brindle::Strings

namespace Brindle {
using Strings::StringUtils;
} // namespace Brindle
