/*
 * Looks up a word's senses in the dictionary of its language and writes them as lines of text.
 * Define opens a dictionary on first use and keeps it; Open lays our own definitions over it
 * through Redefine. Headwords stores entries under a lower-case key with some letters replaced,
 * and tries word endings when the word itself isn't found. Define fills its map without a lock, so
 * calls must not overlap.
 */
#include "server/definitions/Dictionaries.h"

#include "server/base/Basics.h"
#include "server/definitions/IDictionary.h"

namespace Server {
namespace {

const std::map<std::string, std::unique_ptr<IDictionary> (*)()> kLanguages{
    {"en", OpenEnglish}, {"de", OpenGerman}, {"es", OpenSpanish}};

constexpr size_t kMostSenses = 2;
constexpr size_t kShortestStem = 2;

// The pairs apply one after the other, each to the result of the last. The search goes on behind
// the inserted text, so turning "a" into "aa" ends. An empty `from` would be found forever.
std::string Replace(std::string text, std::span<const Replacement> replacements) {
    for (const auto& [from, to] : replacements)
        for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
            text.replace(at, from.size(), to);
    return text;
}

/// "A play's part. | Do something."
std::vector<std::string> SplitSenses(std::string_view text) {
    std::vector<std::string> senses;
    for (std::string_view sense : Split(text, '|')) {
        sense.remove_prefix(sense.starts_with(' ') ? 1 : 0);
        sense.remove_suffix(sense.ends_with(' ') ? 1 : 0);
        senses.emplace_back(sense);
    }
    return senses;
}

} // namespace

Dictionaries::Dictionaries(std::filesystem::path ownDefinitions) : _ownDefinitions(std::move(ownDefinitions)) {}
// Defined here, where IDictionary is a complete type, as the map's unique_ptr needs it to delete
// one.
Dictionaries::~Dictionaries() = default;

std::unique_ptr<IDictionary> Dictionaries::Open(const std::string& language) const try {
    auto dictionary = kLanguages.at(language)();
    const std::string own = ReadFile(_ownDefinitions / (language + ".txt")).value_or("");
    for (const std::string_view line : Split(own, '\n'))
        if (const size_t tab = line.find('\t'); tab != line.npos)
            dictionary->Redefine(std::string(line.substr(0, tab)), SplitSenses(line.substr(tab + 1)));
    return dictionary;
} catch (const std::runtime_error& error) {
    Report(error.what());
    return nullptr;
}

std::string Dictionaries::Define(const std::string& language, const std::string& word) {
    if (!kLanguages.contains(language))
        return "";
    // A language that failed to open stays in the map as null, so it is reported once and not read
    // again for each word.
    if (!_byLanguage.contains(language))
        _byLanguage[language] = Open(language);
    if (!_byLanguage[language])
        return "";

    std::vector<Sense> senses = _byLanguage[language]->Senses(ToLower(word));
    senses.resize(std::min(senses.size(), kMostSenses));
    std::string text;
    for (size_t i = 0; i < senses.size(); ++i) {
        // Numbers appear only with two senses: "1. (go) ..." and "2. ...", where the brackets hold
        // the base form.
        if (senses.size() > 1)
            text += (i > 0 ? "\n" : "") + std::to_string(i + 1) + ". ";
        if (!senses[i].BaseForm.empty())
            text += "(" + senses[i].BaseForm + ") ";
        text += senses[i].Text;
    }
    return text;
}

void Headwords::Add(const std::string& headword, std::vector<std::string> senses) {
    if (!senses.empty())
        _entries.emplace(Replace(ToLower(headword), _letters), Entry{headword, std::move(senses)});
}

void Headwords::Redefine(const std::string& headword, std::vector<std::string> senses) {
    // This drops every entry under the key, also those of other headwords that are spelled alike
    // once their letters are replaced. With no senses given, Add enters nothing and the key stays
    // gone.
    _entries.erase(Replace(ToLower(headword), _letters));
    Add(headword, std::move(senses));
}

std::vector<Sense> Headwords::Senses(const std::string& word) const {
    std::vector<Sense> senses = Find(word, false);
    // The endings are tried in their order until one yields senses. The stem must keep two bytes:
    // for an ending "s", "as" isn't tried, but "cats" is.
    for (const auto& [ending, baseEnding] : _endings)
        if (senses.empty() && word.ends_with(ending) && word.size() >= ending.size() + kShortestStem)
            senses = Find(word.substr(0, word.size() - ending.size()).append(baseEnding), true);
    return senses;
}

/// The first sense of every headword comes before any second one.
std::vector<Sense> Headwords::Find(const std::string& key, bool isBaseForm) const {
    std::vector<Sense> senses;
    const auto [first, last] = _entries.equal_range(key);
    // Entries with senses a1, a2 and b1 give a1, b1, a2, so that Define, which keeps two, shows
    // both headwords.
    for (size_t rank = 0; rank < kMostSenses; ++rank)
        for (const auto& [ignored, entry] : std::ranges::subrange(first, last))
            if (rank < entry.Senses.size())
                senses.push_back({isBaseForm ? entry.Headword : "", entry.Senses[rank]});
    return senses;
}

std::string ToLower(std::string word) {
    for (size_t i = 0; i < word.size(); ++i) {
        const auto byte = static_cast<unsigned char>(word[i]);
        // In UTF-8 these letters are the byte C3 and a second one, which is 32 higher for the
        // small letter: "Ä" is C3 84, "ä" is C3 A4. The end at 9E leaves out "ß", C3 9F.
        const bool isLatin1Capital = i > 0 && word[i - 1] == '\xC3' && byte >= 0x80 && byte <= 0x9E; // "À" to "Þ"
        if ((byte >= 'A' && byte <= 'Z') || isLatin1Capital)
            word[i] = static_cast<char>(byte + 32);
    }
    return word;
}

// Empty parts in the middle are kept, one at the end is not: "a||b" gives "a", "", "b", but "a|"
// gives "a". The parts point into the text, which must outlive them.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

// Open catches this exception and goes on without the language.
std::string ReadDictionaryFile(const std::string& path) {
    if (auto text = ReadFile(path))
        return std::move(*text);
    throw std::runtime_error(path + " is missing: words of that language have no definitions.");
}

} // namespace Server
