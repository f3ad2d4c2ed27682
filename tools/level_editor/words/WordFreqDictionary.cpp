/*
 * Loads the word files of one language and answers which words exist, how long they are and which
 * ones a set of letters spells. `OnLanguageChanged` picks the language and rebuilds everything:
 * first the bonus and offensive sets, then the frequency list, which is filtered against both. The
 * accepted words live in `_words`; the maps by text, length and anagram refer into it and are
 * rebuilt with it. Until a language has been loaded the lists are empty.
 */
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

/// All letters of the languages lie in the basic plane, so each unit of two or four bytes is a character.
std::string FromWide(std::string_view bytes, std::size_t unit, bool isBigEndian) {
    Letters text;
    // The mark is as long as one unit, so the text starts one unit in. Bytes at the end that don't
    // fill a unit are ignored.
    for (std::size_t at = unit; at + unit <= bytes.size(); at += unit) { // behind the mark
        char32_t letter = 0;
        // Builds the letter from its highest byte down, which little-endian text stores last: 41
        // 00 is read as 00, then 41, and gives "A". The cast keeps bytes from 0x80 up from being
        // sign-extended into the upper bits.
        for (std::size_t i = 0; i < unit; ++i)
            letter = letter << 8 | static_cast<unsigned char>(bytes[at + (isBigEndian ? i : unit - 1 - i)]);
        text += letter;
    }
    return ToText(text);
}

float ParseFrequency(std::string text) {
    // Commas are taken as grouping marks, so "1,234.5" is read as 1234.5.
    std::erase(text, ',');
    if (const auto frequency = ParseNumber<float>(text))
        return *frequency;
    throw FormatException(Format("'{0}' is not a frequency", text));
}

} // namespace

std::filesystem::path DictionariesFolder() {
    return Application::Current().packagedFolder.parent_path() / "tools/level_editor/Dictionaries";
}

std::filesystem::path WordSetsFolder() { return Application::Current().packagedFolder / "levels/bundled"; }

std::string ReadTextFile(const std::filesystem::path& path) {
    const auto bytes = ReadWholeFile(path);
    if (!bytes)
        throw FileNotFoundException(Format("Could not read '{0}'", path.string()));
    using namespace std::string_view_literals;
    // The marks are string views because two of them contain zero bytes, at which a plain C string
    // would end. The length of the mark that matches is also the size of a unit.
    for (const auto& [mark, isBigEndian] :
         {std::pair("\xFF\xFE\0\0"sv, false), // begins like the next but one
          std::pair("\0\0\xFE\xFF"sv, true), std::pair("\xFF\xFE"sv, false), std::pair("\xFE\xFF"sv, true)})
        if (bytes->starts_with(mark))
            return FromWide(*bytes, mark.size(), isBigEndian);
    // Without one of those marks the bytes are returned as they are, less a UTF-8 mark.
    return StringUtils::RemovePrefix(*bytes, "\xEF\xBB\xBF");
}

// A letter's place in `Accents` picks its text in `Replace`. The result can be longer than the
// input, since "ß" becomes "ss". Just the lower-case forms are listed, so capitals with accents
// stay as they are.
Letters LanguageConfig::RemoveScrabbleDiacritics(LettersView text) const {
    Letters plain;
    for (const char32_t letter : text) {
        if (const auto accent = Accents.find(letter); accent != LettersView::npos)
            plain += Replace[accent];
        else
            plain += letter;
    }
    return plain;
}

std::string LanguageConfig::TableName() const { return Format("language_{0}_v3", ToLower(Name)); }

std::span<const LanguageConfig> WordFreqDictionary::LanguagesConfig() {
    // A language's place here is its id, so reordering changes the meaning of ids kept elsewhere,
    // and the first entry is the fallback. `Accents` and `Replace` must stay equally long. The
    // array is static because dictionaries keep a pointer into it.
    static const LanguageConfig languages[] = {
        {"English", "en", U"", {}},
        {"Spanish", "es", U"áéíóúü", {U"a", U"e", U"i", U"o", U"u", U"u"}},
        {"German", "de", U"àéß", {U"a", U"e", U"ss"}},
        {"French",
         "fr",
         U"àâäæçéèêëîïôöœùûü",
         {U"a", U"a", U"a", U"ae", U"c", U"e", U"e", U"e", U"e", U"i", U"i", U"o", U"o", U"oe", U"u", U"u", U"u"}},
        {"Russian", "ru", U"", {}},
        {"Italian", "it", U"àèéìòóù", {U"a", U"e", U"e", U"i", U"o", U"o", U"u"}},
        {"Portuguese",
         "pt",
         U"ãáâàåèéêíîõóôúü",
         {U"a", U"a", U"a", U"a", U"a", U"e", U"e", U"e", U"i", U"i", U"o", U"o", U"o", U"u", U"u"}},
    };
    return languages;
}

int WordFreqDictionary::LanguageId(std::string_view code) {
    const auto languages = LanguagesConfig();
    const auto found = std::ranges::find(languages, code, &LanguageConfig::Code);
    if (found == languages.end())
        throw ArgumentException(Format("'{0}' is not the code of a language", code));
    return static_cast<int>(found - languages.begin());
}

std::string WordFreqDictionary::OnLanguageChanged(int languageId) {
    if (languageId < 0)
        throw ArgumentOutOfRangeException("A language id can't be negative");
    const auto languages = LanguagesConfig();
    // With seven languages, ids 0 to 6 are taken as they are and 7 or more falls back to English.
    _currentLanguage = &languages[languageId < std::ssize(languages) ? languageId : 0];
    return LoadDictionary();
}

std::string WordFreqDictionary::LoadDictionary() {
    // The maps hold pointers to the words or places among them, so they have to be emptied
    // together with `_words`.
    _words.clear();
    _byLength.clear();
    _byText.clear();
    _anagrams.clear();
    // Both sets must be ready before the frequencies are parsed, because each word is checked
    // against them. Bonus words may have any length, while offensive ones outside 3 to 8 letters
    // are left out, as no board word has such a length.
    _bonusWords = LoadWordSet("bonus_words.txt", 0, std::string::npos);
    _offensiveWords = LoadWordSet("offensive.txt", kMinWordSize, kMaxWordSize);
    ParseWordFrequency();
    return Format("{0} word frequency file loaded with {1} words", _currentLanguage->Name, _words.size());
}

std::vector<std::string> WordFreqDictionary::ReadLines(std::string_view name) const {
    const std::string text = ReadTextFile(_folder / Format("{0}_{1}", _currentLanguage->Code, name));
    std::vector<std::string> lines;
    for (std::size_t start = 0; start < text.size();) {
        // At the last line without a line break the search finds nothing, and the end of the text
        // serves instead.
        const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        lines.push_back(text.substr(start, end - start));
        // A carriage return with a line feed counts as one break; otherwise each Windows line
        // would be followed by an empty one. Blank lines in the file are kept as empty strings.
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

WordValueSet WordFreqDictionary::LoadWordSet(std::string_view name, std::size_t shortest, std::size_t longest) const {
    const AlphabetConstraints& alphabet = Alphabet();
    std::vector<std::int64_t> codes;
    for (const std::string& line : ReadLines(name)) {
        const std::string_view word = StringUtils::Trim(line);
        // The length is counted in characters, not bytes: "für" has 3 letters but 4 bytes in
        // UTF-8.
        if (const std::size_t length = ToCodePoints(word).size(); length >= shortest && length <= longest)
            codes.push_back(WordFreqExtensions::ComputeLongValue(word, alphabet));
    }
    return WordValueSet(std::move(codes));
}

void WordFreqDictionary::ParseWordFrequency() {
    for (const std::string& line : ReadLines("wordFreq.txt")) {
        // A usable line is a word, one space and a frequency. Lines with no space or with several
        // are passed over without a message.
        if (std::ranges::count(line, ' ') != 1)
            continue;
        const std::string written = line.substr(0, line.find(' '));
        const float frequency = ParseFrequency(line.substr(written.size() + 1));
        // Accents go first, since the length and the alphabet are judged on the plain form: an
        // eight-letter word with "ß" grows to nine letters and is refused.
        Letters word = _currentLanguage->RemoveScrabbleDiacritics(ToCodePoints(written));
        if (word.size() < kMinWordSize || word.size() > kMaxWordSize || HasInvalidChar(word, Alphabet()))
            Console::Info("Word '" + written + "' not added. Wrong length or it has invalid char");
        else
            AddWordToDictionary(std::move(word), frequency);
    }
}

void WordFreqDictionary::AddWordToDictionary(Letters word, float frequency) {
    const std::int64_t code = CodeOf(word);
    // The first entry wins. Two different spellings can meet here once their accents are gone, and
    // the later one's frequency is dropped.
    if (Contains(word))
        return Console::Info(Format("Word '{0}' not added. Already in the dictionary", ToText(word)));
    if (_bonusWords.Contains(code))
        return Console::Info("Word '" + ToText(word) + "' not added. It is a bonus word");
    if (_offensiveWords.Contains(code))
        return Console::Info("Word '" + ToText(word) + "' not added. It is an offensive word");

    // The size before the insertion is the place the word is about to get. This line also has to
    // come before the next, which moves the letters out of `word`.
    _anagrams[OrderLetters(word)].push_back(_words.size());
    // The maps can keep the address because a `std::deque` doesn't move its elements when it grows
    // at the end; a vector would leave them dangling.
    const WordFreq& added = _words.emplace_back(WordFreq{std::move(word), frequency, code});
    _byText[added.Text] = &added;
    _byLength[added.Length()].push_back(&added);
}

void WordFreqDictionary::ExportDictionary(const std::filesystem::path& folder) const {
    Console::Info("Starting export dictionary ...");
    std::vector<std::int64_t> codes;
    // `ByLength` throws for a length without words, so an export needs at least one word of each
    // length from 3 to 8. Nothing has been written at that point.
    for (int length = kMinWordSize; length <= kMaxWordSize; ++length)
        for (const WordFreq* word : ByLength(length))
            if (word->LongValue >= 1)
                codes.push_back(word->LongValue);
    // Bonus words were kept out of `_words` while loading, so they are added here for the exported
    // set to contain them too.
    codes.insert(codes.end(), _bonusWords.Codes().begin(), _bonusWords.Codes().end());

    const std::string_view code = _currentLanguage->Code;
    WriteWholeFile(folder / Format("WordValues_{0}.bytes", code), WordValueSet::Write(codes, 2));
    WriteWholeFile(folder / Format("Offensive_{0}.bytes", code), WordValueSet::Write(_offensiveWords.Codes()));
    Console::Info("Finished exporting dictionary");
}

std::int64_t WordFreqDictionary::CodeOf(LettersView word) const {
    return WordFreqExtensions::ComputeLongValue(ToText(word), Alphabet());
}

// The list and the words it points to last until the next language is loaded.
const WordList& WordFreqDictionary::ByLength(int length) const {
    const auto found = _byLength.find(length);
    if (found == _byLength.end())
        throw KeyNotFoundException(Format("The dictionary has no word of {0} letters", length));
    return found->second;
}

const WordFreq* WordFreqDictionary::Find(const Letters& word) const {
    const auto found = _byText.find(word);
    return found == _byText.end() ? nullptr : found->second;
}

// Up to 8 letters, it looks up each distinct choice of letters, at most 255 of them, in the
// anagram map rather than testing the whole dictionary. The scan for longer sets follows `_words`
// and so gives the same order.
WordList WordFreqDictionary::SpelledBy(LettersView letters) const {
    WordList words;
    if (letters.size() > kMaxWordSize) { // Too many choices of letters to look each up.
        for (const WordFreq& word : _words)
            if (CanBeGeneratedBy(word.Text, letters))
                words.push_back(&word);
        return words;
    }
    Letters chosen;
    std::vector<std::size_t> found;
    // The letters must be sorted: then each choice is sorted as well and matches the keys of
    // `_anagrams`, and equal letters stand side by side.
    CollectSpelled(chosen, OrderLetters(letters), found);
    // The choices turn up in alphabetical order, so sorting the places brings back the order of
    // the file.
    std::ranges::sort(found);
    for (const std::size_t place : found)
        words.push_back(&_words[place]);
    return words;
}

// Adds the places of words spelled by `chosen` exactly, then extends it by each later letter in
// turn. `chosen` is shared by the whole recursion and is the same on return as on entry.
void WordFreqDictionary::CollectSpelled(Letters& chosen, LettersView rest, std::vector<std::size_t>& found) const {
    if (chosen.size() >= kMinWordSize)
        if (const auto anagrams = _anagrams.find(chosen); anagrams != _anagrams.end())
            found.insert(found.end(), anagrams->second.begin(), anagrams->second.end());
    for (std::size_t i = 0; i < rest.size(); ++i) {
        // An equal letter at the same depth would repeat choices. From "aabt", starting with the
        // second a would give "abt" again, which the first a already leads to, and its words would
        // be listed twice.
        if (i > 0 && rest[i] == rest[i - 1])
            continue;
        chosen.push_back(rest[i]);
        CollectSpelled(chosen, rest.substr(i + 1), found);
        chosen.pop_back();
    }
}

} // namespace Lexmoor::LevelEditor
