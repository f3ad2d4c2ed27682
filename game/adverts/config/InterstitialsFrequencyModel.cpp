/*
 * Reads the tiers of advert pacing from config rows and finds the one for a level. The rows keep
 * their order, because GetTier takes the first whose range fits.
 */
#include "game/adverts/config/InterstitialsFrequencyModel.h"

#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/logging/Log.h"

#include <algorithm>

namespace Lexmoor {

InterstitialsFrequencyModel::InterstitialsFrequencyModel(const Attr& tiers) {
    ForEachRow("ads_v2", tiers, [this](const AttrDic& data) {
        const AttrList levels = data["levels"].AsList();
        // ShowIntervals is emptied explicitly: its default of {1, 3} would otherwise stay in front
        // of the row's own values.
        InterstitialFrequency tier{.FirstLevel = levels.GetValue(0).ToInt(),
                                   .LastLevel = levels.GetValue(1).ToInt(),
                                   .Cooldown = data.GetValue("cooldown").ToInt(),
                                   .ShowIntervals = {}};
        for (const Attr& interval : data["frequency"].AsList())
            tier.ShowIntervals.push_back(interval.AsValue().ToInt());
        _tiers.push_back(std::move(tier));
    });
}

InterstitialFrequency InterstitialsFrequencyModel::GetTier(int level) const {
    for (const InterstitialFrequency& tier : _tiers)
        if (tier.FirstLevel <= level && level <= tier.LastLevel)
            return tier;
    Log::e("Interstitial tier for level " + std::to_string(level) +
           " was not found. Return default Interstitial Tier.");
    return {};
}

int InterstitialsFrequencyModel::GetVideoShowInterval(int index, int level) const {
    constexpr int kDefault = 3;
    const std::vector<int> intervals = GetTier(level).ShowIntervals;
    // With intervals {2, 4, 6}, index 1 gives 4, while index 5 is cut to 2 and gives 6. A tier
    // without intervals gives 3.
    return intervals.empty() ? kDefault : intervals[std::min<size_t>(static_cast<size_t>(index), intervals.size() - 1)];
}

} // namespace Lexmoor
