/*
 * Checks how words become numeric codes and how sets of such codes are stored and searched. A word
 * counts in a language when the set read from that language's file contains the code computed with
 * its alphabet. The shipped files hold finished codes, so a change to the formula would make them
 * miss their words.
 */
#include "game/words/AlphabetConstraints.h"
#include "game/words/WordValueSet.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using namespace std::string_view_literals;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(WordCodes, AreTheWordReadAsANumberInItsAlphabet) {
    // English counts in base 28 with a as 1, so "cat" is 3 * 784 + 1 * 28 + 20 = 2400, in either
    // case. A letter outside the alphabet still adds its code point less 96: é gives 233 - 96 =
    // 137. Fourteen z's exceed 64 bits and wrap round to a negative code.
    const struct {
        const char* language;
        const char* word;
        std::int64_t code;
    } cases[] = {
        {"en", "cat", 2400},    {"en", "CAT", 2400},  {"en", "", 0},   {"en", "café", 66945},
        {"es", "AÑO", 1668},    {"de", "für", 6652},  {"de", "ä", 30}, {"de", "ß", 127},
        {"de", "Über", 836243}, {"ru", "КОТ", 14019}, {"ru", "ё", 34}, {"en", "zzzzzzzzzzzzzz", -9151251271224927726},
    };
    for (const auto& [language, word, code] : cases)
        EXPECT_EQ(WordFreqExtensions::ComputeLongValue(word, AlphabetConstraints::Lang(language)), code) << word;
}

TEST(WordCodes, AnAlphabetKnowsItsLetters) {
    EXPECT_FALSE(AlphabetConstraints::Lang("en").IsLetterValid(U'ñ'));
    // The alphabet holds lower case, so capitals must be folded before they are looked up.
    EXPECT_FALSE(AlphabetConstraints::Lang("en").IsLetterValid(U'A'));
    EXPECT_TRUE(AlphabetConstraints::Lang("es").IsLetterValid(U'ñ'));
    EXPECT_FALSE(AlphabetConstraints::Lang("de").IsLetterValid(U'ß'));
    EXPECT_THROW(AlphabetConstraints::Lang("EN"), KeyNotFoundException);
}

TEST(WordValueSet, IsWrittenInTheRecordLayoutAndReadBack) {
    const std::string bytes = WordValueSet::Write(std::vector<std::int64_t>{2400, 1668}, 2);
    ASSERT_EQ(bytes.size(), 221u);
    // The sv suffix keeps the zero bytes, at the first of which a plain literal would end. Codes
    // take eight bytes, lowest first: 0x60 0x09 is 96 + 9 * 256 = 2400.
    EXPECT_EQ(bytes.substr(186),
              "\x02\0\0\0\x02\0\0\0\x0F\x02\0\0\0\x02\0\0\0\x09\x60\x09\0\0\0\0\0\0\x84\x06\0\0\0\0\0\0\x0B"sv);

    const auto set = WordValueSet::Read(bytes);
    EXPECT_TRUE(set.Contains(2400));
    EXPECT_FALSE(set.Contains(2401));
    EXPECT_TRUE(WordValueSet::Read(WordValueSet::Write({})).Codes().empty());
}

TEST(WordValueSet, IgnoresItemsPastItsSizeAndRefusesDamagedFiles) {
    std::string bytes = WordValueSet::Write(std::vector<std::int64_t>{2400, 1668});
    EXPECT_THROW(WordValueSet::Read(bytes.substr(0, 210)), SerializationException);
    EXPECT_THROW(WordValueSet::Read("no words"), SerializationException);
    // Byte 186 starts the set's size. With 1 the second code is ignored, while 3 asks for more
    // than the two stored.
    bytes[186] = 1;
    EXPECT_THAT(WordValueSet::Read(bytes).Codes(), ElementsAre(2400));
    bytes[186] = 3;
    EXPECT_THROW(WordValueSet::Read(bytes), SerializationException);
}

/// The words that do not count in the sets that ship.
std::vector<std::string> Refused(const std::string& language, const std::vector<std::string>& words) {
    // The path is relative, so the tests must run from the folder that holds assets.
    const auto valid =
        WordValueSet::Read(ReadWholeFile("assets/levels/bundled/WordValues_" + language + ".bytes").value());
    std::vector<std::string> refused;
    for (const std::string& word : words)
        if (!valid.Contains(WordFreqExtensions::ComputeLongValue(word, AlphabetConstraints::Lang(language))))
            refused.push_back(word);
    return refused;
}

TEST(ShippedWords, OrdinaryOnesCount) {
    EXPECT_THAT(Refused("en", {"entree", "cliche", "melee", "shorn", "mown", "leant", "pled", "intro", "maths"}),
                IsEmpty());
    EXPECT_THAT(Refused("es", {"email", "blog", "chat", "dimelo", "dejenme", "vayanse"}), IsEmpty());
    EXPECT_THAT(Refused("de", {"greis", "ungar", "schelm", "nanu", "autsch", "tastsinn", "banker"}), IsEmpty());
}

TEST(ShippedWords, ARefusedWordIsRefusedInEveryForm) {
    const std::vector<std::string> slurs{"poof", "poofs", "chink", "chinks", "slag", "slagged", "slapper", "jew"};
    // Refused keeps the order of its input, so equality means that not one of the words counted.
    EXPECT_EQ(Refused("en", slurs), slurs);
    EXPECT_THAT(Refused("en", {"cock", "cocks", "spice", "spices"}), IsEmpty()) << "as harmless as they look";
}

} // namespace
} // namespace Lexmoor
