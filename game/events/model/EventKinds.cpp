/*
 * Builds the levels and map of a level event from the configuration it carries, fetches a
 * tournament's pictures ahead of time, and finds and sums the prizes for a place.
 */
#include "game/events/model/EventKinds.h"

#include "game/model/levels/LevelCollections.h"
#include "game/model/map/MapConfig.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

std::shared_ptr<LevelModelCollection> LevelEventModel::MakeLevels(const std::string& language) const {
    const AttrDic levels = Tables["events_levels_v2"].AsDic();
    // With data models "spring" and language "fr" the key is "spring_fr"; if the table lacks it,
    // plain "spring" is read.
    const std::string translated = DataModels + "_" + language;
    return std::make_shared<LevelModelCollection>(
        levels[levels.ContainsKey(translated) ? translated : DataModels].AsList());
}

std::shared_ptr<MapConfig> LevelEventModel::MakeMap() const {
    return std::make_shared<MapConfig>(Tables, MapConfig::EventsMapConfigKey, Map);
}

void TournamentEventModel::PreDownloadAssets() const {
    auto* bundles = FindService<AssetBundleManager>();
    // Without a bundle manager nothing is fetched.
    if (!bundles)
        return;
    for (const std::string& picture :
         {EventBackgroundFinished, EventBackgroundPlaying, EventBigIcon, EventSmallIcon, EventCardBg, EventRibbon})
        bundles->DownloadPngAsyncRequestAndForget(picture);
    for (const std::string& picture : TutoImages)
        bundles->DownloadPngAsyncRequestAndForget(picture);
}

ResourcePool EventRewardsModel::Prize::Total() const {
    ResourcePool total;
    for (const ResourcePool& reward : Rewards)
        total.Add(reward);
    return total;
}

const EventRewardsModel::Prize* EventRewardsModel::RewardOf(int position, std::int64_t points) const {
    const auto prize =
        std::ranges::find_if(Prizes, [position](const Prize& each) { return each.Segment.Contains(position); });
    // Segments are tried in order, so where 1-3 and 3-5 overlap, place 3 gets the first. The
    // pointer leads into Prizes and lasts only as long as that list is unchanged.
    return points > 0 && prize != Prizes.end() ? &*prize : nullptr;
}

} // namespace Lexmoor
