// The rules that the levels of the game's campaigns, and of its other tabs, must keep.

#include "tests/tools/level_editor/EditorTest.h"
#include "tools/level_editor/levels/Collectible.h"
#include "tools/level_editor/levels/LevelValidation.h"

#include "framework/core/json/JsonToken.h"

#include <nlohmann/json.hpp>

#include <set>

namespace Lexmoor::LevelEditor {
namespace {

// A collectible is written as a list of one object whose single key names its kind. This also
// tells apart those whose Type is just Other.
std::string KindOf(const Collectible& collectible) {
    return Json::ParseToken(WriteCollectibles({collectible}))[0].begin().key();
}

/// The rules share one test for each language: reading its files takes longer than checking them.
class ShippedLevels : public EditorTest, public testing::WithParamInterface<std::string> {
protected:
    void SetUp() override {
        // The language must be chosen first, since Tab builds the file name from it.
        _dictionary.OnLanguageChanged(WordFreqDictionary::LanguageId(GetParam()));
        _table = Tab("levels");
        // A failed assertion in SetUp keeps the test body from running, so the checks may rely on
        // a full table and on a board in each level.
        ASSERT_EQ(_table.Count(), kCampaignLevels);
        for (const LevelData& level : _table.Data) {
            ASSERT_TRUE(level.HasBoard());
            _words.push_back(WordsOf(level.Data->Board.Runs(2)));
        }
    }

    // The path is relative, so the tests must run from the folder that holds assets.
    SectionData Tab(const std::string& name) const {
        return SectionData::FromRows(
            ReadTextFile("assets/levels/" + _dictionary.Language().TableName() + "_" + name + "_bundle_data.json"));
    }

    void ExpectGood(const LevelData& level) {
        EXPECT_THAT(BrokenRules(level, _dictionary), testing::IsEmpty());
        EXPECT_FALSE(level.IsSpecialMode());
        // Mixing works on a copy. The wheel must already be as MixWheel leaves it, so doing it
        // again changes nothing.
        LevelData mixed = level;
        MixWheel(mixed);
        EXPECT_EQ(mixed.Data->Wheel, level.Data->Wheel) << "the wheel reads the longest word in order";
    }

    // Besides checking one level this records its kinds in _levelsWith, which ExpectAGentleStart
    // reads later. It must therefore have run for the whole campaign by then.
    void ExpectSoundCollectibles(const LevelData& level) {
        const LetterGrid& board = level.Data->Board;
        std::set<Cell> taken;
        std::vector<Cell> coins;
        for (const Collectible& collectible : LoadAllCollectibles(level.Collectibles)) {
            // A cell can be taken once: insert reports false for the second collectible on it.
            EXPECT_TRUE(board.HasLetter(collectible.Position) && taken.insert(collectible.Position).second);
            if (collectible.Type == CollectibleType::Gold)
                coins.push_back(collectible.Position);
            // These are known only by their JSON source. A squirrel needs an amount that starts
            // with 1 to 9 and gold as its reward; a power-up must be the hint.
            if (collectible.Type == CollectibleType::Other)
                EXPECT_THAT(collectible.Source,
                            testing::ContainsRegex(
                                R"(squirrel.*"amount":[1-9].*"reward":\{"type":"gold"|power_up.*"hint_power_up")"));
            _levelsWith[KindOf(collectible)].insert(level.LevelId);
        }
        // Comparing the lists checks the order of the coins as well as their cells, and a board
        // without coin cells must have no gold.
        EXPECT_EQ(coins, board.FindCoinsCells());
    }

    void ExpectVariety() {
        std::set<Letters> wheels;
        std::unordered_map<Letters, int> lastUse;
        int uses = 0;
        int earlyReturns = 0;
        int levelsOfForms = 0;
        for (int level = 1; level <= kCampaignLevels; ++level) {
            // The letters are sorted first, so two wheels that differ only in order count as the
            // same.
            EXPECT_TRUE(wheels.insert(OrderLetters(_table.Level(level).Data->Wheel)).second)
                << "the wheel of level " << level;
            for (const Letters& word : _words[level - 1]) {
                // exchange stores this level and returns the one before, or 0 for a word not met
                // yet. A word of level 5 returns early on level 15, but not on level 16.
                const int last = std::exchange(lastUse[word], level);
                earlyReturns += last > 0 && level - last <= 10;
                ++uses;
            }
            // Counts the words of one level by their first four letters, a shorter word by its
            // whole self. The third with the same beginning marks the board: "planted", "planet"
            // and "plant" share "plan".
            std::map<Letters, int> beginnings;
            levelsOfForms += std::ranges::any_of(
                _words[level - 1], [&](const Letters& word) { return ++beginnings[word.substr(0, 4)] > 2; });
        }
        // Fewer than one use in 200 may be an early return. The division drops the rest, so 1100
        // uses allow at most 4.
        EXPECT_LT(earlyReturns, uses / 200);
        EXPECT_LE(levelsOfForms, 1) << "boards of one word's forms, where the wheel spells nothing else";
    }

    void ExpectAPuzzleForEachDay() {
        // Filled with the campaign's wheels first, so a daily puzzle may repeat neither one of
        // them nor another puzzle.
        std::set<Letters> wheels;
        for (const LevelData& level : _table.Data)
            wheels.insert(OrderLetters(level.Data->Wheel));
        std::set<std::string> dates;
        // Data is a member of the temporary table, so the loop keeps that table alive. A function
        // returning a reference into it might not.
        for (const LevelData& level : Tab("daily_puzzles").Data) {
            SCOPED_TRACE("daily puzzle " + std::to_string(level.LevelId));
            ASSERT_TRUE(level.HasBoard());
            ExpectGood(level);
            EXPECT_TRUE(wheels.insert(OrderLetters(level.Data->Wheel)).second) << "a wheel stands twice";
            dates.insert(level.Month + "-" + level.Day);
        }
        // The set drops repeated dates, so 366 means that the whole leap year is covered. Month
        // and day are joined without leading zeros.
        EXPECT_EQ(dates.size(), 366u);
        EXPECT_TRUE(dates.contains("2-29"));
    }

    void ExpectEventLevels() {
        std::set<Letters> wheels;
        for (const char* tab : {"levels", "daily_puzzles"})
            for (const LevelData& level : Tab(tab).Data)
                wheels.insert(OrderLetters(level.Data->Wheel));
        // The value is copied out of the parsed file, so it outlives that temporary.
        const auto config = Json::ParseToken(
            ReadTextFile("assets/events/levels/config/levels_" + GetParam() + ".json"))["config"]["events_levels_v2"];
        // Without this check an empty list would pass, as the loop below would have nothing to
        // test.
        EXPECT_FALSE(config.empty());
        for (const auto& [event, rows] : config.items()) {
            SCOPED_TRACE(event);
            EXPECT_FALSE(rows.empty());
            for (const LevelData& level : SectionData::FromRows(rows.dump()).Data) {
                ExpectGood(level);
                EXPECT_TRUE(wheels.insert(OrderLetters(level.Data->Wheel)).second) << "a wheel stands twice";
            }
        }
    }

    void ExpectDuelLevels() {
        // Duels are compared with the campaign, the daily puzzles and each other, but not with the
        // event levels.
        std::set<Letters> wheels;
        for (const char* tab : {"levels", "daily_puzzles"})
            for (const LevelData& level : Tab(tab).Data)
                wheels.insert(OrderLetters(level.Data->Wheel));
        const SectionData duels = Tab("multiplayer");
        EXPECT_GT(duels.Count(), 0);
        for (const LevelData& level : duels.Data) {
            SCOPED_TRACE("duel level " + std::to_string(level.LevelId));
            ExpectGood(level);
            EXPECT_GE(level.Data->Board.Runs(2).size(), 4u) << "two players share them";
            EXPECT_TRUE(wheels.insert(OrderLetters(level.Data->Wheel)).second) << "a wheel stands twice";
        }
    }

    /// The difficulties of its words, added up.
    float Effort(int level) const {
        float effort = 0;
        // A word the dictionary doesn't know adds nothing to the sum.
        for (const Letters& word : _words[level - 1])
            if (const WordFreq* known = _dictionary.Find(word))
                effort += ComputeWordDifficulty(known->Frequency);
        return effort;
    }

    void ExpectRisingDifficulty() {
        float before = 0;
        // Each number ends a stretch, and the next begins one level later: 1 to 20, 21 to 100, and
        // so on.
        for (int first = 1; const int last : {20, 100, 200, 500, 1000, 1500, 2000}) {
            float sum = 0;
            int rests = 0;
            for (int level = first; level <= last; ++level) {
                sum += Effort(level);
                // A rest is a level with less than four fifths of the effort before it, as 7 after
                // 10. Level 1 has none before it, and asking for level 0 would read outside
                // _words.
                rests += level > 1 && Effort(level) < 0.8f * Effort(level - 1);
            }
            // exchange gives the old start and moves it past this stretch: 20 - 1 + 1 = 20 levels,
            // with 21 as the next start.
            const int count = last - std::exchange(first, last + 1) + 1;
            EXPECT_GT(sum / static_cast<float>(count), before) << "up to level " << last;
            // One level in ten must be a rest, so the stretch from 21 to 100 needs at least 8. The
            // mean effort must still exceed that of the stretch before.
            EXPECT_GE(rests, count / 10) << "up to level " << last;
            before = sum / static_cast<float>(count);
        }
    }

    void ExpectAGentleStart() {
        EXPECT_THAT(_words[0].size(), testing::AnyOf(2u, 3u));
        // Contains is asked before Find, so the result of Find is used only for a word that is
        // known.
        for (int level = 1; level <= 20; ++level)
            for (const Letters& word : _words[level - 1])
                EXPECT_TRUE(_dictionary.Contains(word) && _dictionary.Find(word)->Frequency >= 4)
                    << ToText(word) << " is too rare";

        const auto config = Json::ParseToken(ReadTextFile("assets/levels/config/languages.json"))["config"];
        const std::string firstWord = config["globals"]["tutorials"]["tutorial_first_level_word_" + GetParam()];
        // The tutorial names a word for each language, and the player must find it on the first
        // board.
        EXPECT_THAT(_words[0], testing::Contains(ToLetters(firstWord)));

        // Each kind has its lesson where it first comes, and a level has one.
        std::set<int> lessons;
        for (const char* kind : {"resource", "squirrel", "bomb", "bag", "power_up"}) {
            // Asking for a kind that never came creates an empty set. The assertion on its size
            // then stops the function before begin and rbegin are read.
            const std::set<int>& levels = _levelsWith[kind];
            ASSERT_GT(levels.size(), 80u) << kind;
            // The sets are sorted, so begin is the level where a kind first comes. insert fails if
            // two kinds start on the same level.
            EXPECT_TRUE(lessons.insert(*levels.begin()).second) << kind;
            // The last use must lie within the final 50 levels, so that no kind dies out on the
            // way.
            EXPECT_GT(*levels.rbegin(), kCampaignLevels - 50) << kind;
        }
    }

    void ExpectFreshWordSets() {
        // The word sets are built anew into the temporary folder and compared with the stored ones
        // byte for byte. After a change to the word lists the stored files must be exported again.
        // A file missing on either side fails as well.
        _dictionary.ExportDictionary(Folder.Path());
        for (const std::string& file : {"WordValues_" + GetParam() + ".bytes", "Offensive_" + GetParam() + ".bytes"})
            EXPECT_TRUE(Read(file) == ReadWholeFile(WordSetsFolder() / file)) << file << " is older than its lists";
        // The game asks whether a word is valid first, and would reward it.
        const auto valid = WordValueSet::Read(Read("WordValues_" + GetParam() + ".bytes"));
        const auto offensive = WordValueSet::Read(Read("Offensive_" + GetParam() + ".bytes"));
        // No code may stand in both sets, or the offensive word would be accepted as valid.
        EXPECT_TRUE(std::ranges::none_of(offensive.Codes(), [&](std::int64_t code) { return valid.Contains(code); }));
    }

    // Built without the fixture's folder, so the small lists written there don't stand in for the
    // real ones.
    WordFreqDictionary _dictionary;
    SectionData _table;
    // The words of level n are at index n - 1.
    std::vector<std::vector<Letters>> _words;
    std::map<std::string, std::set<int>> _levelsWith;
};

TEST_P(ShippedLevels, KeepTheRules) {
    // This loop must come before the checks below, since it fills _levelsWith for
    // ExpectAGentleStart.
    for (int level = 1; level <= kCampaignLevels; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        EXPECT_EQ(_table.Level(level).LevelId, level);
        ExpectGood(_table.Level(level));
        ExpectSoundCollectibles(_table.Level(level));
    }
    ExpectVariety();
    ExpectRisingDifficulty();
    ExpectAGentleStart();
    ExpectFreshWordSets();
    ExpectAPuzzleForEachDay();
    ExpectEventLevels();
    ExpectDuelLevels();
}

// The prefix is empty and the language serves as the name, so a single one can be run as
// ShippedLevels.KeepTheRules/en.
INSTANTIATE_TEST_SUITE_P(, ShippedLevels, testing::Values("en", "es", "de"),
                         [](const auto& info) { return info.param; });

} // namespace
} // namespace Lexmoor::LevelEditor
