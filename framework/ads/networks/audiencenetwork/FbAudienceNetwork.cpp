/*
 * Passes the player's privacy choices on to the network's Java settings class. The installer binds
 * one manager under both listener interfaces, so consent and tracking updates reach the same
 * object. Each update is forwarded as a static Java call, and nothing is remembered between them.
 */
#include "framework/ads/networks/audiencenetwork/FbAudienceNetwork.h"

#include "framework/dependency/Injector.h"
#include "framework/login/IUserAgreementService.h"

#include "platform/HostClasses.h"

namespace Brindle::Ads::FBAudienceNetwork {

using AdTracking::StatusType;

void FBAudienceNetworkInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<FbAudienceNetworkManager>().ToSingle();
    container.Bind<Login::LegalConsent::ILegalConsentListener>().ToLookup<FbAudienceNetworkManager>();
    container.Bind<AdTracking::IAdTrackingListener>().ToLookup<FbAudienceNetworkManager>();
}

void FBAudienceNetworkInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped: resolving is done so that the manager exists from the start.
    container.Resolve<FbAudienceNetworkManager>();
}

void FbAudienceNetworkManager::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_legalConsent);
    injector.Optional(_userAgreement);
}

void FbAudienceNetworkManager::OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) {
    // Without a consent service nothing is sent. An app for children that has no user agreement
    // service counts as having no age gate, so the player's age is passed on; with an age gate the
    // call is left out.
    if (_legalConsent && _legalConsent->AppTargetsChildren() && !(_userAgreement && _userAgreement->HasAgeGate()))
        JavaClass::Find(SettingsClassName).Call("setMixedAudience", options.UserIsUnderage);
}

void FbAudienceNetworkManager::OnAdTrackingUpdated(StatusType status) {
    // With no decision to pass on, the network's setting stays as it was.
    if (status == StatusType::NotDetermined || status == StatusType::NotApplicable)
        return;
    const JavaValue::Array options =
        status == StatusType::Authorized ? JavaValue::Array{std::string("LDU")} : JavaValue::Array();
    JavaClass::Find(SettingsClassName).Call("setDataProcessingOptions", MakeJavaList(options));
}

} // namespace Brindle::Ads::FBAudienceNetwork
