#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/LegalConsent.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "platform/ads/AdMediation.h"

#include <map>

namespace Brindle::Login {
class IUserAgreementService;
class IUserService;
} // namespace Brindle::Login

namespace Brindle::Ads::IronSource {

inline constexpr char kProviderName[] = "ironSource";

struct IronSourceSettings {
    std::string AppKey;
    /// None: the network takes all that its account has.
    std::optional<std::vector<AdType>> AdTypes;
    /// The network loads rewarded videos by itself.
    bool AutomaticRewardedAdLoading = false;

    std::string ToString() const;
};

/// For code around the set-up. Counts once it is bound.
class IIronSourceListener {
public:
    virtual ~IIronSourceListener() = default;
    /// May fill the segment.
    virtual void BeforeIronSourceSetup(AdMediation::Segment& /*segment*/) {}
    virtual void AfterIronSourceSetup() {}
    /// The network says that the player belongs to this segment.
    virtual void OnIronSourceSegmentReceived(const std::string& /*segmentName*/) {}
};

/// Where the network knows a placement by another name than its key. Counts once it is bound.
class IIronSourcePlacementConfigProvider {
public:
    virtual ~IIronSourcePlacementConfigProvider() = default;
    /// Empty for the key itself.
    virtual std::string GetPlacementName(AdType type, const std::string& key) const = 0;
};

/// Sets the mediation up, and tells it what the player allows.
class IronSourceManager : public Object,
                          public IAdProvider,
                          public IAdRevenueObserver,
                          public Login::LegalConsent::ILegalConsentListener,
                          public AppEvents::IWillGoBackgroundListener,
                          public AppEvents::IWasOnBackgroundListener,
                          public Dependency::IInjectable {
public:
    IronSourceSettings Settings;

    bool ServiceReady() const { return _isReady; }
    /// The network's name for a placement that is about to show.
    std::string UsePlacement(AdType type, const std::string& key);

    std::string ProviderName() const override { return kProviderName; }
    void Setup() override;
    void AddProviderListener(IAdProviderListener* listener) override { _providerListeners.Add(listener); }
    void AddRevenueListener(IAdRevenueListener* listener) override { _revenueListeners.Add(listener); }
    void AddListener(IIronSourceListener* listener) { _listeners.Add(listener); }
    void ValidateIntegration() override { _network->ValidateIntegration(); }
    void LaunchTestSuite() override { _network->LaunchTestSuite(); }

    void OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) override;
    int WillGoBackgroundPriority() const override { return 0; }
    void OnWillGoBackground() override { _network->OnApplicationPause(true); }
    int WasOnBackgroundPriority() const override { return 0; }
    void OnWasOnBackground() override { _network->OnApplicationPause(false); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnInitializationComplete();
    void OnImpression(const AdMediation::Impression& impression);

    AdMediation* _network = nullptr;
    Login::IUserService* _userService = nullptr;
    Login::LegalConsent::ILegalConsentService* _legalConsent = nullptr;
    Login::IUserAgreementService* _userAgreement = nullptr;
    IIronSourcePlacementConfigProvider* _placementConfig = nullptr;

    bool _isReady = false;
    ListenerList<IAdProviderListener> _providerListeners;
    ListenerList<IAdRevenueListener> _revenueListeners;
    ListenerList<IIronSourceListener> _listeners;
    /// By type and the network's name.
    std::map<std::pair<AdType, std::string>, std::string> _placementKeys;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::Ads::IronSource
