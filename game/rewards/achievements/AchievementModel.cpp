/*
 * Builds an achievement from a table row and carries the player's progress through its chain of
 * goals. The constructor only parses; Begin must follow, as it fetches the saved record, builds
 * the goals and connects them to the event processor. From then on OnGoalMatched filters the
 * events, and the Check and Notify hooks write the record before they tell listeners. Update has
 * to be called again and again, since the passing of time raises no event by itself.
 */
#include "game/rewards/achievements/AchievementModel.h"

#include "game/model/config/ConfigValues.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/IReadFollower.h"

namespace Lexmoor {
namespace {

// The cast is unchecked. It holds because ParseChain gives a goal exactly one condition, made by
// GetGoalCondition.
AchievementCondition& ConditionOf(const GoalModel& goal) {
    return static_cast<AchievementCondition&>(*goal.TypeModel->Conditions.front());
}

AchievementGuideButtonModel ParseGuideButton(const AttrDic& data) {
    // The button is enabled by having entries at all, not by a flag among them.
    return {data.Count() > 0, data.GetValue("icon").ToString(), data.GetValue("active_tid").ToString(),
            data.GetValue("inactive_tid").ToString(), data.GetValue("loading_tid").ToString()};
}

AchievementInProgressCooldownModel ParseCooldown(const AttrDic& data) {
    return {data.Count() > 0, data.GetValue("cooldown").ToInt(), data.GetValue("max_consecutive").ToInt()};
}

/// "goals" are steps: [10, 20, 50] needs 10, 30 and 80. One without a reward is no goal.
std::shared_ptr<GoalsTypeModel> ParseChain(const AttrDic& row, const PlayerModel& player) {
    const AttrList steps = row["goals"].AsList();
    const AttrList rewards = row["rewards"].AsList();
    if (steps.Count() != rewards.Count())
        NoteMisread(row.GetValue("id").ToString(), "achievement with a reward for each goal");
    std::vector<GoalTypePtr> goals;
    std::int64_t total = 0;
    for (int index = 0; index < std::min(steps.Count(), rewards.Count()); ++index) {
        const int step = steps.Get<int>(index);
        // The id is the position, and saved progress is found by it, so a step inserted in the
        // middle would hand old progress to other goals. The total grows only after the condition
        // is made: steps 10, 20 and 50 get 0, 10 and 30 as previousTotal.
        goals.push_back(std::make_shared<GoalTypeModel>(GoalTypeModel{
            .Id = std::to_string(index),
            .Conditions = {GetGoalCondition(player, step, total, row.GetValue("type").ToString())},
            .Tutorial = {},
            .Reward = std::make_shared<ResourcesReward>(ResourcePoolParser::Parse(rewards[index]), true)}));
        total += step;
    }
    return std::make_shared<GoalsTypeModel>(std::move(goals));
}

} // namespace

AchievementModel::AchievementModel(const AttrDic& row, const PlayerModel& player)
    : Id(row.GetValue("id").ToString()), Icon(row.GetValue("achievement_icon").ToString()),
      DisplayOrder(row.GetValue("display_order").ToInt()), AchievementTypeId(row.GetValue("type").ToString()),
      TidTitle(row.GetValue("tid_title").ToString()), TidDescription(row.GetValue("tid_decription").ToString()),
      MinVersion(row.GetValue("min_version").ToString()), IsEnabled(row.GetValue("enabled").ToBool()),
      IsDailyAchievement(row.GetValue("daily_reset").ToBool()),
      StartTimestamp(row.GetValue("start_timestamp").ToLong()), EndTimestamp(row.GetValue("end_timestamp").ToLong()),
      GuideButtonModel(ParseGuideButton(row["call_to_action_button"].AsDic())),
      InProgressCooldownModel(ParseCooldown(row["in_progress_cooldown"].AsDic())), _chain(ParseChain(row, player)) {
    // The row is used all the same. A statistic such as FIND_WORDS goes on from its old total, and
    // clearing the achievement's record does not bring it back to 0.
    if ((IsDailyAchievement || IsTimeframed()) && AchievementsUtils::CountsFromTheBeginning(Type()))
        NoteMisread(AchievementTypeId, "type for a day or a time: it counts what was done before, too");
}

void AchievementModel::Begin(PlayerModel& player, IScriptEventProcessor& processor) {
    std::vector<std::string> goalIds;
    for (const GoalTypePtr& type : *_chain)
        goalIds.push_back(type->Id);
    _saved = player.Get<PlayerAchievementsModel>().CreatePlayerAchievementModel(Id, goalIds);
    // Comes before the goals are built, so that an earlier day's progress is cleared from the
    // record and not read into them below.
    CheckDailyReset();

    std::vector<GoalPtr> goals;
    for (const GoalTypePtr& type : *_chain) {
        const PlayerAchievementGoalModel& saved = *_saved->GetGoalById(type->Id);
        goals.push_back(std::make_shared<GoalModel>(type->Id, saved.Completed || saved.Claimed, saved.Claimed, type));
        ConditionOf(*goals.back()).SetSavedValue(saved.Amount);
    }
    Init(std::move(goals), _chain, &processor, player);
    Initialize(player);
    _completed = AreAllGoalsClaimed();
}

void AchievementModel::SetAmount(int amount) {
    for (const GoalPtr& goal : Goals()) {
        // Goals share one number, as each holds the achievement's whole amount. Nothing is
        // completed here, and conditions that read statistics ignore the value.
        _saved->GetGoalById(goal->Id)->Amount = amount;
        ConditionOf(*goal).SetSavedValue(amount);
    }
}

void AchievementModel::Update() {
    // Last progress at 1000 and a cooldown of 300 end the rest at 1300. Zeroing the count before
    // the event makes this test false, so the end is announced once.
    if (MaxProgressBeforeCooldownReached() && InProgressCooldownSecondsLeft() <= 0) {
        _saved->ProgressIncreaseSinceLastCooldown = 0;
        AchievementInProgressCooldownFinished();
    }
    CheckDailyReset();
}

void AchievementModel::CheckDailyReset() {
    if (!IsDailyAchievement)
        return;
    const YearMonthDay tomorrow = PlayerAchievementModel::Tomorrow();
    _saved->AchievementDailyResetDate = std::min(_saved->AchievementDailyResetDate, tomorrow); // the clock was ahead
    // With Wednesday stored, Tuesday returns here, while Wednesday clears the progress and stores
    // Thursday. Several days away bring one reset, not one for each day.
    if (YearMonthDay::NowLocal() < _saved->AchievementDailyResetDate)
        return;
    _saved->AchievementDailyResetDate = tomorrow;
    _saved->ClearProgress();
    _completed = false;
    for (const GoalPtr& goal : Goals()) {
        goal->ClearProgress();
        RegisterGoalConditions(goal->TypeModel); // a completed one had stopped listening
    }
    AchievementDailyReset();
}

void AchievementModel::OnGoalMatched(const GoalTypePtr& goalType, int goalIndex, const Attr& eventData) {
    // An event raised from within another still reaches a goal that has just stopped listening.
    const GoalPtr goal = GetGoalById(goalType->Id);
    // Outside its time frame an achievement drops the event before it is counted or saved.
    if (goal && !goal->Completed() && (!IsTimeframed() || IsWithinTimeframe()))
        GoalsModel::OnGoalMatched(goalType, goalIndex, eventData);
}

void AchievementModel::CheckGoalProgressUpdate(IModelCondition&, GoalModel& goal) {
    AchievementCondition& condition = ConditionOf(goal);
    // The exchange lowers the flag as it is read, so one change is saved once. The record takes an
    // int: a total of 3,000,000,000 is saved as 2,147,483,647.
    if (std::exchange(condition.ProgressUpdated, false))
        _saved->SaveGoalProgress(goal.Id, static_cast<int>(std::min<std::int64_t>(condition.CurrentAmountToSave(),
                                                                                  std::numeric_limits<int>::max())));
}

void AchievementModel::NotifyGoalCompleted(GoalModel& goal) {
    _saved->CompleteGoal(goal.Id);
    GoalCompleted(goal);
}

void AchievementModel::NotifyGoalClaimed(GoalModel& goal) {
    _saved->ClaimGoal(goal.Id);
    // Testing _completed keeps AchievementCompleted from being raised twice, until a daily reset
    // clears it. Listeners of GoalClaimed already see Completed as true.
    if (!_completed && AreAllGoalsClaimed()) {
        _completed = _saved->Completed = true;
        AchievementCompleted();
    }
    GoalClaimed(goal);
}

AchievementType AchievementModel::Type() const {
    return EnumUtils::FromDescription<AchievementType>(AchievementTypeId);
}

bool AchievementModel::IsActiveAchievement() const {
    return GoalsTotal() > 0 && IsEnabled && VersionUtils::IsAppWithin(MinVersion);
}

// True for an empty chain as well; IsActiveAchievement rules that case out by asking for at least
// one goal.
bool AchievementModel::AreAllGoalsClaimed() const { return std::ranges::all_of(Goals(), &GoalModel::Claimed); }

bool AchievementModel::IsGoalToClaim() const {
    return (!IsTimeframed() || IsWithinTimeframe()) &&
           std::ranges::any_of(Goals(), [](const GoalPtr& goal) { return goal->Completed() && !goal->Claimed; });
}

int AchievementModel::GetGoalsCompletedNum() const {
    return static_cast<int>(std::ranges::count_if(Goals(), &GoalModel::Completed));
}
int AchievementModel::GetGoalsClaimedNum() const {
    return static_cast<int>(std::ranges::count_if(Goals(), &GoalModel::Claimed));
}

const AchievementCondition* AchievementModel::GetCurrentGoalProgress() const {
    const GoalPtr goal = GetCurrentGoal();
    return goal ? &ConditionOf(*goal) : nullptr;
}

std::string AchievementModel::RankKey() const {
    constexpr const char* kRanks[] = {"achievement_rookie", "achievement_master", "achievement_legend"};
    // No claimed goal gives the first key, one the second, two or more the third; the minimum
    // keeps the index inside the array.
    return kRanks[std::min(GetGoalsClaimedNum(), 2)];
}

bool AchievementModel::IsWithinTimeframe() const {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // The start is included and the end is not: from 100 to 200, 199 is inside and 200 outside.
    // With both at 0 this is false, so callers ask IsTimeframed first.
    return StartTimestamp <= now && now < EndTimestamp;
}

bool AchievementModel::IsTimeFinished() const {
    return IsTimeframed() && StartTimestamp < DateUtils::NowServerTimestamp() && !IsWithinTimeframe();
}

bool AchievementModel::MaxProgressBeforeCooldownReached() const {
    // IsProgressCooldown also tests _saved, so this can be asked before Begin. A maximum of 0
    // switches the cooldown off.
    return IsProgressCooldown() && InProgressCooldownModel.MaxConsecutiveCompletions > 0 &&
           _saved->ProgressIncreaseSinceLastCooldown == InProgressCooldownModel.MaxConsecutiveCompletions;
}

std::int64_t AchievementModel::InProgressCooldownSecondsLeft() const {
    return _saved->LastGoalProgressTimestamp + InProgressCooldownModel.Cooldown - DateUtils::NowServerTimestamp();
}

bool AchievementModel::IsProgressCooldownCountdownState() const {
    return MaxProgressBeforeCooldownReached() && InProgressCooldownSecondsLeft() > 0;
}

bool AchievementModel::ComesBefore(const AchievementModel& other) const {
    const auto rank = [](const AchievementModel& a) {
        // Tuples compare from the left and false sorts before true, hence the negations. Other
        // things equal, a claimable achievement with DisplayOrder 9 precedes one with nothing to
        // claim and DisplayOrder 1.
        return std::tuple(!a.IsEnabled, a.Completed(), !a.IsGoalToClaim(), !a.IsTimeframed(), !a.IsDailyAchievement,
                          !a.IsProgressCooldownCountdownState(), a.DisplayOrder);
    };
    return rank(*this) < rank(other);
}

} // namespace Lexmoor
