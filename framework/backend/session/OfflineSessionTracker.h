#pragma once

// What analytics learn of the link to the backend.

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <optional>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Connectivity {

class IOfflineSessionTracker {
public:
    virtual ~IOfflineSessionTracker() = default;

    virtual void BeginOfflineSession(const std::string& reason) = 0;
    /// A login is tried again before the game was played.
    virtual void DropOfflineSession() = 0;
    virtual void RestartSuggested() = 0;
    virtual void ConnectivityChanged(ConnectivityStatus status) = 0;
};

/// Saves a record of the offline session whenever the player leaves it, and tracks that at the next load. A start that
/// is left before the game was loaded is none.
class OfflineSessionTracker : public Object, public IOfflineSessionTracker, public Dependency::IInjectable {
public:
    static constexpr const char* SavedSessionDataKey = "ConnectivityTrackerSavedSessionData";
    static constexpr const char* EventNameOfflineSession = "game.offline_session";

    struct SessionData {
        /// The tracking id of the login's error.
        std::string Reason;
        std::int64_t BeginTime = 0;
        /// `BeginTime` while the session runs.
        std::int64_t EndTime = 0;
        bool RestartSuggested = false;
        bool HadConnectivity = false;

        Json::JsonToken ToJsonObject() const;
    };

    const std::optional<SessionData>& CurrentSessionData() const { return _current; }

    void BeginOfflineSession(const std::string& reason) override;
    void DropOfflineSession() override { _current.reset(); }
    void RestartSuggested() override;
    void ConnectivityChanged(ConnectivityStatus status) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnGameWasLoaded();
    void OnWasOnBackground();
    void OnGameWillRestart();
    void SaveEnd();
    Task<> SendSaved();

    AppEvents::IAppEvents* _appEvents = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Storage::IJsonStorage* _storage = nullptr;
    std::optional<SessionData> _current;
    bool _isGameLoaded = false;
};

class ConnectivityTracker : public Object, public Dependency::IInjectable {
public:
    static constexpr const char* EventNameConnectivityChanged = "game.connectivity_changed";

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnConnectivityChange(ConnectivityStatus status);

    IConnectivityWatcher* _watcher = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
};

} // namespace Brindle::Connectivity
