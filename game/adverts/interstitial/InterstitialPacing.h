#pragma once

#include <cstdint>
#include <optional>

namespace Lexmoor {

class InterstitialsFrequencyModel;

/// Counts the levels between two adverts of one source. Nothing of it is saved.
class InterstitialPacing {
public:
    /// Times are in seconds, by any clock. Without tiers an advert may always come.
    void Restart(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now);
    void OnLevelEnded() { ++_levels; }
    void OnShown(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now);

    /// A video may load one level before it may show.
    bool IsDue(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now, bool isLoading) const;

private:
    void BeginCooldown(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now);

    int _levels = 0;
    int _shown = 0;
    std::optional<std::int64_t> _cooldownEnd;
};

} // namespace Lexmoor
