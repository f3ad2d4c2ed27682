#include "framework/serversync/stats/CrashlyticsCustomKeys.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/backend/session/ConnectivityService.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Services.h"
#include "framework/login/IUserService.h"
#include "framework/login/User.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::Crash {

using Connectivity::ConnectivityStatus;
using Dependency::Services;
using Provider = CrashlyticsCustomKeysProvider;

namespace {

std::string Word(bool isSo) { return isSo ? "True" : "False"; }

std::string NameOf(Login::Importance importance) {
    constexpr std::array kNames = {"Plankton", "Fish", "Dolphin", "Seal", "Whale", "KillerWhale"};
    const auto number = static_cast<size_t>(importance);
    return number < kNames.size() ? kNames[number] : std::to_string(importance);
}

} // namespace

void Provider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_userService);
    injector.Required(_backendEnv);
    injector.Required(_connectivityChecker);
    injector.Required(_networkInfo);
}

void Provider::Configure(ICrashReporterKeysHandler& handler) {
    _handler = &handler;
    SetUserInfo();
    SetListeners();
    SetupKeys();
    SetServicesInitializationStatus();
}

void Provider::SetListeners() {
    _appEvents->GameWasLoaded().Add(Bind<&Provider::SetUserInfo>(this));
    _appEvents->GameWasLoaded().Add(Bind<&Provider::SetUserData>(this));
    _connectivity = _connectivityChecker->ConnectivityChange().Subscribe(Bind<&Provider::SetConnectivityStatus>(this));
    _initialization =
        Services::Instance()->InitializationFailed.Subscribe(Bind<&Provider::SetServicesInitializationStatus>(this));
}

void Provider::Dispose() {
    _appEvents->GameWasLoaded().Remove(Bind<&Provider::SetUserInfo>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&Provider::SetUserData>(this));
    _connectivity.Reset();
}

void Provider::SetupKeys() {
    using enum Hardware::INetworkInfoStatus;
    _handler->SetKey("backend_env", _backendEnv->Environment().Server);
    const auto network = _networkInfo->Connectivity();
    SetConnectivityStatus(network == ReachableViaWiFi || network == ReachableViaWWAN
                              ? ConnectivityStatus::Connected
                              : ConnectivityStatus::Disconnected);
}

void Provider::SetUserInfo() {
    if (const std::uint64_t id = _userService->UserId())
        _handler->SetUserId(std::to_string(id));
}

void Provider::SetUserData() {
    const Login::LocalUser& user = *_userService->User();
    if (user.Id == 0)
        return;
    _handler->SetKey("user_importance", NameOf(user.UserImportance));
    _handler->SetKey("user_registration_time", user.RegistrationTime.ToString("%m/%d/%Y %H:%M:%S"));
    _handler->SetKey("user_cheater", Word(user.IsCheater));
    if (!user.AdsCategory.empty())
        _handler->SetKey("user_ads_category", user.AdsCategory);
}

void Provider::SetConnectivityStatus(ConnectivityStatus status) {
    _handler->SetKey("connectivity_status", EnumName(status));
}

void Provider::SetServicesInitializationStatus() {
    _handler->SetKey("initialization_error", Word(Services::Instance()->DidFailToInitialize()));
}

void CrashlyticsCustomKeysInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Provider>().ToSingle();
    container.Bind<ICrashReporterKeysConfigurer>().ToLookup<Provider>();
    container.Bind<Dependency::IDisposable>().ToLookup<Provider>();
}

} // namespace Brindle::Crash
