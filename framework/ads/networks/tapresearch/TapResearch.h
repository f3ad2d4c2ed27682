/*
 * Declares what ties one survey network to the advert framework: an installer with the settings, a
 * manager that sets the network up, and a service that answers loads and shows. Manager and
 * service each hold a pointer to a `SurveyNetwork`, and the service counts as ready once its
 * network is initialized. Requests come in under the game's placement keys, while the network has
 * its own identifiers, so the service translates in both directions. What is asked for waits in
 * `_show` and `_loads` while the network's events come in.
 */
#pragma once

// The wall of paid surveys.

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/ads/networks/PendingRequest.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/Installer.h"

#include "platform/ads/SurveyNetwork.h"

#include <map>

namespace Brindle::Login {
class IUserService;
}

namespace Brindle::Ads::TapResearch {

// Manager and service both report this name. `AdRouter::GetService` compares it with a placement's
// `ServiceName`, so a configuration must spell it in exactly this way.
inline constexpr char kProviderName[] = "tapresearch";

class TapResearchInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        std::string AndroidAppKey;
        /// For placements without a name of their own.
        std::string AndroidDefaultPlacementIdentifier;
        bool EnableSurveyWall = false;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

/// Where the network knows a placement by another identifier than its key. Counts once it is bound.
class ITapResearchPlacementConfigProvider {
public:
    virtual ~ITapResearchPlacementConfigProvider() = default;
    /// Empty for the key itself.
    virtual std::string GetPlacementIdentifier(AdType type, const std::string& placementKey) const = 0;
};

/// A survey wall that was closed for an error.
class TapResearchException : public Exception {
public:
    /// None for a placement that reports no error.
    static std::exception_ptr Create(const SurveyNetwork::Placement& placement);

    int ErrorCode() const { return _code; }

private:
    // Private, so that `Create` is the only way to an exception and can answer with none instead.
    explicit TapResearchException(const SurveyNetwork::Placement& placement)
        : Exception(placement.ErrorMessage), _code(placement.Code) {}

    int _code;
};

class TapResearchManager : public Object, public IAdProvider, public Dependency::IInjectable {
public:
    // `Setup` has no parameter for the key, so it has to be assigned before.
    std::string AppKey;

    std::string ProviderName() const override { return kProviderName; }
    void Setup() override;
    void AddProviderListener(IAdProviderListener* listener) override { _providerListeners.Add(listener); }
    void ValidateIntegration() override {}
    void LaunchTestSuite() override {}

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();

    SurveyNetwork* _network = nullptr;
    Login::IUserService* _userService = nullptr;
    ListenerList<IAdProviderListener> _providerListeners;
    Subscription _initialized;
};

/// The network loads its placements by itself; a load only waits until it has.
class TapResearchSurveyWallService : public Object,
                                     public ISurveyWallService,
                                     public ISurveyWallObserver,
                                     public Dependency::IDisposable,
                                     public Dependency::IInjectable {
public:
    std::string DefaultPlacementIdentifier;

    std::string ProviderName() const override { return kProviderName; }
    // Reads `_network` without a test for null, so nobody may ask before that pointer is set.
    bool ServiceReady() const override { return _network->IsInitialized(); }

    Task<bool> LoadSurveyWall(std::string placementKey, CancellationToken token) override;
    bool IsSurveyWallLoaded(const std::string& placementKey) const override;
    Task<> ShowSurveyWall(std::string placementKey, CancellationToken token) override;

    void Dispose() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    // Two keys may lead to one identifier, and then the later request counts: after "a" and then
    // "b" have asked for "x", `_placementMap` leads from "x" to "b".
    std::string IdentifierOf(const std::string& placementKey) const;
    // The way back from the network's identifier to the game's advert. It may answer nothing, and
    // a caller has to be ready for that.
    std::optional<AdData> AdOf(const std::string& identifier) const;
    void EndShow(const AdData* ad, const AdError& error);

    void OnPlacementReady(const SurveyNetwork::Placement& placement);
    void OnPlacementExpired(const std::string& identifier);
    void OnRewardsCollected(const std::vector<SurveyNetwork::Reward>& rewards);
    void OnOpened(const SurveyNetwork::Placement& placement);
    void OnDismissed(const SurveyNetwork::Placement& placement);

    SurveyNetwork* _network = nullptr;
    ITapResearchPlacementConfigProvider* _placementConfig = nullptr;
    // One slot for the whole service, whereas `_loads` has one for each string, so loads of
    // different placements can wait side by side.
    PendingRequest<void> _show;
    std::map<std::string, PendingRequest<bool>> _loads;
    /// The key that last asked for an identifier.
    std::map<std::string, std::string> _placementMap;
    std::map<std::string, bool> _placementAvailable;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::Ads::TapResearch
