/*
 * Reads rewards through a level's reward model and finds the next reward that a number of stars
 * leads to. The default provider logs each such request and returns nothing.
 */
#include "game/rewards/granting/LevelRewardProvider.h"

#include "game/model/config/GameModel.h"
#include "game/model/map/LevelRewardModel.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"

namespace Lexmoor {

std::optional<ResourcePool> LevelRewardProvider::GetReward(int level) {
    const auto model = GetRewardModel(level);
    return model ? std::optional(model->Reward()) : std::nullopt;
}

std::optional<ResourcePool> DefaultLevelRewardProvider::GetReward(int level) {
    Log::e(Format("Error: Cannot give reward for invalid game mode {0}", level));
    return std::nullopt;
}

std::shared_ptr<const LevelRewardModel> DefaultLevelRewardProvider::GetRewardModel(int level) {
    Log::e(Format("Error: Cannot provide LevelRewardModel id for invalid game mode {0}", level));
    return nullptr;
}

// With 3 stars per level and rewards on levels 2 and 5, 10 stars make 3 full levels. The result is
// level 5 at 15 stars, with 6 stars passed.
std::optional<StarReward> NextStarReward(LevelRewardProvider& rewards, int stars) {
    constexpr int kLookAhead = 1000; // in levels: a mode without a reward so far ahead has none left
    constexpr int kStars = GameModel::kMostStarsPerLevel;
    const int reached = stars / kStars;
    int passed = reached;
    // Starts at the level just reached, so a reward there counts as passed. If none is found it
    // ends at 0, which gives 0 passed stars.
    while (passed >= 1 && !rewards.GetRewardModel(passed))
        --passed;
    for (int level = reached + 1; level <= reached + kLookAhead; ++level)
        if (const auto reward = rewards.GetRewardModel(level))
            return StarReward{.Stars = level * kStars, .PassedStars = passed * kStars, .Model = reward};
    return {};
}

} // namespace Lexmoor
