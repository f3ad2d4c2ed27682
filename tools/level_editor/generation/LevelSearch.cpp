/*
 * Finds a crossword for one level by trying master words in random order. TryGenerateLevel walks
 * the candidates for the pattern asked for; for each, ChooseWords picks the words, a BoardAttempt
 * lays them out, and KeepIfBetter compares the result with the best so far. That best lives in the
 * caller's BestGeneratedGrid, which passes through all the steps and is changed only by a better
 * board. If the walk keeps nothing and widening is allowed, Widen repeats it with altered
 * patterns. SeparateCoinWord is a later step and needs a grid that already has a layout.
 */
#include "tools/level_editor/generation/LevelSearch.h"

#include "tools/level_editor/generation/WordUseHelper.h"
#include "tools/level_editor/levels/LevelValidation.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/utils/Format.h"

#include "engine/base/Exception.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <chrono>

namespace Lexmoor::LevelEditor {
namespace {

// Holds for one walk over the master words, not for the whole search: each pattern that Widen
// tries starts a new clock.
constexpr auto kTimeLimit = std::chrono::minutes(2);
constexpr int kMostAddedLetters = 4;
/// A long pattern has hundreds of ways to take a letter more; those far from it make another kind of level.
constexpr std::size_t kMostPatternsPerStep = 8;

// Tells TryGenerateLevel where widening should begin. CouldNotBuild speaks of the last board
// attempted, not of all of them.
enum class WalkResult { Kept, NothingKept, CouldNotBuild };

WordList::iterator FindNearest(WordList& words, int length, float frequency) {
    const auto distance = [&](const WordFreq* word) {
        return word->Length() == length
                   ? std::abs(ComputeWordDifficulty(word->Frequency) - ComputeWordDifficulty(frequency))
                   : std::numeric_limits<float>::infinity();
    };
    // Words of another length are infinitely far, yet min_element still returns one when there is
    // nothing else; hence the check of the length below.
    const auto nearest = std::ranges::min_element(words, {}, distance);
    if (nearest == words.end() || (*nearest)->Length() != length)
        throw ArgumentOutOfRangeException(Format("No word of {0} letters is left to choose", length));
    return nearest;
}

// Counts by length: a pattern of 5, 4 and 4 letters needs one word of five and two of four.
// SelectBestWords relies on this, since FindNearest throws when a length runs out.
bool CanFill(const Pattern& pattern, const WordList& words) {
    return std::ranges::all_of(pattern, [&](const WordDescription& place) {
        return std::ranges::count(words, place.Length, &WordFreq::Length) >=
               std::ranges::count(pattern, place.Length, &WordDescription::Length);
    });
}

/// The words that a level with this master word would have; none when it is no candidate.
std::vector<Letters> ChooseWords(const LevelSearch& search, const LevelRequest& request, const WordFreq& masterWord) {
    // The fallback is computed even when MinFrequency is set, so the pattern must not be empty;
    // TryGenerateLevel sees to that. With a rarest word of frequency 200 the limit is 180.
    const float minFrequency = request.MinFrequency.value_or(
        0.9f * std::ranges::min(request.Words, {}, &WordDescription::WordFrequency).WordFrequency);
    if (masterWord.Frequency < minFrequency || (request.RefusesMasterWord && request.RefusesMasterWord(masterWord)))
        return {};
    WordList possibleWords = search.Dictionary.SpelledBy(masterWord.Text);
    std::erase_if(possibleWords, [&](const WordFreq* word) { return word->Frequency <= minFrequency; });
    if (request.ThinOut)
        request.ThinOut(possibleWords, masterWord);
    std::vector<Letters> words;
    if (CanFill(request.Words, possibleWords))
        for (const WordFreq* word : SelectBestWords(request.Words, masterWord, std::move(possibleWords)))
            words.push_back(word->Text);
    return words;
}

bool KeepIfBetter(const LevelSearch& search, const LevelRequest& request, const BoardAttempt& attempt,
                  BestGeneratedGrid& grid) {
    float difficulty = 0;
    float mediocrity = 0;
    for (const CrossWord& crossWord : attempt.Scan.ValidCrossWords) {
        const WordFreq& word = *search.Dictionary.Find(crossWord.Word);
        difficulty += ComputeWordDifficulty(word.Frequency);
        mediocrity += search.WordUse.ComputeWordMediocrity(word, request.Level);
    }
    const auto count = static_cast<float>(attempt.Scan.ValidCrossWords.size());
    // With a target of 4 and an average of 3 the value is |3 / 4 - 1| = 0.25. Without a positive
    // target the average itself is the value, so easier boards win. The count can't be 0, because
    // the walk passes on only boards that hold all of its chosen words.
    const float value =
        request.TargetDifficulty > 0 ? std::abs(difficulty / count / request.TargetDifficulty - 1) : difficulty / count;
    // The 1 keeps the factor above 0 when the average mediocrity is 0; otherwise such a board
    // would win whatever its difficulty.
    mediocrity = mediocrity / count + 1;

    LevelLayoutData layout{attempt.Scan.LongestBoardWord, attempt.Grid.Cropped()};
    // The grid is checked last, and only for a board that would win; a failure leaves the earlier
    // best in place.
    if (!grid.IsOtherBetter(value, mediocrity) || !CheckGrid(layout))
        return false;
    grid.Layout = std::move(layout);
    grid.BoardValue = value;
    grid.GridMediocrityScore = mediocrity;
    return true;
}

// Only boards that reached KeepIfBetter count as tries, so with MaxTriesPerGrid 2 the third one
// ends the walk. For a target of 0 or more, a value below the tolerance ends it sooner. A negative
// target is a ceiling for the average: -3 with tolerance 0.1 is content below 3 * 1.1 = 3.3, once
// MinTriesPerGrid is reached.
bool IsContent(const TriesSettings& settings, int tries, const BestGeneratedGrid& grid) {
    const std::optional<float> tolerance = settings.TargetGridDifference;
    if (tries > settings.MaxTriesPerGrid)
        return true;
    if (grid.TargetDifficulty >= 0)
        return tolerance && grid.BoardValue < *tolerance;
    return tries >= settings.MinTriesPerGrid && grid.BoardValue < -grid.TargetDifficulty * (tolerance.value_or(0) + 1);
}

WalkResult WalkMasterCandidates(const LevelSearch& search, const LevelRequest& request, BestGeneratedGrid& grid) {
    const auto stopTime = std::chrono::steady_clock::now() + kTimeLimit;
    // The master word has the length of the pattern's longest place, so SelectBestWords can always
    // find it a place among the chosen words.
    const int numLetters = std::ranges::max(request.Words, {}, &WordDescription::Length).Length;
    int tries = 0;
    bool isKept = false;
    bool couldBuild = true;
    for (const WordFreq* masterWord : search.Draws.Shuffled(search.Dictionary.ByLength(numLetters))) {
        const std::vector<Letters> words = ChooseWords(search, request, *masterWord);
        if (words.empty())
            continue;
        if (std::chrono::steady_clock::now() > stopTime)
            break;
        const BoardAttempt attempt(words, search.Dictionary, search.Layout, search.Draws);
        // Two words that touch can make a third by chance; the level is to have the words that were chosen.
        couldBuild = attempt.HasSucceeded() && attempt.Scan.ValidCrossWords.size() == words.size() &&
                     std::ranges::all_of(words, [&](const Letters& word) { return attempt.Scan.HasFound(word); });
        // A refused word set was still buildable, so couldBuild stays true and widening starts
        // with more letters, not fewer words.
        if (!couldBuild || (request.RefusesWordSet && request.RefusesWordSet(words)))
            continue;
        isKept |= KeepIfBetter(search, request, attempt, grid);
        if (IsContent(search.Tries, ++tries, grid))
            break;
    }
    return isKept ? WalkResult::Kept : couldBuild ? WalkResult::NothingKept : WalkResult::CouldNotBuild;
}

/// Ends when nothing but the two longest words is left of the pattern.
bool Widen(const LevelSearch& search, LevelRequest request, BestGeneratedGrid& grid, int removeWord) {
    Pattern pattern = request.Words;
    // Starting with removeWord 0, the steps add 1, 2, 3 and 4 letters, then go on with removeWord
    // 1 and 0 to 4 letters. Starting with removeWord 1 skips the first round.
    for (int addLetters = 1 - removeWord; removeWord == 0 || pattern.size() > 2;) {
        auto patterns = BoardPatternGenerator::GenerateNewPatterns(pattern, addLetters, removeWord, search.Draws);
        patterns.resize(std::min(patterns.size(), kMostPatternsPerStep));
        for (Pattern& widened : patterns) {
            // `request` is this function's own copy. The target difficulty stays that of the first
            // pattern, while an unset MinFrequency follows the widened one.
            request.Words = std::move(widened);
            if (WalkMasterCandidates(search, request, grid) == WalkResult::Kept)
                return true;
        }
        if (++addLetters > kMostAddedLetters) {
            addLetters = 0;
            ++removeWord;
        }
    }
    return false;
}

} // namespace

// The product lets a fresher board beat a closer one: 0.25 * 1.1 = 0.275 wins over 0.2 * 1.5 =
// 0.3. A tie keeps the earlier board. Two kUnknown factors would overflow a float, but not a
// double.
bool BestGeneratedGrid::IsOtherBetter(float boardValue, float gridMediocrityScore) const {
    return static_cast<double>(BoardValue) * GridMediocrityScore >
           static_cast<double>(boardValue) * gridMediocrityScore;
}

std::string BestGeneratedGrid::GenerateReportString() const {
    // The invariant culture keeps decimal commas out of the numbers, as commas separate the
    // fields.
    return Format(Culture::Invariant(), "{0},{1},{2},{3},{4}", LevelId, TargetDifficulty, BoardValue,
                  GridMediocrityScore, IssueWhileSeparatingWord);
}

bool LevelSearch::TryGenerateLevel(const LevelRequest& request, BestGeneratedGrid& grid, Widening widening) const {
    // IsContent reads the target from the grid, so it must be there before the walk.
    grid.TargetDifficulty = request.TargetDifficulty;
    if (request.Words.empty())
        return false;
    const WalkResult result = WalkMasterCandidates(*this, request, grid);
    if (result == WalkResult::Kept || widening == Widening::Forbidden)
        return result == WalkResult::Kept;
    // When the last board could not be built, more letters would hardly help, so widening starts
    // with a word less.
    return Widen(*this, request, grid, result == WalkResult::CouldNotBuild ? 1 : 0);
}

void LevelSearch::SeparateCoinWord(BestGeneratedGrid& grid, int coinCells) const {
    std::vector<Letters> words = grid.Layout->Board.GetWordsFromBoard();
    const auto distance = [&](const Letters& word) { return std::abs(static_cast<int>(word.size()) - coinCells); };
    auto nearest = words.begin();
    for (auto word = nearest + 1; word != words.end(); ++word)
        if (distance(*word) < distance(*nearest) || (distance(*word) == distance(*nearest) && Draws.FlipCoin()))
            nearest = word;
    const Letters coinWord = *nearest;
    words.erase(nearest);

    // Assumed until the new board has passed every check; whichever way the function ends before
    // that, the grid keeps its crossword as it was.
    grid.IssueWhileSeparatingWord = true;
    if (words.empty())
        return;
    const BoardAttempt attempt(words, Dictionary, Layout, Draws);
    LetterGrid board = AddCoinWord(attempt.Grid.Cropped(), coinWord, Draws);
    // The runs of two or more cells must be exactly the crossword's words and the coin word: one
    // more would be a word made by chance.
    if (attempt.HasSucceeded() && board.FitsInto(attempt.Grid) && board.Runs(2).size() == words.size() + 1) {
        grid.Layout->Board = std::move(board);
        grid.IssueWhileSeparatingWord = false;
    }
}

WordList SelectBestWords(const Pattern& pattern, const WordFreq& masterWord, WordList possibleWords) {
    WordList words;
    for (const WordDescription& place : pattern) {
        const auto nearest = FindNearest(possibleWords, place.Length, place.WordFrequency);
        words.push_back(*nearest);
        // A word taken for one place must not fill a second one.
        possibleWords.erase(nearest);
    }
    if (std::ranges::find(words, masterWord.Text, &WordFreq::Text) == words.end()) {
        // The master word takes the place of the word of its own length that is nearest in
        // difficulty, so the lengths still match the pattern.
        words.erase(FindNearest(words, masterWord.Length(), masterWord.Frequency));
        words.push_back(&masterWord);
    }
    return words;
}

LetterGrid AddCoinWord(const LetterGrid& board, const Letters& word, Random& random) {
    const auto length = static_cast<int>(word.size());
    const bool isColumn = board.Rows() > board.Columns();
    const int room = std::max(isColumn ? board.Rows() : board.Columns(), length);
    const int start = random.Range(0, room - length);
    // A board of 4 rows and 6 columns with a word of 8 letters becomes 6 rows by 8 columns: row 4
    // stays empty and the word lies in row 5. The result may be too large, which the caller has to
    // check.
    LetterGrid larger = isColumn ? board.Placed(room, board.Columns() + 2) : board.Placed(board.Rows() + 2, room);
    larger.FillBoardCells({isColumn ? CrossWord{word, {start, board.Columns() + 1}, WordDirection::Vertical}
                                    : CrossWord{word, {board.Rows() + 1, start}, WordDirection::Horizontal}});
    return larger;
}

} // namespace Lexmoor::LevelEditor
