// The shipped content of WordRow and the word search, as the game reads it.

#include "game/minigames/bonus_games/RidoZudLevelModel.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/model/utils/Documents.h"
#include "game/words/WordValueSet.h"

#include "framework/core/utils/Unicode.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include <gtest/gtest.h>

using namespace Lexmoor;

namespace {

// Takes one table from the "config" part of the packaged game.json. The file has to be there,
// because the text is used without a check.
AttrDic ReadTable(const std::string& name) {
    const auto text = ReadWholeFile(Application::Current().packagedFolder / "game.json");
    return Documents::FromJson(*text).AsDic()["config"].AsDic()[name].AsDic();
}

// One language's word lists and level tables. The short code names the word files and the long
// name the tables: "en" and "english" lead to bundled/WordValues_en.bytes and
// language_english_v3_wordrow_bundle_data.json.
struct Language {
    Language(std::string code, const std::string& name)
        : Code(std::move(code)), Name(name), Alphabet(AlphabetConstraints::Lang(Code)), Words(ReadWords("WordValues_")),
          Offensive(ReadWords("Offensive_")) {}

    AttrList Rows(const std::string& tab) const {
        return Documents::FromJson(Read("language_" + Name + "_v3_" + tab + "_bundle_data.json")).AsList();
    }
    // The sets hold numbers instead of text, so a word is first turned into its value. That value
    // depends on the alphabet, which must be the one of the same language.
    static bool Holds(const WordValueSet& set, const std::string& word, const AlphabetConstraints& alphabet) {
        return set.Contains(WordFreqExtensions::ComputeLongValue(word, alphabet));
    }

    // Code must stay the first member: members are initialised in this order, and Alphabet, Words
    // and Offensive read it.
    std::string Code, Name;
    const AlphabetConstraints& Alphabet;
    WordValueSet Words, Offensive;

private:
    static std::string Read(const std::string& file) {
        return ReadWholeFile(Application::Current().packagedFolder / "levels" / file).value();
    }
    WordValueSet ReadWords(const std::string& kind) const {
        return WordValueSet::Read(Read("bundled/" + kind + Code + ".bytes"));
    }
};

const std::pair<const char*, const char*> kLanguages[] = {{"en", "english"}, {"es", "spanish"}, {"de", "german"}};

} // namespace

TEST(MinigameContent, EachWordToGuessIsAWordThatCanBeTyped) {
    // The first and last level that the first schedule asks for, both included.
    const AttrList range =
        ReadTable("feature_wordrow")["schedule"].AsList()[0].AsDic()["levels_info"].AsDic()["levels_range"].AsList();
    for (const auto& [code, name] : kLanguages) {
        const Language language(code, name);
        std::set<std::string> words;
        std::set<int> ids;
        for (const Attr& row : language.Rows("wordrow")) {
            const WordRowLevelModel level(row.AsDic());
            ids.insert(level.Level);
            words.insert(level.Word);
            EXPECT_TRUE(level.Columns == 5 && level.Rows == 6) << level.Word;
            EXPECT_TRUE(Language::Holds(language.Words, level.Word, language.Alphabet)) << level.Word;
            // Goes by code points, so that a letter such as ñ is judged whole and not byte by
            // byte.
            for (const char32_t letter : ToCodePoints(ToLower(level.Word)))
                EXPECT_TRUE(language.Alphabet.IsLetterValid(letter)) << level.Word;
        }
        // Two levels with the same word would leave fewer words than ids.
        EXPECT_EQ(words.size(), ids.size()) << "each once";
        // The schedule is shared by the languages, so a level missing in one of them would leave
        // its players without a word. Levels outside the range do no harm.
        for (int id = range.Get<int>(0); id <= range.Get<int>(1); ++id)
            EXPECT_TRUE(ids.contains(id)) << code << " lacks word " << id;
    }
}

TEST(MinigameContent, WhatTriviaAsksForIsAValidWord) {
    for (const auto& [code, name] : kLanguages) {
        const Language language(code, name);
        for (const char* tab : {"trivia", "trivia_extra_question"})
            for (const Attr& row : language.Rows(tab)) {
                // The answer is spelled by the first row of the board, one cell after another.
                std::string answer;
                for (const Attr& letter : row.AsDic()["data"].AsDic()["board"].AsList()[0].AsList())
                    answer += letter.ToString();
                EXPECT_TRUE(Language::Holds(language.Words, answer, language.Alphabet)) << code << " " << answer;
            }
    }
}

TEST(MinigameContent, EachWordSearchHoldsItsWordsAndNothingOffensive) {
    std::set<int> placed;
    for (const Attr& node : ReadTable("feature_bonus_game")["placements"].AsList())
        if (const AttrDic row = node.AsDic(); row.GetValue("level_type") == "RIDOZUD")
            placed.insert(row["question_ids"].AsList().Get<int>(0));
    // Without this, two empty sets would agree at the end and prove nothing.
    EXPECT_FALSE(placed.empty());
    for (const auto& [code, name] : kLanguages) {
        const Language language(code, name);
        std::set<int> ids;
        for (const Attr& row : language.Rows("ridozud")) {
            const RidoZudLevelModel level(row.AsDic());
            ids.insert(level.Level);
            // The grid isn't stored but made from the level's seed, size and words, so the test
            // has to make it too to see its filling letters.
            const auto grid =
                RidoZudGrid::Generate(level.Rows, level.Columns, level.Seed, level.BaseWords, language.Alphabet);
            // A word for which no place was found would be missing from the grid but still be
            // asked for.
            EXPECT_EQ(grid.PlacedWords, std::ssize(level.BaseWords)) << code << " " << level.Level;
            // Tries each run of three or more letters along a line. A line of five gives six:
            // three from its first letter, two from the second, one from the third. Adding to the
            // index instead of subtracting from the size keeps lines shorter than three from
            // wrapping around below zero.
            for (const std::u32string& line : grid.Letters)
                for (size_t from = 0; from + 3 <= line.size(); ++from)
                    for (size_t length = 3; from + length <= line.size(); ++length) {
                        const std::string run = FromCodePoints(line.substr(from, length));
                        EXPECT_FALSE(Language::Holds(language.Offensive, run, language.Alphabet)) << run;
                    }
        }
        // Equality works both ways: no placement without its level, and no level that is never
        // placed.
        EXPECT_EQ(ids, placed) << code;
    }
}
