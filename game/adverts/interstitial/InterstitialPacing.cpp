/*
 * Tells when a source's next advert is due: after enough levels or once a cooldown has run out,
 * whichever comes first. Restart also clears the number of adverts shown, which helps to choose
 * the interval.
 */
#include "game/adverts/interstitial/InterstitialPacing.h"

#include "game/adverts/config/InterstitialsFrequencyModel.h"

namespace Lexmoor {

void InterstitialPacing::Restart(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now) {
    _levels = _shown = 0;
    BeginCooldown(tiers, level, now);
}

void InterstitialPacing::OnShown(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now) {
    _levels = 0;
    ++_shown;
    BeginCooldown(tiers, level, now);
}

void InterstitialPacing::BeginCooldown(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now) {
    const int cooldown = tiers ? tiers->GetCooldown(level) : 0;
    // Without a cooldown there must be no end time: an end at now + 0 would make an advert due at
    // once.
    _cooldownEnd = cooldown > 0 ? std::optional(now + cooldown) : std::nullopt;
}

bool InterstitialPacing::IsDue(const InterstitialsFrequencyModel* tiers, int level, std::int64_t now,
                               bool isLoading) const {
    const int interval = tiers ? tiers->GetVideoShowInterval(_shown, level) : 0;
    // With an interval of 3 and two levels ended, loading is due (2 + 1 >= 3), but showing waits
    // for a third level.
    return _levels + (isLoading ? 1 : 0) >= interval || (_cooldownEnd && now >= *_cooldownEnd);
}

} // namespace Lexmoor
