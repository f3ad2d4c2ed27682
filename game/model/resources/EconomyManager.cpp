/*
 * Looks up the fixed reward of a type in the economy globals and credits it to the player.
 * ApplyReward and GetGoldRewardAmount both go through TryGetReward, which maps the type to a
 * config key and keeps the pool it read. InjectMembers must have supplied the config and the
 * player before a reward is applied.
 */
#include "game/model/resources/EconomyManager.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/dependency/Injector.h"

namespace Lexmoor {

using LXEconomy::RewardType;

std::string LXEconomy::GetConfigKeyForReward(RewardType reward) {
    constexpr const char* kKeys[] = {"facebook_connect_reward", "invite_friend_reward", "videoads_pull_reward",
                                     "survey_min_time_reward",  "survey_gold_reward",   "default_compensation_reward"};
    // The enumerator is the index into kKeys, so both must stay in the same order; a value past
    // the end gives an empty key, which TryGetReward answers with null.
    const auto index = static_cast<size_t>(reward);
    return index < std::size(kKeys) ? kKeys[index] : "";
}

std::string LXEconomy::GetTrackCategoryForReward(RewardType reward) {
    if (reward == RewardType::LinkConnectReward)
        return "link_login";
    return reward == RewardType::VideoAdReward ? "rewarded_video_ad" : "";
}

void EconomyManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_player);
}

const ResourcePool* EconomyManager::TryGetReward(RewardType rewardType) {
    const std::string key = LXEconomy::GetConfigKeyForReward(rewardType);
    if (key.empty())
        return nullptr;
    // Read from the config once per type; a global that changes later isn't noticed by this
    // manager.
    if (!_rewards.contains(rewardType))
        _rewards.emplace(rewardType, _config->GetEconomyGlobal<ResourcePool>(key));
    return &_rewards.at(rewardType);
}

bool EconomyManager::ApplyReward(RewardType rewardType, const std::string& category) {
    const ResourcePool* reward = TryGetReward(rewardType);
    if (reward)
        LXResourcesUtils::GiveReward(*_player, *reward,
                                     category.empty() ? LXEconomy::GetTrackCategoryForReward(rewardType) : category, "",
                                     _board);
    return reward;
}

std::string EconomyManager::GetGoldRewardAmount(RewardType rewardType) {
    const ResourcePool* reward = TryGetReward(rewardType);
    return reward ? "+" + std::to_string(reward->Get(ResourceType::GOLD)) : "";
}

} // namespace Lexmoor
