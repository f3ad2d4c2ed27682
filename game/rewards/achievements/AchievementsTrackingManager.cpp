/*
 * Turns the events of the achievements model, and direct calls for daily goals and the opened
 * screen, into analytics events. The goal and achievement events start from the same common
 * fields, to which the achievement handlers add the goal or the number of goals. Everything leaves
 * through Track, which sets the shared group name.
 */
#include "game/rewards/achievements/AchievementsTrackingManager.h"

#include "game/model/player/PlayerModel.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalData.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

// This name and the next serve both achievements and daily goals. The category field tells the two
// apart.
constexpr char kCompleted[] = "achievement.completed";
constexpr char kClaimed[] = "achievement.goal_reward_claimed";

void Track(const char* eventName, const AttrDic& fields) { TrackEvent(eventName, "achievements", fields); }

} // namespace

void AchievementsTrackingManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_achievements);
    injector.Required(_player);
    injector.Initializer<&AchievementsTrackingManager::OnDependencyReady>(this);
}

void AchievementsTrackingManager::OnDependencyReady() {
    // Added once to the model's own events, which its Dispose leaves alone, so tracking goes on
    // after the achievements are loaded again. The handlers capture this object, which must live
    // as long as they can be called.
    _achievements->GoalCompleted.Add([this](AchievementModel& achievement, GoalModel& goal) {
        TrackGoal("achievement.goal_completed", achievement, goal);
    });
    _achievements->GoalClaimed.Add(
        [this](AchievementModel& achievement, GoalModel& goal) { TrackGoal(kClaimed, achievement, goal); });
    _achievements->AchievementCompleted.Add([this](AchievementModel& achievement) {
        AttrDic fields = DataOf(achievement);
        fields.SetValue("total_goals", achievement.GoalsTotal());
        Track(kCompleted, fields);
    });
}

void AchievementsTrackingManager::TrackOpenAchievementsScreen(const std::string& source) const {
    AttrDic fields;
    fields.SetValue("source", source);
    Track("achievement.open", fields);
}

void AchievementsTrackingManager::OnDailyGoalCompleted(const DailyGoalDataModel& goal) const {
    // The goal's own id fills achievement_id here, with no goal_id, since a daily goal belongs to
    // no achievement.
    Track(kCompleted, CommonData(goal.Id, EnumName(goal.Type), "daily_goal"));
}

void AchievementsTrackingManager::OnDailyGoalClaimed(const DailyGoalDataModel& goal) const {
    Track(kClaimed, CommonData(goal.Id, EnumName(goal.Type), "daily_goal"));
}

void AchievementsTrackingManager::TrackGoal(const char* eventName, const AchievementModel& achievement,
                                            const GoalModel& goal) const {
    AttrDic fields = DataOf(achievement);
    fields.SetValue("goal_id", goal.Id);
    Track(eventName, fields);
}

AttrDic AchievementsTrackingManager::DataOf(const AchievementModel& achievement) const {
    return CommonData(achievement.Id, achievement.AchievementTypeId, "achievement");
}

AttrDic AchievementsTrackingManager::CommonData(const std::string& id, const std::string& type,
                                                const char* category) const {
    AttrDic fields;
    fields.SetValue("achievement_id", id);
    fields.SetValue("achievement_type", type);
    // The level is the one at the time of tracking, read anew for each event.
    fields.SetValue("level", std::int64_t{_player->PlayerStatistics.MaxLevel()});
    fields.SetValue("category", category);
    return fields;
}

} // namespace Lexmoor
