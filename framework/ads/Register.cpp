/*
 * Adds the advert installers and the mock views to the engine's registry, each under a text name.
 */
#include "framework/ads/Register.h"

#include "framework/ads/AdsInstaller.h"
#include "framework/ads/legacy/LegacyAdsInstaller.h"
#include "framework/ads/mock/MockAdServices.h"
#include "framework/ads/networks/audiencenetwork/FbAudienceNetwork.h"
#include "framework/ads/networks/audiomob/AudioMob.h"
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"
#include "framework/ads/networks/tapresearch/TapResearch.h"

#include "engine/assets/Registry.h"

namespace Brindle::Ads {

// Each type is paired by hand with its class name, without the namespace. Template argument and
// text have to be changed together, as the compiler doesn't compare them.
void RegisterAds(Registry& registry) {
    registry.Add<AdsInstaller>("AdsInstaller");
    registry.Add<Legacy::LegacyAdsInstaller>("LegacyAdsInstaller");
    registry.Add<IronSource::IronSourceInstaller>("IronSourceInstaller");
    registry.Add<TapResearch::TapResearchInstaller>("TapResearchInstaller");
    registry.Add<AudioMob::AudioMobInstaller>("AudioMobInstaller");
    registry.Add<FBAudienceNetwork::FBAudienceNetworkInstaller>("FBAudienceNetworkInstaller");
    // The mocks are added on every call, with no build or platform condition.
    registry.Add<MockAdsInstaller>("MockAdsInstaller");
    registry.Add<MockAdView>("MockAdView");
    registry.Add<MockBannerAdView>("MockBannerAdView");
}

} // namespace Brindle::Ads
