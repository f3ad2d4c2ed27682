// Slips that a designer makes in a table, each in a copy of the shipped ones. That those are sound, the check itself
// tells.

#include "game/bootstrap/RegisterGame.h"
#include "tools/content/check/ConfigCheck.h"
#include "tools/content/pack/TextTable.h"

#include "engine/assets/Registry.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>

namespace {

struct Slip {
    std::string File;
    std::string Right;
    std::string Wrong;
    /// What is said of it, after its file and line.
    std::string Fault;
};

std::set<std::string> CheckWith(const std::vector<Slip>& slips) {
    Lexmoor::RegisterGame();
    const TextTable texts({"en", "es", "de", "ar"});
    return CheckConfiguration(texts, [&](const std::filesystem::path& file) {
        std::string text = Engine::ReadWholeFile(file).value();
        for (const Slip& slip : slips)
            if (file.filename() == slip.File) {
                const size_t place = text.find(slip.Right);
                EXPECT_NE(place, std::string::npos) << slip.Right;
                text.replace(place, slip.Right.size(), slip.Wrong);
            }
        return text;
    });
}

} // namespace

TEST(ConfigCheck, NamesEachSlipInATable) {
    const std::string store = "store.json", goals = "daily_goals.json", letters = "social.json";
    const std::vector<Slip> slips{
        {store, R"({"gold": 250})", R"({"golld": 250})", "'golld' is no resource"},
        {store, R"("rewards": {"gold": 550})", R"("reward": {"gold": 550})", "did you mean 'rewards'?"},
        {store, R"("store_id": "coins_3")", R"("store_idd": "coins_3")", "did you mean 'store_id'?"},
        {store, R"("store_id": "coins_4")", R"("store_id": "coin_4")", "doesn't sell 'coin_4'"},
        {store, R"("display_order": 24)", R"("display_order": "twenty")", "'twenty' is no whole number"},
        {store, R"("49.99")", R"("49,99 dollars")", "'49,99 dollars' is not the price"},
        {store, R"("after_level")", R"("afterlevel")", "did you mean 'after_level'?"},
        {store, R"([{"level": )", R"([{"levle": )", "'levle' is no rule"},
        {goals, R"("complete_level")", R"("complete_levels")", "did you mean 'complete_level'?"},
        {goals, R"("require": 2)", R"("requires": 2)", "did you mean 'require'?"},
        {goals, R"("require": 30)", R"("require": "ten")", "'ten' is no whole number"},
        {goals, R"({"gold": 25})", R"({"gold": "300 coins"})", "'300 coins' is no whole number"},
        {goals, R"("goals_per_day")", R"("goal_per_day")", "nothing reads 'goal_per_day'"},
        {letters, R"("level": 39)", R"("levle": 39)", "nothing reads 'levle'"},
        {"tournaments.json", R"("event_title")", R"("event_titel")", "did you mean 'event_title'?"},
        {"postcards.json", R"("id": "moor_dusk")", R"("id": "moor_dust")", "no text 'curiosity_moor_dust'"},
        {"postcards.json", R"("id": "moor_dawn")", R"("id": "moor_dawn")", "no text 'curiosity_moor_dust_title'"},
        {"trivia.json", R"("texture": "boxes/gold_closed")", R"("texture": "boxes/oak_closed")", "is not the box '4'"},
        {"globals.json", R"("bonus_words_rewards": [{"gold")", R"("bonus_words_rewards": [{"glod")", "'glod' is no"},
    };
    std::vector<testing::Matcher<std::string>> expected;
    for (const Slip& slip : slips)
        expected.push_back(testing::ContainsRegex("/" + slip.File + ":[0-9]+: .*" + slip.Fault));
    EXPECT_THAT(CheckWith(slips), testing::UnorderedElementsAreArray(expected));
}
