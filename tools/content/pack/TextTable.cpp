/*
 * Reads the text files of the game and then those of the framework into one map from key to
 * translations, and collects what is wrong with them, each with file and line. The order matters:
 * a key that the game has already is skipped in the framework's files, so the game's wording wins.
 * A fault doesn't stop the reading, and a key whose texts are unusable still enters the map,
 * without translations. The constructor does all of this, and the lookups afterwards only read the
 * map.
 */
#include "tools/content/pack/TextTable.h"

#include "tools/content/pack/JsonFaults.h"

#include "framework/core/utils/StringUtils.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/graphics/TextLayout.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <regex>
#include <set>
#include <string_view>

using namespace Engine;
using Brindle::StringUtils;
namespace fs = std::filesystem;

namespace {

using Placeholders = std::set<std::string>;

/// What stands in braces. A translation may turn their order round, but it needs them all.
Placeholders PlaceholdersOf(const std::string& text) {
    Placeholders placeholders;
    // "{0} of {1}" gives "{0}" and "{1}", and a repeated one counts once. A brace that is never
    // closed takes the rest of the text: "a {b" gives "{b".
    for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
        placeholders.insert(text.substr(at, std::min(text.find('}', at), text.size()) - at + 1));
    return placeholders;
}

/// Those that most translations have.
Placeholders UsualPlaceholders(const std::map<std::string, std::string>& translations) {
    std::map<Placeholders, int> uses;
    for (const auto& [language, text] : translations)
        ++uses[PlaceholdersOf(text)];
    // If two of three translations have {0} and one has none, {0} is usual. On a tie the set that
    // sorts first wins, so with one of each it is the empty one.
    return uses.empty() ? Placeholders()
                        : std::ranges::max_element(uses, {}, [](const auto& use) { return use.second; })->first;
}

/// Of a file that is no JSON: whatever a group follows.
std::vector<std::string> KeysIn(const std::string& text) {
    // In `"title": {` this finds title. It needs no valid JSON around it, so keys behind the slip
    // are found as well.
    static const std::regex key(R"re("([^"\n]+)"\s*:\s*\{)re");
    std::vector<std::string> keys;
    for (std::sregex_iterator match(text.begin(), text.end(), key), end; match != end; ++match)
        keys.push_back(match->str(1));
    return keys;
}

std::vector<fs::path> TextFiles(const fs::path& content) {
    std::vector<fs::path> files;
    std::error_code missing;
    // With the error code, a folder that doesn't exist gives an empty walk instead of an
    // exception.
    for (const auto& entry : fs::recursive_directory_iterator(content, missing)) {
        const fs::path& file = entry.path();
        if (file.extension() == ".json" && (file.filename() == "texts.json" || file.parent_path() == content / "texts"))
            files.push_back(file);
    }
    // The order of a directory walk isn't specified. Sorting makes the faults come in the same
    // order each time, and settles which of two files with the same key is read last.
    std::ranges::sort(files);
    return files;
}

} // namespace

TextTable::TextTable(std::vector<std::string> languages) : _languages(std::move(languages)) {
    const Application& application = Application::Current();
    for (const fs::path& file : TextFiles(application.packagedFolder))
        Read(file, false);
    for (const fs::path& file : TextFiles(application.frameworkFolder))
        Read(file, true);
}

void TextTable::Read(const fs::path& file, bool isShared) {
    const std::string text = ReadWholeFile(file).value_or("");
    const auto addFault = [&](int line, const std::string& fault) {
        _faults.push_back(file.string() + ":" + std::to_string(line) + ": " + fault);
    };
    const std::vector<JsonFault> slips = FindJsonFaults(text);
    for (const JsonFault& slip : slips)
        addFault(slip.Line, slip.Text);
    // Without exceptions a broken text gives a discarded value, which is no object. A text that
    // only repeats keys does parse, so its entries are still read below.
    const auto entries = nlohmann::json::parse(text, nullptr, false);
    if (!entries.is_object()) {
        // What the texts say is lost, but not that they are there.
        for (const std::string& key : KeysIn(text))
            _texts.try_emplace(key);
        return;
    }
    for (const auto& [key, value] : entries.items()) {
        if (isShared && Has(key))
            continue;
        const auto addFaultOfKey = [&](const std::string& fault) {
            // The line is that of the first place where the key stands in quotes.
            addFault(LineAt(text, text.find('"' + key + '"')), "'" + key + "' " + fault);
        };
        if (!value.is_object() || !std::ranges::all_of(value, [](const auto& each) { return each.is_string(); })) {
            addFaultOfKey("takes a text for each language");
            // try_emplace leaves translations alone that another file has already given for this
            // key.
            _texts.try_emplace(key);
            continue;
        }
        Translations translations;
        for (const auto& [language, translation] : value.items())
            if (!isShared || Speaks(language)) // the framework speaks more languages than a game may want
                translations[language] = translation.get<std::string>();
        // Check must come before the key is stored: it takes a key that is already in the map for
        // one from another file.
        Check(key, translations, addFaultOfKey);
        // Of two files of the game with the same key, the one read later replaces the translations
        // of the other.
        _texts[key] = std::move(translations);
    }
}

bool TextTable::Speaks(const std::string& language) const { return std::ranges::count(_languages, language) > 0; }

void TextTable::Check(const std::string& key, const Translations& translations,
                      const std::function<void(const std::string& fault)>& addFault) const {
    if (Has(key))
        addFault("stands in another file, too");
    for (const std::string& language : _languages)
        if (!translations.contains(language))
            addFault("has no text in '" + language + "'");
    const Placeholders placeholders = UsualPlaceholders(translations);
    // Each language gets at most one fault, the first that applies. An empty text is therefore not
    // also blamed for its lack of placeholders.
    for (const auto& [language, text] : translations)
        if (!Speaks(language))
            addFault("has a text in '" + language + "', which the game doesn't speak");
        else if (StringUtils::Trim(text).empty())
            addFault("has an empty text in '" + language + "'");
        else if (PlaceholdersOf(text) != placeholders)
            addFault("has other placeholders in '" + language + "'");
        else if (const std::string fault = FaultOfTags(text); !fault.empty())
            addFault(fault + " in '" + language + "'");
}

std::vector<std::string> TextTable::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, translations] : _texts)
        keys.push_back(key);
    return keys;
}

// Gives the text in the first of the table's languages, so there must be one. An unknown key and a
// key without that translation both give an empty string.
std::string TextTable::TextOf(const std::string& key) const {
    const auto found = _texts.find(key);
    if (found == _texts.end() || !found->second.contains(_languages.front()))
        return {};
    return found->second.at(_languages.front());
}

// Keys without a text in this language are left out and not given an empty one, so a language that
// no entry has gives an empty map.
std::map<std::string, std::string> TextTable::TextsOf(const std::string& language) const {
    std::map<std::string, std::string> texts;
    for (const auto& [key, translations] : _texts)
        if (const auto text = translations.find(language); text != translations.end())
            texts[key] = text->second;
    return texts;
}
