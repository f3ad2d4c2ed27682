/*
 * Lets a timeline director drive a screen animation. Each way of ending goes through the
 * director's `stopped` event, which passes it on to EndAnimation.
 */
#include "framework/ui/screens/animation/TimelineAnimableScreen.h"

#include "engine/animation/TimelineDirector.h"
#include "engine/base/Exception.h"

namespace Brindle::UI {

void TimelineAnimableScreen::OnCreate() {
    _director = &GetOrAdd<TimelineDirector>();
    _director->SetUnscaled();
    _director->stopped.Add([this](TimelineDirector&) { EndAnimation(); });
}

// A missing timeline shows up as soon as the object is enabled, not when a screen waits for an
// end.
void TimelineAnimableScreen::OnEnable() {
    if (!_director->Asset())
        throw ArgumentNullException("playableAsset");
}

void TimelineAnimableScreen::PlayAnimation(double time) {
    _director->SetTime(time);
    _director->Evaluate();
    _director->Play();
}

void TimelineAnimableScreen::PlayAnimationImpl() { PlayAnimation(0); }

// Starts at the very end instead of reporting directly, so the final pose is applied and the end
// still comes from `stopped`.
void TimelineAnimableScreen::SkipAnimationImpl() { PlayAnimation(_director->Duration()); }

// This may raise `stopped` too, but StopAnimation has already dropped the callback, so nothing is
// reported.
void TimelineAnimableScreen::StopAnimationImpl() { _director->Stop(); }

} // namespace Brindle::UI
