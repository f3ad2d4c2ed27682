#pragma once

// The cat's meals: points make milestones, and milestones are claimed one after the other.

#include "game/model/resources/ResourcePool.h"

#include "engine/base/Event.h"

#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

struct RedizMilestone {
    /// Points since the event began.
    int Goal = 0;
    std::string Id;
    std::string RewardVisualId;
    ResourcePool Reward;
};

class RedizMilestoneManager {
public:
    // Saved with the player.
    int MilestonePoints = 0;
    int LastClaimedMilestoneGoal = 0;
    int CurrentAmountOfResetsDone = 0;

    /// Of the event, by their goals.
    std::vector<RedizMilestone> Milestones;
    /// What each repetition of a finished event takes: "free" or "video".
    std::vector<std::string> Repetitions;
    /// By the same index; may be shorter.
    std::vector<ResourcePool> RepetitionsCosts;

    Event<> MilestonesPointsUpdate;
    Event<const RedizMilestone&> MilestoneClaimed;
    /// With the number of repetitions begun.
    Event<int> MilestonesReset;

    void RewardPoint();
    /// None when all are claimed.
    const RedizMilestone* NextMilestone() const;
    /// None unless the next one is reached.
    const RedizMilestone* PendingMilestone() const;
    void ClaimNextMilestone();

    bool NeedsMorePointsToClaimMilestones() const;
    /// How many are claimed.
    int CurrentMilestoneIndex() const;
    /// The cat's age: 0 is a kitten, 2 is grown up, as after the last milestone.
    int CurrentAnimalIndex() const { return NextMilestone() ? std::min(CurrentMilestoneIndex() / 2, 2) : 2; }

    // Within the milestone in progress. There may be more than the goal.
    int ActiveMilestoneCurrentAmount() const { return MilestonePoints - GoalBeforeNext(); }
    /// 0 when all are claimed.
    int ActiveMilestoneGoalAmount() const;

    bool CanRepeat() const { return CurrentAmountOfResetsDone < std::ssize(Repetitions); }
    bool IsCompletedAndCanNotRepeat() const { return !CanRepeat() && !NextMilestone(); }
    /// The next repetition takes a video, or its price.
    bool IsWatchAdToPlay() const;
    ResourcePool RepetitionCost() const;
    void Repeat();
    /// Another event begins.
    void Clear();

private:
    int GoalBeforeNext() const;
};

} // namespace Lexmoor
