/*
 * Reshapes an existing level in one of two independent ways. For new word lengths, the letters
 * beyond the shortest length are pooled, split anew among the same number of words, and the
 * results are sorted by how far they lie from the old lengths. For new words, the places of the
 * board are put in an order where crossing words follow one another, and a depth-first search
 * fills them with what another master word spells.
 */
#include "tools/level_editor/generation/BoardGenerators.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/collections/ListExtensions.h"

#include "engine/base/Random.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {
namespace {

/// The letters that each word gets beyond the shortest length, the most first.
using Combination = std::vector<int>;

// Splits `rest` into at most `mostParts` parts that never fall, so that each split is found once
// and not in every order. A rest of 4 in two parts gives 3+1, 2+2 and 4, each stored from its
// largest part down. A rest of 0 at the start gives one empty split, a negative one none.
void FindCombinations(Combination& rising, int rest, std::size_t mostParts, std::vector<Combination>& found) {
    if (rest == 0) {
        found.emplace_back(rising.rbegin(), rising.rend());
        return;
    }
    if (rising.size() == mostParts)
        return;
    for (int part = rising.empty() ? 1 : rising.back(); part <= std::min(rest, kMaxWordSize); ++part) {
        rising.push_back(part);
        FindCombinations(rising, rest - part, mostParts, found);
        rising.pop_back();
    }
}

struct ChangedPattern {
    ChangedPattern(const Pattern& from, const Combination& combination) : Words(from) {
        for (std::size_t i = 0; i < Words.size(); ++i) {
            // A split may have fewer parts than there are words; the words past its end get the
            // shortest length.
            Words[i].Length = kMinWordSize + (i < combination.size() ? combination[i] : 0);
            const int change = Words[i].Length - from[i].Length;
            // A longer first word is a larger wheel: the last thing to try.
            Distance += change * change + (i == 0 && change > 0 ? 100 : 0);
        }
    }

    // The parts come largest first, so the first word is the longest and stands for the rest. The
    // pattern must not be empty, which `AddLetter` makes sure of.
    bool IsValid() const { return Words.front().Length <= kMaxWordSize; }

    Pattern Words;
    // One letter more costs 1 on a later word, but 101 on the first.
    int Distance = 0;
};

/// Longest first, then outwards over the crossings: a word that doesn't fit is found out early.
CrossWords FillOrder(CrossWords left) {
    CrossWords order;
    for (std::size_t next = 0; !left.empty(); ++next) {
        // No word reached so far crosses any that is left, so the longest of these starts a new
        // group.
        if (next == order.size()) {
            const auto longest = std::ranges::max_element(left, {}, &CrossWord::Length);
            order.push_back(*longest);
            left.erase(longest);
        }
        // The word is copied into the lambda, because appending to `order` may move its elements.
        const auto crosses = [word = order[next]](const CrossWord& other) { return word.IsCrossing(other); };
        std::ranges::copy_if(left, std::back_inserter(order), crosses);
        std::erase_if(left, crosses);
    }
    return order;
}

/// Gives the places from `filled` on new words.
bool TryFillLayout(CrossWords& places, std::size_t filled, const WordList& possibleWords) {
    if (filled == places.size())
        return true;
    CrossWord& place = places[filled];
    const auto clashes = [&](const CrossWord& other) {
        return other.Word == place.Word || (other.IsCrossing(place) && !other.IsValidCrossing(place));
    };
    for (const WordFreq* word : possibleWords) {
        if (word->Length() != place.Length())
            continue;
        // A failed try leaves its word here. Later tries aren't disturbed: a place is compared
        // only after it got a new word, and its length stays the same.
        place.Word = word->Text;
        if (std::none_of(places.begin(), places.begin() + filled, clashes) &&
            TryFillLayout(places, filled + 1, possibleWords))
            return true;
    }
    return false;
}

// A cheap test before the search: a board with three words of four letters needs at least three
// such words to choose from.
bool HasEnoughWords(const CrossWords& board, const WordList& words) {
    return std::ranges::all_of(board, [&](const CrossWord& place) {
        return std::ranges::count(words, place.Length(), &WordFreq::Length) >=
               std::ranges::count(board, place.Length(), &CrossWord::Length);
    });
}

} // namespace

std::vector<Pattern> BoardPatternGenerator::GenerateNewPatterns(Pattern& pattern, int addLetters, int removeWord,
                                                                Random& random) {
    if (removeWord < 1)
        return AddLetter(pattern, addLetters);
    RemoveWord(pattern, removeWord, random);
    return {pattern};
}

std::vector<Pattern> BoardPatternGenerator::AddLetter(Pattern pattern, int addLetters) {
    if (pattern.empty())
        return {};
    // Words with 2 and 1 letters beyond the shortest and one added letter share 4. The splits then
    // come back as 2+2 (distance 1), 3+1 (101) and 4+0 (105).
    int extra = addLetters;
    for (const WordDescription& word : pattern)
        extra += word.Length - kMinWordSize;
    std::ranges::sort(pattern, std::greater(), &WordDescription::Length);

    Combination rising;
    std::vector<Combination> combinations;
    FindCombinations(rising, extra, pattern.size(), combinations);
    std::vector<ChangedPattern> changed;
    for (const Combination& combination : combinations)
        Collections::AddSorted(changed, ChangedPattern(pattern, combination), &ChangedPattern::Distance);

    std::vector<Pattern> patterns;
    for (ChangedPattern& each : changed)
        if (each.IsValid())
            patterns.push_back(std::move(each.Words));
    return patterns;
}

void BoardPatternGenerator::RemoveWord(Pattern& pattern, int removeWord, Random& random) {
    // The caller's pattern stays sorted by rising length. Erasing keeps that order, so one sort is
    // enough for all draws.
    std::ranges::sort(pattern, {}, &WordDescription::Length);
    for (; removeWord > 0 && pattern.size() > 2; --removeWord)
        pattern.erase(pattern.begin() + random.Range(0, static_cast<int>(pattern.size()) - 2));
}

std::optional<CrossWords> BoardLayoutGenerator::GetNewLayout(const Letters& currentMasterWord,
                                                             const CrossWords& currentBoard,
                                                             const WordFreqDictionary& wordFreqDictionary,
                                                             Random& random) {
    constexpr std::size_t kMostMasterWords = 1000;
    WordList masterWords = random.Shuffled(wordFreqDictionary.ByLength(static_cast<int>(currentMasterWord.size())));
    masterWords.resize(std::min(masterWords.size(), kMostMasterWords));

    // The result comes back in this fill order, not in the order of the current board.
    CrossWords places = FillOrder(currentBoard);
    for (const WordFreq* masterWord : masterWords) {
        if (masterWord->Text == currentMasterWord)
            continue;
        const WordList possibleWords = wordFreqDictionary.SpelledBy(masterWord->Text);
        if (HasEnoughWords(places, possibleWords) && TryFillLayout(places, 0, possibleWords))
            return places;
    }
    return std::nullopt;
}

} // namespace Lexmoor::LevelEditor
