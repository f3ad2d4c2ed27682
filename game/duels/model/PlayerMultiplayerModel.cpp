/*
 * Keeps a player's duel record: reads it from and writes it to the "multiplayer" section of the
 * save, updates it after matches, and works out how fast the next bot plays. Parse repairs older
 * saves, and AfterInit finishes that once the player's resources can be read. A match result goes
 * through AddResult into the victory token and the streak; the token later goes through
 * ConsumeVictoryToken into the chest, which then rests until a timestamp. The logged speeds, the
 * streak and the hidden rating come together in SetCurrentGameData. Chest times use the server's
 * clock, weekly trophies the local one.
 */
#include "game/duels/model/PlayerMultiplayerModel.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/Categories.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/base/Random.h"

#include <cmath>

namespace Lexmoor {
namespace {

constexpr char kKey[] = "multiplayer";
/// The matches whose pace is remembered.
constexpr size_t kSpeedHistory = 12;

AttrList ListOf(const auto& values) {
    AttrList list;
    for (const auto value : values)
        list.AddValue(value);
    return list;
}

/// The newest count most.
float ComputeAverageTime(const std::vector<float>& means) {
    // Weights run from 1 for the oldest mean up to n for the newest: means of 4 and 7 give (1*4 +
    // 2*7) / 3 = 6. An empty list would divide 0 by 0, so callers must pass at least one mean.
    float sum = 0, weights = 0;
    for (size_t i = 0; i < means.size(); ++i) {
        const auto weight = static_cast<float>(i + 1);
        sum += weight * means[i];
        weights += weight;
    }
    return sum / weights;
}

int ThisWeek() { return DateUtils::GetWeekOfYear(DateUtils::NowLocal()); }

/// In which this week has begun.
int ThisYear() { return DateUtils::GetPreviousDayOfWeekForDate(1, DateUtils::NowLocal()).Year(); }

} // namespace

// Both have to be there before Parse, which reads the chest settings from _model.
void PlayerMultiplayerModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_model);
}

// --- The document ----------------------------------------------------------------------------------------------------

/// The fields that are a value as they stand.
void PlayerMultiplayerModel::VisitValues(auto& self, const auto& field) {
    // Parse and Serialize both walk this one list, so a field added here is read and written
    // alike. The keys are those of existing saves: renaming one loses its stored value.
    field("chest_available_timestamp", self.ChestAvailabilityTimestamp);
    field("victories_achieved_for_chest", self.VictoriesAchievedForChest);
    field("victories_objective_for_chest", self.VictoriesObjectiveForChest);
    field("opponent_id", self.BotId);
    field("has_victory_token", self.HasVictoryToken);
    field("match_making_points", self.MatchMakingPoints);
    field("defeat_count", self.DefeatCount);
    field("max_trophies", self.MaxTrophies);
    field("last_trophies_shown", self.LastTrophiesShown);
    field("game_count", self.GameCount);
    field("win_streak", self.WinStreak);
    field("level_id", self._levelId);
    field("trophies_best_week", self.TrophiesBestWeek);
    field("trophies_current_week", self._trophiesCurrentWeek);
    field("trophies_week_saved", self._trophiesWeekSaved);
    field("trophies_year_saved", self._trophiesYearSaved);
}

void PlayerMultiplayerModel::Parse(const AttrDic& document) {
    const AttrDic saved = document[kKey].AsDic();
    // The bot's pace isn't saved, so one prepared before this document was read must not survive
    // it.
    CurrentGame = {};
    // T is deduced from the field, so each key is read as the type of the member it fills. This
    // must come before the repairs below, which test the values just read.
    VisitValues(*this, [&]<class T>(const char* key, T& value) { value = ReadAs<T>(saved[key]); });
    // A later one than after a chest of now is a wrong clock's.
    ChestAvailabilityTimestamp = std::min(ChestAvailabilityTimestamp, NextChestAvailability());
    // TrophiesCurrentWeek compares the year as well, so a year left at 0 would make an older
    // save's running week count as 0.
    if (_trophiesYearSaved == 0) // from before the year was kept
        _trophiesYearSaved = ThisYear();
    // With an objective of 0, the first win would already fill the chest.
    if (VictoriesObjectiveForChest <= 0)
        VictoriesObjectiveForChest = _model->VictoriesCountForChest;
    if (LastTrophiesShown == 0) // nobody has looked yet: what was won before is no news
        LastTrophiesShown = MaxTrophies;
    _milestonesClaimed = saved["milestones_claimed"].AsList().ToList<int>();
    _playerTimes = saved["player_times_list"].AsList().ToList<float>();
    _opponentTimes = saved["opponent_times_list"].AsList().ToList<float>();
    // False just for a save that has this section but not the rating. A new player, who has no
    // section at all, counts as having one and starts with the 0 read above.
    _hasMatchMakingPoints = saved.ContainsKey("match_making_points") || !document.ContainsKey(kKey);
}

void PlayerMultiplayerModel::AfterInit(PlayerModel& player) {
    // Such an older save gets its rating from the trophies owned. The exchange makes this happen
    // once per Parse. It has to run before the first Serialize, which writes the rating's key and
    // so would make an unseeded 0 look like a real rating to the next Parse.
    if (!std::exchange(_hasMatchMakingPoints, true))
        MatchMakingPoints = static_cast<int>(player.Resources().Get(ResourceType::MULTI_PLAYER_TROPHIES));
}

void PlayerMultiplayerModel::Serialize(AttrDic& document) const {
    AttrDic saved;
    VisitValues(*this, [&](const char* key, const auto& value) { saved.SetValue(key, value); });
    saved.Set("milestones_claimed", ListOf(_milestonesClaimed));
    saved.Set("player_times_list", ListOf(_playerTimes));
    saved.Set("opponent_times_list", ListOf(_opponentTimes));
    document.Set(kKey, saved);
}

// --- Matches ---------------------------------------------------------------------------------------------------------

bool PlayerMultiplayerModel::IsMultiplayerUnlocked() const {
    return _player->LanguagesProgressionData.MaxLevel() >= _model->MinPlayerLevel;
}

// Not const, because the saved level may no longer be one of the configured levels and is then
// corrected in place.
int PlayerMultiplayerModel::LevelId() {
    RepairLevel();
    return _levelId;
}

void PlayerMultiplayerModel::IncrementLevel() {
    RepairLevel();
    ++_levelId; // behind the last one it is repaired
    RepairLevel();
}

void PlayerMultiplayerModel::RepairLevel() { _levelId = _model->Levels().NearestLevel(_levelId); }

void PlayerMultiplayerModel::IncrementBotId() {
    // Goes round: with 3 opponents, 0, 1, 2 and then 0 again. An id outside the list, as after the
    // list has shrunk, also starts over at 0.
    const bool hasNext = BotId >= 0 && BotId < _model->OpponentDataCount() - 1;
    BotId = hasNext ? BotId + 1 : 0;
}

void PlayerMultiplayerModel::SetCurrentGameData() {
    const int range = std::max(_model->AiTrophyDifferenceRange, 0);
    // Shifts the rating by up to half the range either way: at 500 points and a range of 100, a
    // draw of 80 gives 500 + 80 - 50 = 530. The outer max keeps low ratings from going below 0.
    int trophies = std::max(MatchMakingPoints + Random::Shared().Range(0, range) - range / 2, 0);
    CurrentGame.NonPenalizedTrophies = trophies;
    // A streak makes the bot stronger, but not beyond MaxPenalizedLevel: with a cap of 1000 and a
    // penalty of 200, 900 becomes 1000. The outer max keeps a player who is already above the cap,
    // say at 1200, from getting a weaker bot through the penalty.
    if (const auto penalty = _model->StreakPenalty(WinStreak))
        trophies = std::max(trophies, std::min(_model->MaxPenalizedLevel, trophies + *penalty));

    const float shortest = _model->MinTimerIncrement, longest = _model->MaxTimerIncrement;
    // LogSpeed trims the list to kSpeedHistory, so equality means that the history is full. Until
    // then the trophies set the pace.
    CurrentGame.AllowTimeBoost = _opponentTimes.size() != kSpeedHistory;
    if (!CurrentGame.AllowTimeBoost) { // as fast as the people whom the player has met
        // Scales the configured range so that its middle falls on the average: with 4 to 8 seconds
        // and an average of 12, the scale is 12 / 6 = 2 and the range becomes 8 to 16.
        const float scale = ComputeAverageTime(_opponentTimes) / ((shortest + longest) / 2);
        CurrentGame.MinTimer = scale * shortest;
        CurrentGame.MaxTimer = scale * longest;
        return;
    }
    const auto most = static_cast<float>(_model->MaxTrophies);
    // Falls in a straight line from StartingLevel at 0 trophies to 0 at MaxTrophies: 250 of 1000
    // with a StartingLevel of 8 gives 0.75 * 8 = 6. A higher level means a slower bot, since the
    // timers below are multiplied by it.
    const float level = (most - static_cast<float>(trophies)) / most * static_cast<float>(_model->StartingLevel);
    // A MaxTrophies of 0 divides by zero, and casting an infinity or NaN to int is undefined,
    // hence the test before the cast. Trophies beyond the maximum give a negative level, which is
    // raised to 1.
    CurrentGame.CurrentLevel = std::isfinite(level) ? std::max(1, static_cast<int>(level)) : 1;
    CurrentGame.MinTimer = shortest * static_cast<float>(CurrentGame.CurrentLevel);
    CurrentGame.MaxTimer = longest * static_cast<float>(CurrentGame.CurrentLevel);
}

void PlayerMultiplayerModel::AddResult(BoardResult result) {
    // With an objective of 3, one win counted and a token waiting, another win counts the waiting
    // one (now 2) and leaves a token for itself. A further win before the lobby is shown finds 2 +
    // 1 = 3, so nothing is counted and the two wins share one token. Wins while the chest rests
    // leave no token.
    const bool isWin = result == BoardResult::Success;
    if (isWin && IsChestActive()) {
        // Only the last win waits until the lobby shows it; the one that fills the chest is paid there.
        if (HasVictoryToken && VictoriesAchievedForChest + 1 < VictoriesObjectiveForChest)
            IncrementVictories();
        HasVictoryToken = true;
    }
    ++GameCount;
    // A draw ends the streak just as a defeat does.
    WinStreak = isWin ? WinStreak + 1 : 0;
}

void PlayerMultiplayerModel::LogSpeed(const std::vector<float>& times, std::vector<float>& means) {
    if (times.empty())
        return;
    float sum = 0;
    for (const float time : times)
        sum += time;
    // One mean per match, so a match with many words weighs no more than one with few.
    means.push_back(sum / static_cast<float>(times.size()));
    if (means.size() > kSpeedHistory)
        means.erase(means.begin(), means.end() - kSpeedHistory);
}

// --- Trophies --------------------------------------------------------------------------------------------------------

void PlayerMultiplayerModel::GiveTrophies(int trophiesToGive, const IBoardTrackingInfoHelper* board) {
    LXResourcesUtils::ModifyResourceTracked(*_player, ResourceType::MULTI_PLAYER_TROPHIES, trophiesToGive, board,
                                            Tracking::CategoryMultiplayer);
    // Reads the balance after the change above, so the order matters.
    MaxTrophies =
        std::max(MaxTrophies, static_cast<int>(_player->Resources().Get(ResourceType::MULTI_PLAYER_TROPHIES)));
    // Must come before the two stamps are renewed. If last week ended at 120, TrophiesCurrentWeek
    // gives 0 and a gain of 30 makes 30; with the stamps set first it would make 150.
    _trophiesCurrentWeek = TrophiesCurrentWeek() + trophiesToGive;
    _trophiesWeekSaved = ThisWeek();
    _trophiesYearSaved = ThisYear();
    TrophiesBestWeek = std::max(TrophiesBestWeek, _trophiesCurrentWeek);
    // Last, when the totals above are up to date.
    Service<IGameSocialUserManager>().SaveSocialData();
}

int PlayerMultiplayerModel::TrophiesCurrentWeek() const {
    // The week number alone would match the same week of another year.
    return _trophiesWeekSaved == ThisWeek() && _trophiesYearSaved == ThisYear() ? _trophiesCurrentWeek : 0;
}

const MilestoneData* PlayerMultiplayerModel::GetNextMilestone() const {
    return _model->GetNextMilestoneNotClaimed(_milestonesClaimed);
}

int PlayerMultiplayerModel::GetPreviousMilestoneTrophies() const {
    return _model->GetLastMilestoneClaimedTrophies(_milestonesClaimed);
}

bool PlayerMultiplayerModel::IsMilestoneClaimed(const MilestoneData& milestone) const {
    // OnMilestoneClaimed appends without looking, so an id may be in the list more than once.
    return std::ranges::count(_milestonesClaimed, milestone.Id) > 0;
}

// --- The chest -------------------------------------------------------------------------------------------------------

bool PlayerMultiplayerModel::IsChestActive() const {
    // The initial timestamp of 0 lies in the past, so a new player's chest is active from the
    // start.
    return ChestAvailabilityTimestamp < DateUtils::NowServerTimestamp();
}

int PlayerMultiplayerModel::IncrementVictories() {
    // Kept apart from the field, which a full chest resets: the third win of 3 returns 3 while the
    // field is back at 0.
    const int victories = ++VictoriesAchievedForChest;
    if (victories < VictoriesObjectiveForChest)
        return victories;
    VictoriesAchievedForChest = 0;
    // The objective is taken from the config here, so a changed setting applies from the next
    // chest and not in the middle of one.
    VictoriesObjectiveForChest = _model->VictoriesCountForChest;
    ChestAvailabilityTimestamp = NextChestAvailability();
    return victories;
}

std::int64_t PlayerMultiplayerModel::NextChestAvailability() const {
    // COOLDOWN counts seconds from now. DAILY counts days from the start of the server's current
    // day: a chest won on Tuesday evening with ChestCooldownData at 1 is back when Wednesday
    // begins. Other types keep the present timestamp, so Parse's limit changes nothing for them.
    if (_model->ChestCooldownType == ChestCooldownType::COOLDOWN)
        return DateUtils::NowServerTimestamp() + _model->ChestCooldownTime;
    if (_model->ChestCooldownType == ChestCooldownType::DAILY)
        return std::chrono::floor<std::chrono::seconds>(
                   (DateUtils::NowServer().Date() + std::chrono::days(_model->ChestCooldownData)).SinceEpoch())
            .count();
    return ChestAvailabilityTimestamp;
}

int PlayerMultiplayerModel::ConsumeVictoryToken() {
    // The token isn't tested: a call without one would still count a win, so check HasVictoryToken
    // first.
    HasVictoryToken = false;
    return IncrementVictories();
}

void PlayerMultiplayerModel::ReduceTimestampChest(std::int64_t seconds) {
    ChestAvailabilityTimestamp = std::max<std::int64_t>(ChestAvailabilityTimestamp - seconds, 0);
}

} // namespace Lexmoor
