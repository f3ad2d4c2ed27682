/*
 * Runs one prize wheel on the screen, from the draw to the collected reward. Spin has the manager
 * draw a slot and turns the wheel to it; when the wheel stops, listeners learn the reward, and
 * GiveReward pays it and opens the reward view, whose tap frees the wheel again. The drawn slot in
 * _rewardToGive marks the wheel as busy all that time. The manager is shared by the wheels and
 * knows one current theme, which is why themes are compared here.
 */
#include "game/rewards/wheel/SpinningWheelController.h"

#include "game/rewards/wheel/SpinningWheelManager.h"
#include "game/rewards/wheel/SpinningWheelRewardController.h"
#include "game/tracking/Categories.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

void SpinningWheelController::Init(SpinningWheelThemePtr theme) {
    auto& wheel = Service<SpinningWheelManager>();
    _theme = std::move(theme);
    _wheelController->Init(_theme);
    _themeController->UpdateTheme(*_theme);
    _rewardController->Hide();
    _wheelStopped =
        _wheelController->WheelAnimationCompleted.Subscribe(Bind<&SpinningWheelController::OnWheelStopped>(this));
    // Has to be subscribed, with _theme set, before GenerateNewRewards below: that call raises
    // RewardsUpdated at once, and the pies are filled from it.
    _rewardsUpdated = wheel.RewardsUpdated.Subscribe(Bind(this, [this](const SpinningWheelLayout&) { ShowRewards(); }));
    _lockController->Init(_wheelController->Object(), Bind(this, [this](bool isLocked) {
                              _grayscaleController->SetChildrenGrayMaterialEnabled(isLocked);
                          }));
    wheel.GenerateNewRewards(_theme, SpinningWheelTheWheelController::TOTAL_REWARDS);
}

// Updates for another wheel's theme are passed over. Those that come while this wheel is busy are
// made up for in OnRewardTap.
void SpinningWheelController::ShowRewards() {
    const auto& wheel = Service<SpinningWheelManager>();
    if (!IsBusy() && wheel.CurrentTheme() == _theme)
        _wheelController->UpdateRewardPies(wheel.GetRewardList());
}

bool SpinningWheelController::Spin(WheelSection section) {
    auto& wheel = Service<SpinningWheelManager>();
    if (IsBusy() || !wheel.CanSpin(_theme))
        return false;
    if (wheel.CurrentTheme() != _theme) // another wheel came in between
        wheel.GenerateNewRewards(_theme, SpinningWheelTheWheelController::TOTAL_REWARDS);
    _section = section;
    // From here on the wheel is busy, unless there was no slot to draw.
    _rewardToGive = wheel.GetRandomRewardFromThePool(section);
    if (!_rewardToGive)
        return false;
    _wheelController->TurnTo(_rewardToGive);
    return true;
}

void SpinningWheelController::OnWheelStopped() {
    // A copy, because paying may move the slot on to its next reward, while listeners are to hear
    // of the one under the pointer.
    const ResourcePool reward = _rewardToGive->Reward();
    if (_section == WheelSection::Trivia)
        GiveReward();
    OnWheelAnimationCompleted(reward);
}

void SpinningWheelController::GiveReward() {
    auto& wheel = Service<SpinningWheelManager>();
    const ResourcePool slot = _rewardToGive->Reward();
    wheel.GiveReward(*_theme, *_rewardToGive);
    // The view gets both: the slot's reward as the wheel showed it, and what was really paid once
    // any draws in it were resolved.
    RewardsAnimationConfig given(wheel.GivenReward(), Service<SpinningWheelModel>().RewardsVisualId,
                                 Tracking::CategorySpinningWheel, EnumName(_section));
    if (_section == WheelSection::Free)
        given.DoubleRewardConfig = {AdsSource::DoubleRewardSpinningWheel};
    _rewardController->ShowReward({slot, _rewardToGive->Special(), std::move(given)},
                                  Bind<&SpinningWheelController::OnRewardTap>(this));
}

void SpinningWheelController::OnRewardTap() {
    // Must come first: ShowRewards does nothing while the wheel is busy, and a listener of
    // OnRewardsClaimed may want to spin again right away.
    _rewardToGive = nullptr;
    ShowRewards();
    OnRewardsClaimed();
}

bool SpinningWheelController::IsShowingReward() const { return _rewardController->IsActive(); }

void SpinningWheelController::SetLocked(bool locked) { _lockController->SetLocked(locked); }

void SpinningWheelController::VisitFields(FieldVisitor& fields) {
    fields.Required("theme", _themeController);
    fields.Required("wheel", _wheelController);
    fields.Required("reward", _rewardController);
    fields.Required("lock", _lockController);
    fields.Required("grayscale", _grayscaleController);
}

} // namespace Lexmoor
