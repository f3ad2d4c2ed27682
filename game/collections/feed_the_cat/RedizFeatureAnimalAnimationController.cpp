/*
 * Keeps the cat moving in a loop: when an idle clip ends, chance picks another idle or one of two
 * acts, and an act leads back to idle. Loading a skeleton sets a ready handler that starts this
 * loop; a request for joy puts its own handler in that place, so the happy clip comes first.
 * Sounds go by position in the list, 0 and 1 for the acts and 2 for the joy.
 */
#include "game/collections/feed_the_cat/RedizFeatureAnimalAnimationController.h"

#include "framework/core/logging/Log.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"

namespace Lexmoor {
namespace {

constexpr float kMixSeconds = 0.2f;
constexpr float kPatienceSeconds = 0.8f;

} // namespace

void RedizFeatureAnimalAnimationController::LoadSkeletonAndSounds(const SkeletalAssetData& assetData,
                                                                  const SkeletalAssetData& defaultAssetData,
                                                                  std::vector<std::string> soundsIds, float scale) {
    _soundsIds = std::move(soundsIds);
    _scaled->GetTransform().SetLocalScale({scale, scale, 1});
    _skeletal->SetOnSkeletalAnimationReady({}); // it may still be the cat of before
    _skeletal->Get<SkeletalLoader>()->LoadAsset(assetData, defaultAssetData);
    _skeletal->SetOnSkeletalAnimationReady(Bind<&RedizFeatureAnimalAnimationController::PlayIdle>(this));
}

void RedizFeatureAnimalAnimationController::PlayIdle() {
    // Without an idle clip of some length nothing is played, and no callback comes to carry the
    // loop on.
    if (_skeletal->GetAnimationDuration("idle") > 0)
        _skeletal->Play("RedizEvent::Idle")
            .DoAnimation("idle", true, kMixSeconds)
            .DoCallback(Bind<&RedizFeatureAnimalAnimationController::OnIdleEnded>(this));
}

void RedizFeatureAnimalAnimationController::OnIdleEnded() {
    if (!Object().IsActiveInHierarchy())
        return; // no clip takes any time while another screen hides it, whose end begins anew
    if (Random::Shared().Range(0, 3) < 2)
        PlayIdle();
    else if (Random::Shared().Range(0, 2) == 0)
        Play("RedizEvent::ActingOne", "acting_one", 0, 0);
    else
        Play("RedizEvent::ActingTwo", "acting_two", 1, 0);
}

void RedizFeatureAnimalAnimationController::PlayHappy(Callback<> onEnd) {
    // Either this timer or the end of the happy clip calls onEnd, not both: the clip kills the
    // timer first, and a cat that comes after 0.8 seconds finds it spent and only idles.
    const Sequence patience = Sequence(this).Wait(kPatienceSeconds).Call(onEnd);
    _skeletal->SetOnSkeletalAnimationReady(Bind(this, [this, patience, onEnd] {
        if (!patience.IsActive())
            return PlayIdle();
        patience.Kill();
        Play("RedizEvent::Happy", "happy", 2, kMixSeconds);
        Sequence(this).Wait(_skeletal->GetAnimationDuration("happy")).Call(onEnd);
    }));
}

void RedizFeatureAnimalAnimationController::Play(const char* id, const char* clip, size_t sound, float mixSeconds) {
    if (sound < _soundsIds.size())
        Audio::Play(_soundsIds[sound]);
    else
        Log::e("Sound not found for Rediz Event animation.");
    _skeletal->Play(id)
        .DoAnimation(clip, false, mixSeconds)
        .DoCallback(Bind<&RedizFeatureAnimalAnimationController::PlayIdle>(this));
}

void RedizFeatureAnimalAnimationController::KillAnimations() {
    // Cleared before the stop, so that a skeleton still loading can't start the idle loop
    // afterwards.
    _skeletal->SetOnSkeletalAnimationReady({});
    _skeletal->StopAnimation();
}

void RedizFeatureAnimalAnimationController::VisitFields(FieldVisitor& fields) {
    fields.Required("skeletal", _skeletal);
    fields.Required("scaled", _scaled);
}

} // namespace Lexmoor
