#pragma once

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/ICrashReporter.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Backend {
class IBackendEnvironment;
}
namespace Brindle::Connectivity {
class IConnectivityChecker;
}
namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::Login {
class IUserService;
}

namespace Brindle::Crash {

/// Keeps crash reports informed about the user, the backend and the set-up, from `Configure` on.
class CrashlyticsCustomKeysProvider : public Object,
                                      public ICrashReporterKeysConfigurer,
                                      public Dependency::IInjectable,
                                      public Dependency::IDisposable {
public:
    void Configure(ICrashReporterKeysHandler& handler) override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void SetListeners();
    void SetupKeys();
    void SetUserInfo();
    void SetUserData();
    void SetConnectivityStatus(Connectivity::ConnectivityStatus status);
    void SetServicesInitializationStatus();

    AppEvents::IAppEvents* _appEvents = nullptr;
    Login::IUserService* _userService = nullptr;
    Backend::IBackendEnvironment* _backendEnv = nullptr;
    Connectivity::IConnectivityChecker* _connectivityChecker = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    ICrashReporterKeysHandler* _handler = nullptr;
    bool _hasAdsCategory = false; // as the reports have it
    Subscription _connectivity;
    Subscription _initialization;
};

class CrashlyticsCustomKeysInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Crash
