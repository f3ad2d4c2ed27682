#pragma once

// The lobby's chest fills with won matches, pays, and rests for a while.

#include "game/rewards/granting/RewardStacks.h"
#include "game/ui/BackButtonManager.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class ParticleEmitter;
class SceneObject;
} // namespace Engine

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class CounterComponent;
class DoubleRewardsButtonController;
class ProgressBar;
class RewardedAdButtonController;
class SimpleResourceWidget;

class MultiplayerChestController : public Component {
public:
    /// The lobby is shown.
    void Init();
    /// Counts the win that the player has made since, and opens the chest when it is full.
    void PlayAnim(Callback<> onAnimationFinish);

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void SetChest();
    void OnBarFilled();
    Routine Open();
    void ShortenRest();

    Ref<SceneObject> _chestAvailableSceneObject;
    Ref<SceneObject> _chestUnavailableSceneObject;
    Ref<CounterComponent> _nextChestCounter;
    Ref<ProgressBar> _progressBar;
    /// While the chest rests, a video makes that shorter.
    Ref<RewardedAdButtonController> _videoAdButton;

    Callback<> _onAnimationFinish;
};

/// A full chest. It pays as soon as it shows, whatever the player does with it.
class MultiplayerRewardPopupController : public Component {
public:
    static constexpr const char* kTemplate = "MultiplayerRewardPopup";

    /// `maxValue` is how many wins have filled it.
    void Init(int maxValue, const ResourcePool& reward, Callback<> onClosed);
    void OnClaim() { Claim(false); }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void ShowDoubleButton();
    void Claim(bool isDoubled);

    Ref<SimpleResourceWidget> _resource;
    Ref<ProgressBar> _progressBar;
    Ref<Button> _claimButton;
    Ref<DoubleRewardsButtonController> _doubleRewardButton;
    Ref<Locale::LocalizedTextBase> _description;
    Ref<ParticleEmitter> _chestParticles;

    ResourcePool _reward;
    Callback<> _onClosed;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
