/*
 * Binds the service that hands consent options to its listeners, and reads the flag that it is
 * built with.
 */
#include "framework/login/services/legal/LegalConsentService.h"

#include "engine/base/Fields.h"

namespace Brindle::Login::LegalConsent {

void LegalConsentServiceInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The service copies the flag when it is made, so the fields have to be read before; a later
    // change doesn't reach it.
    container.Bind<LegalConsentService>().ToMethod(
        [this] { return std::make_unique<LegalConsentService>(AppTargetsChildren); });
    container.Bind<ILegalConsentService>().ToLookup<LegalConsentService>();
    container.Listen<LegalConsentService, ILegalConsentListener>().Then(
        [](auto&, LegalConsentService* service, ILegalConsentListener* listener) { service->AddListener(listener); });
}

void LegalConsentServiceInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("appTargetsChildren", AppTargetsChildren);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Login::LegalConsent
