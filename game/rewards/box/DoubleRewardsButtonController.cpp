/*
 * Offers a reward again in return for a video, and grants it once per Init. Init stores the reward
 * and starts the base button, GiveReward grants the second share, and Show and Hide scale the
 * button in and out.
 */
#include "game/rewards/box/DoubleRewardsButtonController.h"

#include "game/contracts/features/Features.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/granting/Rewarder.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

namespace Lexmoor {

bool DoubleRewardsButtonController::IsActive(AdsSource source) {
    const std::int64_t minLevel = Service<IAdsGlobals>().GetAdsGlobal("double_reward_min_level").AsValue().ToLong();
    return Service<IPlayerData>().Level() >= minLevel && RewardedAdButtonController::IsActive(source);
}

void DoubleRewardsButtonController::Init(const RewardsAnimationConfig& rewardConfig) {
    // GiveReward reads this part without checking it, so a reward lacking it is refused here.
    if (!rewardConfig.DoubleRewardConfig)
        throw ArgumentException("A reward to be doubled needs a DoubleRewardConfig.");
    _rewardConfig = rewardConfig;
    _isDoubled = false;
    RewardedAdButtonController::Init(rewardConfig.DoubleRewardConfig->AdsSource,
                                     LocalizeTextKey("tid_double_rewards_button"));
}

void DoubleRewardsButtonController::GiveReward() {
    // From now on IsOffered answers false, until another Init.
    _isDoubled = true;
    // Spare pieces are replaced before the grant, so the rewarder works with the pool as it stands
    // afterwards.
    if (_rewardConfig->ResourcesToGive)
        Service<IGachaFeature>().ReplaceSparePieces(*_rewardConfig->ResourcesToGive);
    Rewarder::GiveReward(&Service<IPlayerResources>(), *_rewardConfig, *_rewardConfig->DoubleRewardConfig);
}

Tween DoubleRewardsButtonController::Show() {
    // The full size is remembered once, before the first tween changes it; after Hide the scale
    // would read 0.
    if (!_scale)
        _scale = GetTransform().LocalScale();
    return Tween::ScaleTo(Object(), *_scale, 0.5f).From(Vector3{}).OnStart([this] { Object().SetActive(true); });
}

Tween DoubleRewardsButtonController::Hide() {
    if (!_scale)
        _scale = GetTransform().LocalScale();
    return Tween::ScaleTo(Object(), 0, 0.3f).OnComplete([this] { Object().SetActive(false); });
}

} // namespace Lexmoor
