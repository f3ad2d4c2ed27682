/*
 * Runs a screen's show and hide animations so that only one of them is under way. Each direction
 * first stops the other, whose end callback is dropped, and then reports its own end.
 */
#include "framework/ui/screens/animation/ScreenAnimator.h"

#include "framework/ui/screens/animation/AnimableScreen.h"

#include "engine/base/Fields.h"

namespace Brindle::UI {

void ScreenAnimator::OnAnimationIn(bool skip) {
    if (_animationOut)
        _animationOut->StopAnimation();
    Run(_animationIn, skip, AnimationInEnd);
}

void ScreenAnimator::OnAnimationOut(bool skip) {
    if (_animationIn)
        _animationIn->StopAnimation();
    Run(_animationOut, skip, AnimationOutEnd);
}

void ScreenAnimator::SkipAnimationIn() {
    if (_animationOut)
        _animationOut->StopAnimation();
    // The empty callback keeps `AnimationInEnd` from being called.
    if (_animationIn)
        _animationIn->SkipAnimation({});
}

void ScreenAnimator::Run(AnimableScreen* animation, bool skip, const Callback<>& onEnd) {
    // Without an animation the end is reported before the call returns, so callers must be ready
    // for it at once.
    if (!animation)
        onEnd();
    else if (skip)
        animation->SkipAnimation(onEnd);
    else
        animation->PlayAnimation(onEnd);
}

void ScreenAnimator::VisitFields(FieldVisitor& fields) {
    fields.Field("animationIn", _animationIn);
    fields.Field("animationOut", _animationOut);
}

} // namespace Brindle::UI
