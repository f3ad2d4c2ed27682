#pragma once

#include "game/rewards/achievements/AchievementType.h"

#include "engine/base/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class AchievementModel;
class GoalModel;
using AchievementPtr = std::shared_ptr<AchievementModel>;

/// Decides only what is shown: progress is counted whatever it says.
class IAchievementsFeatureStatus {
public:
    virtual ~IAchievementsFeatureStatus() = default;

    virtual bool IsEnabled() const = 0;
    virtual bool IsCorrectVersion() const = 0;
    virtual bool PlayerIsEnoughLevel() const = 0;
    bool Active() const { return IsEnabled() && IsCorrectVersion(); }
    bool IsOpen() const { return Active() && PlayerIsEnoughLevel(); }
};

class IAchievementsModel {
public:
    virtual ~IAchievementsModel() = default;

    /// In the order they are shown in, which changes with every goal. Empty until the game is loaded.
    virtual const std::vector<AchievementPtr>& Achievements() const = 0;
    virtual int AchievementsToClaim() const = 0;
    virtual bool ShowEndLevelClaimCell() const = 0;
    virtual AchievementPtr GetAchievementById(std::string_view id) const = 0;
    /// For the types that count what features report. Dropped during the achievement's cooldown.
    virtual void IncreaseAchievementProgress(AchievementType type, int value) = 0;

    Event<AchievementModel&, GoalModel&> GoalCompleted;
    Event<AchievementModel&, GoalModel&> GoalClaimed;
    Event<AchievementModel&> AchievementCompleted;
    // With the achievement's id.
    Event<const std::string&> AchievementTimeFinished;
    Event<const std::string&> AchievementDailyReset;
};

} // namespace Lexmoor
