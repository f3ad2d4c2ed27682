/*
 * Holds the looks of reward boxes by id and hands them out to the code that shows boxes. The
 * config section owns the data; the lookup borrows it through an injected pointer, which is null
 * until InjectMembers has run.
 */
#pragma once

// The looks of reward boxes: the table "rewards_visuals".

#include "game/model/Sections.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

struct RewardSingleVisualModel {
    std::string BoxId;
    std::string IconBoxOpened;
    std::string IconBoxClosed;
    SkeletalAssetData SkeletalAssets;
    // Parse turns a 0 from the table into 1, so a row that was read never has 0 here.
    float SkeletalAnimationScale = 0;
    int SkeletalAnimationYOffset = 0;
};

class RewardsVisualsModel : public Object, public IConfigSection {
public:
    /// Of two rows with one id the first counts.
    std::map<std::string, RewardSingleVisualModel> RewardsVisuals;

    Attr GetGlobal(std::string_view name) const { return _globals[name]; }
    bool DoubleRewardsActive() const;
    float DelayCloseButtonAppearanceWhenDoubleRewards() const;

    void Parse(const AttrDic& config) override;

private:
    AttrDic _globals;
};

/// An unknown id means box "1". Where the table lacks that too, all is empty.
class RewardsAssetManager : public Object, public Dependency::IInjectable {
public:
    static constexpr char kDefaultId[] = "1";

    // The reference points into the model's map, which the next Parse clears, so don't keep it
    // beyond that.
    const RewardSingleVisualModel& GetRewardDataById(const std::string& id) const;
    const RewardSingleVisualModel& DefaultData() const { return GetRewardDataById(kDefaultId); }
    // The fallback works on whole rows: a box that is found but names no icon gives an empty
    // string, not the icon of box "1".
    std::string GetRewardBoxClosedIconById(const std::string& id) const { return GetRewardDataById(id).IconBoxClosed; }
    std::string GetRewardBoxOpenedIconById(const std::string& id) const { return GetRewardDataById(id).IconBoxOpened; }
    std::string DefaultBoxClosedIcon() const { return DefaultData().IconBoxClosed; }
    std::string DefaultBoxOpenedIcon() const { return DefaultData().IconBoxOpened; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    RewardsVisualsModel* _visuals = nullptr;
};

} // namespace Lexmoor
