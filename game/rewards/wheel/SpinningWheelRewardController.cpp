/*
 * Shows the prize of a spin and hands control back once the player is done with it. ShowReward
 * keeps the prize and the callback, fills the view with the buttons hidden, and after a pause
 * either opens a box or offers the buttons. A doubled prize only changes the amount on show; the
 * view stays until it is collected. The callback leaves through one of two ways, Collect or the
 * closing of the box, and is cleared from here as it goes.
 */
#include "game/rewards/wheel/SpinningWheelRewardController.h"

#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/box/RewardsAnimationHelper.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

using RewardsAnimationHelper::HideElement;
using RewardsAnimationHelper::ShowElement;

constexpr float kShownSeconds = 1.5f;
constexpr float kFade = 0.3f;
constexpr float DelayCollectButtonAppearance = 0.5f;
constexpr float DurationUpdateTextAnimated = 0.4f;
constexpr Color kDoubled{0, 1, 0, 1};

} // namespace

void SpinningWheelRewardController::OnStart() {
    _buttonDoubleRewards->VideoFinishedSuccessfully.Add(Bind<&SpinningWheelRewardController::OnDoubled>(this));
}

void SpinningWheelRewardController::ShowReward(Prize prize, Callback<> onCollect) {
    _prize = std::move(prize);
    _onCollect = std::move(onCollect);
    // Only the first resource of the slot is shown, here and in ShowAmount and OnDoubled.
    const auto [name, amount] = _prize->Slot.FirstElement();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);

    _specialReward->SetActive(_prize->IsSpecial);
    _normalReward->SetActive(!_prize->IsSpecial);
    LXResourcesUtils::ShowResourceInImage(*_icon, type, name, LXResourcesUtils::ResourceIconSize::Small, true);
    // These types get the gift picture in the reward sprites, while the icon above still shows the
    // item itself.
    const bool isLook = type == ResourceType::VANITY_ITEM || type == ResourceType::VANITY_ITEM_PIECE;
    for (const auto& sprites : _rewardSprites)
        sprites->Settings().sprite =
            isLook ? Resources::Require<Sprite>("icons/gift")
                   : LXResourcesUtils::GetGenericForResourceType(type, LXResourcesUtils::ResourceIconSize::Small);
    ShowAmount(amount);
    // OnDoubled leaves the label green, so a later prize has to reset it.
    _rewardAmount->SetColor(kWhite);
    HideElement(_buttonDoubleRewards->Object(), 0);
    HideElement(*_buttonCollect, 0);
    _rewardContainer->SetActive(true);
    Audio::Play(_prize->IsSpecial ? "stg_wheel_01" : "stg_wheel_02");

    // A prize of this type is revealed by the box, so it gets neither button and cannot be doubled
    // here.
    const bool isFromPool = type == ResourceType::GACHA;
    const bool canDouble = !isFromPool && _prize->Given.CanDouble();
    if (canDouble)
        _buttonDoubleRewards->Init(_prize->Given);
    // Both flags are captured by value, because the call runs after ShowReward has returned.
    Sequence(this).Wait(kShownSeconds).Call([this, isFromPool, canDouble] {
        if (isFromPool)
            OpenBox();
        else
            ShowButtons(canDouble);
    });
}

// Serves both the first display and each step of the count in OnDoubled. Keeping the value in
// _amount lets that count start from what is on screen.
void SpinningWheelRewardController::ShowAmount(std::int64_t amount) {
    _amount = amount;
    const std::string name = _prize->Slot.FirstElement().Name;
    Locale::TextLabelExtensions::Set(
        *_rewardAmount, LXResourcesUtils::ResourceText(LXResourcesUtils::ResourceNameToType(name), name, amount));
}

void SpinningWheelRewardController::OpenBox() {
    Hide();
    // Moves the content out of the prize, so _prize->Given must not be used again until the next
    // ShowReward.
    RewardsAnimationConfig box = std::move(_prize->Given);
    box.TidTitle = "spinningwheel_title";
    box.OpenBoxAutomatically = true;
    // The box now holds the callback and runs it on closing, in place of Collect.
    box.OnClose = std::exchange(_onCollect, {});
    Service<IRewardsAnimationManager>().ShowReward(box);
}

void SpinningWheelRewardController::ShowButtons(bool canDouble) {
    if (canDouble)
        ShowElement(_buttonDoubleRewards->Object(), 0, kFade);
    // Beside the doubling button the collect button comes half a second later; alone it appears at
    // once.
    ShowElement(*_buttonCollect, canDouble ? DelayCollectButtonAppearance : 0, kFade);
}

// Counts the label up and colours it; nothing is granted here. With 50 on show and 50 more of the
// same resource in the second reward, it runs from 50 to 100 in 0.4 seconds.
void SpinningWheelRewardController::OnDoubled() {
    HideElement(_buttonDoubleRewards->Object(), 0);
    Audio::Play("sfx_reward_box_double_up");
    const std::int64_t more = _buttonDoubleRewards->SecondReward()[_prize->Slot.FirstElement().Name];
    Tween::Value([this] { return _amount; }, [this](std::int64_t amount) { ShowAmount(amount); }, _amount + more,
                 DurationUpdateTextAnimated)
        .SetOwner(this);
    Tween::ColorTo(_rewardAmount, kDoubled, DurationUpdateTextAnimated);
}

void SpinningWheelRewardController::Collect() {
    Audio::Play("btn_main");
    Hide();
    // Empties the member before the call, so the callback runs once, and a ShowReward started from
    // inside it can store its own callback without losing it afterwards.
    std::exchange(_onCollect, {})();
}

bool SpinningWheelRewardController::TryCollect() {
    // Read before Collect, which hides the container and with it the button. The result tells the
    // caller whether a prize was collected; before the buttons appear, that is not possible.
    const bool isOffered = _buttonCollect->IsActiveInHierarchy();
    if (isOffered)
        Collect();
    return isOffered;
}

void SpinningWheelRewardController::Hide() { _rewardContainer->SetActive(false); }

// True from ShowReward until Hide, including the pause in which nothing can be collected yet.
bool SpinningWheelRewardController::IsActive() const { return _rewardContainer->IsActive(); }

void SpinningWheelRewardController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardContainer", _rewardContainer);
    fields.Required("specialReward", _specialReward);
    fields.Required("normalReward", _normalReward);
    fields.Required("icon", _icon);
    fields.Field("rewardSprites", _rewardSprites);
    fields.Required("rewardAmount", _rewardAmount);
    fields.Required("buttonDoubleRewards", _buttonDoubleRewards);
    fields.Required("buttonCollect", _buttonCollect);
    fields.Operation<&SpinningWheelRewardController::Collect>("Collect", this);
}

} // namespace Lexmoor
