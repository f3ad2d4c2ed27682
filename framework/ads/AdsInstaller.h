#pragma once

// Puts the framework for adverts together. A network only binds its `IAdProvider` and its services, and those as the
// observers that they are: they are made, heard, and set up at the start, without further code. Whoever is bound as a
// listener of AdListeners.h hears all networks.

#include "framework/ads/AdServices.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/startup/steps/IGameLoadingService.h"

namespace Brindle::Ads {

class AdsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// Keeps the placements of the bound `IAdPlacementConfigProvider` loaded.
        bool PreloadEnabled = false;
        int PreloadRetryDelaySecs = 60;
        int LoadedCheckIntervalSecs = 120;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

/// The step of the start that sets the networks up. It doesn't wait for them.
class AdsLoadingService : public Object, public GameLoading::IGameLoadingService {
public:
    void AddProvider(IAdProvider* provider);

    std::string OperationName() const override { return "ads"; }
    Task<> Load() override;

private:
    std::vector<IAdProvider*> _providers;
};

} // namespace Brindle::Ads
