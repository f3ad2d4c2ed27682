/*
 * Builds a chain of clips, waits and calls on one sequence, which `Play` creates and the other
 * steps extend. The figure is looked up anew whenever it is needed, since it may arrive later
 * through `SetFigure`. A looping clip requested too early is kept by name until `AnimationReady`
 * starts it.
 */
#include "game/ui/loading/SkeletalAnimationController.h"

#include "engine/base/Fields.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {

Figure* SkeletalAnimationController::GetFigure() const {
    // Once `SetFigure` was called, even with null, the figure on the own object no longer stands
    // in.
    return _skeletalSkeleton || _isLoadedFigure ? _skeletalSkeleton.Get() : Get<Figure>();
}

SceneObject& SkeletalAnimationController::SkeletalObject() const {
    return _skeletalSkeleton && !_isLoadedFigure ? _skeletalSkeleton->Object() : Object();
}

bool SkeletalAnimationController::IsSkeletalAnimationReady() const { return GetFigure() && GetFigure()->IsLoaded(); }

void SkeletalAnimationController::SetOnSkeletalAnimationReady(Callback<> onReady) {
    _onSkeletalAnimationReady = std::move(onReady);
    if (IsSkeletalAnimationReady())
        AnimationReady();
}

void SkeletalAnimationController::AnimationReady() {
    // Taking the name out keeps a later call from starting the same loop again.
    if (Figure* figure = GetFigure())
        figure->Play(std::exchange(_firstLoop, {}), true);
    // Calls a copy, so the callback may replace the stored one while it runs.
    Callback<>{_onSkeletalAnimationReady}();
}

void SkeletalAnimationController::SetFigure(Figure* figure) {
    _skeletalSkeleton = figure;
    _isLoadedFigure = true;
}

SkeletalAnimationController& SkeletalAnimationController::Play(std::string id) {
    StopAnimation();
    // Cleared after the stop, so a loop that the old chain's ending asked for is dropped too.
    _firstLoop.clear();
    _animation.emplace(this).SetId(std::move(id));
    return *this;
}

Sequence& SkeletalAnimationController::Chain() {
    if (!_animation)
        throw InvalidOperationException("A chain of clips begins with Play.");
    return *_animation;
}

SkeletalAnimationController& SkeletalAnimationController::DoAnimation(const std::string& nameClip, bool loop,
                                                                      float mixDuration) {
    const bool isReady = IsSkeletalAnimationReady();
    if (!isReady && loop)
        _firstLoop = nameClip;
    // An inactive object skips only clips that play once; a loop is still started.
    if (!isReady || !GetFigure()->HasClip(nameClip) || (!loop && !Object().IsActiveInHierarchy()))
        return *this;
    // Looks the figure up when the step runs, as it may have been replaced or removed since the
    // chain was built.
    const auto play = [=, this] {
        if (Figure* figure = GetFigure())
            figure->Play(nameClip, loop, mixDuration);
    };
    // A chain begins in the next frame, and a figure that has just been shown would stand at rest in this one.
    if (Chain().Duration() > 0)
        Chain().Call(play);
    else
        play();
    // After a first clip of 1.5 seconds the chain's duration is 1.5, so the next clip is queued
    // instead of played at once.
    Chain().Wait(GetAnimationDuration(nameClip));
    return *this;
}

SkeletalAnimationController& SkeletalAnimationController::DoWait(float time) {
    Chain().Wait(time);
    return *this;
}

SkeletalAnimationController& SkeletalAnimationController::DoCallback(Callback<> callback) {
    Chain().Call(std::move(callback));
    return *this;
}

SkeletalAnimationController& SkeletalAnimationController::Append(const Tween& tween) {
    Chain().Append(tween);
    return *this;
}

void SkeletalAnimationController::StopAnimation() {
    // The member is empty before `Complete`, so a callback run by it that stops the animation
    // again finds nothing to end.
    if (const auto animation = std::exchange(_animation, std::nullopt)) {
        animation->Complete();
        animation->Kill();
    }
}

Routine SkeletalAnimationController::WaitForCompletion() {
    const Ref<SkeletalAnimationController> self = this;
    // Also ends when the controller is gone. It looks at the current chain each time, so a `Play`
    // in between prolongs the wait.
    co_await Until([self] { return !self || !self->_animation || self->_animation->IsOver(); });
}

float SkeletalAnimationController::GetAnimationDuration(const std::string& nameClip) const {
    return GetFigure() ? GetFigure()->Length(nameClip) : 0;
}

void SkeletalAnimationController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("skeletalSkeleton", _skeletalSkeleton);
}

} // namespace Lexmoor
