#pragma once

// Plays a figure's clips, waits and calls one after the other:
//
//     _animation->Play("Squirrel::Jump").DoAnimation("jump").DoCallback(onLanded).DoAnimation("idle", true);
//
// A clip is left out when the figure lacks it, isn't loaded or isn't active; the rest goes on. A looping one waits for
// the figure, and goes on with it when it is shown.

#include "game/ui/Forward.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

namespace Engine {
class Figure;
}

namespace Lexmoor {

class SkeletalAnimationController : public Component {
public:
    /// What to show and hide: the object of the figure that the template names, else the controller's own.
    SceneObject& SkeletalObject() const;

    bool IsSkeletalAnimationReady() const;
    /// Called at once when it is ready already.
    void SetOnSkeletalAnimationReady(Callback<> onReady);
    void AnimationReady();
    /// The one that is named, loaded, or on the same object; none while one is on its way.
    Figure* GetFigure() const;
    /// For the loader.
    void SetFigure(Figure* figure);

    /// Ends the running chain and begins an empty one.
    SkeletalAnimationController& Play(std::string id);
    /// Holds the chain for one length of the clip; a looping one goes on after it.
    SkeletalAnimationController& DoAnimation(const std::string& nameClip, bool loop = false, float mixDuration = 0.2f);
    SkeletalAnimationController& DoWait(float time);
    SkeletalAnimationController& DoCallback(Callback<> callback);
    SkeletalAnimationController& Append(const Tween& tween);

    /// From `Play` until `StopAnimation`.
    bool IsPlayingAnimation() const { return _animation.has_value(); }
    void StopAnimation();
    Routine WaitForCompletion();
    /// 0 without the clip.
    float GetAnimationDuration(const std::string& nameClip) const;

    void VisitFields(FieldVisitor& fields) override;

private:
    Sequence& Chain();

    Ref<Figure> _skeletalSkeleton;
    bool _isLoadedFigure = false;
    std::optional<Sequence> _animation;
    std::string _firstLoop; // for a figure that is on its way
    Callback<> _onSkeletalAnimationReady;
};

} // namespace Lexmoor
