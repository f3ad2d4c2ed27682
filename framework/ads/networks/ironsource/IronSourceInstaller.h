#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Ads::IronSource {

class IronSourceInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        std::string AndroidAppKey;
        /// The network loads rewarded videos by itself.
        bool AutomaticRewardedAdLoading = false;
        bool EnableRewardedAds = false;
        bool EnableInterstitials = false;
        bool EnableOfferWalls = false;
        bool EnableBanners = false;
        /// How long a reward may come after its video was closed, in seconds.
        float RewardTimeout = 2;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Ads::IronSource
