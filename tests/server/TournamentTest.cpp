/*
 * Plays weekly tournaments against a real server whose time the test sets. Each test moves the
 * date, logs players in or sends scores, and reads the result from the login's game document or
 * from the ranking as one line of text. The date decides which tournament is announced and which
 * one still takes scores, so the order of dates and calls within a test matters.
 */
#include "tests/server/ServerTest.h"

#include "engine/base/Clock.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

namespace Tests {
namespace {

using lexmoor::rpc::Tournament;

class TournamentTest : public ServerTest {
protected:
    // Every test starts on Wednesday, 6 January 2027, in the week of tournament_157, which is why
    // `Score` has that id as its default.
    TournamentTest() {
        server.FollowClock();
        SetDate("2027-01-06T12:00");
    }

    void SetDate(const std::string& date) { _clock.SetUtcTicks(Engine::Clock::ParseUtcTicks(date)); }

    // Logs in anew each time, since the tournament is part of the document that a login returns.
    // This also replaces the device's session.
    nlohmann::json Announced(Device& device) { return GameOf(Login(device).Message)["tournaments"]; }
    bool IsRegistered(const Device& device, const std::string& id) {
        Tournament::IsPlayerRegisteredRequest request;
        *request.mutable_context() = device.Context();
        request.set_tournament_id(id);
        return Call<Tournament::IsPlayerRegisteredResponse>(device, "TournamentService/IsPlayerRegistered", request)
            ->is_registered();
    }
    std::string Score(const Device& device, std::int64_t score, const std::string& id = "tournament_157") {
        Tournament::UpdateScoreRequest request;
        *request.mutable_context() = device.Context();
        request.set_tournament_id(id);
        request.set_score(score);
        return Call(device, "TournamentService/UpdateScore", request).Outcome;
    }
    /// "2 of 3: 7 1 9", by the players' ids.
    std::string Ranking(const Device& device) {
        // The numbers after the colon are scores in the order of the answer: "2 in tournament_157:
        // 50 30" is second place with 30 points. Without a tournament the text is "0 in :".
        Tournament::RankingRequest request;
        *request.mutable_context() = device.Context();
        const auto answer = Call<Tournament::RankingResponse>(device, "TournamentService/Ranking", request);
        std::string text = std::to_string(answer->position()) + " in " + answer->tournament_data().id() + ":";
        for (const auto& player : answer->players())
            text += " " + std::to_string(player.score());
        return text;
    }

private:
    Engine::ManualClock _clock;
};

TEST_F(TournamentTest, WeeksFollowFromTheClock) {
    Device ada = NewPlayer(1);
    // Counting weeks from 157, Monday 25 January would begin 160, but a level event holds that
    // week and 161 is announced. By 2045, 962 weeks have passed since 4 January 2027, and 157 +
    // 962 = 1119.
    const std::vector<std::pair<const char*, const char*>> cases{
        {"2027-01-06T12:00", "tournament_157"}, // runs
        {"2027-01-11T12:00", "tournament_158"}, // a Monday: the next one
        {"2027-01-26T12:00", "tournament_161"}, // the week of a level event
        {"2045-06-15T12:00", "tournament_1119"},
    };
    for (const auto& [date, id] : cases) {
        SetDate(date);
        EXPECT_EQ(Announced(ada)["id"], id) << date;
    }
}

TEST_F(TournamentTest, ADamagedEventCostsOnlyItself) {
    // Rows with a text for a time, times at the edge of 64 bits, no id, or no object at all stand
    // before the good ones, so reading must go on past them. "this week" covers 6 January, which
    // moves the announcement from 157 to 158, and "sea" gives the look.
    SaveTable("events", "events",
              {{{"id", "text"}, {"starting_timestamp", "soon"}, {"duration", 60}},
               {{"id", "endless"}, {"starting_timestamp", 0}, {"duration", INT64_MAX}},
               {{"id", "far"}, {"starting_timestamp", INT64_MAX}, {"duration", 1}},
               {{"blue_print", true}},
               5,
               {{"id", "this week"}, {"starting_timestamp", 1'799'193'600}, {"duration", 86'400}},
               {{"id", "sea"}, {"blue_print", true}}});
    // Not `NewPlayer`, as `Announced` makes the first login itself.
    Device ada{1, "token"};
    const nlohmann::json announced = Announced(ada);
    EXPECT_EQ(announced["id"], "tournament_158");
    EXPECT_EQ(announced["ui_config_id"], "sea");
}

TEST_F(TournamentTest, AGuestThatItsDeviceHasLeftCompetesWithNobody) {
    Device ada = NewPlayer(1), guest = NewPlayer(2);
    Score(ada, 30);
    Score(guest, 50);
    EXPECT_EQ(Ranking(ada), "2 in tournament_157: 50 30");
    // Ties the guest's token to player 1 as well, so that the same device can log in as that
    // player next.
    server.Value("INSERT INTO devices SELECT 1, token_hash, 1 FROM devices WHERE user_id = 2");
    guest.UserId = 1;
    Login(guest);
    // Player 1 keeps the 30 points, and the guest's 50 no longer stand above them.
    EXPECT_EQ(Ranking(guest), "1 in tournament_157: 30");

    const auto expectNoGuest = [&] {
        cindral::User::Link::Mapping::Request request;
        *request.mutable_context() = guest.Context();
        // The answers are read in the order of the accounts: the first is player 1, who is still
        // known, the second the guest.
        for (const char* id : {"1", "2"}) {
            auto& account = *request.add_accounts();
            account.set_provider(cindral::User::Link::BRINDLE);
            account.set_external_id(id);
        }
        const auto users =
            Call<cindral::User::Link::Mapping::Response>(guest, "cindral.UserService/LinkMapping", request);
        EXPECT_TRUE(users->data(0).has_info());
        EXPECT_FALSE(users->data(1).has_info()) << "whereupon their friends drop them";
    };
    expectNoGuest();
    // The tables are changed while the server is down, so that it starts with them as they are.
    // The next login must then reach the same result without the dropped table.
    server.Stop();
    server.Value("DROP TABLE left_guests"); // as an earlier version left it
    server.Value("UPDATE devices SET owes_sync = 0");
    server.Start();
    Login(guest);
    expectNoGuest();
}

TEST_F(TournamentTest, ScoresOfPlayersAreKeptPastTheEnd) {
    Device ada = NewPlayer(1), ben = NewPlayer(2), eve = NewPlayer(3);
    EXPECT_EQ(Ranking(ada), "0 in :") << "nobody has entered";
    // Asking enters the player: the login alone left ada out of the ranking above.
    EXPECT_TRUE(IsRegistered(ada, "tournament_157"));
    EXPECT_FALSE(IsRegistered(ada, "tournament_158"));
    // The largest unsigned 64-bit number must not wrap round to a week that exists.
    EXPECT_FALSE(IsRegistered(ada, "tournament_18446744073709551615"));
    EXPECT_EQ(Score(ada, 30), "ok");
    // The call succeeds but the best score stays, so the ranking below still shows 30.
    EXPECT_EQ(Score(ada, 20), "ok") << "a late answer";
    EXPECT_EQ(Score(ben, 50), "ok");
    EXPECT_NE(Score(ben, 1'000'001), "ok");
    EXPECT_NE(Score(ben, 60, "tournament_3"), "ok");
    EXPECT_TRUE(IsRegistered(eve, "tournament_157"));
    EXPECT_EQ(Ranking(ada), "2 in tournament_157: 50 30");
    // Eve has sent no score. She finds herself last with 0, while ada's list leaves her out.
    EXPECT_EQ(Ranking(eve), "3 in tournament_157: 50 30 0");

    SetDate("2027-01-13T12:00");
    EXPECT_NE(Score(ada, 90), "ok") << "it is over";
    EXPECT_EQ(Ranking(ada), "2 in tournament_157: 50 30");
    EXPECT_EQ(Announced(ben)["id"], "tournament_158");
    EXPECT_TRUE(IsRegistered(ben, "tournament_158"));
    EXPECT_EQ(Ranking(ben), "1 in tournament_158: 0");
    // Ben's entry into the new week moves only ben; ada still sees the last tournament she took
    // part in.
    EXPECT_EQ(Ranking(ada), "2 in tournament_157: 50 30");
}

} // namespace
} // namespace Tests
