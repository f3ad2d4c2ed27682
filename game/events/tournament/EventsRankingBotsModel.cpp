/*
 * Supplies the computed rivals of a tournament as ranking rows. The config section holds the
 * tuning tables; the model draws names and target scores from them when its list is empty, then
 * moves the scores on with each request while bots are enabled. SetTime has to give it the
 * tournament's span, or the bots stay at a small fixed share of their targets. Bots and span are
 * saved together, so after loading the same bots go on from the scores they had.
 */
#include "game/events/tournament/EventsRankingBotsModel.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/dates/DateUtils.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"

#include "engine/base/Random.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Lexmoor {
namespace {

constexpr const char* kKey = "events_ranking_bots_key";
/// Without a tournament they have barely begun.
constexpr float kShareWithoutTime = 0.01f;

} // namespace

// The globals arrive as rows of variable and value, so they are gathered into one dictionary
// before the settings are looked up. An opponent listed twice keeps its first place and takes the
// avatar of the later row.
void EventsRankingBotsConfig::Parse(const AttrDic& config) {
    const AttrDic table = config["tournament_bots"].AsDic();
    AttrDic globals;
    for (const Attr& row : table["globals"].AsList())
        globals.Set(row.AsDic().GetValue("variable").ToString(), row.AsDic()["value"]);
    Enabled = globals.GetValue("enabled").ToBool();
    Rubberband = globals.GetValue("rubberband").ToFloat();
    Deviation = globals.GetValue("deviation").ToFloat();
    Progression = table["progression"].AsList();
    Opponents.clear();
    for (const Attr& row : table["opponents"].AsList()) {
        const std::string name = row.AsDic().GetValue("name").ToString();
        auto opponent = std::ranges::find(Opponents, name, &Opponent::Name);
        if (opponent == Opponents.end())
            opponent = Opponents.insert(opponent, {.Name = name, .Avatar = {}});
        opponent->Avatar = row.AsDic().GetValue("avatar").ToString();
    }
}

void EventsRankingBotsModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_users);
}

// The three lists belong together by index, and the shortest one decides: with 5 names, 5 scores
// and 4 targets, four bots are read. The span is set after the reset, which would zero it.
void EventsRankingBotsModel::Parse(const AttrDic& document) {
    const AttrDic data = document[kKey].AsDic();
    const AttrList names = data["bots_names"].AsList(), scores = data["bots_current_score"].AsList(),
                   targets = data["bots_target_score"].AsList();
    ResetEventData();
    for (int i = 0; i < std::min({names.Count(), scores.Count(), targets.Count()}); ++i)
        _bots.push_back({names.Get<std::string>(i), scores.Get<int>(i), targets.Get<int>(i)});
    SetTime(data.GetValue("start_time").ToLong(), data.GetValue("end_time").ToLong());
}

void EventsRankingBotsModel::Serialize(AttrDic& document) const {
    AttrList names, scores, targets;
    for (const Bot& bot : _bots) {
        names.AddValue(bot.Name);
        scores.AddValue(bot.CurrentScore);
        targets.AddValue(bot.TargetScore);
    }
    AttrDic data;
    data.Set("bots_names", names);
    data.Set("bots_current_score", scores);
    data.Set("bots_target_score", targets);
    data.SetValue("start_time", _startTime);
    data.SetValue("end_time", _endTime);
    document.Set(kKey, data);
}

void EventsRankingBotsModel::ResetEventData() {
    _bots.clear();
    SetTime(0, 0);
}

void EventsRankingBotsModel::SetTime(std::int64_t start, std::int64_t end) {
    _startTime = start;
    _endTime = end;
}

// While bots are disabled none are generated or moved, but those already held are still returned
// with their last scores.
std::vector<RankingUserData> EventsRankingBotsModel::GetCurrentBots(std::int64_t playerPoints,
                                                                    const RankingData& ranking) {
    if (_config->Enabled) {
        if (_bots.empty())
            GenerateBots(ranking);
        UpdateBots(playerPoints);
    }
    std::vector<RankingUserData> rows;
    for (const Bot& bot : _bots) {
        RankingUserData& row = rows.emplace_back();
        row.Player.Name = bot.Name;
        // Bots are saved without avatars, so these are looked up by name. One whose name has left
        // the config still gets its row, with name and points alone.
        const auto opponent = std::ranges::find(_config->Opponents, bot.Name, &EventsRankingBotsConfig::Opponent::Name);
        if (opponent != _config->Opponents.end()) {
            row.Player.AvatarId = opponent->Avatar;
            if (FileUtils::IsUrl(opponent->Avatar))
                row.Player.PictureUrl = opponent->Avatar;
        }
        row.Points = bot.CurrentScore;
    }
    return rows;
}

// Row i of the progression gives the target for the i-th shuffled name. With 10 rows and just 8
// unused names, all configured names are drawn from instead, even those already in the ranking;
// fewer names than rows give fewer bots.
void EventsRankingBotsModel::GenerateBots(const RankingData& ranking) {
    std::vector<std::string> names;
    for (const auto& opponent : _config->Opponents)
        if (std::ranges::none_of(ranking.Players, [&](const auto& row) { return row.Player.Name == opponent.Name; }))
            names.push_back(opponent.Name);
    const size_t count = static_cast<size_t>(_config->Progression.Count());
    if (names.size() < count) {
        Log::e("Unable to generate a bot list without duplicates, more bot names need to be added");
        names.clear();
        for (const auto& opponent : _config->Opponents)
            names.push_back(opponent.Name);
    }
    names = Random::Shared().Shuffled(std::move(names));
    const std::string key = ScoreKey();
    for (size_t i = 0; i < std::min(count, names.size()); ++i)
        _bots.push_back({names[i], 0, _config->Progression[static_cast<int>(i)].AsDic().GetValue(key).ToInt()});
}

// For a target of 1000 at half time the mark is 500. With the player at 700 and a rubberband of
// 0.5 it rises to 600, and a deviation of 0.1 then puts it between 540 and 660. A mark below the
// current score changes nothing, so scores don't fall.
void EventsRankingBotsModel::UpdateBots(std::int64_t playerPoints) {
    // The limit is compared as a double, which holds the largest int exactly; a float would round
    // it up, and the cast back to int could overflow.
    constexpr double kMost = std::numeric_limits<int>::max();
    const float share = TimeShare(), player = static_cast<float>(playerPoints);
    for (Bot& bot : _bots) {
        float mark = static_cast<float>(bot.TargetScore) * share;
        if (mark < player)
            mark += (player - mark) * _config->Rubberband;
        mark *= Random::Shared().Range(1 - _config->Deviation, 1 + _config->Deviation);
        bot.CurrentScore = static_cast<int>(std::min(std::max<double>(bot.CurrentScore, mark), kMost));
    }
}

// The check for an end after the start also keeps the division from having a zero divisor.
float EventsRankingBotsModel::TimeShare() const {
    if (_startTime == 0 || _endTime <= _startTime)
        return kShareWithoutTime;
    return std::min(1.0f, static_cast<float>(DateUtils::NowServerTimestamp() - _startTime) /
                              static_cast<float>(_endTime - _startTime));
}

// The enum name in lower case completes the column name, so WHALE reads "score_whale". A value the
// enum doesn't know falls back to the plankton column.
std::string EventsRankingBotsModel::ScoreKey() const {
    using br::rpc::cindral::User;
    const auto importance = _users->User()->UserImportance;
    if (User::Importance_IsValid(importance))
        return "score_" + ToLower(User::Importance_Name(importance));
    Log::e("Received an unkown player importance");
    return "score_plankton";
}

} // namespace Lexmoor
