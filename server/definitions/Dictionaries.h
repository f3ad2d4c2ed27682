#pragma once

// What words mean, from Debian's dictionary packages, read where they lie (tools/setup installs them).

#include <map>
#include <memory>
#include <string>

namespace Server {

class IDictionary;

class Dictionaries {
public:
    Dictionaries();
    ~Dictionaries();

    /// The first one or two senses of a word as it stands on the board ("STRASSE"), a line each. Empty when the word or
    /// the language isn't known. A language is read when it is first asked for.
    std::string Define(const std::string& language, const std::string& word);

private:
    std::map<std::string, std::unique_ptr<IDictionary>> _byLanguage;
};

} // namespace Server
