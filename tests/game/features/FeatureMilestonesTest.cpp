#include "game/features/core/FeatureMilestones.h"

#include "framework/core/attributes/AttrList.h"
#include "game/model/utils/Documents.h"

#include <gtest/gtest.h>

using namespace Lexmoor;

TEST(FeatureMilestones, AreClaimedInTheirOrder) {
    const FeatureMilestoneDataCollection table(
        Documents::FromJson(R"([{"id": 3, "goal": 20}, {"id": 1, "goal": 5}, {"id": 2, "goal": 10}])").AsList());
    FeatureMilestoneStorageData progress;
    FeatureMilestonesManager manager(table.GetMilestones({1, 2, 3}), progress);
    for (int i = 0; i < 12; ++i)
        manager.IncreaseMilestoneCount();
    EXPECT_EQ(manager.CurrentMilestone()->Goal, 5);
    EXPECT_EQ(manager.PointsToNextMilestone(), -7);
    EXPECT_FALSE(manager.TryClaimNextMilestone(table.GetMilestone(2)));
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(1)));
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(2)));
    EXPECT_EQ(manager.PointsToNextMilestone(), 8);
    EXPECT_FALSE(manager.IsCompleted());
    progress.MilestonePoints = 20;
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(3)));
    EXPECT_TRUE(manager.IsCompleted());
    EXPECT_EQ(manager.CurrentMilestone()->Id, 3);
}
