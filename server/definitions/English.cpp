// WordNet: for each part of speech an index leads from a word to the places of its senses in a data file.

#include "server/definitions/IDictionary.h"

#include <algorithm>

namespace Server {
namespace {

const std::string kFolder = "/usr/share/wordnet/";

// The order counts, since BaseForms takes the first ending whose base is in the index.
constexpr Replacement kNounEndings[] = {{"s", ""},      {"ses", "s"},   {"xes", "x"},   {"zes", "z"},
                                        {"ches", "ch"}, {"shes", "sh"}, {"men", "man"}, {"ies", "y"}};
// "ed" gives "e" before it gives nothing, so "hoped" leads to "hope" and not to "hop".
constexpr Replacement kVerbEndings[] = {{"s", ""},  {"ies", "y"}, {"es", ""}, {"ed", "e"},
                                        {"ed", ""}, {"ing", "e"}, {"ing", ""}};
constexpr Replacement kAdjectiveEndings[] = {{"er", "e"}, {"est", "e"}, {"er", ""}, {"est", ""}};

/// Senses that point to "obscenity", "ethnic slur" or "disparagement" as their usage, or that say so themselves.
constexpr std::string_view kEnglishVulgar[] = {
    ";u 07124340",     ";u 06718862",   ";u 06717170",     "vulgar slang",     "obscene term",    "offensive term",
    "offensive name",  "sexual",        "slang for",       "slang terms for",  "disparaging",     "uncomplimentary",
    "prostitut",       "genital",       "copulat",         "seductive",        "woman adulterer", "a virgin)",
    "mistress",        "immoral woman", "unpleasant girl", "unpleasant woman", "poor White",      "worthless people",
    "that you sit on", "defecat",       "from the bowels", "street name",      "masturbat",       "whores",
    "erotic",          "have sex",      "has sex",         "sex acts",         "promiscu",        "penis",
    "cocaine",         "marijuana",     "hallucinogen"};

/// The first line that begins so, in a file that is sorted; the rest of the file follows it.
std::string_view From(std::string_view text, const std::string& start) {
    // A binary search over bytes. `low` and `high` stand at line starts or the text's end; lines
    // before `low` sort before `start`, the line at `high` doesn't. For "bee " in the lines "ant
    // 1", "bee 2", "cow 3" the middle, 9, lies in the line at 6, so `high` becomes 6; then 3 lies
    // in "ant 1", and `low` becomes 6 as well. The file must be sorted by bytes.
    size_t low = 0, high = text.size();
    while (low < high) {
        const size_t middle = (low + high) / 2;
        const size_t line = middle == 0 ? 0 : text.rfind('\n', middle - 1) + 1;
        if (text.substr(line, start.size()) < start)
            low = std::min(text.find('\n', middle), text.size() - 1) + 1;
        else
            high = line;
    }
    return text.substr(low).starts_with(start) ? text.substr(low) : "";
}

std::string_view FirstLine(std::string_view text) { return text.substr(0, text.find('\n')); }

// Holds the index, the data and the irregular forms of one part of speech in memory. `Codes` and
// `Endings` only point to their characters and arrays, which must live as long as this does.
struct PartOfSpeech {
    PartOfSpeech(const std::string& name, std::string_view codes, std::span<const Replacement> endings)
        : Codes(codes), Endings(endings), Index(ReadDictionaryFile(kFolder + "index." + name)),
          Data(ReadDictionaryFile(kFolder + "data." + name)), Irregular(ReadDictionaryFile(kFolder + name + ".exc")) {}

    /// The word itself, and what it may be a form of.
    std::vector<std::string> BaseForms(const std::string& word) const {
        // A line lists the irregular form and then its bases, such as "went go", so the word
        // itself comes first here too. The space after the word keeps longer words from matching.
        const auto irregular = Split(FirstLine(From(Irregular, word + " ")), ' ');
        if (!irregular.empty())
            return {irregular.begin(), irregular.end()};
        for (const auto& [ending, baseEnding] : Endings) {
            // Words in "ss" are no plurals, and at least two letters must remain before the
            // ending.
            if (!word.ends_with(ending) || word.ends_with("ss") || word.size() < ending.size() + 2)
                continue;
            const std::string base = word.substr(0, word.size() - ending.size()).append(baseEnding);
            if (!From(Index, base + " ").empty())
                return {word, base};
        }
        return {word};
    }

    /// Without names, abbreviations and examples.
    std::vector<std::string> Glosses(const std::string& word) const {
        std::vector<std::string> glosses;
        for (const std::string_view field : Split(FirstLine(From(Index, word + " ")), ' ')) {
            // The places of the senses are the fields of eight digits. A word of eight letters has
            // the same length, hence the look at the first character.
            if (field.size() != 8 || !std::isdigit(static_cast<unsigned char>(field[0])))
                continue;
            // The field is a byte offset into the data file, so `Data` must hold the file
            // unaltered. It is read as decimal in spite of leading zeros.
            const std::string_view line = FirstLine(std::string_view(Data).substr(std::stoul(std::string(field))));
            const size_t bar = line.find(" | ");
            const std::string_view words = line.substr(0, bar);
            // The gloss ends at the first quotation mark, where the examples begin. Without one,
            // the length is larger than the line and substr takes all the rest.
            std::string_view gloss = line.substr(bar + 3, line.find('"', bar) - bar - 3);
            const auto isIn = [&](std::string_view mark) {
                return words.find(mark) != line.npos || gloss.find(mark) != line.npos;
            };
            // The index is in lower case, but the data file keeps capitals: a sense listed as
            // "China" is left out for "china". The bracket allows for a marker right behind an
            // adjective.
            const bool isSpelledSo =
                words.find(" " + word + " ") != line.npos || words.find(" " + word + "(") != line.npos;
            // Cutting off the examples leaves a separator, so "a part; " becomes "a part".
            if (isSpelledSo && std::ranges::none_of(kEnglishVulgar, isIn))
                glosses.emplace_back(gloss.substr(0, gloss.find_last_not_of(" ;:") + 1));
        }
        return glosses;
    }

    /// How the list of counts calls it.
    std::string_view Codes;
    std::span<const Replacement> Endings;
    std::string Index;
    std::string Data;
    std::string Irregular;
};

// Collects one reading for each part of speech and base form, ranks the readings by how often they
// were counted, and chooses senses from them. Our own definitions replace all of that for their
// word.
class English : public IDictionary {
public:
    std::vector<Sense> Senses(const std::string& word) const override {
        // Other characters could upset the searches, which use the space and "%" as the end of a
        // word.
        if (word.empty() || !std::ranges::all_of(word, [](char letter) { return letter >= 'a' && letter <= 'z'; }))
            return {};
        if (const auto own = _own.find(word); own != _own.end())
            return own->second;
        // The first sense of each reading, the commonest first; all senses where there is only one reading.
        std::multimap<int, std::vector<Sense>, std::greater<>> readings;
        for (const PartOfSpeech& part : _parts) {
            for (const std::string& base : part.BaseForms(word)) {
                std::vector<Sense> senses;
                for (std::string& gloss : part.Glosses(base))
                    senses.push_back({base == word ? "" : base, std::move(gloss)});
                // Readings with equal counts keep the order of their insertion, so a noun comes
                // before a verb.
                if (!senses.empty())
                    readings.emplace(Count(base, part), std::move(senses));
            }
        }
        std::vector<Sense> senses;
        for (const auto& [count, reading] : readings)
            if (senses.empty() || count * kRareReading > readings.begin()->first)
                senses.push_back(reading.front());
        // This also holds when the other readings were too rare: the one that is left gives all
        // its senses. With no reading at all the size is 0, and the empty list is returned.
        if (senses.size() == 1)
            return readings.begin()->second;
        return senses;
    }

    void Redefine(const std::string& word, std::vector<std::string> senses) override {
        // Several lines for one word add up. An empty list enters nothing, and the word keeps its
        // senses from the files. Senses looks for lower-case words, so the key must be one.
        for (std::string& sense : senses)
            _own[word].push_back({"", std::move(sense)});
    }

private:
    /// A reading that is so many times rarer than the first isn't worth a line.
    static constexpr int kRareReading = 20;

    /// How often it was met in a body of texts: "go%2:30:00:: 17 2".
    int Count(const std::string& word, const PartOfSpeech& part) const {
        int count = 0;
        for (const char code : part.Codes) {
            const std::string start = word + '%' + code;
            // The lines of a word and code stand together in the sorted file, so the loop ends at
            // the first other line. The last field is the count: "go%2:30:00:: 17 2" adds 2.
            for (std::string_view rest = From(_counts, start); rest.starts_with(start);) {
                const std::string_view line = FirstLine(rest);
                count += std::stoi(std::string(line.substr(line.rfind(' '))));
                rest.remove_prefix(std::min(line.size() + 1, rest.size()));
            }
        }
        return count;
    }

    // The adjectives have two codes, whose counts are added up. Adverbs have no endings, so their
    // base forms come from the irregular ones alone.
    const PartOfSpeech _parts[4] = {
        {"noun", "1", kNounEndings}, {"verb", "2", kVerbEndings}, {"adj", "35", kAdjectiveEndings}, {"adv", "4", {}}};
    std::map<std::string, std::vector<Sense>> _own;
    const std::string _counts = ReadDictionaryFile(kFolder + "cntlist.rev");
};

} // namespace

// Reads all files at once, and raises if one is missing.
std::unique_ptr<IDictionary> OpenEnglish() { return std::make_unique<English>(); }

} // namespace Server
