/*
 * Keeps a handful of texts in a vector, so each lookup is a linear scan and the order of first
 * insertion is kept. Both the constructor and FromQuery add through Set, so a key occurs once, and
 * a repeated one takes the later text at its old place.
 */
#include "framework/core/utils/TextDictionary.h"

#include <algorithm>

namespace Brindle {

TextDictionary::TextDictionary(std::initializer_list<Entry> entries) {
    for (const auto& [key, value] : entries)
        Set(key, value);
}

TextDictionary TextDictionary::FromQuery(std::string_view query, const Strings::QueryConfig& config) {
    if (const size_t start = query.rfind(config.Start); start != std::string_view::npos)
        query.remove_prefix(start + 1);
    TextDictionary texts;
    for (const std::string_view piece : StringUtils::Split(query, config.Separator)) {
        const auto parts = StringUtils::Split(piece, config.Assign);
        // An empty piece, as in the middle of "a=1&&b=2", adds nothing, while "a" without an
        // assign sign gets an empty text.
        if (!piece.empty())
            texts.Set(StringUtils::UnescapeUriData(parts[0]),
                      parts.size() > 1 ? StringUtils::UnescapeUriData(parts[1]) : std::string());
    }
    return texts;
}

std::string TextDictionary::Get(std::string_view key) const {
    const auto found = Find(key);
    return found != _entries.end() ? found->second : std::string();
}

void TextDictionary::Set(std::string key, std::string value) {
    const auto found = std::ranges::find(_entries, key, &Entry::first);
    if (found != _entries.end())
        found->second = std::move(value);
    else
        _entries.emplace_back(std::move(key), std::move(value));
}

std::optional<std::string> TextDictionary::Take(std::string_view key) {
    const auto found = Find(key);
    if (found == _entries.end())
        return std::nullopt;
    // Copied before the erase, which makes the iterator and its text invalid.
    std::string value = found->second;
    _entries.erase(found);
    return value;
}

std::vector<TextDictionary::Entry>::const_iterator TextDictionary::Find(std::string_view key) const {
    return std::ranges::find(_entries, key, &Entry::first);
}

} // namespace Brindle
