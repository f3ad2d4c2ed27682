/*
 * Tests the making of levels from its parts up to whole campaigns: scoring and placing words,
 * varying patterns, choosing words, wear by recent use, and the difficulty of a level. The later
 * tests remake single levels through Remake or build a table with CampaignGenerator, which is
 * asked for level after level until it is done. What a generator must respect, such as kept levels
 * or wheels to avoid, is handed over before its first level. Tests that need special words replace
 * the fixture's lists before they read a dictionary.
 */
#include "tests/tools/level_editor/EditorTest.h"
#include "tools/level_editor/generation/Campaign.h"
#include "tools/level_editor/generation/LevelGenerationDriver.h"
#include "tools/level_editor/levels/Collectible.h"

#include "engine/base/Exception.h"

namespace Lexmoor::LevelEditor {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Generation : public EditorTest {
protected:
    /// Makes a level anew, with the table as its own reference.
    BestGeneratedGrid Remake(SectionData& table, int level) {
        // The dictionary is read anew for each call, so a word list given just before takes
        // effect. It is declared before the driver and so outlives it.
        const WordFreqDictionary dictionary = English();
        LevelGenerationDriver driver(dictionary, DifficultyHelper(Folder.Path()), Draws,
                                     [this](const std::string& line) { _log.push_back(line); });
        // The table serves as model and as target at once, so a level that is remade is replaced
        // in the table it was modelled on.
        driver.SetReference(table);
        driver.Begin(table);
        return driver.GenerateLevel(table, level, {});
    }

    std::vector<std::string> _log;
};

TEST_F(Generation, ScoresALayoutByItsWordsShapeSizeAndDensity) {
    const LayoutRules rules{10, 10, 1, 1, 1};
    EXPECT_FLOAT_EQ(CrossWordGenerator::CrossWordBoardScore({{U"cat", {}}}, 1, rules), 4 + 0.7f + 1 - 1 / 3.0f);
    // From column 8 "cat" would need columns 8 to 10, but ten columns end at 9, so the layout
    // scores nothing.
    EXPECT_EQ(CrossWordGenerator::CrossWordBoardScore({{U"cat", {0, 8}}}, 1, rules), 0);
    // "cat" covers columns 0 to 2. "dog" in the row below shares columns 1 and 2 with it when it
    // starts at 1, which is refused, but only column 2 when it starts at 2, which is allowed.
    EXPECT_FALSE(CrossWordGenerator::IsValidBoard({{U"cat", {}}}, {U"dog", {1, 1}}));
    EXPECT_TRUE(CrossWordGenerator::IsValidBoard({{U"cat", {}}}, {U"dog", {1, 2}}));
}

TEST_F(Generation, MeasuresWhatLiesLeftOfAndAboveTheFirstWord) {
    // Only a few layouts of these fit, and many that don't would seem smaller.
    const CrossWords board =
        CrossWordGenerator::Generate({U"planet", U"plane", U"late", U"plan", U"ten", U"tap"}, {6, 7}, Draws);
    // The count shows that no word was left out to make the layout fit.
    EXPECT_EQ(board.size(), 6u);
    EXPECT_EQ(LetterGrid(7, 8).FillBoardCells(board), std::nullopt);
}

TEST_F(Generation, PutsUncrossedWordsOnEverySecondRow) {
    LetterGrid grid(4, 8);
    grid.FillBoardCells(UncrossWordGenerator::Generate({U"cat", U"mountain", U"dog", U"bird"}, {4, 8}));
    // "cat" and "dog" share row 0 with one empty cell between them, and "bird" takes row 2.
    // "mountain", which would fill a whole row, is left out.
    EXPECT_EQ(grid, GridOf(U"cat.dog./......../bird..../........"));
}

TEST_F(Generation, OffersTheLeastChangedPatternsFirst) {
    std::vector<std::string> lengths;
    // The three lengths become the digits of one number, which works while they stay below ten.
    for (const Pattern& pattern : BoardPatternGenerator::AddLetter({{3, 5}, {5, 5}, {4, 5}}, 1))
        lengths.push_back(std::to_string(pattern[0].Length * 100 + pattern[1].Length * 10 + pattern[2].Length));
    // The lengths add up to 12 before and 13 after. The first three results lengthen one word of
    // 5, 4, 3; the last, 7, 3, 3, also shortens one and so comes last.
    EXPECT_THAT(lengths, ElementsAre("553", "544", "643", "733"));

    Pattern pattern{{6, 5}, {3, 5}, {5, 5}, {4, 5}};
    // Two of the four words stay, and the 6 that stood first must be gone.
    BoardPatternGenerator::RemoveWord(pattern, 3, Draws);
    EXPECT_TRUE(pattern.size() == 2 && pattern[0].Length == 5);
}

TEST_F(Generation, ChoosesWordsByDifficultyAndAlwaysTheMasterWord) {
    // The pattern wants one word of four letters and one of three. For the three, "act" with 5 is
    // nearer to the wanted 6 than "cat" with 9. The only place for four goes to the master word,
    // although "scat" has exactly 6.
    const WordFreq common{U"cat", 9}, rare{U"act", 5}, anagram{U"scat", 6}, master{U"cats", 2};
    EXPECT_THAT(SelectBestWords({{4, 6}, {3, 6}}, master, {&common, &rare, &anagram, &master}),
                ElementsAre(&rare, &master));
}

TEST_F(Generation, WordsWearWithRecentUse) {
    WordUseHelper use;
    SectionData table{{LevelOf(10, U"cat"), LevelOf(40, U"cat"), LevelOf(44, U"cat")}};
    table.Data[2].CustomData = "\"\"";
    use.Init(table);
    // Seen from level 45, the use on level 40 lies behind, while from level 40 only the one on
    // level 10 does. That is why the second answer is lower.
    EXPECT_EQ(use.ComputeWordRepeatLevel(U"cat", 45), 60);
    EXPECT_EQ(use.ComputeWordRepeatLevel(U"cat", 40), 20);
    EXPECT_FLOAT_EQ(use.ComputeWordMediocrity({U"cat", 4}, 45), 50 / 40.0f);
    // From level 85 even the latest level with "cat", 44, lies 41 levels back, and the wear is
    // gone for a frequency of 4 as for 20.
    EXPECT_EQ(use.ComputeWordMediocrity({U"cat", 4}, 85), 0);
    EXPECT_EQ(use.ComputeWordMediocrity({U"cat", 20}, 85), 0);
}

TEST_F(Generation, DifficultiesRepeatWithinTheirRange) {
    Give("difficultyPatterns.json", R"({"grid_patterns": [{"min_level": 12, "max_level": 20, "difficulties": [300, -1]},
        {"min_level": 1, "max_level": 10, "difficulties": [100, 200]}, null,
        {"min_level": null, "max_level": 11, "difficulties": null}]})");
    DifficultyHelper helper(Folder.Path());
    // The list repeats from the start of its range: levels 1 and 3 take 100, levels 2 and 4 take
    // 200. Level 13 meets -1 and gets the fallback 55 that was passed in, and level 21 lies in no
    // range and gets 0.
    for (const auto& [level, difficulty] : {std::pair{3, 100}, {4, 200}, {12, 300}, {13, 55}, {21, 0}})
        EXPECT_EQ(helper.GetLevelDifficulty(level, 55), difficulty) << level;
    // Level 11 falls to the last entry, which has no list to choose from. Level 3 is within that
    // entry's maximum too, but an earlier entry answers for it.
    EXPECT_THROW(helper.GetLevelDifficulty(11, 55), ArgumentOutOfRangeException);
}

TEST_F(Generation, ACoinWordGoesBehindAnEmptyLineOnTheShorterSide) {
    // The square board grows by an empty row and the row of the word, and also by a column,
    // because "cart" is longer than the three there were.
    EXPECT_EQ(AddCoinWord(GridOf(U"cat/a../r.."), U"cart", Draws), GridOf(U"cat./a.../r.../..../cart"));
    // This board is taller than wide, so the word runs down, behind an empty column.
    EXPECT_EQ(AddCoinWord(GridOf(U"c/a/t"), U"act", Draws), GridOf(U"c.a/a.c/t.t"));
}

TEST_F(Generation, RemakesALevelAfterItsModelWithOtherLetters) {
    // The bomb lies at [9,9], outside the board, so it can't simply stay there. The model has the
    // crossing words "cart" and "cat" and the coin word "art".
    SectionData table{
        {LevelOf(1, U"cart/a.../t.../..../art.", R"([{"bomb":{"pos":[9,9],"tries":3}}])"), LevelOf(2, U"dog")}};
    // The test must stop here on failure, since the level's data is read without a further check
    // below.
    ASSERT_TRUE(Remake(table, 1).Layout);

    const auto& [wheel, board] = *table.Level(1).Data;
    // OrderLetters makes wheels comparable whatever order their letters stand in; "acrt" is the
    // model's own "cart".
    EXPECT_NE(OrderLetters(wheel), U"acrt");
    const BoardScan scan(board, English());
    EXPECT_TRUE(scan.IsValidBoard() && scan.ValidCrossWords.size() == 3 && CheckGrid(*table.Level(1).Data));
    const Collectibles placed = LoadAllCollectibles(table.Level(1).Collectibles);
    ASSERT_EQ(placed.size(), 4u) << "three coins and the bomb";
    // The coins come first, so the bomb has index 3. It keeps its three tries but must have moved
    // onto a letter.
    EXPECT_TRUE(placed[3].Tries == 3 && board.HasLetter(placed[3].Position));
    EXPECT_THAT(_log, IsEmpty());
}

TEST_F(Generation, WidensAPatternThatNoWheelFills) {
    // With three letters the list offers only "dog" and "god", the model's own wheel. One letter
    // more lets in "gold", whose letters also make "old".
    Give("en_wordFreq.txt", "dog 5\ngod 5\ngold 5\nold 5\nplant 5\nplanet 5\nplanets 5\n");
    SectionData table{{LevelOf(1, U"dog/..o/..d"), {}}};
    ASSERT_TRUE(Remake(table, 1).Layout);
    EXPECT_EQ(table.Level(1).Data->Wheel, U"gold");
}

TEST_F(Generation, LeavesWhatItCannotMakeAsItWas) {
    // Apart from "dog" and "god" no word here can be spelled with the letters of another, so there
    // is no new pair to cross.
    Give("en_wordFreq.txt", "dog 5\ngod 5\nlamb 5\nplant 5\nsquirm 5\nbrownie 5\n");
    SectionData table{{LevelOf(1, U"dog/..o/..d"), LevelOf(2, U"dog"), LevelOf(3, U"dog")}};
    table.Data[1].CustomData = R"({"mode":"trivia"})";
    // The copy is taken after the mode is set, so the comparison below covers that too.
    const SectionData before = table;
    for (const int level : {1, 2, 3})
        EXPECT_FALSE(Remake(table, level).Layout);
    EXPECT_EQ(table.Data, before.Data);
    EXPECT_THAT(_log,
                ElementsAre("Level 1 could not be generated and stays as it is", "skipping trivia level at index 2",
                            "Level 3 has no reference level and stays as it is"));
}

TEST_F(Generation, ExtendsATableAfterTheLevelsAThousandBefore) {
    // Only level 1 has a board. Level 1001 doesn't exist yet and takes level 1 as its model, as
    // 1001 - 1000 = 1.
    SectionData table{std::vector<LevelData>(1000)};
    table.Data[0] = LevelOf(1, U"dog/..o/..d");
    ASSERT_TRUE(Remake(table, 1001).Layout);
    EXPECT_EQ(table.Level(1001).Data->Board.GetWordsFromBoard().size(), 2u);
    EXPECT_NE(OrderLetters(table.Level(1001).Data->Wheel), U"dgo");
}

TEST_F(Generation, TheSameCurveGivesTheSameCampaign) {
    Give("curve.json",
         R"({"seed": 3, "stretches": [{"last_level": 4, "min_frequency": 1, "rhythm": [[4, 3], [4, 3, "hard"]]}],
                           "features": [{"kind": "bomb", "first_level": 3, "every": 9, "spare_tries": 2}],
                           "languages": {"en": {"opening": ["cat act"]}}})");
    const WordFreqDictionary dictionary = English();
    // The fixture's draws aren't handed over, so both runs depend on the seed in the curve alone.
    const auto generate = [&] {
        CampaignGenerator generator(dictionary, CampaignCurve::Read(Folder / "curve.json", "en"),
                                    DifficultyHelper(Folder.Path()));
        while (!generator.IsDone())
            generator.AddLevel();
        return generator.Table();
    };
    const SectionData table = generate();
    EXPECT_EQ(table.ToRows(), generate().ToRows());
    // The opening words of the curve decide the first level. The second then takes the second
    // entry of the rhythm and with it "hard", which the level holds as JSON text, quotes included.
    EXPECT_EQ(OrderLetters(table.Level(1).Data->Wheel), U"act");
    EXPECT_EQ(table.Level(2).Difficulty, "\"hard\"");
    EXPECT_EQ(LoadAllCollectibles(table.Level(3).Collectibles).at(0).Tries, 5);
}

TEST_F(Generation, MendingChangesOnlyBoardsOfManyFormsAndTheirWheelStays) {
    Give("curve.json",
         R"({"event_levels": 2, "stretches": [{"last_level": 4, "min_frequency": 1, "rhythm": [[4, 3]]}]})");
    Give("en_wordFreq.txt", "cart 5\nart 5\ncat 5\ndog 5\ngod 5\nbake 5\nbaker 5\nbakers 5\n"
                            "planted 5\nplant 5\nplanet 5\ndealt 5\npaid 5\ntap 5\nlate 5\n");
    const WordFreqDictionary dictionary = English();
    // Level 2 has "planted", "planet" and "plant", and level 4 "bakers", "bake" and "baker": three
    // words each with the same first four letters. Levels 1 and 3 have no such group.
    const SectionData table{{LevelOf(1, U"cart/a.../t.../..../art."),
                             LevelOf(2, U"planted/l....../a....../n....../e....../t....../......./plant.."),
                             LevelOf(3, U"dog/..o/..d"), LevelOf(4, U"bakers/a...../k...../e...../....../baker.")}};
    CampaignGenerator generator(dictionary, CampaignCurve::Read(Folder / "curve.json", "en"),
                                DifficultyHelper(Folder.Path()));
    // The kept table must be handed over before the first AddLevel, as the generator needs it
    // while it makes each level.
    generator.Keep(table);
    while (!generator.IsDone())
        generator.AddLevel();
    const SectionData& mended = generator.Table();
    EXPECT_EQ(mended.Level(1), table.Level(1));
    EXPECT_EQ(OrderLetters(mended.Level(2).Data->Wheel), OrderLetters(U"planted"));
    EXPECT_THAT(mended.Level(2).Data->Board.GetWordsFromBoard(), testing::Contains(U"late"));
    // Only the data is compared, because the id changes: with two levels to an event, the third
    // level gets id 1.
    EXPECT_EQ(mended.Level(3).Data, table.Level(3).Data);
    EXPECT_EQ(mended.Level(3).LevelId, 1) << "the second event begins";
    EXPECT_EQ(mended.Level(4).Data->Board, table.Level(4).Data->Board) << "there are no other words";
}

TEST_F(Generation, WhatIsNewInTheCurveComesToLevelsThatAreKept) {
    // The features text must be empty or end with a comma, as the bag is appended to the same
    // list.
    const auto generate = [&](const std::string& features, const SectionData& kept) {
        Give("curve.json",
             R"({"stretches": [{"last_level": 3, "min_frequency": 1, "rhythm": [[4, 3]]}], "features": [)" + features +
                 R"({"kind": "bag", "first_level": 3}]})");
        const WordFreqDictionary dictionary = English();
        CampaignGenerator generator(dictionary, CampaignCurve::Read(Folder / "curve.json", "en"),
                                    DifficultyHelper(Folder.Path()));
        generator.Keep(kept);
        while (!generator.IsDone())
            generator.AddLevel();
        return generator.Table();
    };
    const SectionData before = generate("", {});
    SectionData after = generate(R"({"kind": "power_up", "first_level": 2},)", before);
    EXPECT_THAT(after.Level(2).Collectibles, testing::HasSubstr("hint_power_up"));
    // Level 2 had no collectibles before, so once the new one is removed the two tables must agree
    // in everything else, the bag on level 3 included.
    after.Data[1].Collectibles.clear();
    EXPECT_EQ(after.Data, before.Data);
}

TEST_F(Generation, AnotherTabKeepsItsWheelsAndTheCalendarDatesItsLevels) {
    Give("curve.json",
         R"({"calendar": true, "stretches": [{"last_level": 60, "min_frequency": 1, "rhythm": [[4, 3]]}]})");
    const WordFreqDictionary dictionary = English();
    const auto generate = [&](const SectionData& other) {
        CampaignGenerator generator(dictionary, CampaignCurve::Read(Folder / "curve.json", "en"),
                                    DifficultyHelper(Folder.Path()));
        // Avoid must come before AddLevel. Without it both runs would follow the same curve to the
        // same wheel, and the last check would fail.
        generator.Avoid(other);
        generator.AddLevel();
        return generator.Table();
    };
    const SectionData table = generate({});
    EXPECT_EQ(table.Level(1).Month + "-" + table.Level(1).Day, "1-1");
    EXPECT_EQ(SectionData::FromRows(table.ToRows()).Data, table.Data);
    EXPECT_NE(OrderLetters(generate(table).Level(1).Data->Wheel), OrderLetters(table.Level(1).Data->Wheel));
}

} // namespace
} // namespace Lexmoor::LevelEditor
