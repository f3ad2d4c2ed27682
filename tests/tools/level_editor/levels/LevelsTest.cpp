/*
 * Tests the rules for single boards and levels: where two words may stand, what a scan accepts,
 * how validation repairs a level, and how collectibles and whole tables are read and written.
 * Boards are written as text and turned into grids by the shared helpers. The tests of the JSON
 * compare exact text, so they also fix the order and the escaping of what is written.
 */
#include "tests/support/Warnings.h"
#include "tests/tools/level_editor/EditorTest.h"
#include "tools/level_editor/levels/Collectible.h"
#include "tools/level_editor/levels/LevelValidation.h"

#include "engine/base/Exception.h"

namespace Lexmoor::LevelEditor {
namespace {

using testing::ElementsAre;
using Levels = EditorTest;

constexpr auto kDown = WordDirection::Vertical;

TEST(CrossWords, KeepTheirDistance) {
    // Cells are row and column. "tab" may cross "cat" at column 2, where both have a "t", but not
    // at column 1, where it would cover the "a". The order matters too: "dog" may be added one
    // cell behind "cat", but "cat" not before "dog".
    const struct {
        CrossWord onBoard, added;
        bool isAllowed;
    } cases[] = {
        {{U"cat", {0, 0}}, {U"tab", {0, 2}, kDown}, true},  {{U"cat", {0, 0}}, {U"tab", {0, 1}, kDown}, false},
        {{U"cat", {0, 0}}, {U"dog", {5, 3}, kDown}, false}, {{U"cat", {0, 0}}, {U"dog", {0, 4}}, true},
        {{U"dog", {0, 4}}, {U"cat", {0, 0}}, false},        {{U"cat", {0, 0}, kDown}, {U"dog", {3, 7}}, false},
    };
    // The loop takes a reference, so the difference of the addresses is the index of the failing
    // case.
    for (const auto& each : cases)
        EXPECT_EQ(each.onBoard.IsValidIntersection(each.added), each.isAllowed) << &each - cases;
}

TEST_F(Levels, TheScanRefusesShortUnknownAndRepeatedWords) {
    const BoardScan scan(GridOf(U"cat.ox/a...../t.zzz."), English());
    // Words across are read before words down. "cat" stands in both directions, so the first
    // counts and the second is refused as a repetition.
    EXPECT_THAT(WordsOf(scan.ValidCrossWords), ElementsAre(U"cat"));
    EXPECT_THAT(WordsOf(scan.InvalidCrossWords), ElementsAre(U"ox", U"zzz", U"cat"));
    // "cat" and "zzz" are equally long, and the result joins both, valid or not.
    EXPECT_EQ(ToText(scan.LongestBoardWord), "catzzz");
}

TEST_F(Levels, AWordWithoutNeighboursIsACoinWord) {
    const LetterGrid grid = GridOf(U"cat/a../r../.../dog");
    const BoardScan scan(grid, English());
    // "dog" comes before "car" because it is read across, though it lies further down.
    EXPECT_THAT(WordsOf(scan.ValidCrossWords), ElementsAre(U"cat", U"dog", U"car"));
    EXPECT_THAT(WordsOf(scan.GetCoinWords(grid)), ElementsAre(U"dog"));
    EXPECT_TRUE(ReorganizedGrid(GridOf(U"cat/a../r..")).IsBetterThan(ReorganizedGrid(grid)));
}

TEST_F(Levels, ValidationLaysCoinsAndMovesWhatIsInTheirWay) {
    LevelData level =
        LevelOf(3, U"cat/a../r../.../art",
                R"([{"bomb":{"pos":[4,0],"tries":3}},{"resource":{"type":"gold","amount":1,"pos":[0,0]}},)"
                R"({"squirrel":{"pos":[0,1],"amount":2}}])");
    // The wheel now lacks the "r" that "car" and "art" need, and validation has to add it.
    level.Data->Wheel = U"cat";
    ValidateLevel(level, Draws, {});

    EXPECT_EQ(ToText(OrderLetters(level.Data->Wheel)), "acrt");
    const Collectibles placed = LoadAllCollectibles(level.Collectibles);
    // Three coins, the bomb and the squirrel: the old gold at [0,0] isn't kept beside the coins
    // laid on "art". The bomb stood on that word's first cell and has to move to a free letter in
    // the rows above.
    ASSERT_EQ(placed.size(), 5u);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(placed[i], (Collectible{CollectibleType::Gold, {4, i}}));
    EXPECT_TRUE(placed[3].Position.Row < 3 && level.Data->Board.HasLetter(placed[3].Position));
    EXPECT_NE(placed[3].Position, placed[4].Position);
    EXPECT_THAT(level.Collectibles, testing::HasSubstr(R"(],"amount":2}})"));
}

TEST_F(Levels, ValidationReportsWhatIsTooLarge) {
    // Twelve rows of one letter break two limits: the board is higher than 11, and the word read
    // downwards has more than 8 letters.
    LevelData level = LevelOf(9, U"a/b/c/d/e/f/g/h/i/j/k/l");
    // The expectation must exist before ValidateLevel runs, as the error goes to the log and not
    // to the callback.
    const Tests::ExpectedLog error("Master word for level 9 has more than 8 letters");
    std::string log;
    ValidateLevel(level, Draws, [&](const std::string& line) { log = line; });
    EXPECT_EQ(log, "Level 9 has more than 11 rows");
}

TEST(CollectiblesJson, ReadsBothSpellingsOfRewardsAndWritesTheGames) {
    // The input is a single object with its tries first; the output is a list with the position
    // first and one spelling of the reward.
    for (const std::string name : {"CurrentLevelTravelPoints", "current_level_travel_points"})
        EXPECT_EQ(
            WriteCollectibles(LoadAllCollectibles(R"({"bag":{"tries":4,"pos":[1,2],"reward":{")" + name + R"(":7}}})")),
            R"([{"bag":{"pos":[1,2],"tries":4,"reward":{"current_level_travel_points":7}}}])");
    EXPECT_THROW(LoadAllCollectibles(R"([{"bomb":{"pos":[1],"tries":4}}])"), FormatException);
    // An entry of an unknown kind without a position is passed over, while a known kind with half
    // a position throws.
    EXPECT_THAT(LoadAllCollectibles(R"([{"note":{}},{"bomb":{"pos":[0,1],"tries":3}}])"),
                ElementsAre(Collectible{CollectibleType::Bomb, {0, 1}, 3}));
}

TEST(LevelTable, TravelsInAsciiAndComesBackUnchanged) {
    SectionData table{.Data = {LevelOf(1, U"año")}, .File = "f", .Metadata = R"({"by":"😀"})"};
    table.Data[0].Time = "1.5";
    table.Data.emplace_back(); // "null"
    // The second level was empty and gets its board here. Its unset fields are then written as
    // empty values where those of the first are null, and the exact text below keeps that
    // difference.
    table.UpdateLevel(2, *LevelOf(2, U"sol").Data);
    // The table has two levels, so number 4 is out of range.
    EXPECT_THROW(table.UpdateLevel(4, {}), ArgumentOutOfRangeException);

    EXPECT_EQ(
        table.ToJson(),
        R"({"data":[{"level_id":1,"collectibles":null,"time":1.5,"data":{"letters":["A","\u00D1","O"],"board":[["A","\u00D1","O"]]},)"
        R"("custom_data":null,"keep_letters_order":null,"return_map_on_finish_level":null,"difficulty":null,"reward":null},)"
        R"({"level_id":2,"collectibles":null,"time":"","data":{"letters":["S","O","L"],"board":[["S","O","L"]]},)"
        R"("custom_data":"","keep_letters_order":false,"return_map_on_finish_level":null,"difficulty":"","reward":""}],)"
        R"("file":"f","local":"","metadata":{"by":"\uD83D\uDE00"},"project":"","section":""})");
    // Both ways back must restore the levels, though "ñ" was written as an escape and the time as
    // a bare number.
    EXPECT_EQ(SectionData::FromJson(table.ToJson()).Data, table.Data);
    EXPECT_EQ(SectionData::FromRows(table.ToRows()).Data, table.Data);
}

} // namespace
} // namespace Lexmoor::LevelEditor
