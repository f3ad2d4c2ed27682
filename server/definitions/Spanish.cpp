// Debian has no Spanish definitions, so a thesaurus explains each word by others. Its file is in Latin-1:
//
//     word|2
//     -|synonym|synonym (remark)
//     -|synonym

#include "server/definitions/IDictionary.h"

#include <algorithm>

namespace Server {
namespace {

constexpr size_t kMostSynonyms = 4;

constexpr Replacement kSpanishLetters[] = {{"á", "a"}, {"é", "e"}, {"í", "i"}, {"ó", "o"}, {"ú", "u"}, {"ü", "u"}};
constexpr Replacement kSpanishEndings[] = {
    {"s", ""},      {"es", ""},     {"ces", "z"},   {"ando", "ar"}, {"iendo", "er"}, {"iendo", "ir"}, {"ado", "ar"},
    {"ada", "ar"},  {"ados", "ar"}, {"adas", "ar"}, {"ido", "er"},  {"ido", "ir"},   {"ida", "er"},   {"ida", "ir"},
    {"aba", "ar"},  {"aban", "ar"}, {"abas", "ar"}, {"aste", "ar"}, {"aron", "ar"},  {"iste", "er"},  {"iste", "ir"},
    {"amos", "ar"}, {"emos", "er"}, {"imos", "ir"}, {"imos", "er"}, {"emos", "ar"},  {"ra", "r"},     {"re", "r"},
    {"ras", "r"},   {"ran", "r"},   {"ria", "r"},   {"ia", "er"},   {"ia", "ir"},    {"io", "er"},    {"io", "ir"},
    {"a", "o"},     {"as", "o"},    {"a", "ar"},    {"as", "ar"},   {"an", "ar"},    {"e", "er"},     {"es", "er"},
    {"en", "er"},   {"e", "ir"},    {"es", "ir"},   {"en", "ir"},   {"o", "ar"},     {"o", "er"},     {"o", "ir"},
    {"e", "ar"},    {"es", "ar"},   {"en", "ar"},   {"a", "er"},    {"a", "ir"},     {"i", "er"},     {"i", "ir"}};

/// A synonym that begins or ends so spoils its whole sense. Each stands between a blank and a comma.
constexpr std::string_view kSpanishVulgar[] = {
    " abort",     "alcahuet",    " amaricon",  "barragana", "boludo",     " burdel",       "cabrón",     "cachond",
    " cagar",     " cagueta",    "casquivana", " chocho",   "cohabit",    "coito",         "concubin",   " condón",
    " copular",   " coño",       " culo,",     "defecar",   "erótic",     "excrement",     "excretar",   " follar",
    " fulana,",   "gabach",      "gachup",     "genital",   "gilipollas", "gitanería",     " glande",    "hachís",
    " heroína,",  " judío,",     "lasciv",     "libertin",  "libidin",    "lujuri",        "lúbric",     " marica",
    " mariquita", "marihuana",   "masturb",    "menstru",   " mierda",    "miembro viril", " moro,",     " nalga",
    " orgía",     " orina",      " pedo,",     " pene,",    "prostit",    "prostíb",       " proxeneta", " puta",
    " puto,",     " ramera",     " semen,",    " semental", " sexo,",     "sexual",        " sobar",     " sobo,",
    " teta,",     " tortillera", " trasero",   "ventos",    " verga,",    " violar,"};

std::string ToUtf8(std::string_view latin1) {
    std::string text;
    for (const unsigned char byte : latin1) {
        if (byte >= 0x80)
            text += static_cast<char>(0xC0 | byte >> 6);
        text += static_cast<char>(byte < 0x80 ? byte : 0x80 | (byte & 0x3F));
    }
    return text;
}

/// Without the synonyms that have a remark: vulgar, regional or figurative ones. None for a vulgar sense.
std::string Synonyms(std::string_view line) {
    std::string text;
    size_t count = 0;
    for (const std::string_view synonym : Split(line.substr(line.find('|') + 1), '|'))
        if (synonym.find('(') == synonym.npos && count++ < kMostSynonyms)
            text += (text.empty() ? "" : ", ") + ToUtf8(synonym);
    const std::string bounded = " " + text + ",";
    const auto isIn = [&](std::string_view mark) { return bounded.find(mark) != bounded.npos; };
    return std::ranges::any_of(kSpanishVulgar, isIn) ? "" : text;
}

} // namespace

std::unique_ptr<IDictionary> OpenSpanish() {
    auto dictionary = std::make_unique<Headwords>(kSpanishLetters, kSpanishEndings);
    const std::string text = ReadDictionaryFile("/usr/share/mythes/th_es_ES_v2.dat");
    const std::vector<std::string_view> lines = Split(text, '\n');
    for (size_t i = 1; i < lines.size(); ++i) { // the first line names the encoding
        const std::vector<std::string_view> head = Split(lines[i], '|');
        if (head.size() != 2 || !std::isdigit(static_cast<unsigned char>(head[1][0])) || i + 1 == lines.size())
            continue;
        // Only the first sense: the thesaurus doesn't say which of the others are vulgar.
        if (std::string synonyms = Synonyms(lines[i + 1]); !synonyms.empty())
            dictionary->Add(ToUtf8(head[0]), {std::move(synonyms)});
    }
    return dictionary;
}

} // namespace Server
