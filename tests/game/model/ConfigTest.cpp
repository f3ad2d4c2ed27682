/*
 * Checks how configuration JSON turns into values that game code asks for: globals, feature
 * tables, star conversion, level looks, rank rewards, leaderboard rewards, languages. Tests built
 * on the fixture feed text through Configure or a parser and then query the models, while two
 * fakes bound into the container stand in for a price modifier and a feature. State builds up
 * within a test, so a later expectation often depends on an earlier Configure or Parse. The
 * version, language and lot tests at the end need no game and call their classes directly.
 */
#include "game/model/config/ConfigValues.h"
#include "game/model/config/LevelsCustomizationConfig.h"
#include "game/model/config/Lots.h"
#include "game/model/config/Rankings.h"
#include "game/model/languages/LanguageLists.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;

namespace {

// Answers for whatever global is asked, ignoring its name. It writes the price even when it
// returns false, so the caller must go by the return value and not by modifiedValue.
struct Discount : Object, IConfigGlobalsModifier {
    bool Active() const override { return isActive; }
    ConfigGlobalsCategory Category() const override { return ConfigGlobalsCategory::Booster; }
    bool TryGetGlobal(std::string_view, const Attr&, Attr& modifiedValue) const override {
        modifiedValue = AttrValue(price);
        return price > 0;
    }

    bool isActive = true;
    int price = 0;
};

// Keeps each table it is given as JSON text, so a test can see both what arrived and how often.
struct Bingo : Object, IFeature {
    std::string ConfigTableName() const override { return "feature_bingo"; }
    void InitWithConfig(const AttrDic& globals) override { tables.push_back(Documents::ToJson(globals)); }

    std::vector<std::string> tables;
};

class ConfigTest : public Tests::ModelTest {
protected:
    // The order of binding is the order in which modifiers are asked, so discounts[0] goes before
    // discounts[1]. Binding the instances themselves lets a test change a price after the
    // configuration is loaded.
    void BindMore(Container& container) override {
        for (Discount& discount : discounts)
            container.Bind<IConfigGlobalsModifier>().ToInstance(&discount);
        container.Bind<IFeature>().ToInstance(&bingo);
    }
    static ConfigModel& Config() { return *Game().Config; }

    Discount discounts[2];
    Bingo bingo;
};

} // namespace

TEST_F(ConfigTest, TheFirstActiveModifierThatAnswersDecides) {
    Configure(R"({"globals": {"boosters": {"price": 9}, "economy": {"price": 9}}})");
    EXPECT_EQ(Config().GetBoosterGlobal<int>("price"), 9);
    discounts[1].price = 2;
    EXPECT_EQ(Config().GetBoosterGlobal<int>("price"), 2);
    discounts[0].price = 1;
    EXPECT_EQ(Config().GetBoosterGlobal<int>("price"), 1);
    // Both modifiers belong to the booster category, so the economy price stays 9 although they
    // would answer with 1 or 2.
    EXPECT_EQ(Config().GetEconomyGlobal<int>("price"), 9);
    // A modifier can only change a global that is configured: both have a positive price here, yet
    // a missing name gives 0.
    EXPECT_EQ(Config().GetBoosterGlobal<int>("unknown"), 0);
    // The price of 1 is still set, but an inactive modifier is passed over and the next one
    // answers with 2.
    discounts[0].isActive = false;
    EXPECT_EQ(Config().GetBoosterGlobal<int>("price"), 2);
}

TEST_F(ConfigTest, AFeatureGetsItsTableInEitherEncoding) {
    // Rows of key and value become one dictionary. The empty key is dropped and the later "a"
    // replaces the earlier, which leaves {"a":3}.
    Configure(R"({"feature_bingo": [{"key": "a", "value": 1}, {"key": "", "value": 2}, {"key": "a", "value": 3}]})");
    // Without its table the feature is not initialised at all, so three configurations give two
    // entries.
    Configure("{}");
    Configure(R"({"feature_bingo": {"b": 4}})");
    EXPECT_THAT(bingo.tables, testing::ElementsAre(R"({"a":3})", R"({"b":4})"));
}

TEST_F(ConfigTest, PatchesApplyUpToTheFirstThatFails) {
    const Tests::ExpectedLog failure("A patch of the configuration failed");
    // The first patch sets a to 2. The second fails because "x" is no index into the array "list",
    // so the third is not tried and b stays 1. What was applied before the failure is kept.
    Configure(R"({"globals": {"globals": {"a": 1, "b": 1, "list": []}}})", R"([
        {"op": "replace", "path": "/globals/globals/a", "value": 2},
        {"op": "replace", "path": "/globals/globals/list/x/y", "value": 2},
        {"op": "replace", "path": "/globals/globals/b", "value": 2}])");
    EXPECT_EQ(Config().GetGlobal<int>("a"), 2);
    EXPECT_EQ(Config().GetGlobal<int>("b"), 1);
}

TEST_F(ConfigTest, StarsRoundHalvesToEven) {
    // No factor is configured yet, and the answer is 0 instead of a division by zero.
    EXPECT_EQ(Game().ConvertStarsToLevel(3), 0);
    Configure(R"({"globals": {"globals": {"level_to_star_factor": 0.5}}})");
    // 5 * 0.5 = 2.5 goes down to 2 and 7 * 0.5 = 3.5 goes up to 4, both to the even neighbour.
    // Back again, 3 / 0.5 = 6.
    EXPECT_EQ(Game().ConvertLevelToStars(5), 2);
    EXPECT_EQ(Game().ConvertLevelToStars(7), 4);
    EXPECT_EQ(Game().ConvertStarsToLevel(3), 6);
}

TEST_F(ConfigTest, ALevelLooksAsTheLastRowOfItsBackgroundSays) {
    LevelsCustomizationConfig looks;
    // The second row replaces the first as a whole and is not merged with it, so the text colour
    // given by the first row is gone.
    looks.Parse(Json(R"({"map_v3": {"map": [{"background_image": "moor", "board_text_color": "#000"},
                        {"background_image": "moor", "board_color": "#FF0000", "ambiance_music": "wind"}]}})"));
    EXPECT_EQ(looks.GetBaseColor("moor"), (Color{1, 0, 0, 1}));
    EXPECT_FALSE(looks.GetBoardLetterColor("moor"));
    EXPECT_EQ(looks.GetAmbianceMusic("moor"), "wind");
    EXPECT_EQ(looks.GetAmbianceMusic("sea"), "");
}

TEST_F(ConfigTest, ARowWithoutARewardLengthensTheRangeBeforeIt) {
    auto& rewards = Game().Get<RankedRewards>();
    // Must be set before Configure, which is when the listed tables are read.
    rewards.ToLoad = {{"week", "ranks", "week"}};
    // Rank 4 has no reward and starts no range of its own, so the ranges are 1 to 9 and 10 to
    // KNoEndRank.
    Configure(R"({"ranks": {"week": [{"minimum_rank": 1, "reward": {"gold": 9}}, {"minimum_rank": 4},
                                     {"minimum_rank": 10, "reward": {"gold": 1}}]}})");
    std::vector<int> bounds, gold;
    rewards.ForeachRankReward("week", [&](int first, int last, const ResourcePool&) {
        bounds.insert(bounds.end(), {first, last});
        return ContinueIteration::True;
    });
    // Position 0 lies before the first range and takes the second callback, which notes 0.
    // Position 5 falls in 1 to 9 and gives 9 gold, and 1000 falls in the open range and gives 1.
    for (const int position : {0, 5, 1000})
        rewards.WithReward(
            "week", position, [&](const ResourcePool& pool) { gold.push_back(static_cast<int>(pool["gold"])); },
            [&] { gold.push_back(0); });
    EXPECT_THAT(bounds, testing::ElementsAre(1, 9, 10, RankedRewards::KNoEndRank));
    EXPECT_THAT(gold, testing::ElementsAre(0, 9, 1));
}

TEST_F(ConfigTest, ALeaderboardRewardIsPendingOnce) {
    // The outer key is the year and the inner one the week. The key "x" is not a number and its
    // entry is skipped. The end time is in seconds, so 86400 is one day after the start of 1970.
    const AttrDic login = Json(R"({"end_ts": 86400, "user": {"pending_rewards": {"2023": {"17": {"position": 3}},
                                                                                 "x": {"1": {}}}}})");
    auto& model = Service<LeaderBoardsModel>();
    Service<CustomDataParser>().Parse(login);
    Service<CustomDataParser>().Parse(login);
    EXPECT_EQ(model.RemoveFirstReward(), (LeaderBoardsModel::UnclaimedReward{3, 17, 2023}));
    // The same login data comes again after the reward was taken, and must not make it pending a
    // second time.
    Service<CustomDataParser>().Parse(login);
    EXPECT_FALSE(model.HasPendingReward());
    EXPECT_EQ(model.WeeklyEnd(), DateTime(1970, 1, 2));

    // Read as seconds, this time lies tens of thousands of years ahead and the parser throws. The
    // reward in the same data is still pending afterwards, so a bad time does not cost the player
    // a reward.
    EXPECT_THROW(Service<CustomDataParser>().Parse(Json(R"({"leaderboards": {"weekly": {"end_ts": 1798339759000}},
                     "user": {"pending_rewards": {"2024": {"17": {"position": 3}}}}})")),
                 Exception);
    EXPECT_TRUE(model.HasPendingReward()) << "the time was in milliseconds";
}

TEST(VersionTest, BothBoundsCountAsInside) {
    // Missing parts count as zero, so 1.5 equals 1.5.0, and an empty bound sets no limit. Parts
    // compare as numbers and not as text, which puts 1.10 above 1.9.
    for (const auto& [version, min, max, isValid] : {std::tuple{"1.5", "1.5.0", "1.5", true},
                                                     {"1.4.9", "1.5", "", false},
                                                     {"1.10", "", "1.9", false},
                                                     {"2", "2.0.1", "", false},
                                                     {"0", "0.0", "", true}})
        EXPECT_EQ(VersionUtils::IsValidVersion(version, min, max), isValid) << version;
    EXPECT_THROW(VersionUtils::GetVersionIntValues("1.x"), FormatException);
}

TEST(LanguagesTest, TheDeviceChoosesACampaign) {
    const Tests::ExpectedLog refusal("no plain file name");
    // Only pt and pt-BR can be chosen as campaigns: fr is not enabled, the config of "it" is a
    // path and is refused, nl has none and that of da is not text.
    const LanguageModelCollection languages(Documents::FromJson(R"({"languages": {"languages": [
        {"id": "pt", "enabled_campaign": true, "config": "portuguese"},
        {"id": "pt-BR", "enabled_campaign": true, "config": "brazilian", "fallbacks": ["gl"]},
        {"id": "fr"}, {"id": "it", "enabled_campaign": true, "config": "../italian"},
        {"id": "nl", "enabled_campaign": true}, {"id": "da", "enabled_campaign": true, "config": -1}, {"id": "en"}]}})")
                                                .AsDic());
    // The language with its country is tried first, then the bare language, then the fallbacks
    // that a campaign lists, which lead gl to pt-BR. English is the last resort, though this table
    // does not enable it.
    for (const auto& [spoken, withCountry, chosen] : {std::tuple{"pt", "pt-BR", "pt-BR"},
                                                      {"pt", "pt-AO", "pt"},
                                                      {"gl", "", "pt-BR"},
                                                      {"fr", "fr-FR", "en"},
                                                      {"it", "", "en"},
                                                      {"nl", "", "en"},
                                                      {"da", "", "en"},
                                                      {"", "", "en"}})
        EXPECT_EQ(languages.GetCampaignFallbackGivenLanguage(spoken, withCountry)->Id, chosen) << spoken;
    EXPECT_EQ(languages.GetLanguage("it")->Config, "");
    // The given language comes first, although pt stands before it in the configuration.
    EXPECT_THAT(CampaignLanguages(languages, "pt-BR"), testing::ElementsAre(testing::Field(&LanguageModel::Id, "pt-BR"),
                                                                            testing::Field(&LanguageModel::Id, "pt")));
}

/// The two sides of a duel draw from one seed, so the order counts.
TEST(LotsTest, DrawWhatAListOfCopiesWould) {
    // Weights 3 and 1 stand for three copies of a and one of c. Weights of zero or less add
    // nothing.
    const std::string copies = "aaac";
    Lots<char> lots;
    for (const auto& [value, weight] : {std::pair{'a', 3}, {'b', 0}, {'c', 1}, {'d', -1}})
        lots.Add(value, weight);
    Random random(7), other(7);
    // An empty Lots gives the default value and must take no number from random, or the draws
    // below would fall out of step with other.
    EXPECT_EQ(Lots<int>().Draw(random), 0);
    for (int draw = 0; draw < 20; ++draw)
        EXPECT_EQ(lots.Draw(random), other.Pick(copies));

    // Together these weigh 4,000,000,000, more than a 32-bit int can hold, so the sum must not be
    // kept in one.
    for (int i = 0; i < 2; ++i)
        lots.Add('e', 2'000'000'000);
    EXPECT_EQ(lots.Draw(random), 'e') << "more than can be counted";
}
