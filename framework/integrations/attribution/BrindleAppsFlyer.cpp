/*
 * Connects the attribution client to the listeners of the program. Setup stores the settings,
 * injection fills the client, and Init then starts the connection with this object as the receiver
 * of the answers. Conversion answers go out twice, first as raw text and then parsed. The tracker
 * shares the same client type and is a raw listener itself: it names the user, starts the client
 * and hands the raw text on to the marketing listeners.
 */
#include "framework/integrations/attribution/BrindleAppsFlyer.h"

#include "framework/dependency/Injector.h"
#include "framework/integrations/push/IPushNotificationsServices.h"
#include "framework/login/IUserService.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::AppsFlyer {

void BrindleAppsFlyer::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Optional(_pushNotifications);
    // Init reads both the injected members and the settings, so Setup has to run before the
    // injector calls it.
    injector.Initializer<&BrindleAppsFlyer::Init>(this);
}

void BrindleAppsFlyer::Setup(std::string appsFlyerKey, std::string oneLinkId, bool debugMode, std::string appId,
                             std::vector<std::string> oneLinkCustomDomains) {
    _appsFlyerKey = std::move(appsFlyerKey);
    _oneLinkId = std::move(oneLinkId);
    _debugMode = debugMode;
    _appId = std::move(appId);
    _oneLinkCustomDomains = std::move(oneLinkCustomDomains);
}

// Debug mode is switched on before the client is initialized, so that it already holds during that
// call. An empty link id or domain list is not passed on at all.
void BrindleAppsFlyer::Init() {
    if (_debugMode)
        _client->SetDebug(true);
    _client->Init(_appsFlyerKey, _appId, *this);
    if (!_oneLinkId.empty())
        _client->SetInviteOneLinkId(_oneLinkId);
    if (!_oneLinkCustomDomains.empty())
        _client->SetOneLinkCustomDomains(_oneLinkCustomDomains);
    _links = _client->linkReceived.Subscribe(Bind<&BrindleAppsFlyer::OnDeepLinkReceived>(this));
    if (_debugMode)
        _client->UseUninstallSandbox();
    // The push service is optional; without it no uninstall token reaches the client.
    if (_pushNotifications)
        _pushNotifications->RegisterForRemoteToken(
            [this](const std::string& token) { _client->UpdateUninstallToken(token); });
}

// The exchange stores the new value and yields the old one, so the client is called only when the
// mode really changes.
void BrindleAppsFlyer::SetDebugMode(bool isOn) {
    if (std::exchange(_debugMode, isOn) != isOn)
        _client->SetDebug(isOn);
}

// Raw listeners are told before parsing, so text that cannot be parsed still reaches them. During
// their call ConversionData() still shows the previous answer.
void BrindleAppsFlyer::OnConversionDataSuccess(const std::string& json) {
    _rawConversionListeners.Tell(&IAppsFlyerRawConversionListener::OnConversionSuccess, json);
    _conversionData.LoadJson(json);
    _conversionListeners.Tell(&IAppsFlyerConversionListener::OnConversionSuccess, _conversionData);
}

// A failure leaves _conversionData untouched, so the last successful answer stays readable.
void BrindleAppsFlyer::OnConversionDataFail(const std::string& error) {
    _rawConversionListeners.Tell(&IAppsFlyerRawConversionListener::OnConversionFailure, error);
    _conversionListeners.Tell(&IAppsFlyerConversionListener::OnConversionFailure, error);
}

void BrindleAppsFlyer::OnInviteLinkGenerated(const std::string& link) {
    _inviteLinkListeners.Tell(&IAppsFlyerInviteLinkListener::OnInviteLinkSuccess, link);
}

void BrindleAppsFlyer::OnInviteLinkGeneratedFailure(const std::string& error) {
    _inviteLinkListeners.Tell(&IAppsFlyerInviteLinkListener::OnInviteLinkFailure, error);
}

void BrindleAppsFlyer::OnDeepLinkReceived(const AttributionLink& link) {
    // Listeners can rely on a link that was found and has a value; other results end here without
    // a call.
    if (link.status != AttributionLink::Status::Found || link.value.empty())
        return;
    _deepLinkListeners.Tell(&IAppsFlyerDeepLinkListener::OnDeepLink, link);
}

// --- The tracker -----------------------------------------------------------------------------------------------------

void AppsFlyerMarketingTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_userService);
}

// The user id and the anonymity choice are given before Start, so the client has them when it
// begins. The choice is passed as true or false, and is left alone while the user's Id is 0.
// Whether the installation is new plays no part here.
void AppsFlyerMarketingTracker::TrackInstall(bool) {
    _client->SetCustomerUserId(std::to_string(_userService->UserId()));
    if (const Login::LocalUser& user = *_userService->User(); user.Id != 0)
        _client->AnonymizeUser(user.IsAnonymous || user.IsUnderAgeOfConsent);
    _client->Start();
}

void AppsFlyerMarketingTracker::ConfigureLoginMarketing(Login::MarketingIds& ids) { ids.set_appsflyer(DeviceId()); }

void AppsFlyerMarketingTracker::OnConversionSuccess(const std::string& json) {
    _listeners.Tell(&Marketing::IConversionListener::OnConversionDataReceived, ServiceName, json);
}

} // namespace Brindle::AppsFlyer
