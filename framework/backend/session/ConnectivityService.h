#pragma once

// The two things that the program knows of its link to the backend: whether the session is online, which the login
// decides, and whether the backend answers right now, which a ping finds out.

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/ILoginService.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
class IRestarter;
} // namespace Brindle::AppEvents
namespace Brindle::Backend {
class IBackendEnvironment;
}
namespace Brindle::GRPC {
class IGRPCRequestContext;
struct PingServiceClient;
} // namespace Brindle::GRPC
namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::Logging {
class ILoginDebugInfo;
}
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Connectivity {

class IOfflineSessionTracker;

class IConnectivityChecker {
public:
    virtual ~IConnectivityChecker() = default;

    virtual Event<ConnectivityStatus>& ConnectivityChange() = 0;
    /// Unknown while it is stopped.
    virtual ConnectivityStatus Connectivity() const = 0;
    virtual bool Running() const = 0;
    virtual void Start() = 0;
    virtual void Stop() = 0;
    /// Whether the backend answers this time.
    virtual Task<bool> CheckConnectivity() = 0;
};

class ConnectivityPing : public Object,
                         public IConnectivityChecker,
                         public Scheduler::IUpdateable,
                         public Dependency::IInjectable {
public:
    /// Seconds.
    int Interval = 10;
    int Timeout = 5;

    Event<ConnectivityStatus>& ConnectivityChange() override { return _connectivityChange; }
    ConnectivityStatus Connectivity() const override { return _status; }
    bool Running() const override { return _isRunning; }
    void Start() override;
    void Stop() override;
    Task<bool> CheckConnectivity() override;

    void Update() override { CheckConnectivity().Forget(); }
    void InjectMembers(Dependency::Injector& injector) override;

private:
    bool CanReachServer() const;
    Task<bool> Ping();
    void SetStatus(ConnectivityStatus status);

    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    GRPC::PingServiceClient* _client = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    Backend::IBackendEnvironment* _environment = nullptr;

    Event<ConnectivityStatus> _connectivityChange;
    ConnectivityStatus _status = ConnectivityStatus::Unknown;
    bool _isRunning = false;
    /// A ping counts only in the run that sent it.
    int _run = 0;
};

class ConnectivityService : public EngineObject,
                            public ISessionWatcher,
                            public IConnectivityWatcher,
                            public Login::ILoginErrorPreprocessor,
                            public Dependency::IInjectable,
                            public Dependency::IDisposable {
public:
    /// A login that finds the backend away or in maintenance starts an offline session.
    bool AllowOfflineSession = false;
    /// Also for a user whom the backend has never seen.
    bool AllowFirstSessionOffline = false;
    /// After so many seconds offline, the game restarts when the backend answers: on a return from the background, and
    /// by itself when a login may succeed now and the restarter can wait for a good moment.
    std::int64_t OfflineSessionTimeout = 120;

    Event<SessionMode>& SessionChange() override { return _sessionChange; }
    SessionMode Session() const override { return _session; }
    void RestartIfNeeded() override;
    float OfflineSessionDuration() const;

    Event<ConnectivityStatus>& ConnectivityChange() override { return _connectivityChange; }
    ConnectivityStatus Connectivity() const override { return _checker->Connectivity(); }
    Task<bool> Reconnect() override;

    void Reset() override;
    std::shared_ptr<const Login::PlatformError> ProcessError(const Login::PlatformError& error) override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void Init();
    void OnGameWasLoaded();
    void OnConnectivityChange(ConnectivityStatus status);
    void StartOfflineSession(const std::string& reason);
    void RestartOnceDue();
    void SetSession(SessionMode session);
    void ShowDebugInfo(const std::string& text);

    AppEvents::IAppEvents* _appEvents = nullptr;
    IOfflineSessionTracker* _offlineSessionTracker = nullptr;
    IConnectivityChecker* _checker = nullptr;
    AppEvents::IRestarter* _restarter = nullptr;
    Login::IUserService* _userService = nullptr;
    Logging::ILoginDebugInfo* _loginDebugInfo = nullptr;

    Event<SessionMode> _sessionChange;
    Event<ConnectivityStatus> _connectivityChange;
    SessionMode _session = SessionMode::Online;
    /// Not with a backend that is in maintenance, or that answers pings and loses logins. One that was away may have
    /// changed.
    bool _isLoginWorthATry = true;
    /// The backend wants none of this player, who may play offline all the same: until a login succeeds, none is tried
    /// unasked.
    bool _isRefused = false;
    std::int64_t _startTimestamp = 0;
    /// While this session waits for its restart.
    std::shared_ptr<Nothing> _dueRestart;
};

} // namespace Brindle::Connectivity
