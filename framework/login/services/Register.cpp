/*
 * Enters the login's installers, its button style and its confirmation view into the registry,
 * each under a text name.
 */
#include "framework/login/services/Register.h"

#include "framework/login/services/legal/ConsentSources.h"
#include "framework/login/services/legal/LegalConsentService.h"
#include "framework/login/services/legal/UserAgreementDelegate.h"
#include "framework/login/services/linking/EngineLink.h"
#include "framework/login/services/linking/LoginButtons.h"

#include "engine/assets/Registry.h"

namespace Brindle::Login {

// The names are written by hand and leave out the namespace. Renaming or moving a class therefore
// doesn't change its registered name, and whatever refers to it by that name must agree with the
// string here.
void RegisterLogin(Registry& registry) {
    registry.Add<AdTracking::AdTrackingInstaller>("AdTrackingInstaller");
    registry.Add<EngineLinkInstaller>("EngineLinkInstaller");
    registry.Add<LegalConsent::LegalConsentServiceInstaller>("LegalConsentServiceInstaller");
    registry.Add<LoginButtonStyle>("LoginButtonStyle");
    registry.Add<UserAgreement::UserAgreementConfirmationViewController>("UserAgreementConfirmationViewController");
    registry.Add<UserAgreement::UserAgreementPopupInstaller>("UserAgreementPopupInstaller");
}

} // namespace Brindle::Login
