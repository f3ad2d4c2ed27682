#pragma once

// What the kit's popups and bars ask of the reward boxes that stand on them.

#include "game/ui/Forward.h"

#include "engine/base/Event.h"

#include <string>

namespace Lexmoor {

/// The animated box.
class IRewardBoxAnimation {
public:
    virtual ~IRewardBoxAnimation() = default;

    Event<> SkeletalAnimationLoaded;

    virtual void Init(const std::string& rewardsVisualsId, bool openBoxAutomatically, bool applyOffset) = 0;
    virtual void SetScale(float scale) = 0;
    virtual void PlayIdleOnce() = 0;
};

/// The box at a step of a bar: on the root of the template "RewardInProgressBarView".
class IRewardInProgressBar {
public:
    virtual ~IRewardInProgressBar() = default;

    /// `claimReward` is told the index.
    virtual void Init(int rewardIndex, const std::string& visualsId, Callback<int> claimReward, bool alreadyClaimed,
                      float initialDelayBeforeClaim, const std::string& rewardImage) = 0;
    virtual bool Claimed() const = 0;
    virtual void ReadyToClaim() = 0;
    virtual void SetReadyAndClaim() = 0;
    virtual void SetFeedbackText(const std::string& text) = 0;
};

} // namespace Lexmoor
