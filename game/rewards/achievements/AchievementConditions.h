#pragma once

// Each goal of an achievement has one condition. All open goals count at the same time, each the achievement's whole
// amount; their growing thresholds make them complete one after the other.

#include "game/model/goals/GoalTypes.h"
#include "game/rewards/achievements/AchievementType.h"

namespace Lexmoor {

class AchievementCondition : public IModelCondition {
public:
    /// `step` is what the goal adds to the `previousTotal` of those before it.
    AchievementCondition(std::string eventName, std::int64_t step, std::int64_t previousTotal)
        : _eventName(std::move(eventName)), _step(step), _previousTotal(previousTotal) {}

    int RequiredRepetitions() const override { return 1; }
    bool Matches(const std::string& name, const Attr&) const override { return name == _eventName; }
    void ClearSavedProgress() override { SetSavedValue(0); }

    // What the player is shown.
    virtual std::int64_t AmountRequired() const = 0;
    virtual std::int64_t CurrentAmountToDisplay() const = 0;
    /// From 0 to 1.
    virtual float Progress() const;

    virtual std::int64_t CurrentAmountToSave() const = 0;
    virtual void SetSavedValue(int) {}
    /// The last event changed what is to be saved.
    bool ProgressUpdated = false;

protected:
    bool IsReached() const { return CurrentAmountToSave() >= Threshold(); }
    std::int64_t Threshold() const { return _previousTotal + _step; }

    const std::string _eventName;
    const std::int64_t _step;
    const std::int64_t _previousTotal;
};

enum class ResourceEventType { GAIN, SPEND };

/// "GOLD_SPEND": the event that such a change of the player's resources raises.
std::string GetResourceEventName(ResourceType type, ResourceEventType kind);

/// A `typeId` that names no type counts words, and no event moves it.
std::shared_ptr<AchievementCondition> GetGoalCondition(const PlayerModel& player, std::int64_t step,
                                                       std::int64_t previousTotal, const std::string& typeId);

/// For a goal that asks what the player owns. No type of achievement does.
std::shared_ptr<AchievementCondition> GetResourceBalanceCondition(const PlayerModel& player, std::string eventName,
                                                                  const ResourcePool& required,
                                                                  std::int64_t previousTotal);

} // namespace Lexmoor
