/*
 * Keeps what the player has reached in each achievement and moves it to and from the saved
 * document. Records are created or completed when an achievement asks for them, then changed
 * through the goal methods, which pass over unknown ids. Parse and Serialize share their keys, so
 * a key changed on one side only would lose that value on the next load.
 */
#include "game/rewards/achievements/PlayerAchievementsModel.h"

#include "game/model/dates/SavedTimestamp.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

namespace Lexmoor {
namespace {

// Used twice, for the section in the document and for the list inside it, so the records lie at
// achievements.achievements.
constexpr char kAchievements[] = "achievements";
constexpr char kUnlockAnimation[] = "must_display_unlock_animation";
constexpr char kLastIncrease[] = "last_goal_progress_increase_timestamp";
constexpr char kIncreases[] = "goal_progress_increase_since_last_cooldown";
constexpr char kResetDate[] = "achievement_daily_reset_date";

SavedAchievementPtr ParseAchievement(const AttrDic& data) {
    auto saved = std::make_shared<PlayerAchievementModel>();
    saved->AchievementId = data.GetValue("achievement_id").ToString();
    saved->Completed = data.GetValue("completed").ToBool();
    saved->LastGoalProgressTimestamp = SavedServerTimestamp(data, kLastIncrease);
    saved->ProgressIncreaseSinceLastCooldown = data.GetValue(kIncreases).ToInt();
    // Without a readable date the record keeps its default, which is tomorrow.
    if (const auto date = YearMonthDay::Parse(data[kResetDate].AsDic()))
        saved->AchievementDailyResetDate = *date;
    for (const Attr& element : data["goals"].AsList()) {
        const AttrDic goal = element.AsDic();
        saved->SavedGoals.push_back({goal.GetValue("goal_id").ToString(), goal.GetValue("completed").ToBool(),
                                     goal.GetValue("claimed").ToBool(), goal.GetValue("progress").ToInt()});
    }
    return saved;
}

AttrDic SerializeAchievement(const PlayerAchievementModel& saved) {
    AttrList goals;
    for (const PlayerAchievementGoalModel& goal : saved.SavedGoals) {
        AttrDic data;
        data.SetValue("goal_id", goal.Id);
        data.SetValue("completed", goal.Completed);
        data.SetValue("claimed", goal.Claimed);
        data.SetValue("progress", goal.Amount);
        goals.Add(data);
    }
    AttrDic data;
    data.SetValue("achievement_id", saved.AchievementId);
    data.SetValue("completed", saved.Completed);
    data.SetValue(kLastIncrease, saved.LastGoalProgressTimestamp);
    data.SetValue(kIncreases, saved.ProgressIncreaseSinceLastCooldown);
    data.Set(kResetDate, saved.AchievementDailyResetDate.Serialize());
    data.Set("goals", goals);
    return data;
}

} // namespace

YearMonthDay PlayerAchievementModel::Tomorrow() {
    // Uses the player's local calendar and not server time: late on 31 January it gives 1
    // February.
    return YearMonthDay::FromDateTime(DateUtils::NowLocal() + std::chrono::days(1));
}

PlayerAchievementGoalModel* PlayerAchievementModel::GetGoalById(std::string_view goalId) {
    const auto found = std::ranges::find(SavedGoals, goalId, &PlayerAchievementGoalModel::Id);
    return found == SavedGoals.end() ? nullptr : &*found;
}

// The amount replaces the old one and is not added to it. For an unknown goal neither the
// timestamp nor the count of increases changes.
void PlayerAchievementModel::SaveGoalProgress(std::string_view goalId, int amount) {
    auto* goal = GetGoalById(goalId);
    if (!goal)
        return;
    goal->Amount = amount;
    // The exchange stores the new time and returns the old one. Three goals saved at 1000 raise
    // the count once, as the second and third already find 1000; a save at 1001 raises it again.
    if (const std::int64_t now = DateUtils::NowServerTimestamp(); std::exchange(LastGoalProgressTimestamp, now) != now)
        ++ProgressIncreaseSinceLastCooldown;
}

// Marks the goal alone; the achievement's own Completed flag is not touched here.
void PlayerAchievementModel::CompleteGoal(std::string_view goalId) {
    if (auto* goal = GetGoalById(goalId))
        goal->Completed = true;
}

void PlayerAchievementModel::ClaimGoal(std::string_view goalId) {
    if (auto* goal = GetGoalById(goalId))
        goal->Claimed = true;
}

void PlayerAchievementModel::ClearProgress() {
    Completed = false;
    // Each goal keeps its id while the flags and the amount return to their defaults. The reset
    // date, the last timestamp and the count of increases stay as they are.
    for (PlayerAchievementGoalModel& goal : SavedGoals)
        goal = {.Id = goal.Id};
}

SavedAchievementPtr PlayerAchievementsModel::GetAchievementById(std::string_view id) const {
    const auto found = std::ranges::find(SavedAchievements, id, &PlayerAchievementModel::AchievementId);
    return found == SavedAchievements.end() ? nullptr : *found;
}

SavedAchievementPtr PlayerAchievementsModel::CreatePlayerAchievementModel(const std::string& id,
                                                                          const std::vector<std::string>& goalIds) {
    SavedAchievementPtr saved = GetAchievementById(id);
    if (!saved) {
        saved = SavedAchievements.emplace_back(std::make_shared<PlayerAchievementModel>());
        saved->AchievementId = id;
    }
    // Each goal counts the achievement's whole amount, so one that comes later begins where the others are.
    int amount = 0;
    // With saved amounts of 4 and 7, a new goal starts at 7. A fresh record has no goals, so its
    // goals start at 0.
    for (const PlayerAchievementGoalModel& goal : saved->SavedGoals)
        amount = std::max(amount, goal.Amount);
    for (const std::string& goalId : goalIds) {
        if (!saved->GetGoalById(goalId)) {
            // May move the stored goals, so pointers obtained earlier from GetGoalById must not be
            // used afterwards.
            saved->SavedGoals.push_back({.Id = goalId, .Amount = amount});
            // An achievement that was complete has something left to reach once a goal is added.
            saved->Completed = false;
        }
    }
    return saved;
}

void PlayerAchievementsModel::Parse(const AttrDic& document) {
    const AttrDic data = document[kAchievements].AsDic();
    // The document replaces the records in memory; nothing is merged.
    SavedAchievements.clear();
    for (const Attr& achievement : data[kAchievements].AsList())
        SavedAchievements.push_back(ParseAchievement(achievement.AsDic()));
    // A save without this key counts as true, so only a stored false turns the animation off.
    MustDisplayUnlockAnimation = !data.ContainsKey(kUnlockAnimation) || data.GetValue(kUnlockAnimation).ToBool();
}

void PlayerAchievementsModel::Serialize(AttrDic& document) const {
    AttrList achievements;
    for (const SavedAchievementPtr& saved : SavedAchievements)
        achievements.Add(SerializeAchievement(*saved));
    AttrDic data;
    data.Set(kAchievements, achievements);
    data.SetValue(kUnlockAnimation, MustDisplayUnlockAnimation);
    document.Set(kAchievements, data);
}

} // namespace Lexmoor
