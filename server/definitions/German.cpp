// FreeDict's German-French dictionary, in which each French line is followed by its senses in German:
//
//     Wort /vɔʁt/ <n, neut>
//     1. French words 2.
//     a sense
//      3.
//     another sense
//     2. other French words
//     a third sense

#include "server/definitions/IDictionary.h"

#include <algorithm>
#include <zlib.h>

namespace Server {
namespace {

const std::string kFile = "/usr/share/dictd/freedict-deu-fra.dict.dz";

constexpr Replacement kGermanLetters[] = {{"à", "a"}, {"é", "e"}, {"ß", "ss"}};
constexpr Replacement kGermanEndings[] = {{"ten", "en"}, {"test", "en"}, {"te", "en"}, {"est", "en"}, {"et", "en"},
                                          {"t", "en"},   {"st", "en"},   {"t", "n"},   {"te", "n"},   {"e", ""},
                                          {"e", "en"},   {"n", ""},      {"en", ""},   {"s", ""},     {"es", ""},
                                          {"er", ""},    {"em", ""},     {"r", ""},    {"ern", ""},   {"", "en"}};
/// How vulgar senses are marked, and what gives the unmarked ones away.
constexpr std::string_view kGermanVulgar[] = {
    "derb",         "vulgär",           "abwertend",       "Schimpfwort",      "diskriminierend",
    "Geschlechtsv", "Geschlechtsorgan", "Geschlechtsteil", " geschlechtliche", "Prostitu",
    "sexuell",      "erotisch",         "koitieren",       "erigiert",         "Penis",
    "Skrotum",      "Brustwarze",       "Menstruation",    "des Gesäßes",      "Gesäßh",
    "Gesäßb",       "Exkremente)",      "Kokain",          "Cannabis",         "exekutieren",
    "weißen Rasse"};

std::string Unpack() {
    const gzFile file = gzopen(kFile.c_str(), "rb");
    if (!file)
        return ReadDictionaryFile(kFile); // says that it is missing
    std::string text;
    char buffer[1 << 16];
    for (int size; (size = gzread(file, buffer, sizeof buffer)) > 0;)
        text.append(buffer, size);
    gzclose(file);
    return text;
}

bool IsHeadline(std::string_view line) {
    return line.find(" /") != line.npos ? line.ends_with('/') || line.ends_with('>')
                                        : line.ends_with('>') && line.find(" <") != line.npos;
}

bool IsNumbered(std::string_view line) {
    const size_t end = line.find_first_not_of(" 0123456789");
    return end != 0 && end != line.npos && line[end] == '.';
}

/// Some senses refer to others by their numbers, which aren't shown.
bool IsUsable(std::string_view sense) {
    return sense.find('[') == sense.npos &&
           std::ranges::none_of(kGermanVulgar, [&](std::string_view mark) { return sense.find(mark) != sense.npos; });
}

/// Some say which of their word's plurals they have; those aren't shown, either.
std::string_view WithoutPluralNumber(std::string_view sense) {
    for (const std::string_view mark : {"Plural 1: ", "Plural 2: ", "nur Plural 1: ", "nur Plural 2: "})
        if (sense.starts_with(mark))
            return sense.substr(mark.size());
    return sense;
}

} // namespace

std::unique_ptr<IDictionary> OpenGerman() {
    auto dictionary = std::make_unique<Headwords>(kGermanLetters, kGermanEndings);
    const std::string text = Unpack();
    const std::vector<std::string_view> lines = Split(text, '\n');
    for (size_t i = 0; i < lines.size(); ++i) {
        const std::string_view headline = lines[i];
        const std::string headword(headline.substr(0, std::min(headline.find(" /"), headline.find(" <"))));
        if (!IsHeadline(headline) || headword.find(' ') != headword.npos)
            continue;
        std::vector<std::string> senses;
        for (size_t next = i + 2; next < lines.size() && !IsHeadline(lines[next]) && senses.size() < 2; ++next)
            if (!IsNumbered(lines[next]) && IsUsable(lines[next]))
                senses.emplace_back(WithoutPluralNumber(lines[next]));
        dictionary->Add(headword, std::move(senses));
    }
    return dictionary;
}

} // namespace Server
