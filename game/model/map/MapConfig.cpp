/*
 * Reads the rows of a map and the rewards of its levels out of one configuration table. Rewards
 * are kept by level number and handed out as shared models, so entries that others add to them for
 * display show up for all who look them up here. Avatars can be added later, also to levels that
 * the table gives nothing.
 */
#include "game/model/map/MapConfig.h"

#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

namespace Lexmoor {

MapConfig::MapConfig(const AttrDic& dataDictionary, std::string_view mapConfigKey, std::string_view mapTabKey) {
    const AttrDic table = dataDictionary[mapConfigKey].AsDic();
    for (const Attr& data : table[mapTabKey].AsList()) {
        const AttrDic row = data.AsDic();
        MapCellConfigs.push_back({
            .MapName = row.GetValue("map_name").ToString(),
            .PlaceName = row.GetValue("place_name").ToString(),
            .NodeImage = row.GetValue("node_image").ToString(),
            .BackgroundImage = row.GetValue("background_image").ToString(),
            .BackgroundThumbnail = row.GetValue("background_thumbnail").ToString(),
            .BackgroundParticles = row.GetValue("particles").ToString(),
            .Path = row.GetValue("path").ToString(),
            .LevelImages = row["level_image_paths"].AsList().ToList<std::string>(),
            .ReleaseDateTimestamp = row.GetValue("release_date").ToLong(),
        });
    }
    ParseLevelRewardsData(table["level_rewards"], _levelRewards);
}

std::shared_ptr<LevelRewardModel> MapConfig::GetLevelRewardModel(int levelNumber) const {
    const auto found = _levelRewards.find(levelNumber);
    return found == _levelRewards.end() ? nullptr : found->second;
}

void MapConfig::AddAvatarReward(int levelNumber, const std::string& image) {
    // The lookup inserts a null entry for an unknown level, which has to be filled at once:
    // `LevelHasReward` goes by the key alone.
    auto& reward = _levelRewards[levelNumber];
    if (!reward)
        reward = std::make_shared<LevelRewardModel>(levelNumber, ResourcePool(), "1");
    reward->AddAvatarReward(image);
}

int MapConfig::ParseLevelRewardsData(const Attr& rows, LevelRewards& levelRewards) {
    int lastLevel = 0;
    ForEachRow("level_rewards", rows, [&](const AttrDic& row) {
        const int level = row.GetValue("level").ToInt();
        const ResourcePool reward = ResourcePoolParser::Parse(row["reward"]);
        // The first row of a level wins, also over rows from an earlier call with the same map.
        // Only rows that are taken raise the result: levels 5, 10, 10 and an empty 20 leave two
        // rewards and give 10, and with no row taken it is 0.
        if (reward.IsEmpty()) {
            Log::e("Error: Invalid reward for map level " + std::to_string(level));
        } else if (levelRewards.contains(level)) {
            Log::e("Error: Duplicated reward for map level " + std::to_string(level));
        } else {
            levelRewards[level] =
                std::make_shared<LevelRewardModel>(level, reward, row.GetValue("reward_visuals_id").ToString());
            lastLevel = std::max(lastLevel, level);
        }
    });
    return lastLevel;
}

} // namespace Lexmoor
