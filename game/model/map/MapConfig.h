#pragma once

#include "game/model/Sections.h"
#include "game/model/map/LevelRewardModel.h"

#include <cstdint>

namespace Lexmoor {

/// The rows of a map and the rewards of its levels. The campaign's is a section: `game.Get<MapConfig>()`.
class MapConfig : public Object, public IConfigSection {
public:
    static constexpr const char* MapConfigKey = "map_v3";
    static constexpr const char* MapTabKey = "map";
    static constexpr const char* EventsMapConfigKey = "events_maps";

    struct MapCellConfig {
        /// Neighbours with the same name are one location, or chapter.
        std::string MapName;
        /// The key of the name that players read.
        std::string PlaceName;
        std::string NodeImage;
        std::string BackgroundImage;
        std::string BackgroundThumbnail;
        std::string BackgroundParticles;
        std::string Path;
        std::vector<std::string> LevelImages;
        std::int64_t ReleaseDateTimestamp = 0;
    };

    MapConfig() = default;
    MapConfig(const AttrDic& dataDictionary, std::string_view mapConfigKey, std::string_view mapTabKey);
    void Parse(const AttrDic& config) override { *this = MapConfig(config, MapConfigKey, MapTabKey); }

    std::vector<MapCellConfig> MapCellConfigs;

    bool LevelHasReward(int levelNumber) const { return _levelRewards.contains(levelNumber); }
    /// 0 when no level has one.
    int LastLevelWithReward() const { return _levelRewards.empty() ? 0 : _levelRewards.rbegin()->first; }
    /// None for a level without one.
    std::shared_ptr<LevelRewardModel> GetLevelRewardModel(int levelNumber) const;
    void AddAvatarReward(int levelNumber, const std::string& image);

    /// Logs and skips rows without a reward and those of a level that has one. Gives the highest level of those taken.
    static int ParseLevelRewardsData(const Attr& rows, LevelRewards& levelRewards);

private:
    LevelRewards _levelRewards;
};

} // namespace Lexmoor
