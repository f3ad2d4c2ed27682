/*
 * Pings the backend at an interval and combines the answers with login errors to decide when a
 * session is offline and when to leave it. ConnectivityPing raises an event on a change of status,
 * which ConnectivityService passes on and uses to plan a restart. ProcessError is the way into an
 * offline session and Reset the way back. Reset also stops the pings, and the next load of the
 * game starts them again.
 */
#include "framework/backend/session/ConnectivityService.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/session/OfflineSessionTracker.h"
#include "framework/core/logging/ILoginDebugInfo.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/MainThread.h"
#include "engine/base/Network.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/ping_service.pb.h"

namespace Brindle::Connectivity {

using GRPC::PlatformError;

void ConnectivityPing::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_networkInfo);
    injector.Required(_scheduler);
    injector.Optional(_environment);
}

// A second call does nothing. The first ping goes out at once, so that the status need not stay
// Unknown for a whole interval.
void ConnectivityPing::Start() {
    if (std::exchange(_isRunning, true))
        return;
    SetStatus(ConnectivityStatus::Unknown);
    Ping().Forget();
    _scheduler->Add(this, static_cast<float>(Interval));
}

void ConnectivityPing::Stop() {
    if (!std::exchange(_isRunning, false))
        return;
    // Disowns the pings still under way. One sent in run 0 that ends now finds `_run` at 1,
    // returns false and leaves the status alone, even if Start was called again meanwhile.
    ++_run;
    SetStatus(ConnectivityStatus::Unknown);
    _scheduler->Remove(this);
}

// Without a network the answer is known at once, with no wait for a ping to time out.
Task<bool> ConnectivityPing::CheckConnectivity() {
    if (CanReachServer())
        return Ping();
    SetStatus(ConnectivityStatus::Disconnected);
    return Task<bool>::FromResult(false);
}

/// One on this machine needs no network.
bool ConnectivityPing::CanReachServer() const {
    return (_environment && IsLoopback(_environment->Environment().Server)) ||
           _networkInfo->Connectivity() != Hardware::INetworkInfoStatus::NotReachable;
}

Task<bool> ConnectivityPing::Ping() {
    const int run = _run;
    ConnectivityStatus status = ConnectivityStatus::Connected;
    try {
        br::rpc::cindral::Ping::Request request;
        *request.mutable_context() = _requestContext->Create();
        co_await _client->PingAsync(request, {.Timeout = static_cast<double>(Timeout)});
    } catch (const GRPC::RpcException& failure) {
        // Only an RpcException means Disconnected. Another exception leaves the coroutine before
        // the status is set.
        GRPC::RpcExceptionExtensions::Log(failure, "Ping");
        status = ConnectivityStatus::Disconnected;
    }
    if (run != _run)
        co_return false;
    SetStatus(status);
    co_return status == ConnectivityStatus::Connected;
}

// Raises the event only on a real change. The field is set first, so a listener that asks
// Connectivity() gets the new value.
void ConnectivityPing::SetStatus(ConnectivityStatus status) {
    if (std::exchange(_status, status) != status)
        _connectivityChange(status);
}

void ConnectivityService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_checker);
    injector.Required(_offlineSessionTracker);
    injector.Required(_restarter);
    injector.Required(_userService);
    injector.Optional(_loginDebugInfo);
    injector.Initializer<&ConnectivityService::Init>(this);
}

// Higher numbers run earlier: OfflineSessionTracker saves its record at 1, before Reset at -200
// drops it.
void ConnectivityService::Init() {
    _appEvents->GameWasLoaded().Add(Bind<&ConnectivityService::OnGameWasLoaded>(this));
    _appEvents->WasOnBackground().Add(-1000, Bind<&ConnectivityService::RestartIfNeeded>(this));
    _appEvents->GameWillRestart().Add(-200, Bind<&ConnectivityService::Reset>(this)); // after the last events
    _checker->ConnectivityChange().Add(Bind<&ConnectivityService::OnConnectivityChange>(this));
}

// Undoes each Add of Init. The ping stops last, so its change to Unknown no longer reaches this
// service.
void ConnectivityService::Dispose() {
    _appEvents->GameWasLoaded().Remove(Bind<&ConnectivityService::OnGameWasLoaded>(this));
    _appEvents->WasOnBackground().Remove(Bind<&ConnectivityService::RestartIfNeeded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&ConnectivityService::Reset>(this));
    _checker->ConnectivityChange().Remove(Bind<&ConnectivityService::OnConnectivityChange>(this));
    _checker->Stop();
}

void ConnectivityService::OnGameWasLoaded() {
    _checker->Start();
    // The timeout counts from the load, not from the login that failed.
    _startTimestamp = TimeUtils::Timestamp();
    // A load that ends online means that a login succeeded, which lifts an earlier refusal.
    if (_session == SessionMode::Online)
        _isRefused = false;
}

void ConnectivityService::OnConnectivityChange(ConnectivityStatus status) {
    _connectivityChange(status);
    _offlineSessionTracker->ConnectivityChanged(status);
    if (status == ConnectivityStatus::Unknown)
        return;
    const bool isMissed = status == ConnectivityStatus::Connected && _session == SessionMode::Offline;
    if (isMissed && _isLoginWorthATry && !_isRefused && _restarter->CanWait())
        RestartOnceDue();
    // Each return of the link gets one try. Offline and Connected clears the flag, a later
    // Disconnected sets it, and the next Connected may plan a restart again.
    _isLoginWorthATry = !isMissed;
}

// With a timeout of 120 and 30 seconds already offline, the check comes in 120 + 1 - 30 = 91
// seconds. The extra second is needed because RestartIfNeeded wants more than the timeout, not
// just as much.
void ConnectivityService::RestartOnceDue() {
    constexpr float kAfterwards = 1;
    // A new token expires the one before it, so only the latest plan can fire. Reset and the end
    // of this service expire it too, and the callback touches `this` only while its token lives.
    _dueRestart = std::make_shared<Nothing>();
    MainThread::PostAfter(static_cast<float>(OfflineSessionTimeout) + kAfterwards - OfflineSessionDuration(),
                          [this, due = std::weak_ptr(_dueRestart)] {
                              if (!due.expired())
                                  RestartIfNeeded();
                          });
}

float ConnectivityService::OfflineSessionDuration() const {
    return _session == SessionMode::Offline ? static_cast<float>(TimeUtils::Timestamp() - _startTimestamp) : 0;
}

// The suggestion is recorded for analytics even when the session is too short or the backend does
// not answer, and so no restart follows.
void ConnectivityService::RestartIfNeeded() {
    if (_session != SessionMode::Offline)
        return;
    _offlineSessionTracker->RestartSuggested();
    // Handed to the restarter as well, so that it can ask again at the time of the restart, when
    // the link may be gone.
    const auto canGoOnline = [this] {
        return _session == SessionMode::Offline && Connectivity() == ConnectivityStatus::Connected;
    };
    if (OfflineSessionDuration() > static_cast<float>(OfflineSessionTimeout) && canGoOnline())
        _restarter->RestartUnasked(canGoOnline);
}

// A known connection is not pinged again. Otherwise one ping is sent, also while the regular pings
// are stopped.
Task<bool> ConnectivityService::Reconnect() {
    return Connectivity() == ConnectivityStatus::Connected ? Task<bool>::FromResult(true)
                                                           : _checker->CheckConnectivity();
}

// Expires the token of a planned restart. `_isRefused` is kept on purpose: it must outlive the
// restart, until a load ends online.
void ConnectivityService::Reset() {
    if (AllowOfflineSession)
        ShowDebugInfo("Online Session");
    _offlineSessionTracker->DropOfflineSession();
    _dueRestart = nullptr;
    SetSession(SessionMode::Online);
    _checker->Stop();
}

// Null means that the error is dealt with and the game goes on offline; otherwise the caller gets
// an error to handle. One that is not about maintenance, unavailability or a timeout marks the
// player as refused, and a later error of those three kinds does not take that back.
std::shared_ptr<const PlatformError> ConnectivityService::ProcessError(const PlatformError& error) {
    const bool isAway = error.has_maintenance_error() || error.has_unavailable_error() || error.has_timeout_error();
    _isRefused |= !isAway;
    if (!AllowOfflineSession || !isAway)
        return std::make_shared<PlatformError>(error);
    if (!AllowFirstSessionOffline && !_userService->UserHasRegistered())
        return std::make_shared<PlatformError>(
            GRPC::ErrorExtensions::CreateLoginRequiredError("First session should be online"));
    // Can only clear the flag. After an error that came with an answer, a Connected in this
    // offline session plans no restart until a Disconnected sets the flag again.
    _isLoginWorthATry &= GRPC::ErrorExtensions::IsWithoutAnswer(error);
    StartOfflineSession(error.data().tracking_information().id());
    return nullptr;
}

// The record is begun before the session changes, so that listeners to SessionChange find it in
// place. A repeated call starts a new record but raises no second event.
void ConnectivityService::StartOfflineSession(const std::string& reason) {
    ShowDebugInfo("Offline Session (" + (reason.empty() ? "unknown" : reason) + ")");
    _offlineSessionTracker->BeginOfflineSession(reason);
    SetSession(SessionMode::Offline);
}

void ConnectivityService::SetSession(SessionMode session) {
    if (std::exchange(_session, session) != session)
        _sessionChange(session);
}

void ConnectivityService::ShowDebugInfo(const std::string& text) {
    if (_loginDebugInfo)
        _loginDebugInfo->AddDebugInfo("Connectivity", text);
}

} // namespace Brindle::Connectivity
