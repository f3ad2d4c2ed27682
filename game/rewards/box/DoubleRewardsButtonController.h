#pragma once

// Grants a reward a second time for a video. `rewards/box/DoubleRewardsButton` is one.

#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/buttons/RewardedAdButtonController.h"

#include "engine/animation/Tween.h"

namespace Lexmoor {

class DoubleRewardsButtonController : public RewardedAdButtonController {
public:
    static bool IsActive(AdsSource source);

    /// Begins to load the video of the reward's `DoubleRewardConfig`.
    void Init(const RewardsAnimationConfig& rewardConfig);
    /// What the video has brought: the same again, save for pieces that no look lacks any more.
    const ResourcePool& SecondReward() const { return *_rewardConfig->ResourcesToGive; }
    Tween Show();
    Tween Hide();

private:
    void GiveReward() override;
    bool IsOffered() const override { return !_isDoubled; }

    std::optional<RewardsAnimationConfig> _rewardConfig;
    bool _isDoubled = false;
    std::optional<Vector3> _scale;
};

} // namespace Lexmoor
