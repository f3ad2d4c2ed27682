// The rules alone: stakes, tokens, and how a bot thinks.

#include "game/board/words/WordBoard.h"
#include "game/duels/end/MultiplayerEndLevelPopupController.h"
#include "game/duels/match/MultiplayerBotController.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/utils/Documents.h"

#include "framework/core/utils/Unicode.h"

#include <gtest/gtest.h>

namespace Lexmoor {
namespace {

/// STOP across, with TOP and POT down from it.
class PaperBoard : public WordBoard {
public:
    const LevelModel& Level() const override { return _level; }
    // Nothing is revealed by itself, so the letters a bot can see follow from WordsFound alone.
    bool IsLetterRevealedAt(GridPosition) const override { return false; }
    std::string LetterAt(GridPosition) const override { return {}; }
    void SetLetterAt(GridPosition, const std::string&) override {}
    void StartWordFound(const WordData*, bool, bool) override {}
    void OnBonusWordFound(const std::string&) override {}

private:
    LevelModel _level{Documents::FromJson(R"({"data": {"letters": ["S", "T", "O", "P"],
                          "board": [["S", "T", "O", "P"], ["", "O", "", "O"], ["", "P", "", "T"]]}})")
                          .AsDic(),
                      0, 1};
};

class BotTest : public testing::Test {
protected:
    // The word must be one of STOP, TOP and POT, as the result of FindWord is dereferenced
    // unchecked.
    const WordData& Word(std::string_view word) const { return *_board.Level().FindWord(word); }
    /// The seconds until the bot has played its next word, which it finds.
    float TimeOfNextWord(MultiplayerBotController& bot) {
        std::string played;
        float time = 0;
        // The limit ends the loop when no word is ever played; the result is then 1000 instead of
        // a real time.
        while (played.empty() && time < 1000) {
            // Steps of an eighth of a second are exact in binary, so the sums can be compared with
            // whole seconds without rounding: 24 steps make exactly 3.
            bot.Update(0.125f, [&](const WordData& word) {
                played = word.Word;
                // The word goes on the board before the bot is told, so that its next choice
                // already counts this one as found.
                _board.WordsFound.push_back(word.Word);
                bot.OnWordFound(word);
            });
            time += 0.125f;
        }
        return time;
    }

    PaperBoard _board;
    // Both FunTimeFactor bounds are the same, which keeps chance out of the expected times.
    MultiplayerGlobals _rules{.AiKnownLettersImportance = 2,
                              .AiBaseWordImportanceKey = 1,
                              .AiWordLengthImportanceKey = 5,
                              .AiFirstLetterImportance = 10,
                              .AiBestChoiceMultiplier = 1,
                              .FunDeactivateThreshold = 4,
                              .FunTimeFactorMin = 1.5f,
                              .FunTimeFactorMax = 1.5f,
                              .FunAccelerateBotTimer = 30,
                              .FunAccelerateBotValue = 0.5f};
    // Equal bounds again: each wait is 8 seconds, whatever the random numbers are.
    const PlayerMultiplayerModel::BotPace _steady{.MinTimer = 8, .MaxTimer = 8};
};

} // namespace

TEST(MatchStakes, GrowWithTheOpponent) {
    const MultiplayerGlobals rules{.UsualMinTrophyWin = 10,
                                   .UsualMaxTrophyWin = 30,
                                   .MinTrophyLoss = 5,
                                   .HelpWinTrophiesThreshold = 300,
                                   .TrophyMaxSoftLimit = 3000,
                                   .MinTrophyGain = 15};
    // Equal players at 300 play for 20 either way, halfway between the usual 10 and 30. At 3
    // trophies the loss is 3, all the player has, although MinTrophyLoss is 5. At 1650, midway
    // from 300 to 3000, the gain is midway from 20 to MinTrophyGain, 17.5, cut to 17.
    const struct {
        std::int64_t Player, Opponent;
        int Gain, Loss;
    } cases[] = {
        {0, 0, 30, 0},      {3, 3, 20, 3},    {150, 150, 20, 10},   {300, 300, 20, 20},
        {300, 900, 30, 10}, {300, 0, 10, 30}, {1650, 1650, 17, 20}, {5000, 5000, 20, 20},
    };
    for (const auto& match : cases) {
        const auto stakes = MatchStakes::Of(match.Player, match.Opponent, rules);
        EXPECT_EQ(stakes.Gain, match.Gain) << match.Player << " against " << match.Opponent;
        EXPECT_EQ(stakes.Loss, match.Loss) << match.Player << " against " << match.Opponent;
    }
}

TEST(MultiplayerModel, LotsInSeveralRowsAddUp) {
    MultiplayerModel model;
    // The same key stands in two rows with one amount each. If the later row replaced the earlier,
    // only 2 could ever be drawn.
    model.Parse(Documents::FromJson(R"({"multiplayer": {"globals": [
        {"key": "collectibles_amount_probability", "value": [{"value": 1, "probability": 1}]},
        {"key": "collectibles_amount_probability", "value": [{"value": 2, "probability": 1}]},
        {"key": "collectibles_mult_probability", "value": 1},
        {"key": "collectibles_sum_probability", "value": 1}]}})")
                    .AsDic());
    std::set<int> amounts;
    std::set<MultiplayerModel::Function> functions;
    // One draw cannot show that both outcomes are possible, so fifty are gathered into sets; fixed
    // seeds make every run alike.
    for (int seed = 0; seed < 50; ++seed) {
        Random random(seed);
        amounts.insert(model.RandomCollectibleAmount(random));
        functions.insert(model.RandomCollectibleType(random));
    }
    EXPECT_EQ(amounts, (std::set{1, 2}));
    EXPECT_EQ(functions.size(), 2);
}

TEST(ScoreBar, SwingsToBothSidesBeforeItRests) {
    for (const float end : {0.0f, 0.5f, 0.75f}) {
        const std::vector<float> swings = SwingsTo(end);
        ASSERT_TRUE(swings.size() == 3 || swings.size() == 4);
        EXPECT_EQ(swings.back(), end);
        // Neighbouring swings must lie on opposite sides of the middle. Exactly 0.5 counts as the
        // upper side, so a bar that ends there must come from below.
        for (size_t i = 0; i + 1 < swings.size(); ++i)
            EXPECT_NE(swings[i] < 0.5f, swings[i + 1] < 0.5f);
    }
}

TEST_F(BotTest, PrefersShortWordsWhoseLettersItSees) {
    const MultiplayerBotController bot(_board, _rules, _steady, 1);
    EXPECT_DOUBLE_EQ(bot.ComputeWeightForWord(Word("TOP")), 1 + 5);
    EXPECT_DOUBLE_EQ(bot.ComputeWeightForWord(Word("STOP")), 1 + 4);
    _board.WordsFound = {"STOP"};
    // STOP shows the T of TOP, one letter of three, which adds 2 * 1/3; as it is also the first
    // letter, 10 more are added.
    EXPECT_DOUBLE_EQ(bot.ComputeWeightForWord(Word("TOP")), 1 + 2.0 / 3 + 5 + 10);
}

TEST_F(BotTest, ThinksAnewWhenItsWordIsTaken) {
    MultiplayerBotController bot(_board, _rules, _steady, 1);
    bot.ComputeNextAiMove();
    const WordData& wanted = *bot.NextAiMove();
    // Five of the eight seconds pass, and the callback fails the test if a word is played before
    // its time.
    bot.Update(5, [](const WordData&) { FAIL() << "too soon"; });
    _board.WordsFound = {wanted.Word};
    bot.OnWordFound(wanted);
    EXPECT_NE(bot.NextAiMove(), &wanted);
    // The new word keeps the 5 seconds already spent, so 8 - 5 = 3 remain. The word after it
    // starts from zero and takes the full 8.
    EXPECT_EQ(TimeOfNextWord(bot), 3) << "its clock ran on";
    EXPECT_EQ(TimeOfNextWord(bot), 8);
    bot.Update(100, [](const WordData&) { FAIL() << "no word is left"; });
}

TEST_F(BotTest, IsQuickWithShortAndVisibleWords) {
    MultiplayerBotController bot(_board, _rules, {.AllowTimeBoost = true, .MinTimer = 8, .MaxTimer = 8}, 1);
    _board.WordsFound = {"TOP", "POT"};
    bot.ComputeNextAiMove();
    // STOP is the only word left, and TOP and POT show two of its four letters. The 8 seconds are
    // halved twice, to 2.
    EXPECT_FLOAT_EQ(bot.AiPlayTime(), 8 * 0.5f * 0.5f);
}

TEST_F(BotTest, IsOnlyEverHurried) {
    MultiplayerBotController bot(_board, _rules, _steady, 1);
    bot.ComputeNextAiMove();
    // A target of 20 lies after the planned 8 and is ignored, even at full weight.
    bot.ModifyAiTime(20, 1);
    EXPECT_EQ(bot.AiPlayTime(), 8);
    // An earlier target pulls by its weight: 8 + (4 - 8) * 0.5 = 6.
    bot.ModifyAiTime(4, 0.5f);
    EXPECT_EQ(bot.AiPlayTime(), 6);
    bot.Update(5, {});
    // Half of 6 would be 3, but 5 seconds have already passed, so the time stops at 5.
    bot.AccelerateBot(0.5f);
    EXPECT_EQ(bot.AiPlayTime(), 5) << "not earlier than now";
}

TEST_F(BotTest, KeepsTheLosingPlayersPace) {
    const struct {
        int Defeats;
        float Time;
    } cases[] = {{0, 3}, {2, 5.5f}, {4, 8}};
    for (const auto& player : cases) {
        MultiplayerBotController bot(_board, _rules, _steady, 1);
        MultiPlayerFunManager fun(bot, _rules, player.Defeats);
        // These 7 seconds come before the intro ends: they do not count towards the player's time
        // for a word, but do count towards the 30 seconds below.
        fun.Update(7);
        fun.OnIntroEnded();
        bot.ComputeNextAiMove();
        fun.Update(2.5f);
        fun.OnHumanPlayerFoundWord(); // after 2 whole seconds
        // The player's 2 seconds times 1.5 make a target of 3. Its pull fades with defeats up to
        // the threshold of 4: none gives 3, two give 8 - 5 * 0.5 = 5.5, and four leave the 8
        // alone.
        EXPECT_EQ(bot.AiPlayTime(), player.Time) << player.Defeats;
        // 7 + 2.5 + 21 = 30.5 seconds pass the limit, so the time is halved. The bot's own clock
        // has not been run, so it does not hold the time back.
        fun.Update(21); // the 30 seconds count from the start
        EXPECT_EQ(bot.AiPlayTime(), player.Time / 2);
    }
}

} // namespace Lexmoor
