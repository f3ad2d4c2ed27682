// The rules of words, winning and points, without a screen.

#include "game/board/combos/Scoring.h"
#include "game/board/preview/ActionManager.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/TileLookups.h"
#include "game/board/words/LevelCompleteValidator.h"
#include "game/board/words/WordBoard.h"
#include "game/board/words/WordValidationManager.h"
#include "game/words/AlphabetConstraints.h"
#include "game/words/WordValueSet.h"
#include "tests/game/board/BoardTest.h"

#include <set>

namespace Lexmoor {
namespace {

using enum WordValidationResult;

// The codes must be computed with the same alphabet that the rules use, or the words judged would
// not match them. The lists are in small letters and the words judged in capitals; both give the
// same code.
WordValueSet SetOf(const std::vector<std::string>& words) {
    std::vector<std::int64_t> codes;
    for (const std::string& word : words)
        codes.push_back(WordFreqExtensions::ComputeLongValue(word, AlphabetConstraints::Lang("es")));
    return WordValueSet(codes);
}

/// STOP across, with TOP and POT down from its T and its P.
class PaperBoard : public WordBoard {
public:
    const LevelModel& Level() const override { return _level; }
    std::optional<std::string> AnswerWord() const override { return Answer; }
    bool IsLetterRevealedAt(GridPosition at) const override { return Revealed.contains(at); }
    // The rows are cut by code point, so a column means one letter even where a letter takes
    // several bytes.
    std::string LetterAt(GridPosition at) const override {
        return FromCodePoints(_level.Board[at.Row].substr(at.Column, 1));
    }
    // Keeps a record of the letters without changing the level, so LetterAt goes on giving the
    // original ones.
    void SetLetterAt(GridPosition, const std::string& letter) override { Rewritten += letter; }
    void OnBonusWordFound(const std::string&) override {}
    // Does the board's share of the work: a word found for the first time goes into WordsFound,
    // and that is what makes its next verdict InBoardAlready. The null check is needed because an
    // answer outside the level's words arrives without word data, and is noted as "none".
    void StartWordFound(const WordData* word, bool wasFound, bool) override {
        if (word && !IsLevelWordAlreadyFoundOrReplaced(word->Word))
            WordsFound.push_back(word->Word);
        Started.push_back((word ? word->Word : "none") + (wasFound ? " again" : ""));
    }

    std::optional<std::string> Answer;
    std::set<GridPosition> Revealed;
    std::string Rewritten;
    std::vector<std::string> Started;

private:
    LevelModel _level{BoardTest::Level("STOP", {"STOP", ".O.O", ".P.T"}), 0, 5};
};

class WordRulesTest : public testing::Test {
protected:
    // The chain is made anew for each word, yet verdicts still depend on earlier ones, because
    // what was found is kept in the board.
    WordValidationResult Judge(const std::string& word) { return WordCheckerChain(_board, _rules).Judge(word, true); }

    PaperBoard _board;
    // STOP is missing on purpose, to show that the level's own words need no dictionary. TO is
    // there to show that a known word may still be too short.
    std::optional<WordValueSet> _dictionary = SetOf({"spot", "post", "top", "to", "tos", "año", "pos"});
    std::optional<WordValueSet> _offensive = SetOf({"sot"});
    // The rules point to the two sets and don't copy them, so a test that empties or refills a set
    // changes the verdicts at once.
    WordRules _rules{.AcceptBonusWords = true,
                     .CollectBonusWords = true,
                     .HandleOffensiveWords = true,
                     .Alphabet = &AlphabetConstraints::Lang("es"),
                     .Dictionary = &_dictionary,
                     .OffensiveWords = &_offensive};
};

} // namespace

TEST_F(WordRulesTest, EachWordGetsItsVerdict) {
    // The order matters, since TOP and SPOT get their second verdict from having been judged
    // before. ÑO is too short because letters are counted, not bytes: it has two letters but three
    // bytes.
    const std::pair<const char*, WordValidationResult> words[] = {
        {"", TooShort},          {"TO", TooShort},  {"ÑO", TooShort},         {"TSP", Invalid}, {"TOP", InBoard},
        {"TOP", InBoardAlready}, {"SPOT", InBonus}, {"SPOT", InBonusAlready}, {"AÑO", InBonus}, {"SOT", Offensive}};
    for (const auto& [word, result] : words)
        EXPECT_EQ(Judge(word), result) << word;
    EXPECT_EQ(_board.Started, (std::vector<std::string>{"TOP", "TOP again"}));
    EXPECT_EQ(_board.BonusWordsList, (std::vector<std::string>{"SPOT", "AÑO"}));
}

TEST_F(WordRulesTest, TheModeDecidesOnOtherWords) {
    _rules.CollectBonusWords = false;
    EXPECT_EQ(Judge("SPOT"), BonusCanNotBeCollected);
    EXPECT_TRUE(_board.BonusWordsList.empty());

    _rules.ForbidNotInDictionary = true;
    // TS is too short as well, but the dictionary is asked first. TO is in the dictionary and so
    // gets as far as the check of its length.
    EXPECT_EQ(Judge("TS"), NotInDictionary);
    EXPECT_EQ(Judge("TO"), TooShort);
    EXPECT_EQ(Judge("STOP"), InBoard); // the level's own, though the dictionary lacks it
}

TEST_F(WordRulesTest, TheSetsMayComeAndGoWhileALevelIsOpen) {
    _rules.ForbidNotInDictionary = true;
    const WordCheckerChain chain(_board, _rules);
    std::optional<WordValueSet> dictionary, offensive;
    // A swap, not a move: an optional that was moved from still holds a value, while the swap
    // leaves the member truly empty. With no dictionary, SPOT is merely Invalid, even though the
    // rule against unknown words is on.
    std::swap(dictionary, _dictionary);
    std::swap(offensive, _offensive);
    for (const char* word : {"SPOT", "SOT"})
        EXPECT_EQ(chain.Judge(word, true), Invalid) << word;

    _dictionary = std::move(dictionary);
    _offensive = std::move(offensive);
    EXPECT_EQ(chain.Judge("SPOT", true), InBonus);
    // The offensive set is back too, but SOT isn't in the dictionary, and that check comes before
    // the one for offensive words.
    EXPECT_EQ(chain.Judge("SOT", true), NotInDictionary);
}

// While a word is forced, even the level's other words are Invalid. An empty override lifts that
// again, and then the answer shuts out the rest in the same way.
TEST_F(WordRulesTest, AForcedWordOrAnAnswerShutsOutTheOthers) {
    _board.BoardWordOverride = "POT";
    EXPECT_EQ(Judge("TOP"), Invalid);
    EXPECT_EQ(Judge("POT"), InBoard);

    _board.BoardWordOverride = "";
    _board.Answer = "TOPS";
    EXPECT_EQ(Judge("STOP"), Invalid);
    EXPECT_EQ(Judge("TOPS"), InBoard);
    // TOPS is accepted as the answer although the level has no such word, so the board is told of
    // it without word data.
    EXPECT_EQ(_board.Started.back(), "none");
}

TEST_F(WordRulesTest, ABonusWordMayTakeThePlaceOfTheFirstOpenWordOfItsLength) {
    _rules.AllowBonusWordsInBoard = true;
    // SPOT has the length of STOP, but would put P and T where TOP and POT begin with T and P.
    EXPECT_EQ(Judge("SPOT"), InBonus); // the crossings disagree
    // TOP is the first open word of three letters, and POS fails there because STOP crosses it
    // with a T. The search doesn't go on to POT.
    EXPECT_EQ(Judge("POS"), InBonus);  // it would fit POT, but TOP comes first

    EXPECT_EQ(Judge("TOS"), InBoard);
    EXPECT_EQ(_board.Rewritten, "TOS");
    EXPECT_EQ(_board.RemainingWords(), 2);
    EXPECT_EQ(Judge("TOS"), InBoardAlready);
    // The board is told of TOP, the word whose place was taken, not of TOS. That keeps the count
    // of remaining words right: STOP and POT are left.
    EXPECT_EQ(_board.Started, (std::vector<std::string>{"TOP", "TOP again"}));
}

TEST_F(WordRulesTest, ALetterThatIsShownCannotBeReplaced) {
    _rules.AllowBonusWordsInBoard = true;
    // This cell holds the P of TOP. TOS would need an S there, so it can't take the place and
    // counts as a bonus word.
    _board.Revealed.insert({2, 1});
    EXPECT_EQ(Judge("TOS"), InBonus);
}

TEST_F(WordRulesTest, AWinIsRememberedUntilTheNextLevel) {
    BaseBoardInitializationManager hooks;
    LevelCompleteValidator completion(_board, hooks);
    _board.WordsFound = {"STOP", "TOP"};
    EXPECT_FALSE(completion.CheckLevelCompleted());
    // POT was not found itself, but POS stands in its place, so all three words are accounted for.
    _board.ReplacementsWordsFound["POS"] = "POT";
    EXPECT_TRUE(completion.CheckLevelCompleted());
    // Clearing the words shows that the win is remembered and not worked out again. Only the
    // initialization of the next level resets it.
    _board.WordsFound.clear();
    EXPECT_TRUE(completion.CheckLevelCompleted());
    hooks.Initialize([] {});
    EXPECT_FALSE(completion.CheckLevelCompleted());
    // With the last validator gone, nothing can hold back the win, though no word is found. The
    // index 0 then gives an empty result, not an error.
    completion.UnregisterValidator(completion.GetValidatorByIndex(0));
    EXPECT_FALSE(completion.GetValidatorByIndex(0));
    EXPECT_TRUE(completion.CheckLevelCompleted()) << "no rule forbids it any more";
}

// Finding the words of one question completes just a step. The level is complete when the words
// are found and the question is the last one.
TEST_F(WordRulesTest, AQuizOfGapsIsWonWithItsLastQuestion) {
    struct Questions : ITriviaQuestions {
        bool IsFillTheGaps() const override { return true; }
        bool IsLastGaps() const override { return IsLast; }
        bool IsLast = false;
    } questions;
    const TriviaLevelCompleteValidator rule(_board, questions);
    EXPECT_EQ(rule.CheckLevelCompleted(), LevelCompleteStatus::NOT_COMPLETE);
    _board.WordsFound = {"STOP", "TOP", "POT"};
    EXPECT_EQ(rule.CheckLevelCompleted(), LevelCompleteStatus::STEP_COMPLETE);
    questions.IsLast = true;
    EXPECT_EQ(rule.CheckLevelCompleted(), LevelCompleteStatus::COMPLETE);
}

TEST(WordValidatorTracker, CountsThePlayersOwnWords) {
    IWordValidator validator;
    WordValidatorTracker tracker(validator);
    // TooShort is not part of the total: two InBoard and one Invalid make 3. The later call passes
    // false for the player's own word and must change neither number.
    for (const auto result : {InBoard, InBoard, Invalid, TooShort})
        validator.OnWordValidated(result, true, "");
    validator.OnWordValidated(InBoard, false, "");

    AttrDic data;
    tracker.AddTrackingGameData(data);
    EXPECT_EQ(data.GetValue("number_InBoard_combinations"), 2);
    EXPECT_EQ(data.GetValue("number_total_combinations"), 3);
    EXPECT_EQ(data.Count(), 8);
}

TEST(Scoring, AFlawlessLevelEarnsExactlyTheThirdStar) {
    ComboStreak streak;
    int points = 0;
    // A word gives 1 plus the bonus of the streak, which begins at 0 and is capped at 2 here: 1 +
    // 2 + 3 + 3 + 3 = 12, the same as the third star.
    for (int word = 0; word < 5; ++word)
        points += 1 + streak.Add(1, 2);
    EXPECT_EQ(points, 12);
    // The last value is the best possible total, and the middle one lies near the given percentage
    // of it: 70 percent of 12 is 8.4, which becomes 8.
    EXPECT_EQ(StarPoints(5, 2, 70), (std::vector{5, 8, 12}));
    EXPECT_EQ(StarPoints(2, 1, 70), (std::vector{1, 2, 3}));
    EXPECT_EQ(StarPoints(3, 5, 60), (std::vector{3, 4, 6})) << "no two stars in one place";
    EXPECT_EQ(StarPoints(1, 5, 60), (std::vector{1, 1, 1})) << "a single word earns them all";
    // Ending the streak puts the bonus back to 0 for the next word.
    streak.End();
    EXPECT_EQ(streak.Add(1, 2), 0);
}

TEST(Scoring, OneMissLeavesTwoStars) {
    constexpr int kMaxCombo = 5, kTwoStars = 60; // as the game has them
    for (int words = 3; words <= 12; ++words) {
        // A miss before the first word would end a streak that hasn't begun, so the loop starts at
        // 1. The shortest level just gets by: three words with a miss after the first give 1 + 1 +
        // 2 = 4, and its second star needs 4.
        for (int miss = 1; miss < words; ++miss) {
            ComboStreak streak;
            int points = 0;
            for (int word = 0; word < words; ++word) {
                if (word == miss)
                    streak.End();
                points += 1 + streak.Add(1, kMaxCombo);
            }
            EXPECT_GE(points, StarPoints(words, kMaxCombo, kTwoStars)[1]) << words << " words, a miss after " << miss;
        }
    }
}

TEST(BoardGenerator, TilesFillTheLayerAndAreCentred) {
    using enum BoardGenerator::VerticalAlignment;
    // Eight tiles with seven gaps of 1 fill the width of 400: (400 - 7) / 8 = 49.125. Margins
    // reach to the centre of the first tile, so the left one is half a tile, 24.5625. The 200 left
    // over in height are split, giving 100 + 24.5625.
    const auto tall = BoardGenerator::Fit({400, 600}, 8, 8, {1, 1}, 100, CENTER);
    EXPECT_EQ(tall.TileSize, 49.125f);
    EXPECT_EQ(tall.Margins, (Vector2{24.5625f, 124.5625f}));
    // Here the cap of 100 decides, not the width. The tiles take 200 each way, so centred margins
    // are 100 + 50 and 200 + 50; at the bottom, the upper margin is 400 + 50.
    EXPECT_EQ(BoardGenerator::Fit({400, 600}, 2, 2, {0, 0}, 100, CENTER).Margins, (Vector2{150, 250}));
    EXPECT_EQ(BoardGenerator::Fit({400, 600}, 2, 2, {0, 0}, 100, BOTTOM).Margins, (Vector2{150, 450}));
}

TEST(BoardHooks, RunInTheirOwnOrderAndOnce) {
    struct Hook : OnBaseBoardInitializedManager {
        Hook(OnBaseBoardInitializedManagerOrder order, std::string& log)
            : OnBaseBoardInitializedManager(order), Log(log) {}
        // Writes the number of its order, so the log shows both the sequence and a hook that ran
        // twice.
        void OnInitialized() override { Log += std::to_string(static_cast<int>(Order)); }
        std::string& Log;
    };
    std::string log;
    Hook words(OnBaseBoardInitializedManagerOrder::WORD_CHECKER, log),
        animation(OnBaseBoardInitializedManagerOrder::ANIMATION, log);
    BaseBoardInitializationManager hooks;
    // One hook is registered at both ends of the list but must run once. The function given to
    // Initialize comes before all hooks, so they find a finished board.
    for (Hook* hook : {&words, &animation, &words})
        hooks.RegisterOnInitializedManager(*hook);
    hooks.Initialize([&] { log += "board"; });
    EXPECT_EQ(log, "board12");
}

// The shared action waits at the front of the first queue while its starter waits behind the slow
// action in the second. Once that is over, both queues have come to it, and it begins a single
// time, though it is in two queues.
TEST(ActionManager, AnActionInTwoQueuesBeginsWhenBothHaveComeToIt) {
    ActionManager first(ActionManager::UpdateBehaviour::Pooled), second(ActionManager::UpdateBehaviour::Pooled);
    std::string log;
    bool isOver = false;
    const auto shared = MakeAction([&] { log += "shared "; });
    first.Add(shared);
    first.Add(MakeAction([&] { log += "after"; }));
    second.Add(MakeAction([&] { log += "slow "; }, [&] { return isOver; }));
    second.Add(shared->GetAdditionalStarter());

    first.Update();
    second.Update();
    EXPECT_EQ(log, "slow ");
    isOver = true;
    second.Update();
    // The first queue can now pass the shared action and goes on to the next one within the same
    // update.
    first.Update();
    EXPECT_EQ(log, "slow shared after");
}

// One update begins all three actions without waiting for any to end. The second must not begin
// them again, so the log stays "abc".
TEST(ActionManager, ConcurrentActionsBeginTogetherAndLeaveOneByOne) {
    ActionManager actions(ActionManager::UpdateBehaviour::Concurrent);
    std::string log;
    const auto shout = [&](const char* word) { return [&log, word] { log += word; }; };
    bool isOver = false;
    actions.Add(MakeAction(shout("a"), [&] { return isOver; }));
    actions.Add(MakeAction(shout("b")));
    const auto last = MakeAction(shout("c"), [] { return false; });
    actions.Add(last);
    actions.Update();
    EXPECT_EQ(log, "abc");
    isOver = true;
    actions.Update();
    EXPECT_EQ(log, "abc");
    // The two owners are the local pointer and the queue, which still keeps the action because its
    // condition for ending stays false.
    EXPECT_EQ(last.use_count(), 2) << "it goes on";
}

// A dictionary made with a function works out the position of each thing and refuses to be told
// one. Without the function it is the other way round: adding or looking for a thing alone is an
// InvalidOperationException.
TEST(BoardDictionary, ThingsKnowTheirPlaceOrAreToldIt) {
    BoardDictionary<GridPosition> known([](const GridPosition& thing) { return thing; });
    known.Add({1, 2});
    EXPECT_TRUE(known.Contains({1, 2}));
    // The place is already taken, which is an error in the argument and not in the way the
    // dictionary is used; hence the other type of exception.
    EXPECT_THROW(known.Add({1, 2}), ArgumentException);
    EXPECT_THROW(known.Add({0, 0}, {1, 2}), InvalidOperationException);
    known.Remove({1, 2});
    EXPECT_FALSE(known.ContainsPosition({1, 2}));

    BoardDictionary<std::string> told;
    told.Add({1, 2}, "key");
    EXPECT_EQ(*told.TryGetValue({1, 2}), "key");
    EXPECT_FALSE(told.TryGetValue({2, 1}));
    EXPECT_EQ(std::distance(told.begin(), told.end()), 1);
    EXPECT_THROW(told.Add("key"), InvalidOperationException);
    EXPECT_THROW(told.Contains("key"), InvalidOperationException);
}

} // namespace Lexmoor
