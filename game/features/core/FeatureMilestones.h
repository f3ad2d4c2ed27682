#pragma once

// Points lead to milestones, which are claimed in their order; each has a reward and a wheel to spin. Rows of a
// feature's table:
//
//     {"id": 1, "goal": 3, "reward": {"gold": 50}, "reward_visual_id": "1", "spinning_wheel_id": 0, "icon": {...}, ...}

#include "game/model/resources/ResourcePool.h"
#include "game/ui/loading/UiAsset.h"

#include <map>

namespace Lexmoor {

struct FeatureMilestoneData {
    FeatureMilestoneData() = default;
    explicit FeatureMilestoneData(const AttrDic& row);

    /// With those of its wheel.
    std::vector<std::string> DownloadableTextures() const;

    int Id = 0;
    int Goal = 0;
    /// The theme of the wheel that it gives.
    int SpinningWheelId = 0;
    ResourcePool Reward;
    std::string RewardVisualId;
    // On the bar.
    std::optional<UiAsset> BackgroundUI;
    std::optional<UiAsset> CompletedUI;
    std::optional<DownloadableUiAsset> Icon;
    std::optional<DownloadableUiAsset> IconBig;
};

class FeatureMilestoneDataCollection {
public:
    FeatureMilestoneDataCollection() = default;
    explicit FeatureMilestoneDataCollection(const Attr& rows);

    /// An unknown id is logged, and the first milestone.
    const FeatureMilestoneData& GetMilestone(int id) const;
    /// Sorted by their goals.
    std::vector<FeatureMilestoneData> GetMilestones(const std::vector<int>& ids) const;

private:
    std::vector<FeatureMilestoneData> _milestones;
};

/// The feature keeps it in its own saved data, and clears it when a new run begins.
struct FeatureMilestoneStorageData {
    /// The goal of the last one; 0 is none.
    int MilestoneGoalClaimed = 0;
    int MilestonePoints = 0;

    void Parse(const AttrDic& data);
    AttrDic Serialize() const;
    void Clear() { *this = {}; }
};

class FeatureMilestonesManager {
public:
    FeatureMilestonesManager(std::vector<FeatureMilestoneData> milestones, FeatureMilestoneStorageData& progress)
        : Milestones(std::move(milestones)), _progress(progress) {}

    Event<const FeatureMilestoneData&> OnMilestoneClaimed;
    Event<> OnMilestonesPointsUpdate;

    const std::vector<FeatureMilestoneData> Milestones;

    const FeatureMilestoneStorageData& Progress() const { return _progress; }
    int MilestonePoints() const { return _progress.MilestonePoints; }
    int LastMilestone() const { return Milestones.empty() ? 0 : Milestones.back().Goal; }
    bool IsCompleted() const { return _progress.MilestoneGoalClaimed >= LastMilestone(); }

    void IncreaseMilestoneCount();

    // None when there is no such milestone.
    const FeatureMilestoneData* NextMilestoneToClaim() const;
    const FeatureMilestoneData* LastClaimedMilestone() const;
    /// Reached and not claimed.
    const FeatureMilestoneData* MilestonePendingClaim() const;
    /// The next one, else the last one.
    const FeatureMilestoneData* CurrentMilestone() const;
    /// Less than 0 while one waits to be claimed.
    int PointsToNextMilestone() const;

    /// Only the first that waits. Giving its reward is the caller's task.
    bool TryClaimNextMilestone(const FeatureMilestoneData& milestone);

private:
    FeatureMilestoneStorageData& _progress;
};

} // namespace Lexmoor
