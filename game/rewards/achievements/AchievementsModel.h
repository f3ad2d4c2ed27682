/*
 * Holds the list of achievements and the switches of the feature, both filled from one config
 * table. The injector supplies the services, the loaded game triggers Load, and a restart triggers
 * Dispose. Between the two, player changes go out through the processor and come back as events of
 * the single achievements, which the model passes on to its listeners. The feature switches do not
 * stop that counting.
 */
#pragma once

// The achievements of the running game. It turns changes of the player into the events that their goals count.

#include "game/rewards/achievements/IAchievementsModel.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class ScriptEventProcessor;
// Declared without its values, which is enough to pass it by value in OnResourceChanged.
enum class ResourceEventType;

class AchievementsModel : public Object,
                          public IAchievementsModel,
                          public IAchievementsFeatureStatus,
                          public Scheduler::IUpdateable,
                          public Dependency::IInjectable,
                          public Dependency::IDisposable {
public:
    bool IsEnabled() const override { return _globals.GetValue("enabled").ToBool(); }
    bool IsCorrectVersion() const override;
    bool PlayerIsEnoughLevel() const override;
    bool ShowEndLevelClaimCell() const override { return _globals.GetValue("show_end_level_claim_cell").ToBool(); }

    // Refers to the live list, which completed or claimed goals reorder and Update shortens. A
    // caller that may cause either while looping should take a copy, as Update does.
    const std::vector<AchievementPtr>& Achievements() const override { return _achievements; }
    int AchievementsToClaim() const override;
    AchievementPtr GetAchievementById(std::string_view id) const override;
    /// The first in the list's present order.
    AchievementPtr GetAchievementByType(AchievementType type) const;
    void IncreaseAchievementProgress(AchievementType type, int value) override;

    /// Begins anew with the table "achievements". What the player has reached already completes without a word.
    void Load(const Attr& table);

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void ParseAchievements(const AttrDic& table);
    void ApplyRetroactiveProgress();
    void Follow(AchievementModel& achievement);
    void FollowPlayer();
    void Sort();

    void RefreshGroup(AchievementsGroupType group);
    void OnResourceChanged(const std::string& name, ResourceEventType kind, std::int64_t amount);
    void OnGoalCompleted(AchievementModel& achievement, GoalModel& goal);

    // The injector sets these pointers before OnDependencyReady runs, and this class does not
    // delete them.
    PlayerModel* _player = nullptr;
    ConfigModel* _config = nullptr;
    ScriptEventProcessor* _processor = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    // Replaced by each Load but left alone by Dispose, so the switches keep their last values
    // across a restart.
    AttrDic _globals;
    std::vector<AchievementPtr> _achievements;
    // Holds the handlers on achievements and on the player. Dispose clears it, so a second Load
    // does not attach them twice.
    std::vector<Subscription> _subscriptions;
};

/// Sums over all achievements that the player sees.
class AchievementsModelExtensions {
public:
    static int GetCompletedAchievementsCount(const IAchievementsModel& model);
    static int GetValidAchievementsCount(const IAchievementsModel& model);
    static int GetGoalsCount(const IAchievementsModel& model);
    static int GetCompletedGoalsCount(const IAchievementsModel& model);
    static int GetClaimedGoalsCount(const IAchievementsModel& model);
};

} // namespace Lexmoor
