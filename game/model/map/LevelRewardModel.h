#pragma once

#include "game/model/resources/FakeReward.h"
#include "game/model/resources/ResourcePool.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

/// Says which cosmetics the player has. May be unbound.
class IOwnedCosmetics {
public:
    virtual ~IOwnedCosmetics() = default;
    virtual bool Owns(const std::string& itemId) const = 0;
};

/// The reward of a level or milestone.
class LevelRewardModel {
public:
    LevelRewardModel(int level, ResourcePool reward, std::string visualsId, std::string rewardImage = {},
                     ResourcePool altReward = {}, std::string altRewardImage = {});

    int Level;
    std::string VisualsId;
    std::vector<FakeReward> FakeRewards;

    const ResourcePool& Reward() const { return UseAltReward() ? _altReward : _reward; }
    const std::string& RewardImage() const { return UseAltReward() ? _altRewardImage : _rewardImage; }
    /// There is an alternative, and the player owns a cosmetic of the reward already.
    bool UseAltReward() const;

    void AddFakeReward(std::string image, std::string tid, bool isImageFromResources, bool useMask);
    /// Two avatars or more show as one pack.
    void AddAvatarReward(const std::string& image);

private:
    ResourcePool _reward;
    ResourcePool _altReward;
    std::string _rewardImage;
    std::string _altRewardImage;
};

using LevelRewards = std::map<int, std::shared_ptr<LevelRewardModel>>;

} // namespace Lexmoor
