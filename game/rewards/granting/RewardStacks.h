#pragma once

// Lists of rewards of which each comes once, in random order, before any comes again.

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include <map>
#include <optional>

namespace Lexmoor {

struct IdentifiedReward {
    int Id = 0;
    ResourcePool Reward;
    std::string IdVisuals;
};

class GameModelRewardStacks : public Object, public IConfigSection {
public:
    /// The stacks are "daily_puzzle" and "multiplayer_reward"; any other is empty.
    std::vector<IdentifiedReward> GetRewards(const std::string& stackId) const;

    void Parse(const AttrDic& config) override;

private:
    std::map<std::string, std::vector<IdentifiedReward>> _stacks;
};

class PlayerModelRewardStackStates : public Object, public IPlayerSection {
public:
    std::vector<int>& GetClaimedList(const std::string& stackId) { return _claimed[stackId]; }
    bool HasBeenClaimed(const std::string& stackId, const IdentifiedReward& reward);
    void OnRewardClaimed(const std::string& stackId, const IdentifiedReward& reward);
    void StartNewSeries(const std::string& stackId) { GetClaimedList(stackId).clear(); }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;

private:
    std::map<std::string, std::vector<int>> _claimed;
};

namespace RewardStackHelper {

/// Keep what is drawn while it is on offer: the next draw may give another.
std::optional<IdentifiedReward> GetNextReward(const std::string& stackId, PlayerModel& player, const GameModel& game);
void OnRewardClaimed(const std::string& stackId, const IdentifiedReward& reward, PlayerModel& player);

} // namespace RewardStackHelper
} // namespace Lexmoor
