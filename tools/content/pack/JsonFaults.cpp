/*
 * Lets nlohmann's parser decide whether a text is JSON, and turns its error into one fault with a
 * line and a short reason. Only a text that parses is scanned again for repeated keys, which the
 * parser accepts without a word. That scan relies on the first step: it trusts brackets and quotes
 * to be in pairs.
 */
#include "tools/content/pack/JsonFaults.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>

namespace {

constexpr std::string_view kBlanks = " \t\r\n";

/// `end` is where the parser stopped, behind what it didn't expect.
JsonFault FaultOfSyntax(std::string_view text, size_t end, std::string_view message) {
    // The parser counts bytes from 1 and may stop behind the end. This keeps the index inside the
    // text, which isn't empty here: with 10 bytes, an end of 11 gives 9 and an end of 0 gives 0.
    const size_t last = std::min(std::max<size_t>(end, 1), text.size()) - 1;
    const bool isClosed = text[last] == '}' || text[last] == ']';
    // In `{"a": 1,}` the parser stops at the bracket, index 8, and this finds the comma at 7. The
    // fault then gets the comma's line, not the bracket's.
    const size_t before = last == 0 ? std::string_view::npos : text.find_last_not_of(kBlanks, last - 1);
    if (isClosed && before != std::string_view::npos && text[before] == ',')
        return {LineAt(text, before), "a comma too many"};
    if (!isClosed && message.find("end of input") == std::string_view::npos &&
        (message.ends_with("; expected '}'") || message.ends_with("; expected ']'")))
        return {LineAt(text, last), "a comma is missing before this"};
    // Keeps only what follows the last dash of the parser's message, or all of it if there is
    // none.
    const size_t reason = message.rfind(" - ");
    return {LineAt(text, last), std::string(message.substr(reason == std::string_view::npos ? 0 : reason + 3))};
}

/// The text is sound otherwise.
std::vector<JsonFault> FindRepeatedKeys(std::string_view text) {
    std::vector<JsonFault> faults;
    // One set for each open object, so the same key may stand in an inner and an outer one.
    std::vector<std::set<std::string_view>> keys; // of the objects around the place
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '{')
            keys.emplace_back();
        else if (text[at] == '}')
            keys.pop_back();
        if (text[at] != '"')
            continue;
        const size_t start = ++at;
        // Skips the character behind a backslash, so that an escaped quote doesn't end the string.
        for (; text[at] != '"'; ++at)
            at += text[at] == '\\';
        const std::string_view quoted = text.substr(start, at - start);
        // Only a string with a colon behind it is a key. Keys are compared as written, without
        // resolving escapes.
        if (text[std::min(text.find_first_not_of(kBlanks, at + 1), text.size() - 1)] == ':' &&
            !keys.back().insert(quoted).second)
            faults.push_back({LineAt(text, start), "'" + std::string(quoted) + "' stands twice"});
    }
    return faults;
}

} // namespace

std::vector<JsonFault> FindJsonFaults(std::string_view text) {
    if (text.find_first_not_of(kBlanks) == std::string_view::npos)
        return {{1, "the file is empty"}};
    try {
        const auto ignored = nlohmann::json::parse(text);
    } catch (const nlohmann::json::parse_error& error) {
        return {FaultOfSyntax(text, error.byte, error.what())};
    }
    return FindRepeatedKeys(text);
}

// Lines count from 1, and a line break at `place` itself isn't counted yet.
int LineAt(std::string_view text, size_t place) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, place), '\n'));
}
