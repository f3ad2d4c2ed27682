/*
 * Declares the service that logs the player in and the listeners that can follow it. Callers may
 * set a link state or a next user, then call `Login`, whose result comes through the callback and
 * the listeners. One attempt is current at a time: `_cancellation` belongs to it, and a new login,
 * a restart or `Dispose` cancels it. `_userDataPath` follows the user of the latest attempt and
 * decides where the saved user and terms lie.
 */
#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/ILoginService.h"
#include "framework/login/LoginListeners.h"
#include "framework/login/services/Forward.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace br::rpc::cindral {
// Incomplete types are enough for the declarations below, even by value. Code that defines or
// calls those methods needs the generated header.
class User_Login_Request;
class User_Login_Response;
} // namespace br::rpc::cindral

namespace Brindle::Login {

/// Logs in at the backend or, where the error preprocessor allows it, with what the last login has left on the device.
class LoginService : public Object,
                     public ILoginServiceInternal,
                     public Dependency::IInjectable,
                     public Dependency::IDisposable {
public:
    static constexpr const char* Tag = "LoginService";
    static constexpr const char* EventNameLogin = "game.login";
    static constexpr const char* EventNameSessionStart = "session.start";
    static constexpr int DefaultMaxSecurityTokenErrorRetries = 5;
    static constexpr float DefaultTimeout = 120;

    /// How often a user who never registered tries another id when theirs is taken.
    int SecurityTokenErrorRetries = DefaultMaxSecurityTokenErrorRetries;
    /// Seconds.
    float Timeout = DefaultTimeout;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    // Returns before the login is done and hands no task to the caller. A cancelled login doesn't
    // call back.
    void Login(ErrorDelegate callback) override { Run(std::move(callback)).Forget(); }
    // Swaps in a new source before the old one is cancelled, so code that runs during the
    // cancellation already meets the new one. Does no harm when no login is running.
    void CancelLogin() { std::exchange(_cancellation, {}).Cancel(); }
    // Goes out with each request until a login succeeds or a switch of user fails.
    void SetLinkState(LinkType linkType) override { _linkType = linkType; }
    // Holds for the next attempt only, after which it is 0 again. To switch, set it before
    // `Login`.
    void SetNextUser(std::uint64_t userId) override { _nextUserId = userId; }

    void AddErrorListener(ILoginErrorListener* listener) { _errorListeners.Add(listener); }
    void AddDataListener(ILoginDataListener* listener) { _dataListeners.Add(listener); }
    void AddUserListener(ILoginUserListener* listener) { _userListeners.Add(listener); }
    void AddRequestListener(ILoginRequestListener* listener) { _requestListeners.Add(listener); }
    void AddMarketingConfigurer(ILoginMarketingConfigurer* configurer) { _marketingConfigurers.Add(configurer); }

    // Of the user of the last attempt.
    const std::string& UserDataPath() const { return _userDataPath; }
    // Needs an attempt to have set the folder: before the first one `_userDataPath` is empty and
    // this is just "/User.bin".
    std::string UserFilePath() const { return _userDataPath + "/User.bin"; }
    std::string TermsOfServiceFilePath() const { return _userDataPath + "/TermsOfService.bin"; }

private:
    using Request = br::rpc::cindral::User_Login_Request;
    using Response = br::rpc::cindral::User_Login_Response;

    // Run through the injector, as it uses an injected member.
    void Init();
    void OnGameWillRestart();

    // Errors carry the platform's error. These tasks end as cancelled when their token is.
    Task<> Run(ErrorDelegate callback);
    // Decides on retries with a new id, on the way back from a failed switch and on the local
    // login. Null means success, here and in the tasks below.
    Task<ErrorPtr> LoginOnlineOrLocally(CancellationToken token);
    Task<ErrorPtr> DoLogin(CancellationToken token);
    Task<ErrorPtr> ProcessResponse(Response response, CancellationToken token);
    // Doesn't contact the backend for the user; it reads what an earlier login has saved for the
    // same id.
    Task<ErrorPtr> DoLocalLogin(CancellationToken token);
    Request CreateRequest(std::uint64_t userId) const;
    void UseFilesOf(std::uint64_t userId);
    void ApplyGenericData(const GenericData& data);

    UserServiceClient* _client = nullptr;
    IUserServiceInternal* _userService = nullptr;
    // This member and the others injected as optional are null where the game doesn't provide
    // them; check before use.
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    ILoginErrorPreprocessor* _errorPreprocessor = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Hardware::IAppInfo* _appInfo = nullptr;
    Locale::ILocalizationManager* _localization = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    IGameDataLoader* _gameDataLoader = nullptr;
    Brindle::AdTracking::IAdTrackingConsent* _adTrackingConsent = nullptr;

    ListenerList<ILoginMarketingConfigurer> _marketingConfigurers;
    ListenerList<ILoginErrorListener> _errorListeners;
    ListenerList<ILoginDataListener> _dataListeners;
    ListenerList<ILoginUserListener> _userListeners;
    ListenerList<ILoginRequestListener> _requestListeners;

    // Set from outside and back to NONE after a successful login.
    LinkType _linkType{};
    /// 0 for the device's own.
    std::uint64_t _nextUserId = 0;
    // Replaced for each attempt, so a token taken from it never belongs to two logins.
    CancellationSource _cancellation;
    std::string _userDataPath;
};

} // namespace Brindle::Login
