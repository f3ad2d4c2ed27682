/*
 * Checks the judging of guesses and the refilling of the stock of words on plain values, with the
 * time passed in as a number, so no scene or clock is needed. Letter states become strings of
 * signs, which lets a whole row be compared at once.
 */
#include "game/minigames/word_row/WordRowGuess.h"

#include "framework/core/utils/Unicode.h"

#include <gtest/gtest.h>

using namespace Lexmoor;

namespace {

/// "+" in its place, "o" elsewhere, "-" nowhere.
std::string Judged(const std::string& answer, const std::string& guess) {
    std::string signs;
    // The state's number picks the sign, so the order of the enum's values counts: 0 is the blank
    // of a letter nothing is known about.
    for (const WordRowLetterState state : JudgeGuess(answer, guess))
        signs += " -o+"[static_cast<int>(state)];
    return signs;
}

} // namespace

TEST(WordRowGuess, CountsEachLetterAsOftenAsTheWordHasIt) {
    // An exact place claims its letter first: in APPLE, PPXXX gives "o+---". Ñ and Ú are longer
    // than a byte and still get one sign each.
    const struct {
        const char *answer, *guess, *states;
    } cases[] = {
        {"APPLE", "PAPER", "oo+o-"}, {"APPLE", "PPXXX", "o+---"}, {"EERIE", "EEEEE", "++--+"},
        {"ABBEY", "KEBAB", "-o+oo"}, {"SPEED", "EXXXE", "o---o"}, {"AABBB", "BBAAA", "oooo-"},
        {"SPEED", "THEME", "--+-o"}, {"ÑANDÚ", "DAÑOS", "o+o--"},
    };
    for (const auto& [answer, guess, states] : cases)
        EXPECT_EQ(Judged(answer, guess), states) << answer << " " << guess;
}

TEST(WordRowGuess, AKeyShowsTheBestThatIsKnown) {
    // P is misplaced once and in place once in PAPER, and the better counts. The hinted L is in
    // APPLE, the hinted X is not, and nothing tells of Z.
    const WordRowCurrentLevelProgress known{.Tries = {"PAPER"}, .HintedLetters = {"L", "X"}};
    std::string signs;
    for (const char* letter : {"P", "A", "E", "R", "L", "X", "Z"})
        signs += " -o+"[static_cast<int>(JudgeLetter("APPLE", letter, known))];
    EXPECT_EQ(signs, "+oo-o- ");
}

TEST(WordRowStock, GrowsWithEachCooldownUpToTheMaximum) {
    // At 1150 one cooldown of 100 is over, and the start moves to 1100 so that the other 50 still
    // count. A full stock leaves the start alone. A fixed start of 980 puts the steps at 1080,
    // 1180 and so on, though only 80 have passed since 1000.
    const struct {
        std::int64_t start;
        std::optional<std::int64_t> fixedStart;
        std::int64_t now;
        int levels;
        std::int64_t newStart;
    } cases[] = {
        {0, {}, 86'400, 3, 0},     {1000, {}, 1250, 3, 0},     {1000, {}, 1150, 2, 1100},
        {1000, {}, 1099, 1, 1000}, {1000, 980, 1080, 2, 1080}, {1000, {}, 850, 1, 850}, // a clock that was set back
    };
    for (const auto& [start, fixedStart, now, levels, newStart] : cases) {
        const WordRowStock stock{.MaximumLevels = 3, .LevelCooldown = 100, .FixedStart = fixedStart};
        WordRowLanguageProgress progress{.LevelsAvailable = 1, .CooldownStartTs = start};
        stock.Refill(progress, now);
        EXPECT_EQ(progress.LevelsAvailable, levels) << start << " " << now;
        EXPECT_EQ(progress.CooldownStartTs, newStart) << start << " " << now;
    }
    WordRowLanguageProgress more{.LevelsAvailable = 5};
    WordRowStock{.MaximumLevels = 3, .LevelCooldown = 100}.Refill(more, 1'000'000);
    EXPECT_EQ(more.LevelsAvailable, 5) << "a smaller maximum takes none away";
}
