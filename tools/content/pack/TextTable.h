#pragma once

// The texts of the game as their authors write them: each feature's texts.json, and the files in assets/texts, give
// each key its text in every language. The framework brings texts of its own, for keys that the game doesn't have.

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

class TextTable {
public:
    explicit TextTable(std::vector<std::string> languages);

    /// "assets/store/texts.json:12: 'offer.title' has no text in 'de'". All else of the file counts.
    const std::vector<std::string>& Faults() const { return _faults; }
    bool Has(const std::string& key) const { return _texts.contains(key); }
    std::vector<std::string> Keys() const;
    /// In the first language; empty without one.
    std::string TextOf(const std::string& key) const;

    const std::vector<std::string>& Languages() const { return _languages; }
    std::map<std::string, std::string> TextsOf(const std::string& language) const;

private:
    using Translations = std::map<std::string, std::string>; // by language

    /// Of a file that every game shares, what the game says itself is left out.
    void Read(const std::filesystem::path& file, bool isShared);
    bool Speaks(const std::string& language) const;
    void Check(const std::string& key, const Translations& translations,
               const std::function<void(const std::string& fault)>& addFault) const;

    std::vector<std::string> _languages;
    std::map<std::string, Translations> _texts;
    std::vector<std::string> _faults;
};
