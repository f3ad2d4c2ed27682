#pragma once

// Grants a reward a second time for a video. `rewards/box/DoubleRewardsButton` is one.

#include "game/contracts/adverts/Adverts.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class DoubleRewardsButtonController : public Component {
public:
    static bool IsActive(AdsSource source);
    static ResourcePool DoubleResourcePool(const ResourcePool& pool);

    Event<> VideoStarted;
    Event<> VideoFinishedSuccessfully;
    Event<> VideoFailed;

    /// Begins to load the video of the reward's `DoubleRewardConfig`.
    void Init(const RewardsAnimationConfig& rewardConfig);
    void PlayVideo();
    Tween Show();
    Tween Hide();

    void OnDestroy() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    AdsSource Source() const { return _rewardConfig->DoubleRewardConfig->AdsSource; }
    void OnPlacementChanged(AdPlacement& placement, PlacementState oldState, PlacementState newState);
    void SetLoaded(bool isLoaded);
    void OnRewardApproved();
    void OnError();
    void ClearOwnCallback();

    Ref<Button> _button;
    Ref<LocalizedTextBase> _text;
    Ref<SceneObject> _loadingVideoView;

    std::optional<RewardsAnimationConfig> _rewardConfig;
    bool _isPlaying = false;
    bool _isDoubled = false;
    std::optional<Vector3> _scale;
    Subscription _placementChanged;
    Subscription _error;
};

} // namespace Lexmoor
