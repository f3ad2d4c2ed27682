/*
 * Puts the game's own rules around login errors, user data and backend calls. The error
 * preprocessor and the user service forward to an inner object and substitute something else only
 * while a flag or switch is set. The interceptor keeps two flags, raised by login data and by the
 * loaded game and both lowered by a restart, and throws for listed calls that come too early.
 */
#include "game/bootstrap/session/LoginDecorators.h"

#include "game/model/player/GameErrors.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {

void GameLoginErrorPreprocessor::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_errorEvents);
    injector.Initializer<&GameLoginErrorPreprocessor::OnDependencyReady>(this);
}

void GameLoginErrorPreprocessor::OnDependencyReady() {
    _errorEvents->OnShowSupportButton.Add([this] { _forceOfflineError = true; });
}

std::shared_ptr<const GRPC::PlatformError> GameLoginErrorPreprocessor::ProcessError(const GRPC::PlatformError& error) {
    // Reading the flag clears it, so a shown support button turns just one error into a time-out,
    // and the following error passes unchanged.
    if (std::exchange(_forceOfflineError, false))
        return _inner.ProcessError(GRPC::ErrorExtensions::CreateTimeoutError("ForceOfflineError"));
    return _inner.ProcessError(error);
}

void LMUserService::Switch(Session session, bool isOn) {
    // Turning off counts only for the active switch: with Dummy on, turning Zero off changes
    // nothing, while turning Zero on replaces Dummy.
    if (isOn)
        _session = session;
    else if (_session == session)
        _session = Session::Real;
}

std::uint64_t LMUserService::SessionId() const {
    if (_session == Session::Real)
        return _inner.SessionId();
    return _session == Session::Dummy ? _settings.DummySessionId : 0;
}

std::string LMUserService::SecurityToken() const {
    return UseDummySecurityToken ? _settings.DummySecurityToken : _inner.SecurityToken();
}

GameRestartGRPCInterceptor::GameRestartGRPCInterceptor(Methods blackListUntilSession, Methods blackListUntilGameLoad)
    : _blackListUntilSession(std::move(blackListUntilSession)),
      _blackListUntilGameLoad(std::move(blackListUntilGameLoad)) {}

void GameRestartGRPCInterceptor::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Initializer<&GameRestartGRPCInterceptor::OnDependencyReady>(this);
}

void GameRestartGRPCInterceptor::OnDependencyReady() {
    // Ahead of other handlers, so that one which saves when the game was loaded already finds the
    // flag raised.
    constexpr int kFirst = std::numeric_limits<int>::max();
    _appEvents->GameWasLoaded().Add(kFirst, [this] { _gameLoaded = true; });
    _appEvents->GameWillRestart().Add(kFirst, [this] { _sessionExists = _gameLoaded = false; });
}

bool GameRestartGRPCInterceptor::Intercepts(const std::string& method) const {
    // A method in both lists needs both flags; one in neither always passes.
    return (!_sessionExists && _blackListUntilSession.contains(method)) ||
           (!_gameLoaded && _blackListUntilGameLoad.contains(method));
}

void GameRestartGRPCInterceptor::OnCallStart(const CallData&, GRPC::Call& call) {
    if (Intercepts(call.Method))
        throw GRPC::RpcExceptionExtensions::CreateCancelledErrorRpcException(
            "Call cancelled by GameRestartGRPCInterceptor");
}

} // namespace Lexmoor
