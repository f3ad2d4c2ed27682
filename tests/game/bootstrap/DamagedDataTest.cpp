// One bad value costs one row of a table, or one section of the player's document. Each column of each is damaged.

#include "game/model/config/ConfigParser.h"
#include "game/model/player/PlayerParser.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/logging/Log.h"

#include <set>

using namespace Lexmoor;

namespace {

/// Something in a tree, under its path: "/map_v3/map/[]/level_image_paths/[]".
struct Place {
    std::string Path;
    // The dictionary or list that holds the value. Writing through it changes the tree itself; Key
    // serves a dictionary, Index a list.
    Attr Parent;
    std::string Key;
    int Index = 0;

    Attr Get() const { return Parent.IsDic() ? Parent.AsDic()[Key] : Parent.AsList()[Index]; }
    void Set(const Attr& value) const {
        if (Parent.IsDic())
            Parent.AsDic().Set(Key, value);
        else
            Parent.AsList().Set(Index, value);
    }
};

/// Of a list's items each column once.
void FindPlaces(const Attr& tree, const std::string& path, std::set<std::string>& seen, std::vector<Place>& places) {
    // A path seen before is not added again, but its value is still searched, since a later row
    // may have columns of its own. Of [{"a": 1}, {"a": 2, "b": 3}] under "/t" it keeps "/t/[]" and
    // "/t/[]/a" from the first row and "/t/[]/b" from the second.
    const auto visit = [&](const Place& place) {
        if (seen.insert(place.Path).second)
            places.push_back(place);
        FindPlaces(place.Get(), place.Path, seen, places);
    };
    if (tree.IsDic())
        for (const auto& [key, value] : tree.AsDic())
            visit({path + "/" + std::string(key), tree, std::string(key)});
    else if (tree.IsList())
        for (int i = 0; i < tree.AsList().Count(); ++i)
            visit({path + "/[]", tree, {}, i});
}

/// Of a table's rows only those that have a column which those before them lack.
void Shorten(const Attr& tree, const std::string& path, std::set<std::string>& seen) {
    if (tree.IsDic()) {
        for (const auto& [key, value] : tree.AsDic())
            Shorten(value, path + "/" + std::string(key), seen);
    } else if (tree.IsList() && tree.AsList()[0].IsDic()) {
        AttrList rows = tree.AsList();
        std::vector<Attr> kept;
        for (const Attr& row : rows) {
            std::vector<Place> columns;
            // FindPlaces shares seen with the rows before, so columns holds just what this row
            // adds. The first two rows stay in any case: of {a}, {a}, {a}, {a, b} the first,
            // second and fourth are kept.
            FindPlaces(row, path, seen, columns);
            if (!columns.empty() || kept.size() < 2)
                kept.push_back(row);
        }
        // rows is the tree's own list, so clearing and filling it shortens the table in place;
        // kept holds the rows meanwhile.
        rows.Clear();
        for (const Attr& row : kept)
            rows.Add(row);
    }
}

// The list is complete before anything is damaged, with a container ahead of what it contains.
std::vector<Place> PlacesOf(const Attr& tree) {
    std::set<std::string> seen;
    std::vector<Place> places;
    FindPlaces(tree, "", seen, places);
    return places;
}

class DamagedDataTest : public Tests::LoadedGameTest {
protected:
    // This body runs while _log still exists, so that one gets at least this error, even if no
    // damage made the game write anything.
    ~DamagedDataTest() override { Log::e("The test is over"); }

    /// A negative and a huge value in each place, and in turn one of the others.
    void DamageEach(const std::vector<Place>& places, const std::function<void(const Place&)>& check) const {
        // turn goes on from place to place, so each place gets three values and the five of
        // _damages take turns: the first place gets the null, the second the empty text, the sixth
        // the null again.
        size_t turn = 0;
        for (const Place& place : places) {
            // For a container this is the container itself, not a copy. Putting it back keeps the
            // places found below it attached to the tree.
            const Attr sound = place.Get();
            for (const Attr& damage :
                 {Attr(AttrValue(-1)), Attr(AttrValue(2'000'000'000)), _damages[turn++ % _damages.size()]}) {
                SCOPED_TRACE(place.Path + " = " + Documents::ToJson(Documents::Wrap("it", damage)));
                // In a dictionary a missing value is tried by taking the key out. In a list the
                // null takes the item's slot, so that the other indexes stay right.
                if (damage.IsNullOrEmpty() && place.Parent.IsDic())
                    place.Parent.AsDic().Remove(place.Key);
                else
                    place.Set(damage);
                check(place);
                place.Set(sound);
            }
        }
    }

private:
    const std::vector<Attr> _damages{Attr(), AttrValue(""), AttrValue(std::int64_t{1'000'000'000'000'000}),
                                     Json(R"({"it": [[]]})")["it"], AttrDic()};
    const Tests::ExpectedLog _log{""}; // the game may warn
};

TEST_F(DamagedDataTest, ABadValueInATableCostsItsRow) {
    Load();
    const AttrDic config =
        Json(ReadWholeFile(Application::Current().packagedFolder / "game.json").value())["config"].AsDic();
    std::set<std::string> seen;
    // Each place costs three runs of the parser, so rows that add no column are dropped before.
    Shorten(config, "", seen);
    for (const std::string& table : config.Keys()) {
        AttrDic tables, data; // those of one table's readers
        // The table's readers get the globals and languages along with it, undamaged unless the
        // table is one of these itself.
        for (const std::string& name : {std::string("globals"), std::string("languages"), table})
            tables.Set(name, config[name]);
        data.Set("config", tables);
        // Wrapping the table under its name makes the table as a whole a place too, besides all
        // that is in it.
        DamageEach(PlacesOf(Documents::Wrap(table, config[table])), [&](const Place& place) {
            // Damage within the table reaches tables by itself, as both share it. The table as a
            // whole is replaced only in the wrapper, so it has to be handed on here and put back
            // afterwards.
            if (place.Path == "/" + table)
                tables.Set(table, place.Get());
            try {
                Service<GameParser>().Parse(data);
            } catch (const KeyNotFoundException&) { // a feature without what it must have
            } catch (const InvalidDataException&) { // a mistake for which the whole configuration is refused
            } catch (const std::exception& error) {
                // Only the two exceptions above may end the reading. Another one counts as a
                // failure, but the remaining damage is still tried.
                ADD_FAILURE() << error.what();
            }
            tables.Set(table, config[table]);
        });
    }
}

TEST_F(DamagedDataTest, ABadValueInThePlayersDocumentCostsItsSection) {
    GivePlayer(R"({"name": "Ada Moor", "resources": {"gold": 5000, "hint_power_up": 63, "tile_opal": 1},
        "language_progression": {"en": {"level": 81}, "de": {"level": 13}},
        "links_info": {"fb": "97692603", "apple": ""}, "collectible_remover": {"level": 81, "positions": [[1, 2]]},
        "store_history": {"products": [{"item_id": 601, "id": "offer_starter", "history": {"purchase_amount": 1,
            "shown": 1, "last_purchase_ts": 1698339759, "last_offer_ts": 1698339755,
            "last_offer_trigger_ts": 1698339755}}]}, "locally_enabled_offers": [602],
        "offers_spots": {"daily_spot_triggered": ["map_offer"]},
        "vanity": {"obtained_timestamp": {"tile_opal": 1698339759}, "seen_items": ["tile_opal"]},
        "reward_stack_states": [{"stack_name": "daily_puzzle", "claimed_list": [1, 2]}],
        "free_spinning_wheel": {"last_free_spinning_wheel_timestamp": 1699999999, "cache_list_weights":
            {"0": [{"reward": {"gold": 50}, "incremental_rewards": [{"gold": 60}], "weight": 3.5}]}},
        "inbox_history_data": {"claimed_messages": ["letter-thanks"], "seen_communication_messages": ["letter-friends"],
            "gifts": {"letter-thanks": {"gold": 50}}},
        "inbox_outbox": [{"message_id": "a", "receiver_user_id": "7", "tags": ["PURCHASE"],
            "payload": {"message_type": "REWARD", "rewards": {"gold": 50}}}],
        "invited_players": {"invited_players": [{"player_id": "7", "payload": {"message_id": "b", "creation_ts": 1,
            "payload": {"invited_user_id": "7"}}}], "last_reward_milestone": 1},
        "friends": {"custom_friends": {"7": [3, 2]}, "blocked_users": ["8"],
            "recorded_friends": ["7"]}, "granted_orders": ["order-1", "order-2"],
        "granted_goods": {"order-1": {"item_id": 101, "goods": {"gold": 250}},
            "order-2": {"item_id": 302, "letter": {"gold": 700}}},
        "multiplayer": {"max_trophies": 120, "milestones_claimed": [1], "player_times_list": [1.5],
            "opponent_times_list": [2.5]},
        "daily_puzzle_progression": {"daily_won": 3, "daily_month": 11, "reward_claimed": [0]},
        "finished_daily_puzzles": {"20231101": {"date_id": "20231101", "rewards": 3, "finished": true}},
        "events": {"trophies": ["cup"], "player_events": [{"type": "LEVELS", "event_id": "forest", "level": 3},
            {"type": "TOURNAMENT", "event_id": "cup", "points": 12}]},
        "events_ranking_bots_key": {"bots_names": ["Bo"], "bots_current_score": [3], "bots_target_score": [9],
            "start_time": 1699000000, "end_time": 1709000000},
        "announcement_popup": {"last_shown": {"a": 1698339759}}, "reward_popup_spot": {"last_given": {"b": 1698339759}},
        "happy_hour": {"last_spots": [{"id": 1, "start_ts": 1698339759}]},
        "catch_the_key": {"last_events": [{"id": 1, "start_ts": 1698339759}], "points": 2, "paid": true},
        "bonus_game": {"last_played_day": 59, "opened_day": 60},
        "trivia": {"last_schedule_id": 7, "last_schedule_start": 1698339759, "milestone_points": 2,
            "level_index": [{"difficulty": 1, "seed": 3, "index": 4, "trivia_type": "NORMAL"}]},
        "wordrow": {"Id": 1, "language_progresses": [{"language": "en", "level": 2}]},
        "delayed_chest": {"next_reward": {"gold": 50}, "last_appear_ts": 1699999000},
        "piggy_bank": {"current_resources": {"gold": 40}},
        "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "vanity", "ts": 1}]},
        "daily_goal_progress": {"date": {"year": 2023, "month": 11, "day": 14}, "goals": [{"id": "a", "count": 2}]}})");
    Load();
    auto& parser = Service<PlayerParser>();
    // One trip through the game: parse into the player, then write the player out. The only other
    // document that a broken section could come from is an empty one, so what is lost stays lost.
    const auto save = [&](const AttrDic& document) {
        parser.Parse(document, [] { return std::vector{AttrDic()}; });
        return parser.Serialize(Player());
    };
    // Two trips bring the document into the form that the game itself writes, with whatever a
    // first reading adds or drops. expected is one trip further and a clone, so that damage done
    // to document later can't change it.
    const AttrDic document = save(save(parser.Serialize(Player())).Clone().AsDic());
    const AttrDic expected = save(document).Clone().AsDic();
    // Each pair names a damaged section and another whose value may then differ without an error.
    const std::set<std::pair<std::string, std::string>> follows{{"language_progression", "total_levels_completed"},
                                                                {"finished_daily_puzzles", "daily_puzzle_progression"},
                                                                {"avatar", "vanity"},
                                                                {"granted_orders", "granted_goods"},
                                                                {"free_spinning_wheel", "resources"}}; // a free ticket
    DamageEach(PlacesOf(document), [&](const Place& place) {
        // "/resources/gold" gives "resources": the second slash is at 10, so 9 characters are
        // taken. A path of one part has no second slash, and substr stops at its end.
        const std::string section = place.Path.substr(1, place.Path.find('/', 1) - 1);
        try {
            // Unlike a table, the document may not throw whatever is damaged, and each section but
            // the damaged one and those that follow it must come out the same.
            const AttrDic saved = save(document);
            for (const auto& [key, value] : expected)
                if (key != section && !follows.contains({section, std::string(key)}))
                    EXPECT_EQ(Documents::ToJson(saved[key]), Documents::ToJson(value)) << key;
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
    });
}

/// What tools/endure found, in one start. No error may reach the console but those that are expected.
class DamagedGameTest : public MapTest {};

TEST_F(DamagedGameTest, ThePagesShowWhatIsLeft) {
    // With monthly_rewards empty the calendar's bar has no separators. The game says so, and the
    // page must open all the same.
    const Tests::ExpectedLog noDays("a progress bar with separators with 0 separators");
    const Tests::ExpectedLog noCards("feature_trivia");
    SwitchOn("vanity");
    // The date is that of the finished puzzle below, so the calendar opens on the month with the
    // damaged rewards.
    SetDate("2027-01-05T10:00");
    GiveConfig(R"({"daily_puzzles_v2": {"monthly_rewards": []}, "vanity": {"groups": [{"id": "winter",
        "name_tid": "vanity_season_spring", "end_timestamp": 1000000000000000, "members": ["tile_blossom"]}]},
        "feature_trivia": {"globals": {"enabled": true, "minimum_level": 500}, "schedule": [{"card_config": 7,
            "time_mode": "local", "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 500000}}}]}})");
    GivePlayer(R"({"finished_daily_puzzles": {"20270105": {"date_id": "20270105", "rewards": 1000000000}},
        "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_vanity_tutorial_popup"}]}})");
    OpenMapAt(120);
    Play("tap calendar_button\nwait CalendarController\ntap back\ngone CalendarController");
    Play("tap looks_tab\nwait VanityShopPage/rows/price\nframes 30");
}

} // namespace
