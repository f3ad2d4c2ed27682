/*
 * Swings an arrow between its resting place and a point `_swing` away, half a second each way, and
 * offers the durations and sizes as named fields.
 */
#include "game/board/hints/HintArrowController.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void HintArrowController::SetBounceAnimation(ArrowDirection direction) {
    // BOTTOM leaves the angle as it is, so an arrow once turned up stays turned.
    const bool pointsUp = direction == ArrowDirection::TOP;
    if (pointsUp)
        GetTransform().SetLocalAngle(180);
    // Both legs end at fixed points worked out from here, so call this while the arrow stands at
    // its resting place.
    const Vector3 rest = GetTransform().LocalPosition();
    _bounceAnimation.Kill();
    _bounceAnimation =
        Sequence(this)
            .Append(
                Tween::MoveLocalTo(this, rest + Vector3(0, pointsUp ? -_swing : _swing), 0.5f).SetEase(Ease::InOutQuad))
            .Append(Tween::MoveLocalTo(this, rest, 0.5f).SetEase(Ease::InOutQuad))
            .SetLoops(kForever)
            .SetId("HintArrowBounce");
}

void HintArrowController::VisitFields(FieldVisitor& fields) {
    fields.Field("appearanceDuration", AppearanceDuration);
    fields.Field("bounce", Bounce);
    fields.Field("swing", _swing);
    fields.Field("disappearanceDuration", DisappearanceDuration);
    fields.Field("movementAmplitude", MovementAmplitude);
    fields.Field("movementDuration", MovementDuration);
}

} // namespace Lexmoor
