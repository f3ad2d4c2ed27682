#pragma once

// The words of one language: those that may stand on a board, with their frequencies, the bonus words and the
// offensive ones. Dictionaries/README.md describes the files.

#include "game/words/WordValueSet.h"
#include "tools/level_editor/words/WordFreq.h"

#include <deque>
#include <filesystem>
#include <map>
#include <span>
#include <unordered_map>

namespace Lexmoor::LevelEditor {

/// In the repository, which is found by its content: the editor may be opened from anywhere.
std::filesystem::path DictionariesFolder();
std::filesystem::path WordSetsFolder();

struct LanguageConfig {
    std::string_view Name;
    std::string_view Code;
    LettersView Accents;
    std::vector<LettersView> Replace;

    Letters RemoveScrabbleDiacritics(LettersView text) const;
    /// What the level files and the service call the language: "language_english_v3".
    std::string TableName() const;
};

class WordFreqDictionary {
public:
    static std::span<const LanguageConfig> LanguagesConfig();
    /// The place in `LanguagesConfig`; raises an `ArgumentException` for an unknown code.
    static int LanguageId(std::string_view code);

    explicit WordFreqDictionary(std::filesystem::path folder = DictionariesFolder()) : _folder(std::move(folder)) {}
    WordFreqDictionary(WordFreqDictionary&&) = default;
    WordFreqDictionary& operator=(WordFreqDictionary&&) = default;

    /// Loads the language, the first for an id past the last, and reports how many words it has.
    std::string OnLanguageChanged(int languageId);
    /// Writes the two sets that the game checks words with.
    void ExportDictionary(const std::filesystem::path& folder = WordSetsFolder()) const;

    const LanguageConfig& Language() const { return *_currentLanguage; }
    const AlphabetConstraints& Alphabet() const { return AlphabetConstraints::Lang(_currentLanguage->Code); }
    std::int64_t CodeOf(LettersView word) const;

    const std::deque<WordFreq>& WordsList() const { return _words; }
    /// In the file's order; raises a `KeyNotFoundException` when there is no word of that length.
    const WordList& ByLength(int length) const;
    const WordFreq* Find(const Letters& word) const;
    bool Contains(const Letters& word) const { return Find(word) != nullptr; }
    /// All words that the letters spell, in the file's order.
    WordList SpelledBy(LettersView letters) const;

private:
    std::string LoadDictionary();
    std::vector<std::string> ReadLines(std::string_view name) const;
    WordValueSet LoadWordSet(std::string_view name, std::size_t shortest, std::size_t longest) const;
    void ParseWordFrequency();
    void AddWordToDictionary(Letters word, float frequency);
    void CollectSpelled(Letters& chosen, LettersView rest, std::vector<std::size_t>& found) const;

    std::filesystem::path _folder;
    const LanguageConfig* _currentLanguage = &LanguagesConfig().front();
    std::deque<WordFreq> _words;
    std::map<int, WordList> _byLength;
    std::unordered_map<Letters, const WordFreq*> _byText;
    std::unordered_map<Letters, std::vector<std::size_t>> _anagrams; // ordered letters to places in _words
    WordValueSet _bonusWords;
    WordValueSet _offensiveWords;
};

/// Raises a `FileNotFoundException`. A byte-order mark is left out.
std::string ReadTextFile(const std::filesystem::path& path);

} // namespace Lexmoor::LevelEditor
