/*
 * Derives the whole progress from two numbers, the points and the goal last claimed; the next
 * milestone is searched for each time and not stored. This needs the milestones sorted by rising
 * goal. A repetition sets both numbers back to 0 and raises the count of resets.
 */
#include "game/collections/feed_the_cat/RedizMilestones.h"

#include "game/features/core/FeatureRepetition.h"

#include "framework/core/utils/EnumUtils.h"

#include <algorithm>

namespace Lexmoor {

void RedizMilestoneManager::RewardPoint() {
    ++MilestonePoints;
    MilestonesPointsUpdate();
}

const RedizMilestone* RedizMilestoneManager::NextMilestone() const {
    // The first goal above the claimed one: of 10, 30 and 60 with 10 claimed, it is 30. The result
    // points into Milestones and is valid only while that list stays unchanged.
    const auto next = std::ranges::upper_bound(Milestones, LastClaimedMilestoneGoal, {}, &RedizMilestone::Goal);
    return next == Milestones.end() ? nullptr : &*next;
}

const RedizMilestone* RedizMilestoneManager::PendingMilestone() const {
    const RedizMilestone* next = NextMilestone();
    return next && next->Goal <= MilestonePoints ? next : nullptr;
}

void RedizMilestoneManager::ClaimNextMilestone() {
    if (const RedizMilestone* pending = PendingMilestone()) {
        // A copy, so listeners get a valid milestone even if the list changes under them; the goal
        // is stored first, so they see it as claimed.
        const RedizMilestone claimed = *pending;
        LastClaimedMilestoneGoal = claimed.Goal;
        MilestoneClaimed(claimed);
    }
}

bool RedizMilestoneManager::NeedsMorePointsToClaimMilestones() const {
    return !Milestones.empty() && Milestones.back().Goal > MilestonePoints;
}

int RedizMilestoneManager::CurrentMilestoneIndex() const {
    return static_cast<int>(std::ranges::upper_bound(Milestones, LastClaimedMilestoneGoal, {}, &RedizMilestone::Goal) -
                            Milestones.begin());
}

int RedizMilestoneManager::GoalBeforeNext() const {
    const int next = CurrentMilestoneIndex();
    return next > 0 && next < std::ssize(Milestones) ? Milestones[static_cast<size_t>(next) - 1].Goal : 0;
}

int RedizMilestoneManager::ActiveMilestoneGoalAmount() const {
    const RedizMilestone* next = NextMilestone();
    return next ? next->Goal - GoalBeforeNext() : 0;
}

bool RedizMilestoneManager::IsWatchAdToPlay() const {
    return CanRepeat() && Repetitions[static_cast<size_t>(CurrentAmountOfResetsDone)] ==
                              EnumUtils::GetDescription(FeatureRepetitionCostType::VIDEO_AD);
}

ResourcePool RedizMilestoneManager::RepetitionCost() const {
    const auto index = static_cast<size_t>(CurrentAmountOfResetsDone);
    return index < RepetitionsCosts.size() ? RepetitionsCosts[index] : ResourcePool();
}

void RedizMilestoneManager::Repeat() {
    if (!CanRepeat())
        return;
    MilestonePoints = LastClaimedMilestoneGoal = 0;
    // Raised before the event goes out, so the first repetition reports 1.
    MilestonesReset(++CurrentAmountOfResetsDone);
}

void RedizMilestoneManager::Clear() { MilestonePoints = LastClaimedMilestoneGoal = CurrentAmountOfResetsDone = 0; }

} // namespace Lexmoor
