#pragma once

#include "game/contracts/Forward.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/BackButtonManager.h"

#include "engine/animation/Sequence.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class BaseBoardController;
class EndLevelStarWidgetController;
class ParentSwaper;
class ProgressBarWithSeparators;
class RewardsSkeletalAnimationController;

/// Ends a daily puzzle: its stars, the box of a first win, the month's progress, and the way to the campaign.
class DailyPuzzleEndLevelPopupController : public Component {
public:
    static constexpr const char* kTemplate = "DailyPuzzleEndLevelPopup";

    /// The box is the player's already; only a first win has one.
    void Init(BaseBoardController& board, int stars, std::optional<RewardsAnimationConfig> box);
    /// Opens the box.
    void ClaimSmallReward();
    void OnNextLevel();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void ShowLevelReward();
    void ShowMonthlyRewardProgress(float extraDelay);
    void ClaimMonthlyRewards();
    void SetTopBarActive(bool isActive);

    Ref<Button> _nextButton;
    Ref<Button> _claimButton;
    Ref<CanvasGroup> _fakeTopBar;
    Ref<RewardsSkeletalAnimationController> _box;
    Ref<EndLevelStarWidgetController> _stars;
    Ref<ProgressBarWithSeparators> _monthlyBar;
    Ref<CanvasGroup> _monthlyBarContainer;

    Ref<BaseBoardController> _board;
    Ref<ParentSwaper> _dictionaryButton;
    std::optional<RewardsAnimationConfig> _levelReward;
    BackButtonLock _backKey;
    bool _isLeaving = false;
};

} // namespace Lexmoor
