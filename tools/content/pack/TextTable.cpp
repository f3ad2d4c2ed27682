#include "tools/content/pack/TextTable.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>
#include <string_view>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

/// The numbers in braces. A translation may turn their order round, but it needs them all.
std::set<char> PlaceholdersOf(const std::string& text) {
    std::set<char> placeholders;
    for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
        if (at + 1 < text.size())
            placeholders.insert(text[at + 1]);
    return placeholders;
}

std::vector<fs::path> TextFiles(const fs::path& content) {
    std::vector<fs::path> files;
    std::error_code missing;
    for (const auto& entry : fs::recursive_directory_iterator(content, missing)) {
        const fs::path& file = entry.path();
        if (file.extension() == ".json" && (file.filename() == "texts.json" || file.parent_path() == content / "texts"))
            files.push_back(file);
    }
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
    try {
        const auto entries = nlohmann::json::parse(ReadWholeFile(file).value_or(""));
        for (const auto& [key, value] : entries.items()) {
            if (isShared && Has(key))
                continue;
            auto translations = value.get<Translations>();
            if (isShared) // the framework speaks more languages than a game may want
                std::erase_if(translations, [&](const auto& text) { return !Speaks(text.first); });
            Check(file, key, translations);
            _texts[key] = std::move(translations);
        }
    } catch (const nlohmann::json::exception& error) {
        AddFault(file, error.what());
    }
}

bool TextTable::Speaks(const std::string& language) const { return std::ranges::count(_languages, language) > 0; }

void TextTable::Check(const fs::path& file, const std::string& key, const Translations& translations) {
    if (Has(key))
        AddFault(file, "'" + key + "' stands in another file, too");
    for (const std::string& language : _languages)
        if (!translations.contains(language))
            AddFault(file, "'" + key + "' has no text in '" + language + "'");
    for (const auto& [language, text] : translations)
        if (!Speaks(language))
            AddFault(file, "'" + key + "': the game doesn't speak '" + language + "'");
        else if (PlaceholdersOf(text) != PlaceholdersOf(translations.begin()->second))
            AddFault(file, "'" + key + "' has other placeholders in '" + language + "'");
}

void TextTable::AddFault(const fs::path& file, const std::string& fault) {
    Console::Error(file.string() + ": " + fault);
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
