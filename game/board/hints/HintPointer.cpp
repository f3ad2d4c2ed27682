/*
 * Draws attention to one power-up button by wiggling its icon and glow and by an arrow that swings
 * beside it. PointAt starts both, and Withdraw shrinks the arrow, while Stop ends everything at
 * once. The arrow is made once and then hidden and reused; the layer that carries it follows the
 * button.
 */
#include "game/board/hints/HintArrowController.h"
#include "game/board/hints/HintManager.h"
#include "game/board/powerups/PowerUpButtonController.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"

namespace Lexmoor {

PowerUpButtonController* HintPointer::Button() const { return _button; }

void HintPointer::PointAt(PowerUpButtonController& button, float side, bool showsArrow, bool wigglesIcon) {
    // Old wiggles must end first, since that puts their parts back before Wiggle reads the resting
    // place.
    Stop();
    _button = &button;
    if (wigglesIcon && button.Icon() && button.IconGlow()) {
        button.SetIconGlow(true);
        Wiggle(*button.Icon());
        Wiggle(*button.IconGlow());
    }
    if (showsArrow)
        ShowArrow(side);
}

void HintPointer::FollowButton() {
    if (_button)
        _layer->GetTransform().SetPosition(_button->GetTransform().Position());
}

void HintPointer::Wiggle(SceneObject& part) {
    constexpr float kHop = 0.2f, kTilt = 15;
    Sequence wiggle(&part);
    wiggle.Append(Tween::MoveYTo(part, kHop, 0.3f).SetRelative()).Append(Tween::RotateTo(part, -kTilt, 0.1f));
    // One round takes 3.8 seconds: 0.3 up, 0.1 to the first tilt, five swings of 0.2, 0.1 upright,
    // 0.3 down and a pause of 2.
    for (const float angle : {kTilt, -kTilt, kTilt, -kTilt, kTilt})
        wiggle.Append(Tween::RotateTo(part, angle, 0.2f));
    wiggle.Append(Tween::RotateTo(part, 0, 0.1f)).Append(Tween::MoveYTo(part, -kHop, 0.3f).SetRelative()).Wait(2);
    wiggle.SetLoops(kForever).SetId("HintBouncing");
    // The resting place is read now, before the hop, so a wiggle killed in the air leaves the part
    // neither raised nor tilted.
    wiggle.OnKill([&part, rest = part.GetTransform().AnchoredPosition()] {
        part.GetTransform().SetAnchoredPosition(rest);
        part.GetTransform().SetLocalAngle(0);
    });
    _wiggles.emplace_back(wiggle);
}

void HintPointer::ShowArrow(float side) {
    FollowButton();
    if (!_arrow) {
        _arrow = _arrowTemplate->Instantiate(_layer, CopyName::Same).Get<HintArrowController>();
        _arrowDestroyed = _arrow->OnDestroyArrow.Subscribe([this] { Stop(); });
    }
    HintArrowController& arrow = *_arrow;
    arrow.Object().SetActive(true);
    arrow.GetTransform().SetLocalPosition({});
    arrow.GetTransform().SetLocalAngle(-45 * side);
    _appearing = Tween::ScaleTo(arrow, arrow.Bounce, arrow.AppearanceDuration)
                     .From(0.0f)
                     .SetEase(Ease::OutBack)
                     .SetId("ArrowAppearing");

    _bouncing =
        Sequence(&arrow)
            .Append(Tween::MoveLocalTo(arrow, Vector3(side, 1) * arrow.MovementAmplitude, arrow.MovementDuration)
                        .SetEase(Ease::InOutQuad))
            .Join(Tween::ScaleTo(arrow, 1, arrow.MovementDuration).SetEase(Ease::InOutQuad))
            .SetDelay(arrow.AppearanceDuration)
            .SetLoops(kForever, Loop::BackAndForth)
            .SetId("ArrowBouncing");
}

Tween HintPointer::Withdraw() {
    if (!_arrow || !_arrow->Object().IsActive())
        return {};
    _appearing.Kill();
    _bouncing.Kill();
    // Kept in `_appearing`, so that Stop also ends a shrinking under way.
    return _appearing = Tween::ScaleTo(_arrow, 0, _arrow->DisappearanceDuration)
                            .SetEase(Ease::InBack)
                            .SetId("ArrowDisappearing");
}

void HintPointer::Stop() {
    for (const Tween& wiggle : std::exchange(_wiggles, {}))
        wiggle.Kill();
    _appearing.Kill();
    _bouncing.Kill();
    if (_arrow)
        _arrow->Object().SetActive(false);
    if (PowerUpButtonController* button = std::exchange(_button, nullptr))
        button->SetIconGlow(false);
}

} // namespace Lexmoor
