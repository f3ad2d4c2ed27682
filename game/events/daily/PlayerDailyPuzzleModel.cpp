/*
 * Keeps a record for each day played or opened, the one puzzle in progress and the claimed
 * milestones of a month, and moves them to and from the player's document. The wins of the month
 * are not stored as a number to rely on: they are counted from the records, and the due rewards
 * follow from that count. OpenPaidPuzzle prepares a day, LoadSavedLevel ties the saved level to
 * it, and SaveFinishedDailyPuzzle records the win. InjectMembers has to run before anything that
 * uses the player, the config or the puzzle collection.
 */
#include "game/events/daily/PlayerDailyPuzzleModel.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

// Parse and Serialize share these keys. Changing one would leave what is already stored under it
// unread.
constexpr const char* kProgressKey = "daily_puzzle_progression";
constexpr const char* kSavedKey = "saved_daily_puzzle";
constexpr const char* kFinishedKey = "finished_daily_puzzles";

AttrDic Serialize(const FinishedDailyPuzzleModel& record) {
    AttrDic data;
    data.SetValue("date_id", record.DateId);
    data.SetValue("rewards", record.AchievedRewards);
    data.SetValue("finished", record.Finished);
    data.SetValue("repeating", record.Repeating);
    data.SetValue("played", record.Played);
    data.SetValue("payed", record.Payed);
    return data;
}

// Reads the six keys that Serialize writes above. A new field of the record needs a line in both,
// or it is lost with the next load.
FinishedDailyPuzzleModel RecordOf(const AttrDic& data) {
    return {.DateId = data.GetValue("date_id").ToString(),
            .AchievedRewards = data.GetValue("rewards").ToInt(),
            .Finished = data.GetValue("finished").ToBool(),
            .Played = data.GetValue("played").ToBool(),
            .Repeating = data.GetValue("repeating").ToBool(),
            .Payed = data.GetValue("payed").ToBool()};
}

AttrDic Serialize(const SavedDailyPuzzleModel& saved) {
    AttrDic data;
    data.SetValue("date_id", saved.DateId);
    // Without a level the key is left out, and SavedPuzzleOf turns anything but a dictionary back
    // into null.
    if (saved.SavedLevel)
        data.Set("saved_level", SavedLevelParser::Serialize(*saved.SavedLevel));
    return data;
}

SavedDailyPuzzleModel SavedPuzzleOf(const AttrDic& data) {
    const Attr level = data["saved_level"];
    return {data.GetValue("date_id").ToString(),
            level.IsDic() ? SavedLevelParser::Deserialize(level.AsDic()) : nullptr};
}

} // namespace

// For a day that already has a record. Stars never go down: a replay with 2 after a win with 3
// keeps 3.
void FinishedDailyPuzzleModel::UpdatePuzzleResults(int stars) {
    Finished = Played = Repeating = true;
    Payed = false;
    AchievedRewards = std::max(AchievedRewards, stars);
}

void PlayerDailyPuzzleModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_config);
    injector.Required(_puzzles);
}

bool PlayerDailyPuzzleModel::IsDailyPuzzleUnlocked() const {
    return _player->LanguagesProgressionData.MaxLevel() >= _config->GetGlobal<int>("daily_puzzle_unlock_level");
}

const FinishedDailyPuzzleModel* PlayerDailyPuzzleModel::GetFinishedDailyPuzzleModel(const std::string& dateId) const {
    const auto found = FinishedDailyPuzzleData.find(dateId);
    return found == FinishedDailyPuzzleData.end() ? nullptr : &found->second;
}

// A record alone is not enough, since OpenPaidPuzzle makes one for a day that has not been won
// yet.
bool PlayerDailyPuzzleModel::IsDailyPuzzleFinished(const std::string& dateId) const {
    const auto* record = GetFinishedDailyPuzzleModel(dateId);
    return record && record->Finished;
}

// Counts days, not wins. A replay clears Finished but leaves Played, so opening one doesn't lower
// the number.
int PlayerDailyPuzzleModel::FinishedCount() const {
    return static_cast<int>(
        std::ranges::count_if(FinishedDailyPuzzleData, [](const auto& day) { return day.second.Played; }));
}

// Stays true after a first win without payment, as that record is made with Repeating unset. A
// second win or OpenPaidPuzzle ends it.
bool PlayerDailyPuzzleModel::IsFirstTime(const std::string& dateId) const {
    const auto* record = GetFinishedDailyPuzzleModel(dateId);
    return !record || !record->Repeating;
}

void PlayerDailyPuzzleModel::SaveFinishedDailyPuzzle(const DailyPuzzleModel& puzzle, int stars) {
    if (const auto found = FinishedDailyPuzzleData.find(puzzle.DateId); found != FinishedDailyPuzzleData.end())
        found->second.UpdatePuzzleResults(stars);
    else // not repeating yet: its reward is still to come
        FinishedDailyPuzzleData[puzzle.DateId] = {
            .DateId = puzzle.DateId, .AchievedRewards = stars, .Finished = true, .Played = true};
}

void PlayerDailyPuzzleModel::OpenPaidPuzzle(const DailyPuzzleModel& puzzle) {
    // For a day without a record this makes an empty one, whose Finished is false, so the reset
    // below is skipped.
    auto& record = FinishedDailyPuzzleData[puzzle.DateId];
    // Has to be asked before Finished is cleared. A won day loses its saved level and starts over,
    // while one that was opened and not won keeps its progress.
    if (record.Finished) {
        DeleteDailyLevel();
        ResetButterflies();
    }
    record.DateId = puzzle.DateId;
    record.Finished = false;
    record.Repeating = record.Payed = true;
}

std::shared_ptr<SavedLevelModel>
PlayerDailyPuzzleModel::LoadSavedLevel(const DailyPuzzleModel& puzzle, const SavedTiles& board,
                                       std::vector<std::string>& wordsFound,
                                       std::map<std::string, std::string>& replacementsWordsFound) {
    // There is room for one puzzle. Loading another day replaces the saved one, and the
    // butterflies collected for it go back to zero.
    if (!SavedDailyPuzzle || SavedDailyPuzzle->DateId != puzzle.DateId) {
        SavedDailyPuzzle = {puzzle.DateId, nullptr};
        ResetButterflies();
    }
    // A reference into the section, so the level set up next is stored here too. The caller shares
    // that same object, and what it changes there is what Serialize writes.
    auto& saved = SavedDailyPuzzle->SavedLevel;
    saved = _player->SetupSavedLevelData(saved, *puzzle.LevelModel(), board, wordsFound, replacementsWordsFound, false);
    if (saved->FreshStart) // the day's puzzle may be another one by now
        ResetButterflies();
    return saved;
}

// Can be const because the points belong to the player's resources, not to this section.
void PlayerDailyPuzzleModel::ResetButterflies() const {
    LXResourcesUtils::SetResource(*_player, ResourceType::BUTTERFLY_POINTS, 0);
}

// The month -----------------------------------------------------------------------------------------------------------

bool PlayerDailyPuzzleModel::IsMonthOver() const {
    // Compares the year as well, so March 2023 is over in March 2024. A new section starts with
    // month 0, which no date matches, and counts as over too.
    const DateTime today = DateUtils::NowLocal();
    return _month != today.Month() || _year != today.Year();
}

void PlayerDailyPuzzleModel::BeginMonth() {
    const DateTime today = DateUtils::NowLocal();
    _month = today.Month();
    _year = today.Year();
    // The new month and year must be set and the old claims gone before UnclaimedRewards is asked:
    // it counts by the former and skips the latter. With 5 wins already recorded and rewards at 3
    // and 7, index 0 is marked as claimed.
    _claimedRewards.clear();
    // A wrong clock may have led away from a month that has begun. Its boxes were given then.
    _claimedRewards = UnclaimedRewards();
}

const MonthlyRewards& PlayerDailyPuzzleModel::CurrentMonthlyRewards() const {
    return _puzzles->GetMonthlyRewardsForMonth(_month);
}

int PlayerDailyPuzzleModel::AmountDailyWon() const {
    // Date ids must begin with the year and a two-digit month: 2024 and 3 give "202403". Without
    // the padding, January's "20241" would also match October to December.
    const std::string month = Format("{0}{1:00}", _year, _month);
    return static_cast<int>(std::ranges::count_if(
        FinishedDailyPuzzleData, [&](const auto& day) { return day.second.Played && day.first.starts_with(month); }));
}

// RewardedDays holds numbers of wins, not dates. With rewards at 5, 10 and 20 and 12 wins, indices
// 0 and 1 are reached, and if 0 is claimed the result is just 1. The indices come out in rising
// order, which Claim relies on for its box.
std::vector<int> PlayerDailyPuzzleModel::UnclaimedRewards() const {
    std::vector<int> reached;
    const std::vector<int>& days = CurrentMonthlyRewards().RewardedDays;
    const int won = AmountDailyWon();
    for (int i = 0; std::cmp_less(i, days.size()); ++i)
        if (days[i] <= won && !RewardAlreadyClaimed(i))
            reached.push_back(i);
    return reached;
}

bool PlayerDailyPuzzleModel::RewardAlreadyClaimed(int index) const {
    return std::ranges::count(_claimedRewards, index) > 0;
}

// Marks the index before handing out the pool, so a caller that drops the pointer loses the
// reward. Whether the index was reached is not checked here; Claim passes those from
// UnclaimedRewards.
const ResourcePool* PlayerDailyPuzzleModel::ClaimReward(int index) {
    if (RewardAlreadyClaimed(index))
        return nullptr;
    _claimedRewards.push_back(index);
    return &CurrentMonthlyRewards().GetRewardForIndex(index);
}

// Saving --------------------------------------------------------------------------------------------------------------

void PlayerDailyPuzzleModel::Parse(const AttrDic& document) {
    const AttrDic progress = document[kProgressKey].AsDic();
    _month = progress.GetValue("daily_month").ToInt();
    _claimedRewards = progress["reward_claimed"].AsList().ToList<int>();

    // Loading replaces what was there: a document without a saved puzzle must not leave an older
    // one behind.
    SavedDailyPuzzle.reset();
    if (const Attr saved = document[kSavedKey]; saved.IsDic())
        SavedDailyPuzzle = SavedPuzzleOf(saved.AsDic());
    FinishedDailyPuzzleData.clear();
    for (const auto& [dateId, record] : document[kFinishedKey].AsDic())
        FinishedDailyPuzzleData.emplace(dateId, RecordOf(record.AsDic()));

    // Read after the records, because the guess below needs them.
    _year = progress.GetValue("daily_year").ToInt();
    if (_year == 0) { // from before it was kept
        const int year = DateUtils::NowLocal().Year();
        // The map is sorted by date id, so its last key is the latest day. In 2024 a last record
        // "20231230" gives 2023, and no records at all give 2024.
        const bool isThisYears = FinishedDailyPuzzleData.empty() ||
                                 FinishedDailyPuzzleData.rbegin()->first.starts_with(std::to_string(year));
        _year = isThisYears ? year : year - 1;
    }
}

void PlayerDailyPuzzleModel::Serialize(AttrDic& document) const {
    AttrList claimed;
    for (const int index : _claimedRewards)
        claimed.AddValue(index);
    AttrDic progress;
    // Parse doesn't read this one back; it is counted anew from the records.
    progress.SetValue("daily_won", AmountDailyWon()); // for earlier versions
    progress.SetValue("daily_month", _month);
    progress.SetValue("daily_year", _year);
    progress.Set("reward_claimed", claimed);
    document.Set(kProgressKey, progress);

    // No key without a puzzle, which Parse takes as none. The qualified name is needed because the
    // member Serialize hides the free functions.
    if (SavedDailyPuzzle)
        document.Set(kSavedKey, Lexmoor::Serialize(*SavedDailyPuzzle));
    AttrDic finished;
    for (const auto& [dateId, record] : FinishedDailyPuzzleData)
        finished.Set(dateId, Lexmoor::Serialize(record));
    document.Set(kFinishedKey, finished);
}

} // namespace Lexmoor
