// All questions that ship, as the game reads them.

#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/minigames/trivia/TriviaBuckets.h"
#include "game/model/utils/Documents.h"

#include "framework/core/utils/Unicode.h"

#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

namespace Lexmoor {
namespace {

// The path is relative to the working directory. A file that can't be read makes value() throw,
// which fails the test.
Attr Read(const std::string& file) { return Documents::FromJson(ReadWholeFile("assets/" + file).value()); }

// Runs for each language with a pair of names: the first, like "en", picks the texts and the
// schedule entry; the second, like "english", picks the question tables.
class ShippedQuestions : public testing::TestWithParam<std::pair<const char*, const char*>> {
protected:
    static AttrList Tab(const std::string& name) {
        return Read("levels/language_" + std::string(GetParam().second) + "_v3_" + name + "_bundle_data.json").AsList();
    }
    // A missing key is reported by name and the test goes on, since ASSERT can't be used in a
    // function that returns a value.
    std::string Text(const std::string& key) const {
        EXPECT_TRUE(_texts.ContainsKey(key)) << key;
        return _texts.GetValue(key).ToString();
    }

    /// The answer can be written, isn't said before, and its gap is where the arrow points.
    void ExpectAnswerable(const TriviaLevelModel& question) const {
        // Puts the question's id on each failure below, as the checks themselves don't name it.
        SCOPED_TRACE(question.Level);
        // ASSERT leaves this function before the missing word is read; the caller then goes on
        // with its next question.
        ASSERT_EQ(question.Words().size(), 1u);
        const std::string& answer = question.Words()[0].Word;
        // Counts characters, not bytes: "AÑO" has three characters but four bytes in UTF-8.
        EXPECT_GE(CountCharacters(answer), 3u);
        EXPECT_LE(CountCharacters(answer), 8u);
        // A copy from which used letters are taken, so a letter needed twice must be there twice.
        // "BOOK" with the wheel B, O, K fails at its second O.
        std::u32string wheel = question.Letters;
        for (const char32_t letter : ToCodePoints(answer)) {
            const auto found = wheel.find(letter);
            // Has to stop here, because erasing at npos would throw.
            ASSERT_NE(found, std::u32string::npos) << answer;
            wheel.erase(found, 1);
        }
        const std::string text = Text(question.QuestionTid);
        // The spaces on both sides make it a search for a whole word, also at the start and end of
        // the text: "CAT" is found in "THE CAT SAT" but not in "CATTLE".
        EXPECT_EQ((" " + ToUpper(text) + " ").find(" " + answer + " "), std::string::npos) << text;
        // The index counts characters from 0: in "A _ B" the gap is 2. One beyond the end fails as
        // well.
        for (const int index : question.GapsIndex)
            EXPECT_EQ(SplitCharacters(text).at(index), "_") << text;
        if (!question.FinalTextTid.empty())
            EXPECT_FALSE(Text(question.FinalTextTid).empty());
    }

    const AttrDic _texts = Read("minigames/questions/texts_" + std::string(GetParam().first) + ".json").AsDic();
};

TEST_P(ShippedQuestions, OfTriviaCanBeAnswered) {
    // Read before the main questions, which refer to these by id.
    std::map<int, TriviaLevelPtr> gaps;
    for (const Attr& row : Tab("trivia_extra_question")) {
        const auto gap = std::make_shared<TriviaLevelModel>(row.AsDic(), 0);
        EXPECT_TRUE(gaps.emplace(gap->Level, gap).second);
        ExpectAnswerable(*gap);
    }
    std::map<TriviaKind, int> amounts;
    std::set<int> ids;
    for (const Attr& row : Tab("trivia")) {
        const TriviaLevelModel question(row.AsDic(), 0);
        ExpectAnswerable(question);
        // Counted for the weekly check at the end of the test.
        ++amounts[question.Kind];
        EXPECT_TRUE(ids.insert(question.Level).second);
        EXPECT_GT(question.Time(), 0);
        const TriviaType type = question.Kind.Type;
        if (type == TriviaType::IDENTIFY_PICTURE)
            EXPECT_TRUE(std::filesystem::exists("assets/minigames/bundled/" + question.PictureBundle + ".svg"));
        // Checked in both directions: this type needs three related words or more, and another
        // type may not have that many. The line for gaps works the same way.
        EXPECT_EQ(question.WordRelated.size() >= 3, type == TriviaType::FIND_WORD_COMMON) << question.Level;
        EXPECT_EQ(!question.GapsIndex.empty(), type == TriviaType::FILL_THE_GAPS) << question.Level;
        // An id that isn't in the table of follow-ups would leave a proverb without its next gap.
        for (const int next : question.NextQuestions)
            EXPECT_TRUE(gaps.contains(next)) << next;
    }

    // No question comes twice in a week.
    const AttrDic table =
        Read("minigames/Trivia/config/feature_trivia.json").AsDic()["config"].AsDic()["feature_trivia"].AsDic();
    // An empty schedule would skip the loop and pass; the same holds for the buckets below.
    EXPECT_GT(table["schedule"].AsList().Count(), 0);
    for (const Attr& week : table["schedule"].AsList()) {
        // Each week names the bucket table for a language, and that table lies beside the schedule
        // in the same config.
        const AttrDic info = week.AsDic()["levels_info"].AsDic()[GetParam().first].AsDic();
        const AttrList buckets = table[info.GetValue("bucket").ToString()].AsList();
        EXPECT_GT(buckets.Count(), 0);
        // Begins anew for each week and adds up what one pass through its buckets asks for, by
        // type and difficulty.
        std::map<TriviaKind, int> drawn;
        for (const Attr& row : buckets)
            for (const TriviaKind kind : TriviaBucket(row.AsDic()).Questions)
                ++drawn[kind];
        // One question more than are drawn is required: five drawn need at least six. A kind with
        // no questions counts as 0 here and fails.
        for (const auto& [kind, count] : drawn)
            EXPECT_LT(count, amounts[kind]) << kind.Difficulty << EnumName(kind.Type);
    }
}

TEST_P(ShippedQuestions, OfGrammarHaveOneBlankAndDifferentAnswers) {
    std::set<std::string> sentences;
    std::set<int> ids;
    for (const Attr& row : Tab("bonus_game_choice")) {
        const BonusGameChoiceQuestionModel question(row.AsDic());
        const std::string sentence = Text(question.QuestionTid);
        EXPECT_TRUE(ids.insert(row.AsDic().GetValue("id").ToInt()).second);
        EXPECT_TRUE(sentences.insert(sentence).second) << sentence;
        // The search for further braces and markup starts one character after this place, which
        // skips the blank's own opening brace. So a second blank is found, but not the first
        // again.
        const auto blank = sentence.find("{0}");
        EXPECT_NE(blank, std::string::npos) << sentence;
        EXPECT_EQ(sentence.find_first_of("{<>", blank + 1), std::string::npos) << sentence;
        // Compares the texts that are read, not their keys: two keys with the same text would make
        // the set smaller than the list of answers.
        std::set<std::string> answers;
        for (const auto& answer : question.Answers)
            answers.insert(Text(answer.AnswerTid));
        EXPECT_TRUE(answers.size() == question.Answers.size() && (answers.size() == 2 || answers.size() == 4))
            << sentence;
    }
}

// The last argument names the runs by language, as in "OfTriviaCanBeAnswered/german", instead of
// by number.
INSTANTIATE_TEST_SUITE_P(In, ShippedQuestions,
                         testing::Values(std::pair{"en", "english"}, std::pair{"es", "spanish"},
                                         std::pair{"de", "german"}),
                         [](const auto& info) { return info.param.second; });

} // namespace
} // namespace Lexmoor
