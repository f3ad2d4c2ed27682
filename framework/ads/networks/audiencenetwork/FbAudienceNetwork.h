/*
 * Declares the installer and the manager that forward consent and tracking status to an advert
 * network. The installer registers itself for initialisation, at which point it has the manager
 * created; after that the manager acts only when a listener method is called.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/LegalConsent.h"

namespace Brindle::Login {
class IUserAgreementService;
}

namespace Brindle::Ads::FBAudienceNetwork {

class FBAudienceNetworkInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

/// Tells a network that the mediation serves how it may use the player's data. It shows no adverts itself.
class FbAudienceNetworkManager : public Object,
                                 public Login::LegalConsent::ILegalConsentListener,
                                 public AdTracking::IAdTrackingListener,
                                 public Dependency::IInjectable {
public:
    // Looked up by name while the program runs, so the compiler can't catch a misspelling.
    static constexpr const char* SettingsClassName = "com.facebook.ads.AdSettings";

    void OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) override;
    void OnAdTrackingUpdated(AdTracking::StatusType status) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Both services are optional and not owned. They stay null where the program binds none, so
    // test them before use.
    Login::LegalConsent::ILegalConsentService* _legalConsent = nullptr;
    Login::IUserAgreementService* _userAgreement = nullptr;
};

} // namespace Brindle::Ads::FBAudienceNetwork
