/*
 * Checks how timed events are read from the configuration and chosen by the clock, and how prizes,
 * rankings and the player's own records follow from them. The fixture holds one events model and a
 * clock set by hand, counted in seconds from the start of the first event; Read fills the model
 * and State turns its answer into a short text. The remaining tests need no clock: they build a
 * ranking, a list of opponents or a player's records directly, or send them through a document and
 * compare what comes back.
 */
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/EventsRankingBotsModel.h"
#include "game/events/tournament/EventsRankingData.h"
#include "game/model/utils/Documents.h"
#include "tests/support/Warnings.h"

#include "engine/base/Clock.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using testing::ElementsAre;

AttrDic FromJson(const std::string& text) { return Documents::FromJson(text).AsDic(); }

class EventsModelTest : public testing::Test {
protected:
    /// Seconds after the start of the first event.
    void SetTime(std::int64_t seconds) { _clock.SetUtcTicks((kStart + seconds) * 10'000'000); }
    void Read() {
        const auto row = [](const char* id, std::int64_t start, const char* more = "") {
            return R"({"type": "levels", "config_name": "moor", "id": ")" + std::string(id) +
                   R"(", "duration": 500, "starting_timestamp": )" + std::to_string(kStart + start) + more + "}";
        };
        // The later event is listed first, so the order must come from the start times. The row
        // marked as a blue print starts long before both and must not appear as an event. Of the
        // prize ranges, [2, 3] and [2, 10] overlap on purpose, and the first prize is a list whose
        // entries are added up.
        Events.Parse(FromJson(R"({"events": {"level_events": [{"config_name": "moor"}], "events": [)" +
                              row("second", 700) + "," + row("first", 0) + "," +
                              row("look", -9'000, R"(, "blue_print": true)") + R"(],
            "rewards_events": [{"config_name": "default", "rewards_segments": [1, [2, 3], [2, 10]],
                "rewards": [[{"gold": 300}, {"gem": 1}], {"gold": 150}, {"gold": 75}]}]}})"));
    }
    /// Such as "first now", "second next after first" or "nothing".
    std::string State() const {
        // A running event hides its neighbours: the next and last ones are named only when there
        // is none.
        if (const auto* running = Events.CurrentEvent(false))
            return running->EventId + " now";
        const auto next = Events.NextEvent(), last = Events.LastEvent();
        return (next ? next->EventId + " next" : "nothing") + (last ? " after " + last->EventId : "");
    }

    static constexpr std::int64_t kStart = 1'800'000'000;
    EventsModel Events;

private:
    Engine::ManualClock _clock;
};

TEST_F(EventsModelTest, AnEventRunsFromItsStartUpToItsEnd) {
    SetTime(-1);
    Read();
    // The start belongs to the event and the end does not: with a length of 500, second 499 is
    // inside and 500 is not. The second one runs from 700 to 700 + 500 = 1200. Between them both
    // neighbours are known.
    for (const auto& [seconds, state] : {std::pair{-1, "first next"},
                                         {0, "first now"},
                                         {499, "first now"},
                                         {500, "second next after first"},
                                         {700, "second now"},
                                         {1'200, "nothing after second"}}) {
        SetTime(seconds);
        EXPECT_EQ(State(), state) << seconds;
    }
}

TEST_F(EventsModelTest, TheNextEventIsKnownHoweverFarItIs) {
    // A thousand days ahead of the start; the search for the next event has no limit in time.
    SetTime(-1'000 * 86'400LL);
    Read();
    EXPECT_EQ(State(), "first next");
}

TEST_F(EventsModelTest, AnIdCountsOnceAndAKindMayBeGivenByItsNumber) {
    SetTime(0);
    const auto row = [](const char* type, std::int64_t start) {
        return R"({"id": "cup", "config_name": "shells", "duration": 500, "type": )" + std::string(type) +
               R"(, "starting_timestamp": )" + std::to_string(kStart + start) + "}";
    };
    // Both rows have the id "cup", one with its kind as the bare number 2 and one as a quoted
    // name. Only the first is kept: if the row at 700 counted too, second 500 would give "cup next
    // after cup".
    Events.Parse(FromJson(
        R"({"events": {"tournament_events": [{"config_name": "shells", "button_ranking_color": "#BFE3F5"}], "events": [)" +
        row("2", 0) + "," + row(R"("Tournament")", 700) + "]}}"));
    EXPECT_EQ(State(), "cup now");
    SetTime(500);
    EXPECT_EQ(State(), "nothing after cup");
}

TEST_F(EventsModelTest, ATournamentsLookNeedsTheColourOfItsButton) {
    // The row is only a look and has no times, yet it is checked while reading. Without the
    // button's colour the whole document is refused with an exception.
    EXPECT_THROW(Events.Parse(FromJson(R"({"events": {"tournament_events": [{"config_name": "shells"}],
                     "events": [{"type": "tournament", "config_name": "shells", "blue_print": true}]}})")),
                 InvalidDataException);
}

TEST_F(EventsModelTest, ThePrizeIsThatOfTheFirstRangeWithThePlace) {
    SetTime(0);
    Read();
    const EventRewardsModel& rewards = Events.GetRewardsFromConfig("default");
    const auto goldOf = [&rewards](int position, std::int64_t points) {
        const auto* prize = rewards.RewardOf(position, points);
        return prize ? prize->Total().Get("gold") : 0;
    };
    // Place 1 gets 300. Place 2 lies in both [2, 3] and [2, 10] and gets the first one's 150;
    // place 4 is only in the second and gets 75. Place 11 is in none, and without points even
    // place 1 wins nothing.
    EXPECT_THAT((std::vector{goldOf(1, 5), goldOf(2, 5), goldOf(4, 5), goldOf(11, 5), goldOf(1, 0)}),
                ElementsAre(300, 150, 75, 0, 0));
    EXPECT_EQ(Events.GetRewardsFromConfig("").RewardOf(1, 5), nullptr);
    // Compares addresses, so it must be the very same prizes and not equal ones. They belong to
    // Events and outlive the temporary record that is asked for them.
    EXPECT_EQ(&PlayerEventTournamentModel().Prizes(Events), &rewards) << "a record of an older document names none";
}

TEST_F(EventsModelTest, APlaceWhosePrizesAreMissingWinsNothing) {
    const Tests::ExpectedLog log("The prizes 'cup' have none for place 2");
    // The empty entry keeps its position in the list. Were it dropped, place 3 would find no prize
    // or a wrong one; here place 2 is reported and gets nothing, and place 3 still gets its 75.
    Events.Parse(FromJson(R"({"events": {"rewards_events": [{"config_name": "cup", "rewards_segments": [1, 2, 3],
                                                             "rewards": [{"gold": 300}, [], {"gold": 75}]}]}})"));
    const EventRewardsModel& rewards = Events.GetRewardsFromConfig("cup");
    EXPECT_FALSE(rewards.RewardOf(2, 5));
    EXPECT_EQ(rewards.RewardOf(3, 5)->Total().Get("gold"), 75);
}

TEST(EventsRankingDataTest, OfEqualsTheRealPlayersComeFirst) {
    EventsRankingData ranking;
    const auto row = [](const char* name, int position, std::int64_t points) {
        RankingUserData data{.Player = {}, .Position = position, .Points = points};
        data.Player.Name = name;
        return data;
    };
    ranking.Players = {row("Ada", 1, 30), row("Ben", 2, 20)};
    ranking.PlayerPosition = 2;
    // The added rows come with place 0 and are numbered anew by points: 30, 25, 20, 20. Ben stands
    // before Fox at 20 because he was in the ranking already. Owl moves in above Ben, so the
    // player's place goes from 2 to 3.
    const EventsRankingData all = ranking.With({row("Fox", 0, 20), row("Owl", 0, 25)});
    std::vector<std::string> names;
    for (const RankingUserData& each : all.Players)
        names.push_back(each.Player.Name + std::to_string(each.Position));
    EXPECT_THAT(names, ElementsAre("Ada1", "Owl2", "Ben3", "Fox4"));
    EXPECT_EQ(all.PlayerPosition, 3);

    // In the old form the rows are named entries and not a list. The player is found as the second
    // one written, Ben, although his row has no place and Ada's says 9.
    const auto old = EventsRankingData::DeserializeDeprecated(FromJson(
        R"({"user": {"position": 2}, "ranking": {"b": {"name": "Ada", "position": 9}, "a": {"name": "Ben"}}})"));
    EXPECT_EQ(old.PlayerRow()->Player.Name, "Ben");
    EXPECT_FALSE(EventsRankingData::Deserialize(AttrDic()).IsValid());
}

TEST(EventsRankingBotsConfigTest, ANameIsOneOpponentWithItsLastAvatar) {
    EventsRankingBotsConfig bots;
    bots.Parse(FromJson(R"({"tournament_bots": {"opponents": [
        {"name": "Fox", "avatar": "1"}, {"name": "Owl", "avatar": "2"}, {"name": "Fox", "avatar": "3"}]}})"));
    // The second Fox replaces the avatar of the first but not his position in the list, so he is
    // still in front.
    ASSERT_EQ(bots.Opponents.size(), 2u);
    EXPECT_EQ(bots.Opponents.front().Avatar, "3");
}

TEST(PlayerEventsModelTest, ATournamentsRecordKeepsItsLook) {
    const std::string look = R"("event_banner":"moor","button_ranking_color":"#F5B84BFF","ribbon":"red")";
    PlayerEventsModel records;
    records.Parse(
        FromJson(R"({"events": {"player_events": [{"event_id": "a", "type": "TOURNAMENT", )" + look + "}]}}"));
    const AttrDic record = records.EndedTournament()->Write();
    // Goes through the keys of the look and not of the record, so the record may write more than
    // these, but each of these must come back with the same text.
    for (const auto& [key, value] : FromJson("{" + look + "}"))
        EXPECT_EQ(record.GetValue(key).ToString(), value.ToString()) << key;
}

TEST(PlayerEventsModelTest, AnIdThatRunsAgainIsAnotherLevelEvent) {
    PlayerEventsModel records, later;
    LevelEventModel event;
    event.EventId = "a";
    event.StartTimestamp = 100;
    event.EndTimestamp = 200;
    records.GetPlayerEventModel(event)->Rewarded = true;
    AttrDic document;
    records.Serialize(document);
    later.Parse(document);
    EXPECT_TRUE(later.HasWon(event)) << "also after its end: the clock may be wrong";
    // The same id with another start is a new event. HasBegun has to be asked before
    // GetPlayerEventModel, since that call makes the record; the new record must then keep its
    // level without taking over the old win.
    event.StartTimestamp = 200;
    event.EndTimestamp = 300;
    EXPECT_FALSE(later.HasBegun(event));
    EXPECT_FALSE(later.HasWon(event));
    later.GetPlayerEventModel(event)->Level = 2;
    EXPECT_EQ(later.GetPlayerEventModel(event)->Level, 2);
    EXPECT_FALSE(later.HasWon(event));
}

TEST(PlayerEventsModelTest, ALevelThatWasSkippedIsTold) {
    PlayerEventLevelsModel record;
    record.OnLevelCompleted(1);
    record.OnLevelRewarded(1);
    // Going from nothing to level 1 reports nothing. A jump from 1 to 3 does, and so does a reward
    // for level 4 when only 3 is completed. The messages are announced before the calls that cause
    // them.
    const Tests::ExpectedLog won("Previous last level 1, level completed 3"),
        paid("Rewarded level 4, level completed 3");
    record.OnLevelCompleted(3);
    record.OnLevelRewarded(4);
}

TEST(PlayerEventsModelTest, AnUnknownRecordIsSkipped) {
    const Tests::ExpectedLog log("The player has a record of an event of the unknown kind 'RACE'");
    PlayerEventsModel records;
    // The unknown record stands first, so reading must go on after it to reach the tournament.
    // Trophies keep their duplicates, as the same cup can be won twice, and a record that names no
    // colour gets white.
    records.Parse(FromJson(R"({"events": {"trophies": ["cup", "cup"], "player_events": [
        {"event_id": "a", "type": "RACE"}, {"event_id": "b", "type": "TOURNAMENT", "end_timestamp": 5}]}})"));
    EXPECT_THAT(records.Trophies(), ElementsAre("cup", "cup"));
    ASSERT_TRUE(records.EndedTournament());
    EXPECT_EQ(records.EndedTournament()->EventId, "b");
    EXPECT_EQ(records.EndedTournament()->ColorElements, kWhite);
}

} // namespace
} // namespace Lexmoor
