/*
 * Checks how levels are read from JSON, how a half-played level is saved and restored, and which
 * variant of a level comes next. The restoring cases lay Level() over five Tile objects through
 * Enter(), which passes the board, the found words and the replacements to the player, and Looks()
 * tells what that did to the tiles. What has to outlast a session is sent through SavePlayer() and
 * LoadPlayer() as text.
 */
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "tests/game/model/ModelTest.h"

#include "framework/core/utils/StringUtils.h"

using namespace Lexmoor;
using testing::ElementsAre;

namespace {

// Puts a single fact into the save: hidden or not. A tile that showed a word comes back as "hint",
// just as a hinted one does, so "word" in an expectation proves that ShowWord() ran after loading.
struct Tile : ISavedTile {
    void UpdateTileState(SavedTileInfo& savedInfo) const override { savedInfo.Hidden = look == "?"; }
    void LoadTileState(const SavedTileInfo& savedInfo) override { look = savedInfo.Hidden ? "?" : "hint"; }
    void ShowWord() override { look = "word" + letter; }
    void SetLetter(const std::string& other) override { letter = other; }

    std::string look = "?";
    std::string letter;
};

class LevelModelTest : public Tests::ModelTest {
protected:
    /// AÑO across and AS down, and a letter on its own.
    static LevelModel Level(const std::string& more = "", int variant = 0) {
        // The text of more goes behind the closed data object, so it has to start with a comma, as
        // the collectibles below do.
        return LevelModel(Json(R"({"data": {"letters": ["A", "Ñ", "O", "S"],
                                            "board": [["A", "Ñ", "O"], ["S"], ["", "", "O", "X"]]})" +
                               more + "}"),
                          variant, 12);
    }
    std::shared_ptr<SavedLevelModel> Enter(const LevelModel& level) {
        std::ranges::fill(tiles, Tile());
        found.clear();
        return Player().LoadSavedLevel(level, board, found, replacements);
    }
    std::string Looks() const {
        std::string looks;
        for (const Tile& tile : tiles)
            looks += tile.look + " ";
        return looks;
    }

    Tile tiles[5];
    // Points into tiles in the shape of Level()'s grid, cut to three columns: null where no letter
    // stands, and tiles[4] for the lone O of the third row.
    const SavedTiles board{{tiles, tiles + 1, tiles + 2}, {tiles + 3, nullptr, nullptr}, {nullptr, nullptr, tiles + 4}};
    std::vector<std::string> found;
    std::map<std::string, std::string> replacements;
};

} // namespace

TEST_F(LevelModelTest, TheDifficultiesThatAreToldAreTheKnownOnes) {
    std::set<LevelDifficulty> known;
    const std::string told = LevelModelShared::ConcatValidNodeVisuals();
    // Each name loses its leading spaces; a piece with nothing else in it would make substr throw.
    // The set drops repeats, so two names read as the same difficulty would leave fewer than
    // three.
    for (const std::string_view name : StringUtils::Split(told, ','))
        known.insert(LevelModelShared::GetDifficultyFromString(name.substr(name.find_first_not_of(' '))));
    EXPECT_EQ(known.size(), 3);
}

TEST_F(LevelModelTest, WordsAreTheRunsOfTheGrid) {
    const LevelModel level = Level();
    // O and X stand side by side in the third row, but X is in a fourth column that the first row
    // doesn't have, and no OX is expected.
    EXPECT_THAT(level.GetWordsList(), ElementsAre("AÑO", "AS"));
    EXPECT_EQ(level.Letters, U"AÑOS");
    EXPECT_THAT(level.FindWord("AS")->GetWordTiles(board), ElementsAre(tiles, tiles + 3));
    EXPECT_TRUE(level.IsBoardTileEmpty(1, 1) && level.IsBoardTileEmpty(2, 3) && level.IsBoardTileEmpty(-1, 0));

    const LevelModel twice(Json(R"({"data": {"board": [["O", "X", "", "O", "X"]]}})"), 0, 1);
    // OX stands at columns 0 and 3 of one row. It is listed once, with the first place.
    ASSERT_THAT(twice.GetWordsList(), ElementsAre("OX"));
    EXPECT_EQ(twice.Words()[0].Column, 0);
}

TEST_F(LevelModelTest, CollectiblesOfNoUseHaveNoKind) {
    using enum CollectibleType;
    // Only the first row names std::tuple; the others take their type from it. A position of one
    // number, an amount of 0 and a power-up called gold each turn the entry into NONE, yet Parse
    // still returns an object to ask. The squirrel's tries of 3 are not taken over and read 0.
    for (const auto& [entry, type, tries] :
         {std::tuple{R"({"Bomb": {"pos": [2, 3], "tries": 5}})", BOMB, 5},
          {R"({"bag": {"pos": [2]}})", NONE, -1},
          {R"({"resource": {"pos": [2, 3], "type": "gold", "amount": 0}})", NONE, -1},
          {R"({"resource": {"pos": [2, 3], "type": "gold", "amount": 25}})", RESOURCE, -1},
          {R"({"power_up": {"pos": [2, 3], "type": "gold"}})", NONE, -1},
          {R"({"power_up": {"pos": [2, 3], "type": "HINT_POWER_UP"}})", POWER_UP, -1},
          {R"({"squirrel": {"pos": [2, 3], "tries": 3}})", SQUIRREL, 0}}) {
        const auto collectible = BaseCollectibleModel::Parse(Json(entry));
        EXPECT_EQ(collectible->Type, type) << entry;
        EXPECT_EQ(collectible->Tries, tries) << entry;
    }
}

TEST_F(LevelModelTest, AnEntryWithoutAKindIsPassedOver) {
    const Tests::ExpectedLog unknown("String Value [pie]");
    const LevelModel level =
        Level(R"(, "collectibles": [{"pie": {}}, null, {"bomb": {"pos": [0, 2]}}, {"squirrel": {"pos": [0, 0]}}])");
    EXPECT_EQ(level.SharedData->Type, LevelType::BOMB);
    EXPECT_EQ(level.GetCollectibleAtPos({0, 0})->Type, CollectibleType::SQUIRREL);
    EXPECT_FALSE(level.GetCollectibleAtPos({1, 0}));
    EXPECT_EQ(Level(R"(, "collectibles": {"squirrel": {"pos": [0, 0]}})").SharedData->Type, LevelType::SQUIRREL);
}

TEST_F(LevelModelTest, WhatABoardHasGivenIsKnownUntilItIsWon) {
    LoadPlayer(R"({"collectible_remover": {"level": 12, "positions": [{"row": 1, "column": 2}]}})");
    EXPECT_EQ(Player().UnwonBoards.Of("en", 12).Items.size(), 1u) << "an earlier version remembered only the latest";
    Player().UnwonBoards.Of("de", 12).Items.push_back({"cat 7", {0, 0}});
    EXPECT_TRUE(Player().UnwonBoards.Of("de", 12).AddBonusWord("SOÑA"));

    LoadPlayer(Text(SavePlayer()));
    EXPECT_EQ(Player().UnwonBoards.Of("en", 12).Items.at(0).Place, (GridPosition{1, 2}));
    EXPECT_EQ(Player().UnwonBoards.Of("de", 12).Items.at(0).LaidBy, "cat 7");
    EXPECT_FALSE(Player().UnwonBoards.Of("de", 12).AddBonusWord("SOÑA"));
    EXPECT_TRUE(Player().UnwonBoards.Of("de", 13).Items.empty());
    Player().UnwonBoards.OnWon("de", 12);
    EXPECT_TRUE(Player().UnwonBoards.Of("de", 12).AddBonusWord("SOÑA"));
    EXPECT_EQ(Player().UnwonBoards.Of("en", 12).Items.size(), 1u);
}

TEST_F(LevelModelTest, BoardsThatAreNeverWonDontFillTheDocument) {
    LoadPlayer("{}");
    auto& boards = Player().UnwonBoards;
    for (int level = 1; level <= 100; ++level) {
        boards.Of("en", level).AddBonusWord("SEA");
        // Merely asking for a board counts as using it. That keeps level 1 in memory, while level
        // 2, last touched in the second round, has been dropped by the end.
        boards.Of("en", 1); // which is played all the time
    }
    EXPECT_LE(SavePlayer()["collectible_remover"].AsDic()["others"].AsList().Count(), 50);
    EXPECT_FALSE(boards.Of("en", 1).AddBonusWord("SEA"));
    EXPECT_TRUE(boards.Of("en", 2).AddBonusWord("SEA"));
}

TEST_F(LevelModelTest, ALevelInProgressComesBackFromTheDocument) {
    const auto saved = Enter(Level());
    EXPECT_TRUE(saved->NewlyCreated && saved->FreshStart);
    tiles[4].look = "hint";
    saved->UpdateBoardState(board);
    saved->WordsFound = {"AS", "GONE"};
    saved->ReplacementsWordsFound = {{"UÑA", "AÑO"}, {"LOST", "GONE"}};
    saved->TravelPoints = 7;
    LoadPlayer(Text(SavePlayer()));

    std::vector<std::string> strangers;
    // Subscribed on the saved level that the load produced, and before Enter(), which is when GONE
    // is reported because the level has no such word.
    Player().SavedLevel->OnWordFoundNotInLevel.Add([&](const std::string& word, auto&) { strangers.push_back(word); });
    EXPECT_FALSE(Enter(Level())->NewlyCreated);
    // UÑA replaces AÑO on tiles 0 to 2, tile 3 belongs to the found AS and has no letter set, and
    // tile 4 was saved as not hidden.
    EXPECT_EQ(Looks(), "wordU wordÑ wordA word hint ");
    EXPECT_THAT(found, ElementsAre("AS"));
    EXPECT_THAT(strangers, ElementsAre("GONE"));
    EXPECT_EQ(replacements.size(), 1u);
    EXPECT_EQ(Player().Resources()["current_level_travel_points"], 7);

    EXPECT_TRUE(Enter(Level("", 1))->NewlyCreated);
}

TEST_F(LevelModelTest, ASaveOfAnotherShapeIsResetAndKeepsItsBonusWords) {
    // The board has three rows of three places. The first save has a middle row of one, the second
    // has a single row and the third has none.
    for (const std::string rows : {"[[{}, {}, {}], [{}], [{}, {}, {}]]", "[[{}, {}, {}]]", "[]"}) {
        LoadPlayer(R"({"saved_level": {"level": 12, "words_found": ["AS"], "bonus_words": ["SOÑA"], "travel_points": -3,
                                       "board": )" +
                   rows + "}}");
        const auto saved = Enter(Level());
        EXPECT_EQ(Looks(), "? ? ? ? ? ") << rows;
        EXPECT_TRUE(saved->FreshStart && found.empty() && saved->WordsFound.empty());
        EXPECT_THAT(saved->BonusWordsFound, ElementsAre("SOÑA"));
    }
}

TEST_F(LevelModelTest, VariantsArePlayedInTurn) {
    const LevelModelCollection levels(
        Documents::FromJson(R"([{"level_id": 3, "difficulty": "hard"}, {"level_id": 3}, {"level_id": 5}])").AsList());
    EXPECT_EQ(levels.GetNumOfLevels(), 2);
    EXPECT_EQ(levels.GetLevel(3, 7)->LevelModelIndex, 1);
    // The difficulty is given with the first variant only, but it belongs to the data that both
    // share.
    EXPECT_EQ(levels.GetLevel(3, 1)->SharedData->Difficulty, LevelDifficulty::Hard);
    EXPECT_EQ(levels.GetNextModelIndexToPlay(3, 0), 1);
    EXPECT_EQ(levels.GetNextModelIndexToPlay(3, 1), 0);
    EXPECT_FALSE(levels.GetLevel(4, 0));
}
