#pragma once

#include "game/model/resources/ResourcePool.h"

#include <memory>
#include <optional>

namespace Lexmoor {

class LevelRewardModel;

/// Which levels of a mode carry a reward, and what it is.
class LevelRewardProvider {
public:
    virtual ~LevelRewardProvider() = default;

    virtual std::vector<int> GetLevelsWithRewardsPending(int fromLevelId, int toLevelId) = 0;
    virtual bool LevelHasRewardPending(int level) = 0;
    /// What the level's model holds.
    virtual std::optional<ResourcePool> GetReward(int level);
    virtual std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) = 0;
    virtual void OnRewarded(int level) = 0;
    virtual bool ShowRewardsInMap() = 0;
};

/// For modes without level rewards: asking for one is logged.
class DefaultLevelRewardProvider : public LevelRewardProvider {
public:
    std::vector<int> GetLevelsWithRewardsPending(int, int) override { return {}; }
    bool LevelHasRewardPending(int) override { return false; }
    std::optional<ResourcePool> GetReward(int level) override;
    std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) override;
    void OnRewarded(int) override {}
    bool ShowRewardsInMap() override { return false; }
};

/// A level's reward, as the player's stars reach it.
struct StarReward {
    int Stars = 0;
    /// The stars of the last reward before this one.
    int PassedStars = 0;
    std::shared_ptr<const LevelRewardModel> Model;
};

/// The next one for a player with so many stars.
std::optional<StarReward> NextStarReward(LevelRewardProvider& rewards, int stars);

} // namespace Lexmoor
