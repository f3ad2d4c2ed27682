#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Server {

struct Sense {
    /// The word that is explained, where it is another form than the one asked for.
    std::string BaseForm;
    std::string Text;
};

class IDictionary {
public:
    virtual ~IDictionary() = default;
    /// The commonest first, and none that is vulgar. The word is in lower case.
    virtual std::vector<Sense> Senses(const std::string& word) const = 0;
    virtual void Redefine(const std::string& headword, std::vector<std::string> senses) = 0;
};

// These raise `std::runtime_error` when their package is missing.
std::unique_ptr<IDictionary> OpenEnglish();
std::unique_ptr<IDictionary> OpenGerman();
std::unique_ptr<IDictionary> OpenSpanish();

/// One text in place of another: an ending and that of the base form, or a letter and what the board shows for it.
struct Replacement {
    std::string_view From;
    std::string_view To;
};

/// A dictionary that knows base forms, and reaches other forms through their endings.
class Headwords : public IDictionary {
public:
    /// The first ending that leads to a headword counts.
    Headwords(std::span<const Replacement> letters, std::span<const Replacement> endings)
        : _letters(letters), _endings(endings) {}

    void Add(const std::string& headword, std::vector<std::string> senses);
    std::vector<Sense> Senses(const std::string& word) const override;
    void Redefine(const std::string& headword, std::vector<std::string> senses) override;

private:
    struct Entry {
        std::string Headword;
        std::vector<std::string> Senses;
    };

    std::vector<Sense> Find(const std::string& key, bool isBaseForm) const;

    std::span<const Replacement> _letters;
    std::span<const Replacement> _endings;
    std::multimap<std::string, Entry> _entries;
};

std::string ToLower(std::string word);
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string ReadDictionaryFile(const std::string& path);

} // namespace Server
