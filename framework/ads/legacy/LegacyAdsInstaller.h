#pragma once

#include "framework/ads/legacy/AdTypes.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Ads::Legacy {

class LegacyAdsManager : public Object, public Dependency::IInjectable {
public:
    /// Brings every type to work whose network is ready. The others follow when theirs is.
    void Initialize();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::vector<BaseLegacyAdType*> _adTypes;
};

/// Binds the types of adverts. They come to work with their networks.
class LegacyAdsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Ads::Legacy
