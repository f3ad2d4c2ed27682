// A tournament a week, from Tuesday to Sunday, except in the weeks of level events. They follow from the clock, so they
// never run out. The server knows scores, no prizes.

#include "server/base/Basics.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

using lexmoor::rpc::Tournament;

constexpr std::int64_t kDay = 86'400;
/// Tuesday, 2 January 2024.
constexpr std::int64_t kFirstStart = 1'704'153'600;
constexpr const char* kIdPrefix = "tournament_";
/// Clocks differ, and the last level's score is on its way.
constexpr std::int64_t kGrace = 60;
constexpr std::int64_t kHighestScore = 1'000'000;
constexpr int kLongestRanking = 50;
constexpr std::int64_t kWeeksKept = 8;

std::int64_t StartOf(std::int64_t week) { return kFirstStart + week * 7 * kDay; }
std::int64_t EndOf(std::int64_t week) { return StartOf(week) + 6 * kDay; }

/// 0, which is long over, for what is no tournament's id.
std::int64_t WeekOf(std::string_view id) {
    constexpr std::string_view kPrefix = kIdPrefix;
    return id.starts_with(kPrefix) ? static_cast<std::int64_t>(ParseId(id.substr(kPrefix.size()))) : 0;
}

/// What the configured events mean for tournaments.
class Calendar {
public:
    explicit Calendar(const Json& config) {
        ForEachRow(config, "/events/events", [this](const Json& event) {
            if (event.value("blue_print", false)) {
                _looks.push_back(event.at("id"));
                return;
            }
            const auto start = event.value("starting_timestamp", std::int64_t{0});
            const auto duration = event.value("duration", std::int64_t{0});
            Require(start >= 0 && start <= kLatestStart && duration >= 0 && duration <= kLongest,
                    "Its time is absurd.");
            _events.push_back({start, start + duration});
        });
    }

    bool HasLevelEvent(std::int64_t week) const {
        return std::ranges::any_of(
            _events, [week](const Event& event) { return event.Start < EndOf(week) && StartOf(week) < event.End; });
    }
    /// The looks take turns.
    std::string LookOf(std::int64_t week) const {
        return _looks.empty() ? "default" : _looks[static_cast<size_t>(week) % _looks.size()];
    }

private:
    struct Event {
        std::int64_t Start;
        std::int64_t End;
    };
    static constexpr std::int64_t kLongest = 366 * kDay;
    static constexpr std::int64_t kLatestStart = 1000 * kLongest;

    std::vector<Event> _events;
    std::vector<std::string> _looks;
};

/// Only what some login has announced is a tournament.
std::optional<std::string> AnnouncedLook(Backend& backend, std::int64_t week) {
    const auto row = backend.Store.Find("SELECT look FROM tournaments WHERE week = ?", week);
    return row ? std::optional(row->Text(0)) : std::nullopt;
}

bool IsOpen(Backend& backend, std::int64_t week, std::int64_t grace = 0) {
    return AnnouncedLook(backend, week) && StartOf(week) - kGrace <= Now() && Now() < EndOf(week) + grace;
}

void Enter(Backend& backend, std::uint64_t userId, std::int64_t week) {
    EnsureRecord(backend, userId);
    backend.Store.Query("INSERT OR IGNORE INTO tournament_scores VALUES (?, ?, 0, ?)", week, userId, Now());
    // Somebody may still claim the last one they took part in.
    backend.Store.Query("DELETE FROM tournament_scores AS old WHERE week < ? AND week < "
                        "(SELECT max(week) FROM tournament_scores WHERE user_id = old.user_id)",
                        week - kWeeksKept);
}

Tournament::IsPlayerRegisteredResponse IsPlayerRegistered(Backend& backend, const Caller& caller,
                                                          const Tournament::IsPlayerRegisteredRequest& request) {
    const std::int64_t week = WeekOf(request.tournament_id());
    Tournament::IsPlayerRegisteredResponse response;
    response.set_is_registered(IsOpen(backend, week));
    if (response.is_registered())
        Enter(backend, caller.UserId, week);
    return response;
}

google::protobuf::Empty UpdateScore(Backend& backend, const Caller& caller,
                                    const Tournament::UpdateScoreRequest& request) {
    const std::int64_t week = WeekOf(request.tournament_id());
    Require(IsOpen(backend, week, kGrace), "There is no such tournament.");
    Require(request.score() >= 0 && request.score() <= kHighestScore, "That is no score.");
    Enter(backend, caller.UserId, week);
    backend.Store.Query("UPDATE tournament_scores SET score = ?, time = ? WHERE week = ? AND user_id = ? AND score < ?",
                        request.score(), Now(), week, caller.UserId, request.score());
    return {};
}

/// Of the latest tournament that the caller has entered, also after its end: the game pays the prize by it.
Tournament::RankingResponse Ranking(Backend& backend, const Caller& caller, const Tournament::RankingRequest&) {
    Tournament::RankingResponse response;
    const auto latest = backend.Store.Find(
        "SELECT max(week) FROM tournament_scores WHERE user_id = ? HAVING max(week) NOT NULL", caller.UserId);
    if (!latest)
        return response;
    const auto week = static_cast<std::int64_t>(latest->Number(0));
    int position = 0;
    for (const Row& row : backend.Store.Query("SELECT user_id, score FROM tournament_scores WHERE week = ? AND "
                                              "(score > 0 OR user_id = ?) ORDER BY score DESC, time, user_id",
                                              week, caller.UserId)) {
        const bool isCaller = row.Number(0) == caller.UserId;
        if (++position > kLongestRanking && !isCaller)
            continue;
        Tournament::Player& player = *response.add_players();
        *player.mutable_social_player() = PublicRecord(backend, row.Number(0));
        player.set_position(position);
        player.set_score(static_cast<std::int64_t>(row.Number(1)));
        if (isCaller)
            response.set_position(position);
    }
    Tournament::Data& data = *response.mutable_tournament_data();
    data.set_id(kIdPrefix + std::to_string(week));
    data.mutable_start_ts()->set_seconds(StartOf(week));
    data.mutable_end_ts()->set_seconds(EndOf(week));
    data.set_status("running");
    data.set_preview_time(kDay);
    data.set_ui_config_id(AnnouncedLook(backend, week).value_or(""));
    data.set_rewards_config_id("default");
    return response;
}

} // namespace

Json AnnounceTournament(Backend& backend, const Json& config) {
    const Calendar calendar(config);
    std::int64_t week = std::max<std::int64_t>(0, (Now() - kFirstStart) / (7 * kDay));
    while (EndOf(week) <= Now() || calendar.HasLevelEvent(week))
        ++week;
    backend.Store.Query("INSERT OR IGNORE INTO tournaments VALUES (?, ?)", week, calendar.LookOf(week));
    return {{"id", kIdPrefix + std::to_string(week)},
            {"start", StartOf(week)},
            {"end", EndOf(week)},
            {"status", "running"},
            {"preview_time", kDay},
            {"ui_config_id", *AnnouncedLook(backend, week)},
            {"rewards_config_id", "default"}};
}

void AddTournamentService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS tournaments (week INTEGER PRIMARY KEY, look TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS tournament_scores (
            week INTEGER, user_id INTEGER REFERENCES users ON DELETE CASCADE, score INTEGER NOT NULL,
            time INTEGER NOT NULL, PRIMARY KEY (week, user_id));
        CREATE INDEX IF NOT EXISTS tournaments_of_user ON tournament_scores (user_id))");
    router.Add("/lexmoor.rpc.TournamentService/IsPlayerRegistered", IsPlayerRegistered);
    router.Add("/lexmoor.rpc.TournamentService/Ranking", Ranking);
    router.Add("/lexmoor.rpc.TournamentService/UpdateScore", UpdateScore);
}

} // namespace Server
