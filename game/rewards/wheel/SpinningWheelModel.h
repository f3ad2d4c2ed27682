#pragma once

// The table "spinning_wheel": the wheels' themes, what lies on them, and their settings.
//
// A reward list also serves without a wheel: `GetWheelData(id, 8).Get()` draws one of its entries.

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"
#include "game/rewards/wheel/SpinningWheelTheme.h"

#include "framework/core/collections/WeightedList.h"

#include <map>
#include <memory>

namespace Lexmoor {

/// One slot. Later wins of the same slot may pay more.
class SpinningWheelEntry {
public:
    explicit SpinningWheelEntry(const AttrDic& row);
    AttrDic Serialize() const;

    /// Of the index nearest to `index`; the alternative one when the player may not get it, such as "no ads" twice.
    const ResourcePool& GetReward(int index) const;
    const ResourcePool& Reward() const { return GetReward(_incrementalIndex); }

    int IncrementalIndex() const { return _incrementalIndex; }
    double Weight() const { return _weight; }
    /// From 1 on the slot is always there; less is its weight in the draw for the places that are left.
    double AppearWeight() const { return _appearWeight; }
    bool Special() const { return _isSpecial; }

    /// Whether the slot has a further reward.
    bool OnRewardGiven() { return ++_incrementalIndex < static_cast<int>(_baseRewards.size()); }
    /// For logs.
    std::string ToString() const;

private:
    std::vector<ResourcePool> _baseRewards;
    ResourcePool _alternativeReward;
    double _weight = 0;
    double _appearWeight = 0;
    bool _isSpecial = false;
    int _incrementalIndex = 0;
};

using SpinningWheelEntryPtr = std::shared_ptr<SpinningWheelEntry>;
/// The slots from the top on, clockwise.
using SpinningWheelLayout = Collections::WeightedList<SpinningWheelEntryPtr>;
using SpinningWheelThemePtr = std::shared_ptr<const SpinningWheelTheme>;

class SpinningWheelModel : public Object, public IConfigSection {
public:
    /// Of every wheel.
    static constexpr int TOTAL_REWARDS = 8;
    static constexpr int DefaultCooldown = 86400;
    static constexpr int DefaultPremiumWheelUnlockLevel = 1;

    /// Empty for a list that is not there.
    SpinningWheelLayout GetWheelData(const std::string& rewardsId, int amountRewards) const;
    bool IsRewardsIdValid(const std::string& rewardsId) const { return _entries.contains(rewardsId); }

    // None while there is no theme of the kind.
    SpinningWheelThemePtr GetActiveTheme() const { return GetActiveTheme(_normalThemes); }
    SpinningWheelThemePtr GetVipTheme() const { return GetActiveTheme(_vipThemes); }
    /// Of the trivia wheel. An unknown id is logged, and gives theme 0.
    SpinningWheelThemePtr GetTheme(int id) const;

    // The settings.
    int CooldownFreeSpinningWheelTicket = DefaultCooldown; // seconds
    bool FreeSpinningButtonEnabled = false;
    bool AccumulateFreeSpinningWheelTickets = false;
    bool PremiumWheelEnabled = false;
    int PremiumWheelUnlockLevel = 0;
    bool ShowButtonAtEndLevel = false;
    std::string RewardsVisualId;
    bool AlwaysShowRewardInfo = false;
    bool AutoSpinOnOpen = false;
    float AutoSpinDelay = 0;

    void Parse(const AttrDic& config) override;

private:
    using Themes = std::vector<SpinningWheelThemePtr>;

    /// The first that runs now, else the first.
    static SpinningWheelThemePtr GetActiveTheme(const Themes& themes);
    void ReadEntries(const std::string& rewardsId, const Attr& rows);
    void AddTheme(SpinningWheelThemePtr theme, std::int64_t now);
    void ParseSettings(const AttrDic& settings);

    std::map<std::string, std::vector<SpinningWheelEntryPtr>> _entries;
    Themes _normalThemes, _vipThemes;
    std::map<int, SpinningWheelThemePtr> _triviaThemes;
};

} // namespace Lexmoor
