/*
 * Declares the listener that turns advert revenue into analytics events, and the installer that
 * binds it and creates it at startup.
 */
#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::FirebaseAnalytics {
class IFirebaseAnalytics;
}

namespace Brindle::Ashcliff {

/// Tells the second analytics service what each impression of an advert has earned.
class AshcliffTracker : public Object, public Ads::IAdRevenueListener, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void OnAdRevenue(const Ads::AdTypeData& ad, const Ads::AdRevenueData& revenue) override;

private:
    // Null until InjectMembers has run. OnAdRevenue uses it without a check, so no report may come
    // in earlier.
    FirebaseAnalytics::IFirebaseAnalytics* _firebaseAnalytics = nullptr;
};

class AshcliffInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Ashcliff
