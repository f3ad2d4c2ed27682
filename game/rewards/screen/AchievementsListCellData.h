#pragma once

#include "game/rewards/achievements/IAchievementsModel.h"

namespace Lexmoor {

struct DailyGoalDataModel;
struct GoalProgress;

enum class AchievementsVisualState { InProgress, PendingClaim, Completed };
ENUM_NAMES(AchievementsVisualState, InProgress, PendingClaim, Completed)

enum class AchievementsResetType { Never, Cooldown };
ENUM_NAMES(AchievementsResetType, Never, Cooldown)

enum class AchievementsProgressVisualType { ProgressBar, CallToActionButton };
ENUM_NAMES(AchievementsProgressVisualType, ProgressBar, CallToActionButton)

/// What a row shows: one of the three.
struct AchievementsListCellData {
    AchievementPtr Achievement = {};
    std::shared_ptr<const DailyGoalDataModel> DailyGoal = {};
    std::string SeparatorKey = {};

    bool IsDaily() const;
    /// None unless it is a daily goal that the player has now.
    const GoalProgress* DailyProgress() const;

    AchievementsVisualState VisualState() const;
    AchievementsResetType ResetType() const;
    AchievementsProgressVisualType ProgressVisualType() const;
    /// How far the present goal is, and how far it goes.
    std::pair<int, int> Amounts() const;
};

} // namespace Lexmoor
