#pragma once

// The texts of the game as their authors write them: each feature's texts.json, and the files in assets/texts, give
// each key its text in every language.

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

    void Read(const std::string& file);
    void Check(const std::string& file, const std::string& key, const Translations& translations);
    void AddFault(const std::string& file, const std::string& fault);

    std::vector<std::string> _languages;
    std::map<std::string, Translations> _texts;
    int _faultCount = 0;
};
