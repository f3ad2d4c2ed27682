/*
 * Checks that milestones are claimed one after another, and that the effect for collected points
 * is filled in but stays hidden. The first test reads its table from JSON and shares one progress
 * record with the manager, so points can be raised through either. The second opens a map first,
 * because the effect is instantiated under the top screen.
 */
#include "game/features/core/FeatureMilestonesBar.h"
#include "game/model/utils/Documents.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/attributes/AttrList.h"

#include "engine/assets/Template.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"

#include <gtest/gtest.h>

using namespace Lexmoor;

namespace {

class FeatureMilestonesView : public MapTest {};

} // namespace

TEST(FeatureMilestones, AreClaimedInTheirOrder) {
    const std::string look = R"({"rect": [0, 0, 9, 9], "rotation": [0, 0, 0], "texture": ""})";
    std::string rows;
    // The rows stand as 3, 1, 2, so the order of claiming can't come from the order of the table.
    for (const char* row : {R"("id": 3, "goal": 20)", R"("id": 1, "goal": 5)", R"("id": 2, "goal": 10)"})
        rows += (rows.empty() ? "{" : ", {") + std::string(row) + R"(, "background_ui": )" + look +
                R"(, "completed_ui": )" + look + R"(, "icon": )" + look + "}";
    const FeatureMilestoneDataCollection table(Documents::FromJson("[" + rows + "]").AsList());
    FeatureMilestoneStorageData progress;
    FeatureMilestonesManager manager(table.GetMilestones({1, 2, 3}), progress);
    for (int i = 0; i < 12; ++i)
        manager.IncreaseMilestoneCount();
    EXPECT_EQ(manager.CurrentMilestone()->Goal, 5);
    // Points beyond the goal make this negative: 5 - 12 = -7.
    EXPECT_EQ(manager.PointsToNextMilestone(), -7);
    EXPECT_FALSE(manager.TryClaimNextMilestone(table.GetMilestone(2)));
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(1)));
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(2)));
    // Claiming takes no points away: 20 - 12 = 8.
    EXPECT_EQ(manager.PointsToNextMilestone(), 8);
    EXPECT_FALSE(manager.IsCompleted());
    progress.MilestonePoints = 20;
    EXPECT_TRUE(manager.TryClaimNextMilestone(table.GetMilestone(3)));
    EXPECT_TRUE(manager.IsCompleted());
    EXPECT_EQ(manager.CurrentMilestone()->Id, 3);
}

TEST_F(FeatureMilestonesView, WhatALevelHasAddedIsReadyToAppear) {
    OpenMapAt(7);
    Template view("gain", R"(object gain {
        CanvasGroup
        FeatureEndLevelIconCollectEffectController { icon: icon, text: text, viewContainer: root }
        object icon { Image }
        object text { Text }
    })");
    SceneObject& gain = view.Instantiate(&UI::Screens().TopScreen()->Object());
    auto& effect = *gain.Get<FeatureEndLevelIconCollectEffectController>();
    effect.Init("+3", "");
    EXPECT_FALSE(gain.IsActive());
    // Init leaves the object inactive, hence the search that includes inactive ones.
    EXPECT_EQ(gain.GetInChildren<Text>(Search::WithInactive)->GetText(), "+3");
    EXPECT_EQ(effect.ViewContainer(), gain.Get<CanvasGroup>());
}
