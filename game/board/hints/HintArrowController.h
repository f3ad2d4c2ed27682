#pragma once

#include "game/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

namespace Lexmoor {

enum class ArrowDirection { TOP, BOTTOM };
ENUM_NAMES(ArrowDirection, TOP, BOTTOM)

/// An arrow that points down while it isn't turned. It moves in its parent's units.
class HintArrowController : public Component {
public:
    float AppearanceDuration = 0.3f;
    /// The scale it rests at.
    Vector3 Bounce{1, 1, 1};
    float DisappearanceDuration = 0.3f;
    float MovementAmplitude = 76;
    float MovementDuration = 0.7f;
    Event<> OnDestroyArrow;

    /// Points that way and bounces, until it is destroyed.
    void SetBounceAnimation(ArrowDirection direction);

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override { _bounceAnimation.Play(); }
    void OnDisable() override { _bounceAnimation.Pause(); }
    void OnDestroy() override { OnDestroyArrow(); }

private:
    float _swing = 30;
    Tween _bounceAnimation;
};

} // namespace Lexmoor
