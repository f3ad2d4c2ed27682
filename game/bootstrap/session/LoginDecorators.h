#pragma once

// What the game puts around the framework's login and its calls.

#include "game/Forward.h"

#include "framework/backend/grpc/GRPCInterceptor.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/ILoginService.h"
#include "framework/login/IUserService.h"
#include "framework/login/LoginListeners.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class GameErrorEvents;

/// Once the player was offered the support, the next login error counts as a time-out, and they can play offline.
class GameLoginErrorPreprocessor : public Object,
                                   public Login::ILoginErrorPreprocessor,
                                   public Dependency::IInjectable {
public:
    explicit GameLoginErrorPreprocessor(ILoginErrorPreprocessor& inner) : _inner(inner) {}
    void InjectMembers(Dependency::Injector& injector) override;

    void Reset() override { _inner.Reset(); }
    std::shared_ptr<const GRPC::PlatformError> ProcessError(const GRPC::PlatformError& error) override;

private:
    void OnDependencyReady();

    ILoginErrorPreprocessor& _inner;
    GameErrorEvents* _errorEvents = nullptr;
    bool _forceOfflineError = false;
};

/// The user service, with switches by which developers make the backend refuse the session.
class LMUserService : public Object, public Login::IUserService {
public:
    struct Settings {
        std::uint64_t DummySessionId = 0;
        std::string DummySecurityToken;
    };

    LMUserService(IUserService& inner, Settings settings) : _inner(inner), _settings(std::move(settings)) {}

    // The two switches for the session id exclude each other.
    bool UseZeroSessionId() const { return _session == Session::Zero; }
    void SetUseZeroSessionId(bool isOn) { Switch(Session::Zero, isOn); }
    bool UseDummySessionId() const { return _session == Session::Dummy; }
    void SetUseDummySessionId(bool isOn) { Switch(Session::Dummy, isOn); }
    bool UseDummySecurityToken = false;

    std::uint64_t SessionId() const override;
    std::string SecurityToken() const override;

    const std::shared_ptr<Login::LocalUser>& User() const override { return _inner.User(); }
    Login::UserList& Friends() override { return _inner.Friends(); }
    std::string PrivilegedToken() const override { return _inner.PrivilegedToken(); }
    bool UserHasRegistered() const override { return _inner.UserHasRegistered(); }
    void ClearUser() override { _inner.ClearUser(); }
    std::uint64_t UserId() const override { return _inner.UserId(); }
    void ClearStoredUser() override { _inner.ClearStoredUser(); }

private:
    enum class Session { Real, Zero, Dummy };

    void Switch(Session session, bool isOn);

    IUserService& _inner;
    Settings _settings;
    Session _session = Session::Real;
};

/// Cancels the calls that come too early in a run: with the session of the run before, the backend would refuse them.
class GameRestartGRPCInterceptor : public GRPC::GRPCInterceptor,
                                   public Login::ILoginDataListener,
                                   public Dependency::IInjectable {
public:
    using Methods = std::set<std::string>;

    GameRestartGRPCInterceptor(Methods blackListUntilSession, Methods blackListUntilGameLoad);
    void InjectMembers(Dependency::Injector& injector) override;

    int Priority() const override { return static_cast<int>(GRPC::GRPCInterceptorPriorities::Default); }
    void OnNewGenericData(const Login::GenericData&) override { _sessionExists = true; }

protected:
    void OnCallStart(const CallData& callData, GRPC::Call& call) override;

private:
    void OnDependencyReady();
    bool Intercepts(const std::string& method) const;

    Methods _blackListUntilSession;
    Methods _blackListUntilGameLoad;
    AppEvents::IAppEvents* _appEvents = nullptr;
    bool _sessionExists = false;
    bool _gameLoaded = false;
};

} // namespace Lexmoor
