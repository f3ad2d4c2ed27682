#pragma once

#include "framework/ads/legacy/AdTypes.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Ads::Legacy {

class LegacyAdsManager : public Object, public Dependency::IInjectable {
public:
    // Of any type. A show that fails is finished, too.
    Event<> AdStarted;
    Event<> AdFinished;

    /// Brings every type to work whose network is ready. The others follow when theirs is.
    void Initialize();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void ListenToTypes();

    std::vector<BaseLegacyAdType*> _adTypes;
};

/// Binds the types of adverts.
class LegacyAdsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool Banners = true;
        bool Interstitials = true;
        bool Rewarded = true;
        bool OfferWalls = true;
        bool SurveyWalls = true;
        bool Audio = true;
        /// The types of adverts come to work with their networks; else when the manager is initialized.
        bool AutoEnable = true;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    template <class AdType, class Listener>
    void BindAdType(Dependency::IBindingContainer& container, bool isEnabled) const;
};

} // namespace Brindle::Ads::Legacy
