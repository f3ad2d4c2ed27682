/*
 * Prepares, shows and opens an animated reward box. Init resets what an earlier box left on the
 * scene object and loads the figure. The end of that, good or bad, is reported through
 * SkeletalAnimationLoaded, and the box stays hidden until a show-up, an idle or SetOpened switches
 * it on. Whether it opens by itself is stored by Init and read only when the drop has ended. The
 * particle effects take turns, as starting one switches the others off.
 */
#include "game/rewards/box/RewardsSkeletalAnimationController.h"

#include "game/rewards/box/RewardsVisuals.h"
#include "game/ui/loading/SkeletalAnimationController.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {

void RewardsSkeletalAnimationController::Init(const std::string& rewardsVisualsId, bool openBoxAutomatically,
                                              bool applyOffset) {
    _openBoxAutomatically = openBoxAutomatically;
    const auto& boxes = Service<RewardsAssetManager>();
    const RewardSingleVisualModel& look = boxes.GetRewardDataById(rewardsVisualsId);

    // All this comes first: a figure that is at hand is reported inside the call that loads it.
    Box().SetActive(false);
    _skeletalGraphic->SetAlpha(1);
    SetScale(look.SkeletalAnimationScale);
    const float offset = applyOffset ? static_cast<float>(look.SkeletalAnimationYOffset) : 0;
    Transform& box = Box().GetTransform();
    // The same object can serve several boxes, so the offset of the last Init is taken back as the
    // new one is applied. With 30 and then 10, y moves by 0 - 30 = -30, then by 30 - 10 = 20, and
    // ends 10 below where it began.
    box.SetLocalPosition(box.LocalPosition() + Vector3{0, std::exchange(_offset, offset) - offset, 0});

    const SkeletalAssetData& fallback = boxes.DefaultData().SkeletalAssets;
    // A box without textures borrows the figure of the default box but keeps its own scale and
    // offset.
    const SkeletalAssetData& figure = look.SkeletalAssets.Textures.empty() ? fallback : look.SkeletalAssets;
    if (figure.Textures.empty()) {
        Log::e("The table 'rewards_visuals' has no figure for box '" + rewardsVisualsId + "', nor for box '1'.");
        // Reported although nothing was loaded, since whoever waits for the event would otherwise
        // wait for ever.
        SkeletalAnimationLoaded();
        return;
    }
    const Callback<> report = Bind(this, [this] { SkeletalAnimationLoaded(); });
    // Subscribed before LoadAsset, so that a failure raised inside that call is reported too.
    _loadFailed = _skeletalLoader->Failed.Subscribe(report);
    // The callback of an earlier Init must not answer for this load, so it is cleared first and
    // the new one is set after LoadAsset.
    _skeletalAnimationController->SetOnSkeletalAnimationReady({});
    _skeletalLoader->LoadAsset(figure, fallback);
    _skeletalAnimationController->SetOnSkeletalAnimationReady(report);
}

void RewardsSkeletalAnimationController::SetScale(float scale) {
    Transform& box = Box().GetTransform();
    box.SetLocalScale({scale, scale, box.LocalScale().z});
}

void RewardsSkeletalAnimationController::PlayShowUpAnimation() {
    Box().SetActive(true);
    _skeletalAnimationController->Play("RewardsAnimation::BoxShowUp")
        .DoAnimation("show_up", false, 0) // no gliding in from the pose at rest
        .DoCallback(Bind(this, [this] { _openBoxAutomatically ? PlayIdleOnce() : PlayIdleAnimation(); }));
    PlayParticles(_vfxShowUpShockwave);
    Audio::Play("sfx_reward_box_fall_impact");
}

void RewardsSkeletalAnimationController::PlayIdleOnce() {
    Box().SetActive(true);
    PlayParticles(_vfxIdle);
    Audio::Play("sfx_reward_box_shake");
    _skeletalAnimationController->Play("RewardsAnimation::BoxIdleOnce")
        .DoAnimation("idle")
        .DoCallback(Bind(this, [this] {
            if (_vfxIdle)
                _vfxIdle->SetActive(false);
            PlayIdleOneCompleted();
        }));
}

void RewardsSkeletalAnimationController::PlayIdleAnimation() {
    Box().SetActive(true);
    Shake();
    PlayParticles(_vfxIdle);
}

// Plays one round of the idle and comes back through its own callback, so the sound starts again
// with each round. The chain ends when a round would begin with the box inactive, and then only
// PlayIdleAnimation starts it again.
void RewardsSkeletalAnimationController::Shake() {
    if (_skeletalAnimationController->GetAnimationDuration("idle") <= 0 || !Box().IsActiveInHierarchy())
        return; // a loop that takes no time would rattle in every frame
    Audio::Play("sfx_reward_box_shake");
    _skeletalAnimationController->Play("RewardsAnimation::BoxIdle")
        .DoAnimation("idle")
        .DoCallback(Bind<&RewardsSkeletalAnimationController::Shake>(this));
}

void RewardsSkeletalAnimationController::PlayOpenAnimation() {
    _skeletalAnimationController->Play("RewardsAnimation::BoxOpen").DoAnimation("open");
    PlayParticles(_vfxOpen);
    Audio::Play("sfx_reward_box_open");
}

void RewardsSkeletalAnimationController::SetOpened() {
    Box().SetActive(true);
    if (_vfxIdle)
        _vfxIdle->SetActive(false);
    // Stopped before the pose is set, since a sequence that still runs, such as the idle, could
    // move the figure on.
    _skeletalAnimationController->StopAnimation();
    if (auto* figure = Box().GetInChildren<Figure>())
        figure->ShowEndOf("open");
}

void RewardsSkeletalAnimationController::AnimationFinished() {
    // Init sets the alpha back to 1 for the next box.
    Tween::FadeTo(_skeletalGraphic, 0.8f, _appearFadeDuration);
}

SceneObject& RewardsSkeletalAnimationController::Box() const { return _skeletalAnimationController->Object(); }

void RewardsSkeletalAnimationController::PlayParticles(SceneObject* effect) {
    // Without an effect, those already running stay as they are.
    if (!effect)
        return;
    // The requested effect is in this list too, so one that is already on goes off and on again.
    for (SceneObject* other : {_vfxIdle.Get(), _vfxOpen.Get(), _vfxShowUpShockwave.Get()})
        if (other)
            other->SetActive(false);
    effect->SetActive(true);
}

void RewardsSkeletalAnimationController::VisitFields(FieldVisitor& fields) {
    fields.Required("skeletalAnimationController", _skeletalAnimationController);
    fields.Required("skeletalLoader", _skeletalLoader);
    fields.Required("skeletalGraphic", _skeletalGraphic);
    // The effects may be left out, hence the null checks wherever they are used.
    fields.Field("vfxIdle", _vfxIdle);
    fields.Field("vfxShowUpShockwave", _vfxShowUpShockwave);
    fields.Field("vfxOpen", _vfxOpen);
    fields.Field("appearFadeDuration", _appearFadeDuration);
}

} // namespace Lexmoor
