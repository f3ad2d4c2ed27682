/*
 * Writes small word lists into a temporary folder, loads them as a language and checks which words
 * are kept, what a set of letters spells and what is exported for the game. The tests of the
 * fixture share one folder and one dictionary object per test, and Load has to come before a
 * query. The search for a master word needs neither.
 */
#include "tests/support/TemporaryFolder.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>

namespace Lexmoor::LevelEditor {
namespace {

using testing::ElementsAre;

class Dictionary : public testing::Test {
protected:
    // Writes all three lists, empty ones included, and starts a new dictionary, so that nothing of
    // an earlier Load in the same test remains. Returns the message of the loading.
    std::string Load(const std::string& code, const std::string& words, const std::string& bonus = "",
                     const std::string& offensive = "") {
        WriteWholeFile(_folder / code + "_wordFreq.txt", words);
        WriteWholeFile(_folder / code + "_bonus_words.txt", bonus);
        WriteWholeFile(_folder / code + "_offensive.txt", offensive);
        _dictionary = WordFreqDictionary(_folder.Path());
        return _dictionary.OnLanguageChanged(WordFreqDictionary::LanguageId(code));
    }

    static std::vector<std::string> Texts(const WordList& words) {
        std::vector<std::string> texts;
        for (const WordFreq* word : words)
            texts.push_back(ToText(word->Text));
        return texts;
    }

    const Tests::TemporaryFolder _folder;
    WordFreqDictionary _dictionary;
};

// Kept are straße, stored as "strasse", and für. Left out are the second strasse, whose 9 doesn't
// replace 3.2, and the words with two letters, nine letters, a capital, an apostrophe or a double
// space, as well as those of the other two lists. The comma groups digits: 1,000e-3 is 1.
TEST_F(Dictionary, TakesOnlyPlayableWordsEachOnce) {
    EXPECT_EQ(Load("de",
                   "\xEF\xBB\xBFstraße 3.2\r\nfür 1,000e-3\rstrasse 9\nab 5\nneunmalig 5\nGross 5\nit's 5\nzwei  "
                   "5\nbonus 5\nmist 5\n",
                   " bonus \n", "mist\n"),
              "German word frequency file loaded with 2 words");
    EXPECT_FLOAT_EQ(_dictionary.Find(U"strasse")->Frequency, 3.2f);
    EXPECT_FLOAT_EQ(_dictionary.Find(U"für")->Frequency, 1);
}

TEST_F(Dictionary, ReadsEachFormOfUnicode) {
    using namespace std::string_literals;
    // The s suffix keeps the zero bytes, at which a plain literal would end. The UTF-32 mark FF FE
    // 00 00 begins with the UTF-16 mark FF FE, so the longer one has to be recognised first.
    for (const std::string& text : {"\xFF\xFE\xF1\0o\0"s, "\xFE\xFF\0\xF1\0o"s, "\xFF\xFE\0\0\xF1\0\0\0o\0\0\0"s,
                                    "\0\0\xFE\xFF\0\0\0\xF1\0\0\0o"s, "\xEF\xBB\xBFño"s}) {
        WriteWholeFile(_folder / "words.txt", text);
        EXPECT_EQ(ReadTextFile(_folder / "words.txt"), "ño");
    }
}

TEST_F(Dictionary, ReportsBrokenFiles) {
    EXPECT_THROW(Load("en", "cat 5\ndog often\n"), FormatException);
    // Words before the broken line stay loaded, whereas a language without a file leaves none of
    // the old words.
    EXPECT_TRUE(_dictionary.Contains(U"cat"));
    EXPECT_THROW(_dictionary.OnLanguageChanged(1), FileNotFoundException);
    EXPECT_FALSE(_dictionary.Contains(U"cat"));
}

TEST_F(Dictionary, FindsWhatAWheelSpellsEachLetterOnce) {
    Load("en", "tact 4\ntot 5\ncat 6\nact 5\ncart 5\n");
    // "tact" needs both t's, so the second wheel, with one t, doesn't spell it. The results keep
    // the order of the file, not that of frequency.
    EXPECT_THAT(Texts(_dictionary.SpelledBy(U"ttca")), ElementsAre("tact", "cat", "act"));
    EXPECT_THAT(Texts(_dictionary.SpelledBy(U"catxyzxyzo")), ElementsAre("cat", "act"));
}

TEST_F(Dictionary, ExportsTheSetsThatTheGameReads) {
    // There is a word of each length from 3 to 7 but none of 8, so the export throws before it
    // writes the file. "thirteen" fills that gap below.
    Load("en", "cat 5\nfive 5\nseven 5\neleven 5\nsixteen 5\n");
    EXPECT_THROW(_dictionary.ExportDictionary(_folder.Path()), KeyNotFoundException);
    EXPECT_FALSE(std::filesystem::exists(_folder / "WordValues_en.bytes"));

    Load("en", "cat 5\nfive 5\nseven 5\neleven 5\nsixteen 5\nthirteen 5\n", "tac\n", "darn\nno\n");
    _dictionary.ExportDictionary(_folder.Path());
    const auto valid = WordValueSet::Read(*ReadWholeFile(_folder / "WordValues_en.bytes"));
    // Six words and the bonus word "tac" make seven; "darn" goes into the other file, and "no" is
    // too short for it.
    EXPECT_EQ(valid.Codes().size(), 7u);
    EXPECT_TRUE(valid.Contains(2400) && valid.Contains(_dictionary.CodeOf(U"tac")));
    EXPECT_THAT(WordValueSet::Read(*ReadWholeFile(_folder / "Offensive_en.bytes")).Codes(),
                ElementsAre(_dictionary.CodeOf(U"darn")));
}

TEST(MasterWord, IsTheSmallestLetterSetForAllWords) {
    EXPECT_EQ(ToText(FindMasterWord({U"tea", U"cat", U"eat"})), "cate");
    EXPECT_EQ(ToText(FindMasterWord({U"cat", U"act", U"tea"})), "teac");
    // A letter is needed as often as the word that uses it most: "tat" has two t's and "cats" one,
    // so a second t is added.
    EXPECT_EQ(ToText(FindMasterWord({U"cats", U"tat"})), "catst");
}

} // namespace
} // namespace Lexmoor::LevelEditor
