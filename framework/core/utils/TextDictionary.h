#pragma once

#include "framework/core/utils/StringUtils.h"

#include <initializer_list>
#include <optional>
#include <utility>

namespace Brindle {

/// Texts under names, in the order in which the names came. For a handful of them.
class TextDictionary {
public:
    using Entry = std::pair<std::string, std::string>;

    TextDictionary() = default;
    TextDictionary(std::initializer_list<Entry> entries);

    /// Reads "key=value&key=value", or what follows the last "?"; of pairs with the same key the last one counts.
    static TextDictionary FromQuery(std::string_view query, const Strings::QueryConfig& config = {});

    bool Contains(std::string_view key) const { return Find(key) != _entries.end(); }
    /// Empty when the key is missing.
    std::string Get(std::string_view key) const;
    void Set(std::string key, std::string value);
    /// Removes the entry and gives its text; none when the key is missing.
    std::optional<std::string> Take(std::string_view key);

    bool IsEmpty() const { return _entries.empty(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

    bool operator==(const TextDictionary&) const = default;

private:
    std::vector<Entry>::const_iterator Find(std::string_view key) const;

    std::vector<Entry> _entries;
};

} // namespace Brindle
