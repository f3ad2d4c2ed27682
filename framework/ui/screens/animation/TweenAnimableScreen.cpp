/*
 * Plays a group of tween animations together as one screen animation. OnCreate picks the one whose
 * end counts as the end of the whole, and PlayAnimation starts it after the others. A check in
 * each late update reports the end if that tween is missing or no longer alive.
 */
#include "framework/ui/screens/animation/TweenAnimableScreen.h"

#include "framework/core/logging/Log.h"
#include "framework/extensions/TransformExtension.h"

#include "engine/animation/TweenAnimation.h"
#include "engine/base/Fields.h"

namespace Brindle::UI {
namespace {

// Picks the animations whose target is reset before playing. Others, such as alpha, leave the
// transform alone, so their target keeps its place.
bool MovesItsObject(const TweenAnimation& animation) {
    switch (animation.Value()) {
    case AnimatedValue::Position:
    case AnimatedValue::Size:
    case AnimatedValue::Scale:
    case AnimatedValue::ScaleXY:
    case AnimatedValue::Rotation:
        return true;
    default:
        return false;
    }
}

void PlayFrom(TweenAnimation& animation, float time) {
    // Only this way includes the delay; a later time is counted from behind it.
    if (time <= 0)
        return animation.Play();
    Tween& tween = animation.GetTween();
    tween.Rewind(); // one that stands at its end wouldn't come to it again
    tween.GoTo(time);
    tween.Play();
}

} // namespace

std::vector<TweenAnimation*> TweenAnimableScreen::Animations() const {
    return Object().GetAllInChildren<TweenAnimation>(Search::WithInactive);
}

void TweenAnimableScreen::OnCreate() {
    // The delay counts: 0.2 + 0.15 = 0.35 seconds ends after 0 + 0.25, although its duration is
    // shorter. On a tie the first one found stays.
    const auto length = [](const TweenAnimation& animation) { return animation.Delay() + animation.Duration(); };
    for (TweenAnimation* animation : Animations()) {
        animation->SetPlaysOnEnable(false);
        // An animation that repeats isn't considered, as an endless one would never report an end.
        if (animation->LoopCount() == 1 &&
            (!_tweenLongestAnimation || length(*animation) > length(*_tweenLongestAnimation)))
            _tweenLongestAnimation = animation;
    }
    if (_tweenLongestAnimation)
        _tweenLongestAnimation->finished.Add(Bind<&TweenAnimableScreen::EndAnimation>(this));
}

/// What was killed, with all other tweens for example, doesn't report its end. The screens wait for it.
void TweenAnimableScreen::OnLateUpdate() {
    // This can hold for many frames, but EndAnimation gives up its callback on the first call, so
    // the screen hears of it once.
    if (!_tweenLongestAnimation || !_tweenLongestAnimation->IsAlive())
        EndAnimation();
}

void TweenAnimableScreen::PlayAnimation(float time) {
    const std::vector<TweenAnimation*> animations = Animations();
    // All tweens are fetched before any transform is reset. In one loop, the reset for one
    // animation could change the place that a later tween on the same object starts from.
    for (TweenAnimation* animation : animations)
        animation->GetTween().SetUnscaled(); // takes the places that the template gives
    for (const TweenAnimation* animation : animations)
        if (_resetTransformBeforeAnimating && MovesItsObject(*animation))
            EngineExtensions::TransformExtension::ResetLocalTransform(animation->Target().GetTransform());
    for (TweenAnimation* animation : animations)
        if (animation != _tweenLongestAnimation)
            PlayFrom(*animation, time);
    if (_tweenLongestAnimation)
        return PlayFrom(*_tweenLongestAnimation, time); // may report the end: all others are in place
    Log::e("UIScreen", "No animation of '" + Name() + "' comes to an end", this);
    EndAnimation();
}

void TweenAnimableScreen::SkipAnimationImpl() {
    // Times are counted behind the delay, so the duration alone is the end: with a delay of 0.1
    // and a duration of 0.25 it goes to 0.25. Without a longest animation, PlayAnimation reports
    // the end itself.
    PlayAnimation(_tweenLongestAnimation ? _tweenLongestAnimation->Duration() : 0);
}

void TweenAnimableScreen::StopAnimationImpl() {
    // An endless animation has no end to complete, so it goes back to its start.
    for (TweenAnimation* animation : Animations())
        animation->LoopCount() < 0 ? animation->Rewind() : animation->Complete();
}

void TweenAnimableScreen::VisitFields(FieldVisitor& fields) {
    fields.Field("resetTransform", _resetTransformBeforeAnimating);
    AnimableScreen::VisitFields(fields);
}

} // namespace Brindle::UI
