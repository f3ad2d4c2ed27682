/*
 * Reports progress on achievements and daily goals to analytics. Achievement events are picked up
 * by handlers set once the injector is done, while daily goals and the opened screen must be
 * reported by calling the public methods.
 */
#pragma once

#include "game/rewards/achievements/IAchievementsModel.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

struct DailyGoalDataModel;

/// The analytics of daily goals, and of achievements, which it follows by itself.
class AchievementsTrackingManager : public Object, public Dependency::IInjectable {
public:
    void TrackOpenAchievementsScreen(const std::string& source) const;
    void OnDailyGoalCompleted(const DailyGoalDataModel& goal) const;
    void OnDailyGoalClaimed(const DailyGoalDataModel& goal) const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    AttrDic CommonData(const std::string& id, const std::string& type, const char* category) const;
    AttrDic DataOf(const AchievementModel& achievement) const;
    void TrackGoal(const char* eventName, const AchievementModel& achievement, const GoalModel& goal) const;

    // Both pointers come from the injector and are needed before the first event is tracked.
    IAchievementsModel* _achievements = nullptr;
    PlayerModel* _player = nullptr;
};

} // namespace Lexmoor
