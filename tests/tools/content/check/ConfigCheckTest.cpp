// Slips that a designer makes in a table, each in a row of its own that is added to the shipped ones. That those are
// sound, the check itself tells.

#include "game/bootstrap/RegisterGame.h"
#include "tests/support/Warnings.h"
#include "tools/content/check/ConfigCheck.h"
#include "tools/content/pack/TextTable.h"

#include "engine/assets/Registry.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::ordered_json;

// One mistake and what the check must say of it. A slip without faults is sound by itself and is
// there for another row to refer to.
struct Slip {
    // The bare name, without folders. It selects the text to change and stands in the expected
    // message as well.
    std::string File;
    /// The list that gets the row, or the table that gets its keys.
    std::string Place;
    // A JSON object as text. Where a row is to be wrong, it is wrong in its content; text that
    // can't be parsed would throw in `With` before the check sees it.
    std::string Row;
    /// What is said of it, after its file and line.
    std::vector<std::string> Faults;
};

// Puts one slip into a table's text and gives back the new text. `CheckWith` calls it once for
// each slip of a file, each time with the result of the one before.
std::string With(const std::string& text, const Slip& slip) {
    Json tables = Json::parse(text);
    // An empty place points at the root, as for the bundles of levels, where the whole file is the
    // list.
    Json& place = tables[Json::json_pointer(slip.Place)];
    const Json row = Json::parse(slip.Row);
    // A list keeps its rows and gets one more at its end. In a table, a key that is already there
    // loses its old value entirely: the new `globals` of the hint bubble replace the shipped ones,
    // which is how 'minimum_level' comes to be missing.
    place.is_array() ? place.push_back(row) : place.update(row);
    // Indented, so that the values stand on lines of their own and a fault can name the line of
    // one of them. The ordered JSON type keeps the keys as the file had them.
    return tables.dump(1);
}

// Runs the check over the shipped files, but changes their texts on the way from the disk to the
// check; the files themselves stay as they are. The set holds each different message once.
std::set<std::string> CheckWith(const TextTable& texts, const std::vector<Slip>& slips,
                                const std::set<std::string>& brokenFiles) {
    Lexmoor::RegisterGame();
    return CheckConfiguration(texts, [&](const std::filesystem::path& file) {
        // A file that can't be read throws here, so it can't pass for an empty one.
        std::string text = Engine::ReadWholeFile(file).value();
        // All slips of a file are in its text before the check gets it. So a row may refer to one
        // that comes later in the list, or to one in another file.
        for (const Slip& slip : slips)
            if (file.filename() == slip.File)
                text = With(text, slip);
        // The sound is misspelt in its bank, the first global in its table.
        if (file.filename() == "ButtonEffects.cpp")
            text += R"(
                Audio::Play("sfx_slip");
                Audio::Play("sfx_slip");
                GetGlobal<int>("slip_limit");
                GetGlobal<int>("no_global");
            )";
        // The bank offers 'sfx_slipp' and the code above plays 'sfx_slip', so a fault is expected
        // on each side. The second call with the same name must not bring another.
        if (file.string().ends_with("/extras/bank.asset"))
            text += "{ name: \"sfx_slipp\" }\n";
        // Only 'acent' is a slip. The line with a blank before its colon is there to pass: no
        // fault is expected for it.
        if (file.filename() == "theme.values")
            text += "acent: #FF0000\naccent : #FF0000\n";
        // The word and its text are parted by a blank, where the format wants a tab.
        if (file.filename() == "en.txt")
            text += "moor A blank in place of the tab.\n";
        // The comma goes before the last closing brace, which leaves it with nothing behind it.
        // This must come after the slips, because `With` couldn't parse the text any more. A
        // broken file needs a brace somewhere, else the insertion throws.
        return brokenFiles.contains(file.filename()) ? text.insert(text.rfind('}'), ",") : text;
    });
}

} // namespace

// Compares all that the check says with all that is expected, one to one and in no order. A
// missing fault fails the test, but so does one too many, such as a second complaint about the
// same slip or a fault in the shipped tables. Whoever adds a row must therefore list everything
// that is said of it.
TEST(ConfigCheck, NamesEachSlipInATable) {
    // Beginnings of JSON pointers: with "items" behind it, the first becomes
    // "/config/store_v11/items". The second is complete and names the list of goals.
    const std::string store = "/config/store_v11/", goals = "/config/daily_goals/daily_goals";
    const TextTable texts({"en", "es", "de", "ar"});
    const std::vector<std::string> keys = texts.Keys();
    // Looks for a shipped text without a placeholder, so that the test depends on no particular
    // key. The achievement below has two goals, and its title is at fault just because it has no
    // place for a number. There must be such a text, since the result is used unchecked.
    const std::string plainText = *std::ranges::find_if(
        keys, [&](const std::string& key) { return texts.TextOf(key).find('{') == std::string::npos; });
    // Several rows work together. Item 9002 is sold but never displayed, 9004 is displayed but not
    // sold, and 9003 is neither. Milestones 9001 and 9002 both have the goal 3, so the second has
    // the goal of another. The event 'slip_first' runs from 5000000000 for 600 seconds;
    // 'slip_second' begins 60 seconds later and lasts 60, so it lies wholly within the first. On
    // the wheel C, A, T the word CART lacks its R, and with 'leters' misspelt there are no letters
    // even for CAT.
    const std::vector<Slip> slips{
        {"store.json",
         store + "items",
         R"({"item_id": 9001, "enabled": true, "store_id": "coin_0", "price": "1", "rewards": {"golld": 5}})",
         {"'golld' is no resource", "doesn't sell 'coin_0'"}},
        {"store.json",
         store + "items",
         R"({"item_id": 9002, "enabled": true, "display_order": "twenty", "reward": {"gold": 5}})",
         {"'twenty' is no whole number", "nothing reads 'reward'; did you mean 'rewards'"}},
        {"store.json", store + "items", R"({"item_id": 9005, "enabled": true})", {"has no 'rewards'"}},
        {"store.json",
         store + "items",
         R"({"item_id": 9002, "enabled": true, "rewards": {}})",
         {"the game won't open: .*'items' has '9002' twice", "the item_id '9002' stands twice"}},
        {"store.json",
         store + "store_items_display_data",
         R"({"item_id": 9001, "title": "no_title", "image": "no/image", "store_visuals": "no_visuals"})",
         {"no text 'no_title'", "no picture 'no/image'", "'no_visuals' is none of the names"}},
        {"store.json", store + "offers_config", R"({"item_id": 9003})", {"no '9003' in store_v11/items"}},
        {"store.json",
         store + "store_items_display_data",
         R"({"item_id": 9004, "title": "", "image": ""})",
         {"no '9004' in store_v11/items"}},
        {"store.json",
         store + "store_globals",
         R"({"store_packs": [101, 9002]})",
         {"no '9002' in store_v11/store_items_display_data"}},
        {"store.json",
         store + "offers_spots",
         R"({"spot_id": "slip_id", "spot_type": "open_map", "criteria": [{"type": "item_id", "config": 9006}]})",
         {"no '9006' in store_v11/items"}},
        {"store.json",
         store + "offers_config",
         R"({"item_id": 9001, "duration": -5, "rules": [{"levle": 3}]})",
         {"'duration' can't be below zero", "'levle' is no rule"}},
        {"daily_goals.json",
         goals,
         R"({"id": "slip", "type": "complete_levels", "require": 2})",
         {"'complete_levels' is none of the names that count here; did you mean 'complete_level'"}},
        {"daily_goals.json",
         goals,
         R"({"id": "slip", "type": "complete_level", "requires": 2})",
         {"the id 'slip' stands twice", "nothing reads 'requires'; did you mean 'require'"}},
        {"daily_goals.json",
         "/config/daily_goals/globals/0", // the first row of a key counts
         R"({"key": "start_time", "value": "6 am"})",
         {"'6 am' is no time of day"}},
        {"achievements.json",
         "/config/achievements/achievements",
         R"({"id": "slip", "type": "combos", "goals": [1, 2], "rewards": [{"gold": 1}, {"gold": 2}], "tid_title": ")" +
             plainText + "\"}",
         {"of several goals needs a .0"}},
        {"achievements.json",
         "/config/achievements/achievements",
         R"({"id": "slip_step", "type": "combos", "goals": [7, 9177], "rewards": [{"gold": 1}]})",
         {"'slip_step' is no achievement with a reward for each goal"}},
        {"daily_goals.json",
         goals,
         R"({"id": "slip_word", "type": "complete_x_letters_word", "require": 2, "duration": 24})",
         {"'slip_word' .*wordLength"}},
        {"feature_happy_hour.json",
         "/config/feature_happy_hour/spots",
         R"({"id": 9001, "enabled": true, "spot_type": "after_level", "start_type": "free", "duration": 0,
             "items": ["definition_power_up"]})",
         {"'definition_power_up' is none of the names that count here", "'0' is no time in which anything can cost"}},
        {"spinning_wheel.json",
         "/config/spinning_wheel",
         R"({"trivia_small": [{"reward": {"gold": 10}, "weight": 0, "appear_weight": 1}]})",
         {"'trivia_small' is no list of slots of which one weighs anything"}},
        {"social.json",
         "/config/inbox_letters/inbox_letters",
         R"({"id": "slip", "levle": 3, "payload": {"message_type": "COMMUNICATION", "title_key": "no_letter"}})",
         {"nothing reads 'levle'", "no text 'no_letter'"}},
        {"events.json",
         "/config/events/events",
         R"({"id": "slip", "type": "tournament", "blue_print": true, "config_name": "pebbles", "tuto_title": ""})",
         {"'pebbles' is none of the names"}},
        {"events.json",
         "/config/events/events",
         R"({"id": "slip_type", "type": "turnament", "config_name": "acorns", "tuto_image1": "", "tuto_imge2": ""})",
         {"the game won't open: There is no kind of event 'turnament'; did you mean 'tournament'",
          "nothing reads 'tuto_imge2'", "has no 'starting_timestamp'"}},
        {"events.json",
         "/config/events/events",
         R"({"id": "slip_print", "type": "tournament", "blue_prnt": true, "config_name": "acorns"})",
         {"nothing reads 'blue_prnt'; did you mean 'blue_print'"}},
        {"store.json",
         store + "offers_spots",
         R"({"spot_id": "slip", "spot_type": "open_map", "criteria": [{"tpe": "item_id", "config": 601}]})",
         {"nothing reads 'tpe'; did you mean 'type'"}},
        {"feature_hint_bubble.json",
         "/config/feature_hint_bubble",
         R"({"globals": [{"key": "enabled", "value": true}, {"key": "minimum_version", "value": "1"}]})",
         {"the game won't open: A feature's table has no 'minimum_level'"}},
        {"seasons.json",
         "/config/vanity/groups",
         R"({"id": "slip", "start_timestamp": 1782864000, "end_timestamp": 177396480, "members": []})",
         {"this ends before it begins", "this date lies before 2001"}},
        {"feature_gacha.json",
         "/config/feature_gacha/gacha_tiles",
         R"({"item": "tile_none", "weight": 1})",
         {"there is no 'tile_none' in vanity"}},
        {"postcards.json",
         "/config/stickers_v2/stickers",
         R"({"id": "nowhere", "cost": 3, "reward": {"gold": 30}})",
         {"no text 'curiosity_nowhere'", "no text 'curiosity_nowhere_title'"}},
        {"boxes.json",
         "/config/rewards_visuals/rewards_config",
         R"({"id": "slip", "icon_closed": "no/box"})",
         {"no picture 'no/box'"}},
        {"trivia.json",
         "/config/feature_trivia/milestones",
         R"({"id": 9, "reward_visual_id": "1", "icon": {"texture": "no/box", "rect": [0,0,9,9], "rotation": [0,0,0]},
             "background_ui": {"rect": [0,0,9,9], "rotation": [0,0,0]},
             "completed_ui": {"rect": [0,0,9,9], "rotation": [0,0,0]}})",
         {"no picture 'no/box'", "'no/box' is not the box '1'"}},
        {"feature_wordrow.json",
         "/config/feature_wordrow/schedule",
         R"({"id": 9001, "time_mode": "local", "level_cooldown": 0, "levels_info": {"levels_range": [1, 9999]},
             "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 0, "duration_seconds": 60}},
             "milestones": [9001, 9002]})",
         {"'0' is no time to wait for a word", "no '[0-9]+' in language_english_v3_wordrow_bundle_data.json",
          "'9002' has the goal of another"}},
        {"feature_wordrow.json", "/config/feature_wordrow/milestones", R"({"id": 9001, "goal": 3})", {}},
        {"feature_wordrow.json", "/config/feature_wordrow/milestones", R"({"id": 9002, "goal": 3})", {}},
        {"feature_catch_the_key.json",
         "/config/feature_catch_the_key/schedule",
         R"({"id": 9001, "duration": 0, "skin_id": "default"})",
         {"'0' is no time in which a key can be caught"}},
        {"rediz_feature.json",
         "/config/rediz_feature/schedule",
         R"({"time_mode": "local", "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 0,
             "duration_seconds": 60}}, "milestones": ["meal_1", "meal_2", "meal_3", "meal_4", "meal_5", "slip_meal"]})",
         {"'slip_meal' is no meal with a place"}},
        {"rediz_feature.json", "/config/rediz_feature/milestones", R"({"id": "slip_meal", "goal": 9001})", {}},
        {"feature_bonus_game.json",
         "/config/feature_bonus_game/placements",
         R"({"placement_type": "end_level", "placement_rules": {"level": 9001}, "level_type": "RIDOZUD",
             "question_ids": [1, 9001]})",
         {"no '9001' in language_english_v3_ridozud_bundle_data.json"}},
        {"feature_bonus_game.json",
         "/config/feature_bonus_game/placements",
         R"({"placement_type": "end_level", "placement_rules": {"level": 9001}, "question_ids": [9002]})",
         {"no '9002' in language_english_v3_bonus_game_choice_bundle_data.json", "'9001' is no level of its own"}},
        {"feature_bonus_game.json",
         "/config/feature_bonus_game/daily_levels",
         R"({"day": 1, "question_ids": [9003]})",
         {"no '9003' in language_english_v3_bonus_game_choice_bundle_data.json", "'1' is no day of its own"}},
        {"events.json",
         "/config/events/events",
         R"({"id": "slip_first", "type": "levels", "config_name": "fields", "starting_timestamp": 5000000000,
             "duration": 600})",
         {}},
        {"events.json",
         "/config/events/events",
         R"({"id": "slip_second", "type": "levels", "config_name": "lake", "starting_timestamp": 5000000060,
             "duration": 60})",
         {"'slip_second' is no event that shows from its beginning"}},
        {"new_player.json", "/user/resources", R"({"glod": 200})", {"'glod' is no resource"}},
        {"screen.json",
         "/config/globals/globals",
         R"({"share_link": ")" + plainText + "\"}",
         {"'share_link' names the text"}},
        {"screen.json",
         "/config/globals/globals",
         R"({"slip_limt": 3})",
         {"nothing reads 'slip_limt'; did you mean 'slip_limit'"}},
        {"language_english_v3_alt_levels_bundle_data.json",
         "",
         R"({"level_id": 1, "data": {"letters": ["C", "A", "T"], "board": [["C", "A", "R", "T"]]}})",
         {"the wheel can't spell 'CART'"}},
        {"language_english_v3_alt_levels_bundle_data.json",
         "",
         R"({"level_id": 2, "data": {"leters": ["C", "A", "T"], "board": [["C", "A", "T"]]}})",
         {"the wheel can't spell 'CAT'"}},
        {"language_english_v3_alt_levels_bundle_data.json",
         "",
         R"({"level_id": 3, "data": {"letters": ["C", "A", "T"]}})",
         {"this level has no words"}},
    };
    // These faults don't come from a row, or are reported in another file than the row's. The
    // first two belong to the files that are broken on purpose, others to the lines that
    // `CheckWith` appends. The one about 'share_link' follows from the row in screen.json, but is
    // told at social.json, which has that key too.
    std::vector<testing::Matcher<std::string>> expected{
        testing::ContainsRegex("/piggy_bank.json:[0-9]+: a comma too many"),
        testing::ContainsRegex("/language_german_v3_levels_bundle_data.json:[0-9]+: a comma too many"),
        testing::ContainsRegex("/theme.values:[0-9]+: nothing uses 'acent'; did you mean 'accent'"),
        testing::ContainsRegex("/en.txt:[0-9]+: a tab must stand behind the word"),
        testing::ContainsRegex("/social.json:[0-9]+: 'share_link' stands in .*/screen.json:[0-9]+, too"),
        testing::ContainsRegex("/extras/bank.asset:[0-9]+: nothing plays 'sfx_slipp'; did you mean 'sfx_slip'"),
        testing::ContainsRegex("/ButtonEffects.cpp:[0-9]+: there is no sound 'sfx_slip'"),
        testing::ContainsRegex("/ButtonEffects.cpp:[0-9]+: there is no global 'no_global'")};
    // Each fault becomes a pattern such as "/store.json:[0-9]+: .*'golld' is no resource". The
    // line number is left open, as it moves with each row that is shipped. The fault is itself a
    // regular expression, so signs with a meaning there must be escaped; "no '[0-9]+' in" uses
    // this where the number depends on the shipped levels.
    for (const Slip& slip : slips)
        for (const std::string& fault : slip.Faults)
            expected.push_back(testing::ContainsRegex("/" + slip.File + ":[0-9]+: .*" + fault));
    // Besides the faults it returns, the check makes the console speak of these three. They must
    // be announced before it runs and live until it is done; each fails the test if its line never
    // comes.
    const Tests::ExpectedLog download("_png not present"), criteria("Couldn't parse criteria"),
        word("'slip_word' needs 'extra_data'");
    // The two files named here have no slips in the list above, so the comma is their only fault.
    EXPECT_THAT(CheckWith(texts, slips, {"piggy_bank.json", "language_german_v3_levels_bundle_data.json"}),
                testing::UnorderedElementsAreArray(expected));
}
