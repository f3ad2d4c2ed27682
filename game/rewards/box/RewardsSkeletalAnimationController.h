#pragma once

// The animated box. `rewards/box/RewardBox` is one.

#include "game/ui/RewardBoxes.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class SkeletalAnimationController;
class SkeletalLoader;

class RewardsSkeletalAnimationController : public Component, public IRewardBoxAnimation {
public:
    Event<> PlayIdleOneCompleted;

    /// Hides the box and loads it. `SkeletalAnimationLoaded` follows, also when there is no figure to be had.
    void Init(const std::string& rewardsVisualsId, bool openBoxAutomatically, bool applyOffset) override;
    void SetScale(float scale) override;

    /// Drops in, then shakes: once when it is to open by itself, else until it is opened.
    void PlayShowUpAnimation();
    void PlayIdleOnce() override;
    void PlayIdleAnimation();
    void PlayOpenAnimation();
    /// Open at once.
    void SetOpened();
    /// Steps back behind its rewards.
    void AnimationFinished();

    void VisitFields(FieldVisitor& fields) override;

private:
    SceneObject& Box() const;
    void Shake();
    void PlayParticles(SceneObject* effect);

    Ref<SkeletalAnimationController> _skeletalAnimationController;
    Ref<SkeletalLoader> _skeletalLoader;
    Ref<CanvasGroup> _skeletalGraphic;
    Ref<SceneObject> _vfxIdle;
    Ref<SceneObject> _vfxShowUpShockwave;
    Ref<SceneObject> _vfxOpen;
    float _appearFadeDuration = 0.1f;

    bool _openBoxAutomatically = false;
    float _offset = 0;
    Subscription _loadFailed;
};

} // namespace Lexmoor
