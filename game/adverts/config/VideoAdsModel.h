#pragma once

// The table "ads_v2": which adverts show from which level on, how often, and what they give. It has several
// configurations; each changes the "default" one key by key, and "globals" says which one a player gets.

#include "game/adverts/config/InterstitialsFrequencyModel.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/model/Sections.h"
#include "game/model/config/ConfigModel.h"

#include "framework/dependency/IInjectable.h"

#include <map>

namespace Lexmoor {

class IGameVideoAdsManager;

class VideoAdsModel {
public:
    VideoAdsModel() = default;
    VideoAdsModel(const AttrDic& data, const VideoAdsModel* defaults);

    /// The empty value where the default configuration has none either.
    Attr GetAdsGlobal(std::string_view key) const { return _data[key]; }
    /// None for a source that isn't paced by levels.
    const InterstitialsFrequencyModel* Frequency(AdsSource source) const;

private:
    AttrDic _data;
    std::map<AdsSource, InterstitialsFrequencyModel> _frequencyModels;
};

class VideoAdsModelCollection : public Object,
                                public IConfigSection,
                                public IAdsGlobals,
                                public Dependency::IInjectable {
public:
    /// The player's configuration. It changes with a load, and when the player's campaign becomes known: don't keep it.
    const VideoAdsModel& AdsModel() const;

    template <class T>
    T Get(std::string_view key) const {
        return ReadAs<T>(GetAdsGlobal(key));
    }

    Attr GetAdsGlobal(std::string_view name) const override { return AdsModel().GetAdsGlobal(name); }
    bool AreSurveysAvailable() const override;

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// Or none.
    const VideoAdsModel* Find(const std::string& name) const;

    PlayerModel* _player = nullptr;

    std::map<std::string, VideoAdsModel> _configs;
    VideoAdsModel _default;
    std::string _forcedConfig;
    std::string _suggestedConfig;
    /// By media source and by campaign.
    std::map<std::string, std::string> _idToConfig;
};

} // namespace Lexmoor
