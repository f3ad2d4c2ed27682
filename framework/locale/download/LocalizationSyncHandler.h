#pragma once

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Hardware {
class INetworkInfo;
}

namespace Brindle::Locale {

class ILocalizationManager;

/// Brings the active language up to date when the game was loaded. Whenever the backend is back it tries again after a
/// failure, and fetches a language that was chosen without it.
class LocalizationSyncHandler : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnGameWasLoaded() { Sync().Forget(); }
    void OnConnectivityChange(Connectivity::ConnectivityStatus status);
    Task<> Sync();

    ILocalizationManager* _localizationManager = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Connectivity::IConnectivityWatcher* _connectivityWatcher = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Subscription _connectivityChange;
    bool _checkForUpdates = true;
};

} // namespace Brindle::Locale
