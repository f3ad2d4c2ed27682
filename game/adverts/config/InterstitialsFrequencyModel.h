#pragma once

#include "game/Forward.h"

#include "framework/core/attributes/AttrList.h"

#include <vector>

namespace Lexmoor {

/// How often adverts come on some levels.
struct InterstitialFrequency {
    // Both levels are included.
    int FirstLevel = 1;
    int LastLevel = 1000001;
    /// In seconds. When they are over an advert may come, however few levels were played; 0 for never.
    int Cooldown = 240;
    /// The levels to finish before the first advert, the second and so on. The last one repeats.
    std::vector<int> ShowIntervals = {1, 3};
};

/// Where tiers overlap, the first one counts.
class InterstitialsFrequencyModel {
public:
    explicit InterstitialsFrequencyModel(const Attr& tiers);

    /// The default one, with an error in the log, for a level without a tier.
    InterstitialFrequency GetTier(int level) const;
    int GetCooldown(int level) const { return GetTier(level).Cooldown; }
    int GetVideoShowInterval(int index, int level) const;

private:
    std::vector<InterstitialFrequency> _tiers;
};

} // namespace Lexmoor
