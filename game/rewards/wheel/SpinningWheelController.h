#pragma once

// A prize wheel on the screen; `wheel/spinning-wheel` is one:
//
//     _wheel->Init(theme);
//     _wheel->OnWheelAnimationCompleted.Add(Bind<&Popup::OnWheelStopped>(this)); // calls `GiveReward`
//     _wheel->Spin(WheelSection::Free);
//
// The trivia wheel gives its reward by itself.

#include "game/rewards/wheel/SpinningWheelParts.h"
#include "game/rewards/wheel/SpinningWheelPlayerModel.h"
#include "game/rewards/wheel/SpinningWheelRewardController.h"

namespace Lexmoor {

class LockController;
class UIGrayscaleController;

class SpinningWheelController : public Component {
public:
    /// The pointer shows this reward.
    Event<const ResourcePool&> OnWheelAnimationCompleted;
    /// The player has collected it.
    Event<> OnRewardsClaimed;

    void Init(SpinningWheelThemePtr theme);
    /// False, and nothing happens, without a ticket for this wheel, without slots, and while it is busy.
    bool Spin(WheelSection section);
    void OnTapToSkipWheelAnimation() { _wheelController->SkipWheelAnimation(); }
    /// Takes the ticket, and shows what the player has won.
    void GiveReward();

    /// From the draw until its reward is collected.
    bool IsBusy() const { return _rewardToGive != nullptr; }
    bool IsAnimating() const { return _wheelController->IsAnimating(); }
    bool IsShowingReward() const;
    /// For other keys than the reward's own button: false while that isn't there.
    bool TryCollect() { return _rewardController->TryCollect(); }

    void SetLocked(bool locked);
    LockController* Lock() const { return _lockController; }

    void VisitFields(FieldVisitor& fields) override;

private:
    /// Once the wheel is free, since the pointer shall show what it paid.
    void ShowRewards();
    void OnWheelStopped();
    void OnRewardTap();

    Ref<SpinningWheelThemeController> _themeController;
    Ref<SpinningWheelTheWheelController> _wheelController;
    Ref<SpinningWheelRewardController> _rewardController;
    Ref<LockController> _lockController;
    Ref<UIGrayscaleController> _grayscaleController;

    SpinningWheelThemePtr _theme;
    WheelSection _section = WheelSection::Free;
    SpinningWheelEntryPtr _rewardToGive;
    Subscription _wheelStopped;
    Subscription _rewardsUpdated;
};

} // namespace Lexmoor
