#pragma once

// What words mean, from Debian's dictionary packages, read where they lie (tools/setup installs them). Where those have
// nothing, or nothing that helps, our own definitions stand in `assets/dictionary/definitions`.

#include <filesystem>
#include <map>
#include <memory>
#include <string>

namespace Server {

class IDictionary;

class Dictionaries {
public:
    explicit Dictionaries(std::filesystem::path ownDefinitions);
    ~Dictionaries();

    /// The first one or two senses of a word as it stands on the board ("STRASSE"), a line each. Empty when the word or
    /// the language isn't known. A language is read when it is first asked for.
    std::string Define(const std::string& language, const std::string& word);

private:
    std::unique_ptr<IDictionary> Open(const std::string& language) const;

    std::filesystem::path _ownDefinitions;
    std::map<std::string, std::unique_ptr<IDictionary>> _byLanguage;
};

} // namespace Server
