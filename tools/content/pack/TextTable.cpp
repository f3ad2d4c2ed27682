#include "tools/content/pack/TextTable.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Console.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>
#include <string_view>

using namespace Engine;

namespace {

/// The numbers in braces. A translation may turn their order round, but it needs them all.
std::set<char> PlaceholdersOf(const std::string& text) {
    std::set<char> placeholders;
    for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
        if (at + 1 < text.size())
            placeholders.insert(text[at + 1]);
    return placeholders;
}

} // namespace

TextTable::TextTable(std::vector<std::string> languages) : _languages(std::move(languages)) {
    for (const std::string& path : AssetKind::Of(typeid(TextAsset)).Paths())
        if (path.starts_with("texts/") || path.ends_with("/texts"))
            Read(path);
}

void TextTable::Read(const std::string& file) {
    try {
        const auto entries = nlohmann::json::parse(Resources::Load<TextAsset>(file)->Text());
        for (const auto& [key, value] : entries.items()) {
            const auto translations = value.get<Translations>();
            Check(file, key, translations);
            _texts[key] = translations;
        }
    } catch (const nlohmann::json::exception& error) {
        AddFault(file, error.what());
    }
}

void TextTable::Check(const std::string& file, const std::string& key, const Translations& translations) {
    if (Has(key))
        AddFault(file, "'" + key + "' stands in another file, too");
    for (const std::string& language : _languages)
        if (!translations.contains(language))
            AddFault(file, "'" + key + "' has no text in '" + language + "'");
    for (const auto& [language, text] : translations)
        if (std::find(_languages.begin(), _languages.end(), language) == _languages.end())
            AddFault(file, "'" + key + "': the game doesn't speak '" + language + "'");
        else if (PlaceholdersOf(text) != PlaceholdersOf(translations.begin()->second))
            AddFault(file, "'" + key + "' has other placeholders in '" + language + "'");
}

void TextTable::AddFault(const std::string& file, const std::string& fault) {
    Console::Error("assets/" + file + ".json: " + fault);
    ++_faultCount;
}

std::vector<std::string> TextTable::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, translations] : _texts)
        keys.push_back(key);
    return keys;
}

std::map<std::string, std::string> TextTable::TextsOf(const std::string& language) const {
    std::map<std::string, std::string> texts;
    for (const auto& [key, translations] : _texts)
        if (const auto text = translations.find(language); text != translations.end())
            texts[key] = text->second;
    return texts;
}
