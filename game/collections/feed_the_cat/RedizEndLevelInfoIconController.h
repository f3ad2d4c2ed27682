/*
 * Declares the end-of-level icon that shows a feeding run's progress and offers the claim of a
 * reached milestone.
 */
#pragma once

#include "game/collections/EndLevelCollectionIcon.h"
#include "game/collections/feed_the_cat/RedizFeature.h"

namespace Lexmoor {

class RedizEndLevelInfoIconController : public EndLevelCollectionIcon {
public:
    void OpenFeaturePopup() override;
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

protected:
    // Valid only after OnCreate has set the pointer.
    EventFeature& Feature() const override { return *_feature; }
    Routine Play() override;

private:
    void UpdateProgress();
    void BeginMilestone();
    bool IsReached() const;
    void ShowClaim(bool isShown);

    Ref<Image> _catIcon;
    Ref<Image> _foodIcon;
    Ref<SceneObject> _claim;

    RedizFeature* _feature = nullptr;
    // This and the goal are copies taken in UpdateProgress; they don't follow the milestones by
    // themselves.
    int _currentAmount = 0;
    int _activeMilestoneGoal = 0;
    /// That lay on the level's board.
    int _food = 0;
};

} // namespace Lexmoor
