/*
 * Builds a table of levels one at a time along a curve read from JSON. `Avoid` and then `Keep`
 * must run before the first `AddLevel`, because they enter the wheels and words that are taken.
 * Each `AddLevel` then copies a kept level, lays out a hand-chosen opening, mends an old board or
 * searches for a new one, and appends the row. `_usedWheels` and `_wordUse` carry what earlier
 * levels took into the requests for later ones, and the number of rows in the table decides which
 * level comes next.
 */
#include "tools/level_editor/generation/Campaign.h"

#include "tools/level_editor/levels/Collectible.h"
#include "tools/level_editor/levels/LevelValidation.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Random.h"

#include <nlohmann/json.hpp>

#include <chrono>

namespace Lexmoor::LevelEditor {
namespace {

constexpr TriesSettings kTries{.MaxTriesPerGrid = 3, .TargetGridDifference = 0.12f};
constexpr int kPatternsPerBeat = 4;
// Bounds three retry loops: laying out an opening, drawing words for a mended level, and
// separating the word for coins.
constexpr int kLayoutAttempts = 10;
// An upper limit. The word also stays shorter than the wheel: a wheel of 4 gives 3 letters, a
// wheel of 6 gives 4.
constexpr int kCoinWordLength = 4;
/// Words that begin alike are most often forms of one: "learn", "learns", "learned".
constexpr std::size_t kStemLength = 4;
constexpr int kMostWordsOfAStem = 2;
/// Coins lie on a word that is set apart for them.
constexpr const char* kCoins = "coins";

/// The master word and shorter ones. Each `shortening` makes them shorter still, and so easier to find a wheel for.
Pattern DrawPattern(const CampaignCurve::Beat& beat, float difficulty, int shortening, Random& random) {
    Pattern pattern;
    for (int i = 0; i < beat.Words; ++i) {
        // The share falls from 1 for the master word towards 0, and the exponent bends it down
        // further. The second of four words has a share of 0.75: it keeps about 71% of the wheel's
        // extra letters at shortening 0 (0.75 to the power 1.2) and about 46% at shortening 3 (to
        // the power 2.7).
        const float share = 1 - static_cast<float>(i) / static_cast<float>(beat.Words);
        const float extra = static_cast<float>(beat.WheelSize - kMinWordSize) *
                            std::pow(share, 1.2f + 0.5f * static_cast<float>(shortening));
        // The cast cuts off the fraction, so the random part makes a word at most one letter
        // longer. The master word gets no random part, as it must fill the wheel.
        const int length = i == 0 ? beat.WheelSize : kMinWordSize + static_cast<int>(extra + random.Range(0.0f, 0.7f));
        pattern.push_back(
            {std::min(length, beat.WheelSize), kWordMaxFrequency - std::cbrt(difficulty * random.Range(0.5f, 1.3f))});
    }
    return pattern;
}

/// Counts the words by how they begin.
class Stems {
public:
    /// False for one word too many.
    bool Add(const Letters& word) { return ++_counts[word.substr(0, kStemLength)] <= kMostWordsOfAStem; }

private:
    // A word shorter than the stem is its own key, so "cat" and "cats" are counted apart.
    std::map<Letters, int> _counts;
};

bool HasManyFormsOfOneWord(const LevelData& row) {
    Stems stems;
    return !std::ranges::all_of(row.Data->Board.GetWordsFromBoard(),
                                [&](const Letters& word) { return stems.Add(word); });
}

/// A crossing: either of two words frees what lies there.
Cell DrawCrossing(const LetterGrid& board, Random& random) {
    // The board needs at least one crossing, or there is nothing to pick from.
    std::vector<Cell> cells = board.FilledCells();
    std::erase_if(cells, [&](Cell cell) { return !board.IsCrossing(cell); });
    return random.Pick(cells);
}

void SetDate(LevelData& row) {
    using namespace std::chrono;
    // 2024 is a leap year, so level 60 is 29 February and level 366 is 31 December. This needs the
    // running number of the level, before `Append` may start the count anew.
    const year_month_day date = sys_days(2024y / January / 1) + days(row.LevelId - 1);
    row.Month = std::to_string(static_cast<unsigned>(date.month()));
    row.Day = std::to_string(static_cast<unsigned>(date.day()));
}

// Coins must not come here, since they have no branch and would end in the exception; both callers
// sort them out first. An unknown kind is noticed only when a level is due to get it, not when the
// curve is read.
Collectible MakeCollectible(const CampaignCurve::Feature& feature, const LetterGrid& board, Random& random) {
    const Cell cell = DrawCrossing(board, random);
    const int tries = static_cast<int>(board.GetWordsFromBoard().size()) + feature.SpareTries;
    if (feature.Kind == "bomb")
        return {CollectibleType::Bomb, cell, tries};
    if (feature.Kind == "bag")
        return {CollectibleType::Bag, cell, tries, BagType::Gold, feature.Gold};
    if (feature.Kind == "squirrel") {
        // The feature's gold is the amount of the squirrel itself; the amount within the reward is
        // fixed at 1.
        const auto source = R"({"squirrel":{"pos":[],"amount":)" + std::to_string(feature.Gold) +
                            R"(,"reward":{"type":"gold","amount":1}}})";
        return {.Type = CollectibleType::Other, .Position = cell, .Source = source};
    }
    if (feature.Kind == "power_up")
        return {.Type = CollectibleType::Other,
                .Position = cell,
                .Source = R"({"power_up":{"pos":[],"type":"hint_power_up"}})"};
    throw FormatException(Format("The curve has the unknown feature '{0}'", feature.Kind));
}

} // namespace

CampaignCurve CampaignCurve::Read(const std::filesystem::path& file, std::string_view languageCode) {
    const Json::JsonToken json = Json::ParseToken(ReadTextFile(file));
    // A language that the file doesn't list gets an empty object, and with it no plural ending and
    // no opening.
    const auto language =
        json.value("languages", Json::JsonToken::object()).value(std::string(languageCode), Json::JsonToken::object());
    CampaignCurve curve;
    curve.Seed = json.value("seed", 0);
    curve.RestLevels = json.value("rest_levels", 0);
    curve.IsCalendar = json.value("calendar", false);
    curve.EventLevels = json.value("event_levels", 0);
    curve.PluralEnding = ToLetters(language.value("plural_ending", ""));
    for (const std::string& level : language.value("opening", std::vector<std::string>())) {
        curve.Opening.emplace_back();
        for (const std::string_view word : StringUtils::Split(level, ' '))
            curve.Opening.back().push_back(ToLetters(word));
    }
    // Stretches must stand in the file by rising last level: `AddLevel` finds them by binary
    // search, and `LastLevel` takes the last one.
    for (const auto& each : json.at("stretches")) {
        Stretch stretch{each.at("last_level"), each.at("min_frequency"), {}};
        // A beat is an array of wheel size, number of words and, if it has a third entry, the
        // difficulty label.
        for (const auto& beat : each.at("rhythm"))
            stretch.Rhythm.push_back({beat.at(0), beat.at(1), beat.size() > 2 ? beat.at(2).get<std::string>() : ""});
        // `AddLevel` takes the level's number modulo the length of the rhythm, so an empty one
        // would divide by zero.
        if (stretch.Rhythm.empty())
            throw FormatException("A stretch of the curve has no rhythm");
        curve.Stretches.push_back(std::move(stretch));
    }
    if (curve.Stretches.empty())
        throw FormatException("The curve has no stretch");
    // Without features the default is a null token, which has nothing to loop over. `every` is
    // raised to at least 1 because `FeatureOf` divides by it.
    for (const auto& each : json.value("features", Json::JsonToken()))
        curve.Features.push_back({each.at("kind"), each.at("first_level"), std::max(each.value("every", 1), 1),
                                  each.value("spare_tries", 0), each.value("gold", 0)});
    return curve;
}

const CampaignCurve::Feature* CampaignCurve::FeatureOf(int level) const {
    const auto isDue = [level](const Feature& each) {
        // With a first level of 5 and every third level, it is due on 5, 8, 11 and so on.
        return level >= each.FirstLevel && (level - each.FirstLevel) % each.Every == 0;
    };
    const auto due = std::ranges::find_if(Features, isDue);
    // The pointer leads into `Features` and holds only as long as that vector isn't changed. Where
    // two features are due, their order in the file decides.
    return due == Features.end() ? nullptr : &*due;
}

// The dictionary is held by reference and must outlive the generator.
CampaignGenerator::CampaignGenerator(const WordFreqDictionary& dictionary, CampaignCurve curve,
                                     DifficultyHelper difficulties)
    : _dictionary(dictionary), _curve(std::move(curve)), _difficulties(std::move(difficulties)) {}

void CampaignGenerator::Keep(const SectionData& table) {
    for (const LevelData& row : table.Data) {
        // Wheels are compared by their ordered letters, so an anagram counts as the same wheel. A
        // row whose wheel is taken is neither kept nor mended, and `AddLevel` makes that level
        // anew.
        if (!_usedWheels.insert(OrderLetters(row.Data->Wheel)).second)
            continue;
        if (!HasOnlyBoardWords(row) || HasManyFormsOfOneWord(row)) {
            // The wheel stays reserved for this level, but its words aren't entered as used,
            // because they are likely to be replaced.
            _toMend.emplace(row.LevelId, row);
        } else {
            _kept.emplace(row.LevelId, row);
            _wordUse.Add(row);
        }
    }
}

bool CampaignGenerator::HasOnlyBoardWords(const LevelData& row) const {
    return std::ranges::all_of(WordsOf(row.Data->Board.Runs(2)),
                               [this](const Letters& word) { return _dictionary.Contains(word); });
}

// Only wheels are taken from the other tab; its words don't have to rest here. Run before `Keep`,
// this makes a level with the same wheel lose it.
void CampaignGenerator::Avoid(const SectionData& table) {
    for (const LevelData& row : table.Data)
        // A single row is the answer to a question, not a crossword.
        if (row.HasBoard() && row.Data->Board.Rows() > 1)
            _usedWheels.insert(OrderLetters(row.Data->Wheel));
}

void CampaignGenerator::AddLevel() {
    // The number goes into the seed as well: a curve seed of 7 and level 12 give 7 * 100003 + 12 =
    // 700033. The sum is unsigned, so that a large seed wraps round instead of overflowing.
    const int level = _table.Count() + 1;
    // Each level has a seed of its own, so that the opening stays the same whatever happens to the word lists.
    _random.Seed(static_cast<std::int32_t>(static_cast<std::uint32_t>(_curve.Seed) * 100'003u +
                                           static_cast<std::uint32_t>(level)));
    const CampaignCurve::Feature* feature = _curve.FeatureOf(level);
    // A kept level comes before everything else, even the opening. `Keep` has already entered its
    // wheel and words.
    if (const auto kept = _kept.find(level); kept != _kept.end())
        return AppendOld(kept->second, feature);

    LevelData row{.LevelId = level};
    if (_curve.IsCalendar)
        SetDate(row);
    BestGeneratedGrid grid;
    if (level <= std::ssize(_curve.Opening)) {
        grid = LayOut(_curve.Opening[level - 1], level);
    } else {
        // Finds the first stretch that ends at this level or later: with last levels 20 and 60,
        // level 20 is in the first and 21 in the second. Past the last stretch there is none to
        // find, so `IsDone` must be false when `AddLevel` is called.
        const auto& stretch =
            *std::ranges::lower_bound(_curve.Stretches, level, {}, &CampaignCurve::Stretch::LastLevel);
        // The rhythm counts from level 1, not from the start of the stretch: in a rhythm of five,
        // level 23 gets the third beat, as 22 % 5 is 2.
        const auto& beat = stretch.Rhythm[(level - 1) % stretch.Rhythm.size()];
        if (const auto old = _toMend.find(level); old != _toMend.end()) {
            grid = Mend(old->second, stretch);
            // Nothing better was found. A board with too many forms of one word may stay, and its
            // words are entered now, since `Keep` left them out. One with a word that the
            // dictionary lacks goes on to `Search` and gets a new wheel.
            if (!grid.Layout && HasOnlyBoardWords(old->second)) {
                _wordUse.Add(old->second);
                return AppendOld(old->second, feature);
            }
        }
        if (!grid.Layout)
            grid = Search(stretch, beat, level);
        row.Difficulty = beat.Difficulty.empty() ? "" : Json::JsonToken(beat.Difficulty).dump();
    }
    // Has to come before the layout is moved into the row, because it reads and may change the
    // grid.
    if (feature)
        AddFeature(*feature, grid, row);

    row.Data = std::move(grid.Layout);
    ValidateLevel(row, _random, Console::Warning);
    _usedWheels.insert(OrderLetters(row.Data->Wheel));
    // Has to come before `Append`, which takes the row over and may give it another number.
    _wordUse.Add(row);
    Append(std::move(row));
}

void CampaignGenerator::AppendOld(LevelData row, const CampaignCurve::Feature* feature) {
    // An old level gets a feature only if it has no collectible, and never coins, which would need
    // a word set apart on its finished board.
    if (feature && feature->Kind != kCoins && row.Collectibles.empty()) // it is new in the curve
        row.Collectibles = WriteCollectibles({MakeCollectible(*feature, row.Data->Board, _random)});
    Append(std::move(row));
}

void CampaignGenerator::Append(LevelData row) {
    // With 20 levels to an event, level 21 becomes 1 and level 40 stays 20. Only the row's number
    // changes; the table goes on counting all rows. This must come before the wheel is mixed.
    if (_curve.EventLevels > 0)
        row.LevelId = (row.LevelId - 1) % _curve.EventLevels + 1;
    MixWheel(row); // the game mixes it by the level's number
    _table.Data.push_back(std::move(row));
}

BestGeneratedGrid CampaignGenerator::LayOut(const std::vector<Letters>& words, int level) {
    // Each attempt draws on from the same random numbers and so arrives at other boards.
    for (int i = 0; i < kLayoutAttempts; ++i)
        if (const BoardAttempt attempt(words, _dictionary, {}, _random); attempt.HasSucceeded())
            return {level, LevelLayoutData{FindMasterWord(words), attempt.Grid.Cropped()}};
    throw InvalidOperationException(Format("The words of level {0} make no crossword of board words", level));
}

BestGeneratedGrid CampaignGenerator::Search(const CampaignCurve::Stretch& stretch, CampaignCurve::Beat beat,
                                            int level) {
    LevelRequest request = RequestFor(stretch, level);
    BestGeneratedGrid grid{level};
    // Where the wheels run out, a word less is nearer to the beat than a letter more.
    for (; beat.WheelSize <= kMaxWordSize; ++beat.WheelSize) {
        for (const int fewer : {0, 1, 2}) {
            for (int shortening = 0; shortening < kPatternsPerBeat; ++shortening) {
                // One wheel size gets up to 12 patterns, four shortenings for each number of
                // words. The number doesn't fall below 3, so a beat of 4 words is tried with 4, 3
                // and 3.
                request.Words = DrawPattern({beat.WheelSize, std::max(beat.Words - fewer, 3), {}},
                                            request.TargetDifficulty, shortening, _random);
                if (Searcher().TryGenerateLevel(request, grid, Widening::Forbidden))
                    return grid;
            }
        }
    }
    throw InvalidOperationException(Format("No wheel is left for level {0}", level));
}

BestGeneratedGrid CampaignGenerator::Mend(const LevelData& row, const CampaignCurve::Stretch& stretch) {
    const Letters wheel = OrderLetters(row.Data->Wheel);
    LevelRequest request = RequestFor(stretch, row.LevelId);
    // Replaces the usual refusal, which would turn down this very wheel because `Keep` entered it
    // as used. The lambda refers to the local `wheel`, so the request must not leave this method.
    request.RefusesMasterWord = [&](const WordFreq& word) { return OrderLetters(word.Text) != wheel; };

    BestGeneratedGrid grid{row.LevelId};
    WordList words = _dictionary.SpelledBy(wheel);
    std::erase_if(words, [&](const WordFreq* word) { return word->Frequency <= stretch.MinFrequency; });
    // A word as long as the wheel that the wheel can spell uses all of its letters, so it can
    // serve as master word. Without one the grid goes back empty and `AddLevel` decides.
    const auto master = std::ranges::find(words, wheel.size(), [](const WordFreq* word) { return word->Text.size(); });
    if (master == words.end())
        return grid;
    const WordFreq& masterWord = **master;
    // The master word must still be in the list here: `ThinOut` spares it and counts its stem. It
    // is erased afterwards, or it could be drawn a second time.
    request.ThinOut(words, masterWord);
    std::erase(words, &masterWord);

    const std::size_t others = row.Data->Board.GetWordsFromBoard().size() - 1;
    // Up to two words fewer than before are accepted, but at least two beside the master word:
    // from 5 others it tries 5, 4 and 3, from 3 others 3 and 2. The sum `count + 2` avoids a
    // subtraction that would wrap below zero.
    for (std::size_t count = others; count + 2 >= others && count >= 2 && !grid.Layout; --count) {
        for (int i = 0; i < kLayoutAttempts && count <= words.size(); ++i) {
            // Lengths and frequencies are copied from words that this wheel does spell, so the
            // pattern is one that they can fill.
            request.Words = {{masterWord.Length(), masterWord.Frequency}};
            for (const WordFreq* word : _random.Shuffled(words) | std::views::take(count))
                request.Words.push_back({word->Length(), word->Frequency});
            Searcher().TryGenerateLevel(request, grid, Widening::Forbidden);
        }
    }
    return grid;
}

LevelRequest CampaignGenerator::RequestFor(const CampaignCurve::Stretch& stretch, int level) {
    // The second check looks ahead. With 10 rest levels, level 50 must also avoid the words of
    // kept levels up to 60, which were entered before it was made. The lambdas below hold a copy
    // of this one, because they outlive the method.
    const auto isResting = [this, level](const WordFreq& word) {
        return _wordUse.IsUsedWithin(word.Text, level, _curve.RestLevels) ||
               _wordUse.IsUsedWithin(word.Text, level + _curve.RestLevels,
                                     _curve.RestLevels); // in levels that were kept
    };
    return {
        .Level = level,
        .TargetDifficulty = _difficulties.GetLevelDifficulty(level, ComputeWordDifficulty(stretch.MinFrequency) / 2),
        .MinFrequency = stretch.MinFrequency,
        .RefusesMasterWord =
            [this, isResting](const WordFreq& word) {
                return _usedWheels.contains(OrderLetters(word.Text)) || isResting(word);
            },
        .ThinOut =
            [this, isResting](WordList& words, const WordFreq& masterWord) {
                // The master word counts first, so only one more word with its beginning stays:
                // beside "learned", "learn" may stay and "learner" then goes.
                Stems stems;
                stems.Add(masterWord.Text);
                // The order of the conditions matters: a word that rests or is a plural is dropped
                // before it reaches the stems, and so takes no place there from a word that could
                // stay. With the ending "s", a master word "cats" also removes "cat".
                std::erase_if(words, [&](const WordFreq* word) {
                    return *word != masterWord &&
                           (isResting(*word) || IsPlural(word->Text) ||
                            word->Text + _curve.PluralEnding == masterWord.Text || !stems.Add(word->Text));
                });
            },
    };
}

bool CampaignGenerator::IsPlural(const Letters& word) const {
    const Letters& ending = _curve.PluralEnding;
    // Without the test for an empty ending, every word of the dictionary would pass as a plural of
    // itself. With "s", "cats" is one only if the dictionary has "cat".
    return !ending.empty() && word.ends_with(ending) &&
           _dictionary.Contains(word.substr(0, word.size() - ending.size()));
}

void CampaignGenerator::AddFeature(const CampaignCurve::Feature& feature, BestGeneratedGrid& grid, LevelData& row) {
    if (feature.Kind != kCoins) {
        row.Collectibles = WriteCollectibles({MakeCollectible(feature, grid.Layout->Board, _random)});
        return;
    }
    // Validation lays the coins on the word that is set apart.
    const int length = std::min(kCoinWordLength, static_cast<int>(grid.Layout->Wheel.size()) - 1);
    // Set so that the loop starts. It ends when `SeparateCoinWord` leaves the flag false, or after
    // the last attempt with the flag still set.
    grid.IssueWhileSeparatingWord = true;
    for (int i = 0; i < kLayoutAttempts && grid.IssueWhileSeparatingWord; ++i)
        Searcher().SeparateCoinWord(grid, length);
}

LevelSearch CampaignGenerator::Searcher() {
    return {.Dictionary = _dictionary, .WordUse = _wordUse, .Draws = _random, .Tries = kTries};
}

} // namespace Lexmoor::LevelEditor
