#include "game/rewards/granting/LevelRewardProvider.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "game/model/map/LevelRewardModel.h"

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

} // namespace Lexmoor
