// Tables that a designer or a server changes: counts and ranges that don't fit each other, and rows that can't be read.

#include "game/collections/bingo/BingoFeature.h"
#include "game/cosmetics/VanityManager.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/events/daily/DailyPuzzles.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/model/config/ConfigParser.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

class OtherTablesTest : public MapTest {
protected:
    // Reads the packaged table from disk at each call, so a test can damage its own tables without
    // spoiling those of the next.
    static AttrDic Shipped() {
        return Json(ReadWholeFile(Application::Current().packagedFolder / "game.json").value());
    }
};

TEST_F(OtherTablesTest, ARowThatCannotBeReadCostsOnlyItself) {
    Load();
    const AttrDic config = Shipped();
    // The dictionaries share their contents: what is set through `look` has to show up in
    // `config`, which is what gets parsed.
    AttrDic look = config["config"].AsDic()["vanity"].AsDic()["tiles"].AsList()[1].AsDic();
    look.SetValue("min_version", "1.2b");
    const ::Tests::ExpectedLog warning("A row of vanity can't be read");
    EXPECT_NO_THROW(Service<GameParser>().Parse(config));
    // More than one tile must be left, so the damaged row neither empties the list nor stops the
    // rows after it.
    EXPECT_GT(Service<VanityManager>().Config.Tiles.size(), 1u);
}

/// The fault ends every start, so the log must say where to look.
TEST_F(OtherTablesTest, AFeatureWithoutItsLevelIsNamed) {
    Load();
    const AttrDic config = Shipped();
    config["config"].AsDic()["feature_reward_popup_spot"].AsDic()["globals"].AsDic().Remove("minimum_level");
    EXPECT_THAT([&] { Service<GameParser>().Parse(config); },
                testing::ThrowsMessage<KeyNotFoundException>(testing::AllOf(
                    testing::HasSubstr("feature_reward_popup_spot"), testing::HasSubstr("minimum_level"))));
}

TEST_F(OtherTablesTest, BingoHasFromOneToFourCardsAndThoseThatWereBought) {
    Load();
    BingoRules rules;
    rules.NumbersPerBingoCard = 9;
    rules.HighestNumber = 50;
    BingoProgress progress;
    // A table with 0 still gives one card and one with two billion gives four. With 2 in the table
    // and card 3 bought the result is 4, not 3.
    struct {
        int InTable;
        std::vector<int> Bought;
        size_t Cards;
    } const cases[] = {{0, {}, 1}, {2, {}, 2}, {2, {3}, 4}, {2'000'000'000, {}, 4}};
    // Both inputs are set anew in each round and the manager is built from them, so no purchase
    // carries over to the next case. The table's value is printed to tell which case failed.
    for (const auto& [inTable, bought, cards] : cases) {
        rules.MaxNumberOfBingoCards = inTable;
        progress.PurchasedCardsIds = bought;
        EXPECT_EQ(BingoCardsManager(rules, progress).CardsList().size(), cards) << inTable;
    }

    // The same limit seen on the screen: with 3 in the table the third card can be selected and
    // the fourth has no button.
    GiveConfig(R"({"feature_bingo": {"globals": {"bingo_cards_max": 3}}})");
    SetDate("2027-03-05T12:00"); // a Friday
    SwitchOn("feature_bingo");
    OpenMapAt(60);
    // Gets the tutorial and the first main screen out of the way, so that the balls can be set
    // before the screen is opened again.
    Play("wait PopupTutorial_FeatureVariant\ntap ok\ngone PopupTutorial_FeatureVariant\nframes 20\nkey Escape\n"
         "gone BingoMainScreen");
    Service<BingoFeature>().Progress().BallsAmount = Service<BingoFeature>().Rules().BallsToStartBingo;
    Service<BingoFeature>().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\nframes 20");
    EXPECT_FALSE(FindByPath("third/select").empty());
    EXPECT_TRUE(FindByPath("fourth/select").empty());
}

TEST_F(OtherTablesTest, WordRowTakesOnlySoManyLevels) {
    Load();
    // The range ends at the largest int, so a loop or a count that runs to its end would overflow
    // or use up the memory. The event starts on Monday and lasts 604800 seconds, 7 days of 86400,
    // so it runs on whatever weekday the test does.
    Service<WordRowFeature>().InitWithConfig(
        Json(R"({"globals": {"enabled": true, "minimum_level": 1, "minimum_version": ""}, "milestones": [],
        "schedule": [{"id": 1, "levels_info": {"levels_range": [1, 2147483647]},
            "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 604800}}, "time_mode": "local"}]})"));
    EXPECT_LE(Service<WordRowFeature>().Event().LevelsIds.size(), 10'000u);
}

// The range asks for levels 1901 to 2100, but none above 2000 may come out. That leaves 1901 to
// 2000, which is 100 levels, and the test accepts 99 or more.
TEST_F(OtherTablesTest, TheEndlessRunStepsOverLevelsThatTheCampaignLacks) {
    GiveConfig(
        R"({"infinite_content": {"infinite_content": [{"language": "en", "min_level": 1901, "max_level": 2100}]}})");
    OpenMapAt(2001);
    auto& endless = Service<InfiniteContentManager>();
    std::vector<int> levels;
    int index = 0;
    // Index 0 is both the first one and the sign that the run has started over, so the body comes
    // before the check. The cap of 200 ends the loop if the run never returns to 0.
    do
        levels.push_back(endless.GetLevelId("en", index));
    while ((index = endless.GetNextIndex("en", index)) != 0 && levels.size() < 200);
    EXPECT_LE(std::ranges::max(levels), 2000);
    // Sorting puts equal levels side by side, which is the only place where adjacent_find looks
    // for them.
    std::ranges::sort(levels);
    EXPECT_EQ(std::ranges::adjacent_find(levels), levels.end()) << "no level comes twice in a row of all";
    EXPECT_GE(levels.size(), 99u);
}

/// Milestones and runs of questions stand in two tables.
TEST_F(OtherTablesTest, TriviaEndsWithItsQuestions) {
    SetDate("2027-03-03T12:00");
    SwitchOn("feature_trivia");
    AttrDic table, config;
    // Only the question tables are copied and shortened; the milestones aren't part of the new
    // config.
    for (const auto& [name, rows] : Shipped()["config"].AsDic()["feature_trivia"].AsDic())
        if (name.starts_with("bucket_levels_")) {
            // Rows are taken from the end, so the first three stay in their order and a table that
            // is already short stays whole.
            while (rows.AsList().Count() > 3)
                rows.AsList().RemoveAt(rows.AsList().Count() - 1);
            table.Set(name, rows);
        }
    config.Set("feature_trivia", table);
    GiveConfig(Documents::ToJson(config));
    GivePlayer(R"({"trivia": {"showed_tutorial": true}})");
    OpenMapAt(75);
    auto& trivia = Service<TriviaFeature>();
    // The progress is written out, changed and read back, since `data` shares its contents with
    // `player`. The 3 points equal the three rows left in a bucket, so there is nothing more to
    // play and the button must be gone.
    AttrDic player;
    trivia.Serialize(player);
    AttrDic data = player["trivia"].AsDic();
    data.SetValue("milestone_points", 3);
    data.SetValue("milestone_goal_claimed", 2);
    trivia.Parse(player);
    trivia.OpenMainPopup("test");
    Play("wait TriviaMainScreen\nframes 60");
    EXPECT_FALSE(IsShown("buttons/play"));
}

/// "No limit", as a designer writes it.
TEST_F(OtherTablesTest, TheWheelHasADotOnlyForAsManyVideosAsFit) {
    GiveConfig(R"({"ads_v2": {"default": {"rewarded_videos_wheel_free_spins_max_per_day": 20000}}})");
    GivePlayer(R"({"resources": {"ticket": 1}, "tutorial": {"finished_tutorials": ["saga_map_tutorial",
        "shop_tutorial", "event_screen_tutorial", "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial",
        "free_wheel_intro_tutorial", "premium_wheel_intro_tutorial"]}})");
    GivePlayerAtLevel(30);
    Load();
    Play("wait SpinningWheelPopup\nframes 40");
    // The table allows 20000 videos, yet the row must have fewer than 20 children. `at` also fails
    // the test if the path finds nothing.
    EXPECT_LT(FindByPath("controls/spins").at(0)->ChildCount(), 20u);
}

TEST_F(OtherTablesTest, APuzzleWithFewerStarsIsDoneWithThem) {
    SetDate("2027-01-05T10:00");
    std::string rows;
    // Makes one row for each word count from 1 to 39, so the day's puzzle finds its row whichever
    // of these counts it has. Each row has two rewards, hence the two stars expected below.
    for (int words = 1; words < 40; ++words)
        rows += (words > 1 ? "," : "") + std::string(R"({"reward_data": [1, 2], "words_amount": )") +
                std::to_string(words) + "}";
    GiveConfig(R"({"daily_puzzles_v2": {"config": [)" + rows + "]}}");
    Load();
    EXPECT_EQ(Service<DailyPuzzleCollection>().GetPuzzleForDay(DateTime(2027, 1, 5))->MostStars(), 2);
}

} // namespace
} // namespace Lexmoor
