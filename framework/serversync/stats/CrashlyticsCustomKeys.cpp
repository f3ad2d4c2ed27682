/*
 * Attaches facts about the player, backend, network and service startup to crash reports.
 * Configure sets what is known at that moment and subscribes to later changes, and the listeners
 * then overwrite the same keys with newer values. Details of the player wait for the game to load,
 * while the user id is tried at once and again at each load.
 */
#include "framework/serversync/stats/CrashlyticsCustomKeys.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/backend/session/ConnectivityService.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Services.h"
#include "framework/login/IUserService.h"
#include "framework/login/User.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <utility>

namespace Brindle::Crash {

using Connectivity::ConnectivityStatus;
using Dependency::Services;

namespace {

std::string Word(bool isSo) { return isSo ? "True" : "False"; }

std::string NameOf(Login::Importance importance) {
    constexpr std::array kNames = {"Plankton", "Fish", "Dolphin", "Seal", "Whale", "KillerWhale"};
    // The number is the index, so the names must stay in the order of the enum's values: 2 gives
    // "Dolphin". A value past the table, such as 6, is reported as "6", and a negative one turns
    // into a huge index and is also printed as a number.
    const auto number = static_cast<size_t>(importance);
    return number < kNames.size() ? kNames[number] : std::to_string(importance);
}

} // namespace

void CrashlyticsCustomKeysProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_userService);
    injector.Required(_backendEnv);
    injector.Required(_connectivityChecker);
    injector.Required(_networkInfo);
}

void CrashlyticsCustomKeysProvider::Configure(ICrashReporterKeysHandler& handler) {
    // Comes first because the setters called below, and later the listeners, write through this
    // pointer. The handler therefore has to outlive them.
    _handler = &handler;
    SetUserInfo();
    SetListeners();
    SetupKeys();
    SetServicesInitializationStatus();
}

void CrashlyticsCustomKeysProvider::SetListeners() {
    _appEvents->GameWasLoaded().Add(Bind<&CrashlyticsCustomKeysProvider::SetUserInfo>(this));
    _appEvents->GameWasLoaded().Add(Bind<&CrashlyticsCustomKeysProvider::SetUserData>(this));
    _connectivity = _connectivityChecker->ConnectivityChange().Subscribe(
        Bind<&CrashlyticsCustomKeysProvider::SetConnectivityStatus>(this));
    _initialization = Services::Instance()->InitializationFailed.Subscribe(
        Bind<&CrashlyticsCustomKeysProvider::SetServicesInitializationStatus>(this));
}

void CrashlyticsCustomKeysProvider::Dispose() {
    _appEvents->GameWasLoaded().Remove(Bind<&CrashlyticsCustomKeysProvider::SetUserInfo>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&CrashlyticsCustomKeysProvider::SetUserData>(this));
    _connectivity.Reset();
}

void CrashlyticsCustomKeysProvider::SetupKeys() {
    using enum Hardware::INetworkInfoStatus;
    _handler->SetKey("backend_env", _backendEnv->Environment().Server);
    // The subscription reports only changes, so the first value is derived from the device's
    // network state. Wi-Fi and mobile data both count as connected, and any other state as
    // disconnected.
    const auto network = _networkInfo->Connectivity();
    SetConnectivityStatus(network == ReachableViaWiFi || network == ReachableViaWWAN
                              ? ConnectivityStatus::Connected
                              : ConnectivityStatus::Disconnected);
}

void CrashlyticsCustomKeysProvider::SetUserInfo() {
    // An id of 0 means that no user is known yet, and an id set earlier is left as it is.
    if (const std::uint64_t id = _userService->UserId())
        _handler->SetUserId(std::to_string(id));
}

void CrashlyticsCustomKeysProvider::SetUserData() {
    const Login::LocalUser& user = *_userService->User();
    if (user.Id == 0)
        return;
    _handler->SetKey("user_importance", NameOf(user.UserImportance));
    _handler->SetKey("user_registration_time", user.RegistrationTime.ToString("%m/%d/%Y %H:%M:%S"));
    _handler->SetKey("user_cheater", Word(user.IsCheater));
    // The flag remembers whether the last player had a category. If one with a category is
    // followed by one without, the key is overwritten with an empty value; at the next load
    // without one, both flags are false and the key is left alone.
    const bool hadCategory = std::exchange(_hasAdsCategory, !user.AdsCategory.empty()); // perhaps another player's
    if (hadCategory || _hasAdsCategory)
        _handler->SetKey("user_ads_category", user.AdsCategory);
}

void CrashlyticsCustomKeysProvider::SetConnectivityStatus(ConnectivityStatus status) {
    _handler->SetKey("connectivity_status", EnumName(status));
}

void CrashlyticsCustomKeysProvider::SetServicesInitializationStatus() {
    // Asks the services for their state instead of relying on the event, so the same method also
    // covers a failure that came before the subscription.
    _handler->SetKey("initialization_error", Word(Services::Instance()->DidFailToInitialize()));
}

void CrashlyticsCustomKeysInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<CrashlyticsCustomKeysProvider>().ToSingle();
    container.Bind<ICrashReporterKeysConfigurer>().ToLookup<CrashlyticsCustomKeysProvider>();
    container.Bind<Dependency::IDisposable>().ToLookup<CrashlyticsCustomKeysProvider>();
}

} // namespace Brindle::Crash
