/*
 * Builds the advert configurations from the "ads_v2" table and picks the one for the current
 * player. Parse makes the default first, then lays each named configuration over it, and last
 * reads the globals, which hold names of configurations. AdsModel makes its choice anew with each
 * call, so a change in the player's marketing data takes effect without another Parse.
 */
#include "game/adverts/config/VideoAdsModel.h"

#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/UnknownNames.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

constexpr char kDefaultConfigKey[] = "default";
constexpr char kGlobalsConfigKey[] = "globals";

// Ties a config key to the advert source it paces. Frequency returns null for a source that isn't
// in this table.
constexpr std::pair<const char*, AdsSource> kFrequencies[] = {
    {"interstitial_videos_saga_map_frequency_conditions", AdsSource::PushLevelEnd},
    {"interstitial_videos_multiplayer_frequency_conditions", AdsSource::PushLevelEndMultiplayer},
    {"interstitial_videos_trivia_frequency_buckets_conditions", AdsSource::PushLevelEndTrivia},
    {"interstitial_audios_middle_level_frequency_buckets_conditions", AdsSource::AudioMiddleLevel},
    {"interstitial_videos_wordrow_frequency_buckets_conditions", AdsSource::PushLevelEndWordRow}};

} // namespace

VideoAdsModel::VideoAdsModel(const AttrDic& data, const VideoAdsModel* defaults) {
    // The defaults go in first so that own keys replace them: {a: 1, b: 2} under {b: 5} gives {a:
    // 1, b: 5}. A value is replaced whole, not merged inside.
    if (defaults)
        for (const auto& [key, value] : defaults->_data)
            _data.Set(key, value);
    for (const auto& [key, value] : data)
        _data.Set(key, value);

    // Works on the merged data, so a configuration that leaves a frequency out still gets the
    // default one. Only the default itself is built without defaults, so a gap is reported once
    // and not again for each configuration.
    for (const auto& [key, source] : kFrequencies) {
        if (_data.ContainsKey(key))
            _frequencyModels.emplace(source, _data[key]);
        else if (!defaults)
            Log::e(std::string("Default value for [") + key + "] NOT SET");
    }
}

const InterstitialsFrequencyModel* VideoAdsModel::Frequency(AdsSource source) const {
    const auto found = _frequencyModels.find(source);
    return found == _frequencyModels.end() ? nullptr : &found->second;
}

void VideoAdsModelCollection::InjectMembers(Dependency::Injector& injector) { injector.Required(_player); }

void VideoAdsModelCollection::Parse(const AttrDic& config) {
    // Drops the former load first, so a table without a default leaves nothing old behind when
    // Parse returns early.
    _configs.clear();
    _default = {};
    _forcedConfig.clear();
    _suggestedConfig.clear();
    _idToConfig.clear();

    const AttrDic ads = config["ads_v2"].AsDic();
    if (!ads.ContainsKey(kDefaultConfigKey))
        return Log::e("Ads default config NOT FOUND!!!!");
    // Has to be ready before the loop, which builds the other configurations on top of it.
    _default = VideoAdsModel(ConfigParser::ParseGlobalJson(ads[kDefaultConfigKey]), nullptr);
    for (const auto& [name, table] : ads)
        if (name != kDefaultConfigKey && name != kGlobalsConfigKey)
            _configs.try_emplace(std::string(name), ConfigParser::ParseGlobalJson(table), &_default);
    for (const auto& [key, value] : ConfigParser::ParseGlobalJson(ads[kGlobalsConfigKey])) {
        const std::string name = value.AsValue().ToString();
        // Checked once all configurations exist. A wrong name is reported but still stored;
        // AdsModel finds nothing under it and moves on to its next candidate.
        if (!name.empty() && !Find(name)) {
            Log::e("CONFIG [" + name + "] NOT FOUND");
            NoteUnknownName(name, _configs, [](const auto& config) { return config.first; });
        }
        if (key == "forced_config")
            _forcedConfig = name;
        else if (key == "suggested_config")
            _suggestedConfig = name;
        else
            _idToConfig[key] = name;
    }
}

// Tries the forced name, then the ones mapped from media source and campaign, then the suggested
// one, and takes the first that exists. If nothing is forced, the media source has no entry and
// the campaign maps to "b", then "b" wins over the suggestion.
const VideoAdsModel& VideoAdsModelCollection::AdsModel() const {
    const auto mapped = [this](const std::string& id) {
        const auto found = id.empty() ? _idToConfig.end() : _idToConfig.find(id);
        return found == _idToConfig.end() ? std::string() : found->second;
    };
    for (const std::string& name :
         {_forcedConfig, mapped(_player->MarketingMediaSource), mapped(_player->MarketingCampaign), _suggestedConfig})
        if (const VideoAdsModel* model = Find(name))
            return *model;
    return _default;
}

const VideoAdsModel* VideoAdsModelCollection::Find(const std::string& name) const {
    // The default isn't kept in _configs, so its name is answered here. Forcing "default"
    // therefore works and overrides a campaign's configuration.
    if (name == kDefaultConfigKey)
        return &_default;
    const auto found = _configs.find(name);
    return found == _configs.end() ? nullptr : &found->second;
}

// The switch is read from the player's own configuration. The gateway is looked up at the time of
// the call, as it isn't among the injected members.
bool VideoAdsModelCollection::AreSurveysAvailable() const {
    return Service<IGameVideoAdsManager>().SurveyWallState() == AdTypeState::Idle &&
           LXResourcesUtils::GetResource(*_player, ResourceType::NO_ADS) == 0 && Get<bool>("surveys_enabled");
}

} // namespace Lexmoor
