/*
 * Reads the table of box looks and answers lookups in it. Parse rebuilds the map and the globals
 * from the config, and RewardsAssetManager reads that same model through a pointer, so a lookup
 * sees the latest parse.
 */
#include "game/rewards/box/RewardsVisuals.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/config/TableRows.h"

#include "framework/dependency/Injector.h"

namespace Lexmoor {

bool RewardsVisualsModel::DoubleRewardsActive() const { return _globals.GetValue("double_rewards_active").ToBool(); }

float RewardsVisualsModel::DelayCloseButtonAppearanceWhenDoubleRewards() const {
    return _globals.GetValue("delay_close_button_when_double").ToFloat();
}

void RewardsVisualsModel::Parse(const AttrDic& config) {
    const AttrDic table = config["rewards_visuals"].AsDic();
    RewardsVisuals.clear();
    ForEachRow("rewards_visuals", table["rewards_config"], [this](const AttrDic& row) {
        const float scale = row.GetValue("skeletal_animation_scale").ToFloat();
        const RewardSingleVisualModel box{
            .BoxId = row.GetValue("id").ToString(),
            .IconBoxOpened = row.GetValue("icon_opened").ToString(),
            .IconBoxClosed = row.GetValue("icon_closed").ToString(),
            .SkeletalAssets = SkeletalAssetData(row["skeletal_asset"].AsDic()),
            .SkeletalAnimationScale = scale == 0 ? 1 : scale, // nobody would see it
            .SkeletalAnimationYOffset = row.GetValue("skeletal_anim_y_offset").ToInt(),
        };
        // emplace leaves an existing entry alone, which is what makes the first of two rows count.
        RewardsVisuals.emplace(box.BoxId, box);
    });
    _globals = ConfigParser::ParseGlobalJson(table["globals"]);
}

const RewardSingleVisualModel& RewardsAssetManager::GetRewardDataById(const std::string& id) const {
    // Static, so that a reference to it can be returned when not even the default box is there.
    static const RewardSingleVisualModel kNone;
    const auto& boxes = _visuals->RewardsVisuals;
    // An empty id is treated as unknown, even if a row without an id has got into the map.
    const auto found = boxes.find(!id.empty() && boxes.contains(id) ? id : kDefaultId);
    return found == boxes.end() ? kNone : found->second;
}

void RewardsAssetManager::InjectMembers(Dependency::Injector& injector) { injector.Required(_visuals); }

} // namespace Lexmoor
