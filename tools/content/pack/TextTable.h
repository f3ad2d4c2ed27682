#pragma once

// The texts of the game as their authors write them: each feature's texts.json, and the files in assets/texts, give
// each key its text in every language. The framework brings texts of its own, for keys that the game doesn't have.

#include <filesystem>
#include <map>
#include <string>
#include <vector>

class TextTable {
public:
    /// Writes to the console what is wrong, and goes on.
    explicit TextTable(std::vector<std::string> languages);

    int FaultCount() const { return _faultCount; }
    bool Has(const std::string& key) const { return _texts.contains(key); }
    std::vector<std::string> Keys() const;

    const std::vector<std::string>& Languages() const { return _languages; }
    std::map<std::string, std::string> TextsOf(const std::string& language) const;

private:
    using Translations = std::map<std::string, std::string>; // by language

    /// Of a file that every game shares, what the game says itself is left out.
    void Read(const std::filesystem::path& file, bool isShared);
    bool Speaks(const std::string& language) const;
    void Check(const std::filesystem::path& file, const std::string& key, const Translations& translations);
    void AddFault(const std::filesystem::path& file, const std::string& fault);

    std::vector<std::string> _languages;
    std::map<std::string, Translations> _texts;
    int _faultCount = 0;
};
