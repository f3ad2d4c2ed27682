/*
 * Draws the player's daily goals, counts what the player does towards them and pays out their
 * rewards. Game events come in through the On... methods, which raise matching goals and then show
 * a message for those that hit a milestone. _startTime marks the current period: a goal with
 * another start time was reached earlier and still waits to be claimed. Drawing, renewing and
 * claiming reorder the list of goals, so pointers, iterators and indices into it don't last beyond
 * them.
 */
#include "game/rewards/daily/DailyGoalsProgressModel.h"

#include "game/contracts/tutorials/Tutorials.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/achievements/AchievementsTrackingManager.h"
#include "game/rewards/daily/DailyGoalManager.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/collections/ListExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include "engine/base/Random.h"

#include <cmath>

namespace Lexmoor {
namespace {

using enum DailyGoalType;

constexpr char kMistakeKey[] = "level_make_mistake";
constexpr char kLongestWordKey[] = "level_found_longest_word";
/// Of reached goals that wait from an earlier day.
constexpr char kEarlierStartKey[] = "earlier_start_times";

/// A time that can't be one reads as long ago, so that new goals are drawn.
DateTime ReadStartTime(std::int64_t seconds) {
    // The bound itself still passes; one second more, or a negative number, becomes 0.
    constexpr std::int64_t kYear9000 = 221'845'392'000;
    return DateTime::FromUnixSeconds(seconds < 0 || seconds > kYear9000 ? 0 : seconds);
}

std::int64_t WriteStartTime(const DateTime& time) {
    // Start times drawn here are a date plus whole seconds, so nothing is lost, and comparing them
    // for equality still works after a reload.
    return std::chrono::floor<std::chrono::seconds>(time.SinceEpoch()).count();
}

void WriteLevels(AttrDic& saved, const char* key, const std::map<std::string, int>& levels) {
    if (levels.empty())
        return;
    AttrDic data;
    for (const auto& [language, level] : levels)
        data.SetValue(language, level);
    saved.Set(key, data);
}

} // namespace

// The start time lies long ago at first. If no goal can be drawn yet it stays there, and the next
// CheckNewDailyGoal tries again.
DailyGoalsProgressModel::DailyGoalsProgressModel(const DailyGoalManager& manager, PlayerModel& player)
    : _manager(manager), _player(player), _startTime(ReadStartTime(0)) {
    SetupNewDailyGoals();
}

DailyGoalsProgressModel::DailyGoalsProgressModel(const DailyGoalManager& manager, PlayerModel& player,
                                                 const AttrDic& saved)
    : _manager(manager), _player(player), _startTime(ReadStartTime(saved.GetValue("start_time").ToLong())),
      _levelMakeMistake(saved[kMistakeKey].AsDic().ToDictionary<int>()),
      _levelFoundedLongestWord(saved[kLongestWordKey].AsDic().ToDictionary<int>()) {
    const AttrDic progress = saved["progress"].AsDic();
    const AttrDic claimed = saved["claimed"].AsDic();
    const AttrDic earlierStarts = saved[kEarlierStartKey].AsDic();
    // A saved goal that the table no longer has is dropped. One without a start time of its own
    // belongs to the current period.
    for (const auto& [id, amount] : progress)
        if (const DailyGoalDataPtr data = Table().Find(id))
            _goals.push_back(
                {data, earlierStarts.ContainsKey(id) ? ReadStartTime(earlierStarts.GetValue(id).ToLong()) : _startTime,
                 amount.AsValue().ToInt(), claimed.GetValue(id).ToBool()});
    Sort();
}

AttrDic DailyGoalsProgressModel::Serialize() const {
    AttrDic saved;
    saved.SetValue("start_time", WriteStartTime(_startTime));
    if (!_goals.empty()) {
        AttrDic progress, claimed, earlierStarts;
        for (const GoalProgress& goal : _goals) {
            progress.SetValue(goal.Id(), goal.Progress);
            claimed.SetValue(goal.Id(), goal.ClaimedRewards);
            // Only goals left from an earlier period need their own start time; for the rest the
            // shared one is enough.
            if (goal.StartTime != _startTime)
                earlierStarts.SetValue(goal.Id(), WriteStartTime(goal.StartTime));
        }
        saved.Set("progress", progress);
        saved.Set("claimed", claimed);
        if (earlierStarts.Count() > 0)
            saved.Set(kEarlierStartKey, earlierStarts);
    }
    WriteLevels(saved, kMistakeKey, _levelMakeMistake);
    WriteLevels(saved, kLongestWordKey, _levelFoundedLongestWord);
    return saved;
}

const DailyGoalCollectionDataModel& DailyGoalsProgressModel::Table() const {
    return _manager.DailyGoalCollectionData();
}

// The pointer leads into _goals and is void once goals are added, removed or sorted.
const GoalProgress* DailyGoalsProgressModel::FindGoal(std::string_view id) const {
    const auto found = std::ranges::find(_goals, id, &GoalProgress::Id);
    return found == _goals.end() ? nullptr : &*found;
}

DateTime DailyGoalsProgressModel::GetEndTime(std::string_view goalId) const {
    if (const GoalProgress* goal = FindGoal(goalId))
        return goal->EndTime();
    Log::e("GetEndTime: goalId does not exist in current progress!");
    return {};
}

bool DailyGoalsProgressModel::DailyGoalInProgress() const {
    // Both ends are exclusive, and a goal that is reached but not yet claimed still counts as in
    // progress.
    return _manager.IsActive() && std::ranges::any_of(_goals, [now = DateUtils::NowLocal()](const GoalProgress& goal) {
               return goal.StartTime < now && now < goal.EndTime() && !goal.ClaimedRewards;
           });
}

// While the feature is inactive nothing is pending, even if a reached goal is in the list.
bool DailyGoalsProgressModel::IsPendingClaim(const GoalProgress& goal) const {
    return goal.IsToClaim() && _manager.IsActive();
}

int DailyGoalsProgressModel::DailyGoalsPendingClaimCount() const {
    return static_cast<int>(
        std::ranges::count_if(_goals, [this](const GoalProgress& goal) { return IsPendingClaim(goal); }));
}

// The index follows the present order of _goals, so it must be used before the next sort.
std::optional<int> DailyGoalsProgressModel::DailyGoalPendingClaimIndex() const {
    for (int index = 0; const GoalProgress& goal : _goals) {
        if (IsPendingClaim(goal))
            return index;
        ++index;
    }
    return std::nullopt;
}

// Drawing.

DateTime DailyGoalsProgressModel::TodaysStart() const { return DateUtils::NowLocal().Date() + _manager.GetStartTime(); }

// Needs a later date and a time past the start. With goals drawn on Monday and a start time of
// 06:30, nothing happens on Tuesday at 06:00, and at 06:31 new ones are drawn.
void DailyGoalsProgressModel::CheckNewDailyGoal() {
    const DateTime now = DateUtils::NowLocal();
    if (_manager.IsActive() && now.Date() > _startTime.Date() && now > TodaysStart())
        SetupNewDailyGoals();
}

// Goals can be replaced here before the day's start time. Take a start time of 06:30 and a goal of
// 5 hours: it runs out on Monday at 11:30, but today's start still equals _startTime. Just after
// midnight it is later, so new goals are drawn that start on Tuesday at 06:30, and until then
// nothing counts towards them.
void DailyGoalsProgressModel::CheckWindows() {
    ReturnToToday();
    const bool hasRunOut = std::ranges::any_of(_goals, [this, now = DateUtils::NowLocal()](const GoalProgress& goal) {
        return goal.StartTime == _startTime && now > goal.EndTime();
    });
    // A goal that is shorter than its day would else have all of them drawn anew at every check.
    if (hasRunOut && TodaysStart() > _startTime)
        SetupNewDailyGoals();
}

// Handles a clock that was set back. If goals were drawn for Friday and it is now Wednesday,
// counting would stand still until Friday, so the period and the goals that start later move to
// Wednesday's start. A goal waiting from Tuesday keeps its time and so remains one of an earlier
// period.
void DailyGoalsProgressModel::ReturnToToday() {
    const DateTime today = TodaysStart();
    if (_startTime.Date() <= today.Date())
        return;
    for (GoalProgress& goal : _goals)
        goal.StartTime = std::min(goal.StartTime, today);
    _startTime = today;
}

std::vector<DailyGoalDataPtr> DailyGoalsProgressModel::Candidates() const {
    // A copy, so that filtering and shuffling leave the table alone.
    std::vector<DailyGoalDataPtr> candidates = Table().Goals;
    std::erase_if(candidates, [this](const DailyGoalDataPtr& goal) {
        return !goal->Enable || goal->RequireLevel > _player.HighestLevelNotCompleted();
    });
    return candidates;
}

void DailyGoalsProgressModel::SetupNewDailyGoals() {
    std::vector<DailyGoalDataPtr> candidates = Candidates();
    // With nothing to draw from, the old goals and the old start time stay.
    if (candidates.empty())
        return;
    Collections::Shuffle(candidates);
    _startTime = TodaysStart();
    // Goals that wait to be claimed are kept with their old start time and take up places: with
    // three goals per day and one waiting, two new ones are drawn.
    std::erase_if(_goals, [](const GoalProgress& goal) { return !goal.IsToClaim(); });
    for (const DailyGoalDataPtr& candidate : candidates)
        if (std::ssize(_goals) < Table().GoalsPerDay && !FindGoal(candidate->Id))
            _goals.push_back({candidate, _startTime});
    Sort();
    OnDailyGoalRenewed();
}

// Puts one random goal of the current period in the place of the given one. That goal is removed
// before the candidates are compared with the list, so it may be drawn again. Without candidates
// the list just gets shorter.
void DailyGoalsProgressModel::RenewDailyGoal(const std::string& goalId) {
    std::erase_if(_goals, [&](const GoalProgress& goal) { return goal.Id() == goalId; });
    std::vector<DailyGoalDataPtr> candidates = Candidates();
    std::erase_if(candidates, [this](const DailyGoalDataPtr& goal) { return FindGoal(goal->Id); });
    if (!candidates.empty())
        _goals.push_back({Random::Shared().Pick(candidates), _startTime});
    Sort();
    OnDailyGoalRenewed();
}

void DailyGoalsProgressModel::Sort() {
    // Unclaimed goals come first, and among them those with the least progress: (claimed, 1),
    // (open, 3), (open, 0) becomes (open, 0), (open, 3), (claimed, 1).
    std::ranges::sort(_goals, {},
                      [](const GoalProgress& goal) { return std::pair(goal.ClaimedRewards, goal.Progress); });
}

// Counting.

void DailyGoalsProgressModel::OnCompleteLevel() {
    // After finishing level 12 the current level is 13. A mistake marked at 12 isn't before 12, so
    // the level doesn't count as flawless; a mark at 11, or none, lets it count.
    if (IsBefore(_levelMakeMistake, _player.CurrentLevel() - 1)) // the player has moved on by now
        IncreaseDailyGoalProgress(COMPLETE_LEVEL_NO_MISTAKE);
    IncreaseDailyGoalProgress(COMPLETE_LEVEL);
    ShowDailyGoalMessage();
}

void DailyGoalsProgressModel::OnWordValidated(WordValidationResult result, const std::string& word, int level,
                                              int longestWordCharCount, GameType gameType, bool isOfEvent) {
    // Levels of the map that were completed before don't count again, so goals can't be filled by
    // replaying them.
    const bool isReplay = !isOfEvent && gameType == GameType::SAGA_MAP && level < _player.HighestLevelNotCompleted();
    if (gameType == GameType::NONE || gameType == GameType::TRIVIA || isReplay)
        return;
    const bool isCampaign = !isOfEvent && (gameType == GameType::SAGA_MAP || gameType == GameType::SAGA_MAP_INFINITE);
    // Bytes would be wrong for accented letters: "één" takes 5 bytes in UTF-8 but 3 tiles.
    const auto length = static_cast<int>(ToCodePoints(word).size()); // one for each tile
    if (result == WordValidationResult::InBoard)
        OnBoardWord(length);
    else if (result == WordValidationResult::InBonus)
        IncreaseDailyGoalProgress(COMPLETE_BONUS_WORD);
    if (isCampaign) // other boards leave the marks of its level alone
        MarkLevel(result, length >= longestWordCharCount);
    ShowDailyGoalMessage();
}

void DailyGoalsProgressModel::OnBoardWord(int length) {
    IncreaseDailyGoalProgress(COMPLETE_WORD);
    IncreaseDailyGoalProgress(COMPLETE_X_LETTERS_WORD, length);
}

// Keeps two marks for each language, holding the level of the last mistake and of the last word
// found on the board. Marks aren't cleared when a level ends; they stop mattering once the level
// number has passed them.
void DailyGoalsProgressModel::MarkLevel(WordValidationResult result, bool isLongestWord) {
    if (result == WordValidationResult::Invalid || result == WordValidationResult::TooShort)
        _levelMakeMistake[_player.CampaignLanguage()] = _player.CurrentLevel();
    if (result != WordValidationResult::InBoard)
        return;
    // Must be asked before the mark below is set, which any board word does, long or short. If the
    // first word on level 20 is a short one, the mark becomes 20, and the longest word found after
    // it no longer counts.
    if (isLongestWord && IsBefore(_levelFoundedLongestWord, _player.CurrentLevel()))
        IncreaseDailyGoalProgress(COMPLETE_LONGEST_WORD_FIRST);
    _levelFoundedLongestWord[_player.CampaignLanguage()] = _player.CurrentLevel();
}

// Other resource types raise no goal.
void DailyGoalsProgressModel::OnPowerUpUsed(ResourceType resourceType) {
    if (resourceType == ResourceType::POWER_UP_SELECT)
        IncreaseDailyGoalProgress(USE_SELECT_HINT);
    else if (resourceType == ResourceType::POWER_UP_HINT)
        IncreaseDailyGoalProgress(USE_HINT);
    else if (resourceType == ResourceType::POWER_UP_SUPER_HINT)
        IncreaseDailyGoalProgress(USE_SUPER_HINT);
    ShowDailyGoalMessage();
}

bool DailyGoalsProgressModel::IsBefore(const LevelByLanguage& levels, int level) const {
    const auto found = levels.find(_player.CampaignLanguage());
    // A language without a mark counts as before any level.
    return found == levels.end() || found->second < level;
}

// Raises at most one goal by one step: the first of this type that isn't reached, in the order of
// the last sort. A second goal of the same type waits until that one is full. Before the period's
// start nothing counts.
void DailyGoalsProgressModel::IncreaseDailyGoalProgress(DailyGoalType type, int wordLength) {
    if (!_manager.Enabled() || DateUtils::NowLocal() < _startTime)
        return;
    const auto goal = std::ranges::find_if(_goals, [&](const GoalProgress& candidate) {
        return candidate.Data->Type == type && !candidate.IsReached() &&
               (type != COMPLETE_X_LETTERS_WORD || candidate.Data->ExtraData_WordLength == wordLength);
    });
    if (goal == _goals.end())
        return;
    ++goal->Progress;
    // Noted for ShowDailyGoalMessage, which the counting methods call when all their increases are
    // done.
    ++_lastSaveDailyGoals[goal->Id()];
    if (goal->IsReached())
        Service<AchievementsTrackingManager>().OnDailyGoalCompleted(*goal->Data);
}

void DailyGoalsProgressModel::ShowDailyGoalMessage() {
    // The notes are emptied before the loop, so each step is looked at once. Every id must still
    // be in _goals, as the result of FindGoal is used unchecked.
    for (const auto& [id, added] : std::exchange(_lastSaveDailyGoals, {})) {
        const GoalProgress& goal = *FindGoal(id);
        const bool isAtMilestone = std::ranges::any_of(Table().NotiMilestones, [&](float milestone) {
            // Rounded up to a whole step: half of 5 is 2.5, so the banner shows at 3. Equality is
            // enough, since one game event raises a goal by no more than 1 and no step is jumped
            // over.
            return std::ceil(milestone * static_cast<float>(goal.Data->Require)) == static_cast<float>(goal.Progress);
        });
        if (isAtMilestone)
            Service<IInGameNotificationManager>().AddMessage(
                std::make_shared<DailyGoalGameNotificationMessage>(goal.Data, goal.Progress, added));
    }
}

bool DailyGoalsProgressModel::GiveRewards(const std::string& goalId) {
    const auto goal = std::ranges::find(_goals, goalId, &GoalProgress::Id);
    // The goal is marked as claimed before anything is paid, so a second call for it returns false
    // and pays nothing.
    if (goal == _goals.end() || std::exchange(goal->ClaimedRewards, true))
        return false;
    // Both are taken now, as RenewDailyGoal removes the goal from the list while still reading the
    // id it was given by reference; this pointer keeps that id alive.
    const DailyGoalDataPtr data = goal->Data;
    const bool isOfEarlierPeriod = goal->StartTime != _startTime;
    LXResourcesUtils::GiveReward(_player, data->Rewards, "daily_goal");
    // A goal from an earlier period held a place back in today's draw, so the claim fills it. A
    // goal of the current period stays in the list as claimed until the next draw.
    if (isOfEarlierPeriod)
        RenewDailyGoal(data->Id);
    Service<ITutorialPopupsHistory>().Visit(TaughtPage::DailyGoalReward);
    Service<AchievementsTrackingManager>().OnDailyGoalClaimed(*data);
    OnDailyGoalClaimed();
    // Moves a claimed goal behind the open ones, after the listeners of the event have run.
    Sort();
    return true;
}

} // namespace Lexmoor
