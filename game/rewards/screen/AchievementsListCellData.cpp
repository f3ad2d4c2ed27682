/*
 * Works out what a row shows from the model it holds, afresh at each call and with nothing stored.
 * An achievement is asked first for state and amounts; without one, both go through DailyProgress,
 * which looks the goal up by its id. A separator has neither and reads as in progress, with 0 of
 * 1.
 */
#include "game/rewards/screen/AchievementsListCellData.h"

#include "game/rewards/achievements/AchievementGuides.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalManager.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

bool AchievementsListCellData::IsDaily() const { return DailyGoal || (Achievement && Achievement->IsDailyAchievement); }

const GoalProgress* AchievementsListCellData::DailyProgress() const {
    const auto* goals = DailyGoal ? Service<DailyGoalManager>().Progress() : nullptr;
    return goals ? goals->FindGoal(DailyGoal->Id) : nullptr;
}

AchievementsVisualState AchievementsListCellData::VisualState() const {
    using enum AchievementsVisualState;
    if (Achievement)
        return Achievement->Completed() ? Completed : Achievement->IsGoalToClaim() ? PendingClaim : InProgress;
    const GoalProgress* goal = DailyProgress();
    // Being reached is checked before being claimed, and a goal that can't be found counts as in
    // progress.
    return !goal || !goal->IsReached() ? InProgress : goal->ClaimedRewards ? Completed : PendingClaim;
}

AchievementsResetType AchievementsListCellData::ResetType() const {
    return Achievement && Achievement->IsProgressCooldown() ? AchievementsResetType::Cooldown
                                                            : AchievementsResetType::Never;
}

AchievementsProgressVisualType AchievementsListCellData::ProgressVisualType() const {
    // A guide takes the bar's place only if its button is enabled and there is a guide for this
    // achievement's type.
    const bool hasGuide = Achievement && Achievement->GuideButtonModel.Enabled &&
                          Service<AchievementsGuideManager>().GuideOf(Achievement->Type());
    return hasGuide ? AchievementsProgressVisualType::CallToActionButton : AchievementsProgressVisualType::ProgressBar;
}

std::pair<int, int> AchievementsListCellData::Amounts() const {
    if (!Achievement) {
        const GoalProgress* goal = DailyProgress();
        return goal ? std::pair(goal->Progress, DailyGoal->Require) : std::pair(0, 1);
    }
    const AchievementCondition* goal = Achievement->GetCurrentGoalProgress();
    if (!goal)
        return {0, 1};
    const std::int64_t required = goal->AmountRequired();
    // The amount is capped while still 64 bits wide, before it is narrowed: 120 of 100 becomes 100
    // of 100.
    return {static_cast<int>(std::min(goal->CurrentAmountToDisplay(), required)), static_cast<int>(required)};
}

} // namespace Lexmoor
