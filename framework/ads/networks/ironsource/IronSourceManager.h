#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/LegalConsent.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "platform/ads/AdMediation.h"

namespace Brindle::Login {
class IUserAgreementService;
class IUserService;
} // namespace Brindle::Login

namespace Brindle::Ads::IronSource {

inline constexpr char kProviderName[] = "ironSource";

struct IronSourceSettings {
    std::string AppKey;
    std::vector<AdType> AdTypes;
    /// The network loads rewarded videos by itself.
    bool AutomaticRewardedAdLoading = false;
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

    std::string ProviderName() const override { return kProviderName; }
    void Setup() override;
    void AddProviderListener(IAdProviderListener* listener) override { _providerListeners.Add(listener); }
    void AddRevenueListener(IAdRevenueListener* listener) override { _revenueListeners.Add(listener); }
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

    bool _isReady = false;
    ListenerList<IAdProviderListener> _providerListeners;
    ListenerList<IAdRevenueListener> _revenueListeners;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::Ads::IronSource
