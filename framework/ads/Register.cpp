#include "framework/ads/Register.h"

#include "framework/ads/AdsInstaller.h"
#include "framework/ads/legacy/LegacyAdsInstaller.h"
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::Ads {

void RegisterAds(Registry& registry) {
    registry.Add<AdsInstaller>("AdsInstaller");
    registry.Add<Legacy::LegacyAdsInstaller>("LegacyAdsInstaller");
    registry.Add<IronSource::IronSourceInstaller>("IronSourceInstaller");
}

} // namespace Brindle::Ads
