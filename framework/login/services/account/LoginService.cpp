/*
 * Takes a login from the request to a loaded player. `Run` replaces the attempt before it, awaits
 * `LoginOnlineOrLocally` and reports the outcome. In between `DoLogin` sends the request and
 * `ProcessResponse` takes over the answer; a refused id may be replaced and the call repeated.
 * Where the error preprocessor leaves no error, `DoLocalLogin` rebuilds the user from the files
 * that `ApplyGenericData` wrote at an earlier login. Those files hang on `_userDataPath`, so
 * `UseFilesOf` has to run before they are read or written.
 */
#include "framework/login/services/account/LoginService.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/messages/SerializedStoredMessage.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/time/SharedTimeUtils.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/IGameDataLoader.h"
#include "framework/login/services/Clients.h"
#include "framework/login/services/account/UserService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::Login {
namespace {

using GRPC::ErrorExtensions;
using GRPC::StoredMessageFile;
using GRPC::TimestampExtensions;
using ServerEvents::TrackOptions;
using Time::SharedTimeUtils;

/// After nearly everybody else, who may still need the user.
constexpr int kRestartPriority = -2000;
constexpr const char* kRpcName = "Login";

// Null stands for success in all the login's tasks. A result without a case of its own becomes a
// service error.
ErrorPtr ToError(GameDataParseResult result) {
    switch (result) {
    case GameDataParseResult::Success:
        return nullptr;
    case GameDataParseResult::ParseError:
        return Error::FromContext(ErrorExtensions::CreateGameDataError("Corrupted game data"));
    case GameDataParseResult::GameConfigRollback:
        return Error::FromContext(ErrorExtensions::CreateLoginRequiredError("Game config rollback"));
    default:
        return Error::FromContext(ErrorExtensions::CreateRPCError("Service error"));
    }
}

/// Only the login's own token ends a login silently: whoever else cancels the call has made the backend unavailable.
ErrorPtr ToError(const PlatformError& error, std::string rpcName) {
    return Error::FromContext(error.has_cancelled_error() ? ErrorExtensions::CreateUnavailableError("Login cancelled")
                                                          : error,
                              std::move(rpcName));
}

// Protobuf returns default instances for absent submessages, so an empty response needs no null
// checks: its user id is simply 0. Without the server's time the clock offset would be reckoned
// from an empty timestamp.
bool IsWhole(const cindral::User::Login::Response& response) {
    const GenericData& data = response.generic_data();
    return data.user().user_id() != 0 && data.has_server_ts() && data.terms_of_service().has_data();
}

} // namespace

// Optional members may stay null, and their uses check for it. `Init` already needs `_appEvents`,
// which is why it is registered as an initializer instead of being called here.
void LoginService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_userService);
    injector.Optional(_eventTracker);
    injector.Optional(_errorPreprocessor);
    injector.Optional(_deviceInfo);
    injector.Optional(_networkInfo);
    injector.Optional(_appInfo);
    injector.Optional(_localization);
    injector.Required(_appEvents);
    injector.Optional(_gameDataLoader);
    injector.Required(_adTrackingConsent);
    injector.Initializer<&LoginService::Init>(this);
}

void LoginService::Init() {
    _appEvents->GameWillRestart().Add(kRestartPriority, Bind<&LoginService::OnGameWillRestart>(this));
}

// Stops a running login first, then takes the handler off the event, which would otherwise go on
// calling a disposed service.
void LoginService::Dispose() {
    CancelLogin();
    _appEvents->GameWillRestart().Remove(Bind<&LoginService::OnGameWillRestart>(this));
}

void LoginService::OnGameWillRestart() {
    CancelLogin(); // the next one comes some frames later
    // Puts an empty player in place of the current one. The device's id and token stay, so the
    // next login can use them.
    _userService->ClearUser();
}

Task<> LoginService::Run(ErrorDelegate callback) {
    // Also puts in a fresh source, so the token taken next belongs to this attempt alone. A login
    // that was still running ends as cancelled at its next check, without a callback.
    CancelLogin();
    const CancellationToken token = _cancellation.Token();
    ErrorPtr error;
    try {
        error = co_await LoginOnlineOrLocally(token);
    } catch (...) {
        // Leaves the task as cancelled when this login was cancelled. Whatever else was thrown is
        // turned into an error below, so the callback still comes.
        token.ThrowIfCancelled();
        // Without an answer the loading screen would wait for ever.
        Log::x(std::current_exception());
        error = Error::FromContext(ErrorExtensions::CreateRPCError(MessageOf(std::current_exception())));
    }
    // A link type outlasts a failed login, so a retry sends it again, and is used up by a
    // successful one, local logins included. The exception is a failed switch of user, which has
    // reset it already.
    if (error)
        _errorListeners.Tell(&ILoginErrorListener::OnLoginError, error);
    else
        _linkType = cindral::User::Link::NONE;
    if (callback)
        callback(error);
}

Task<ErrorPtr> LoginService::LoginOnlineOrLocally(CancellationToken token) {
    if (_errorPreprocessor)
        _errorPreprocessor->Reset();

    // Kept because `ApplyGenericData` sets the id from the answer, and a switch can still fail
    // after that.
    const std::uint64_t ownUserId = _userService->UserId();
    ErrorPtr error = co_await DoLogin(token);
    // The exchange limits a switch to one attempt. Say the device is user 7 and the next user is
    // 9: if the answer for 9 is applied but its game data can't be stored, the id goes back from 9
    // to 7 and the files back to those of 7. `SetUserId` marks 7 as registered too, so the loop
    // below won't replace it.
    if (std::exchange(_nextUserId, 0) != 0 && error) {
        _linkType = cindral::User::Link::NONE;
        _userService->SetUserId(ownUserId);
        UseFilesOf(ownUserId);
    }
    // Looks at the latest error each time it is called. A registered user keeps their id even when
    // the token is refused, since a new id would part them from their account.
    const auto isIdTaken = [&] {
        return error && ErrorExtensions::RpcError(error)->has_invalid_security_token_error() &&
               !_userService->UserHasRegistered();
    };
    // With the default of 5 there are at most six calls, the first one included.
    for (int retry = 0; retry < SecurityTokenErrorRetries && isIdTaken(); ++retry) {
        // Must be read before the clearing, after which `UserId` loads or draws another.
        const std::uint64_t refusedUserId = _userService->UserId();
        _userService->ClearStoredUser();
        if (_gameDataLoader && _userService->PrivilegedToken().empty())
            _gameDataLoader->OnUserIdReplaced(refusedUserId);
        error = co_await DoLogin(token);
    }
    // Without a preprocessor nobody can allow a local login, so the online error is final.
    if (!error || !_errorPreprocessor)
        co_return error;
    // An error that remains is passed on with the source of the original one. Nothing remaining
    // means that the login may go on locally.
    if (const auto remaining = _errorPreprocessor->ProcessError(*ErrorExtensions::RpcError(error)))
        co_return Error::FromContext(*remaining, error->Source);
    co_return co_await DoLocalLogin(token);
}

// For user 42 the path ends in "Keystone/42/UserData".
void LoginService::UseFilesOf(std::uint64_t userId) {
    _userDataPath = UserFolder(userId) + "/UserData";
    std::error_code ignored; // as the failures to write into it are
    std::filesystem::create_directories(_userDataPath, ignored);
}

// Failures of the call come back as errors; the cancellation of the login's own token leaves as an
// exception. Each handler therefore checks the token before it builds an error.
Task<ErrorPtr> LoginService::DoLogin(CancellationToken token) {
    const std::uint64_t userId = _nextUserId != 0 ? _nextUserId : _userService->UserId();
    UseFilesOf(userId);
    Request request = CreateRequest(userId);
    // `SecurityToken` is empty when the store failed. Ending here as unavailable keeps the server
    // from refusing an empty token, which for an unregistered user would cost them their id.
    if (request.security_token().empty())
        co_return ToError(ErrorExtensions::CreateUnavailableError("The security token can't be read"), kRpcName);
    // The configurers write straight into the request, so they have to run before it is sent.
    _marketingConfigurers.Tell(&ILoginMarketingConfigurer::ConfigureLoginMarketing, *request.mutable_marketing_ids());
    // `OnLoginResponse` follows when an answer has been processed; a call that fails or is
    // cancelled brings none.
    _requestListeners.Tell(&ILoginRequestListener::OnLoginRequest);
    try {
        Response response = co_await _client->LoginAsync(request, {.Timeout = Timeout, .Cancellation = token});
        // An answer that arrives after the cancellation must not change the user any more.
        token.ThrowIfCancelled();
        co_return co_await ProcessResponse(std::move(response), token);
    } catch (const GRPC::RpcErrorException& failure) {
        token.ThrowIfCancelled();
        failure.Log(failure.RpcName());
        co_return ToError(failure.GrpcError(), failure.RpcName());
    } catch (const GRPC::RpcException& failure) {
        token.ThrowIfCancelled();
        GRPC::RpcExceptionExtensions::Log(failure, kRpcName);
        co_return ToError(GRPC::RpcExceptionExtensions::GetError(failure), kRpcName);
    } catch (const TaskCancelledException& failure) {
        // Past this check it was somebody else who cancelled the call, and `ToError` reports that
        // as unavailable.
        token.ThrowIfCancelled();
        co_return ToError(ErrorExtensions::CreateCancelledError(failure.what()), kRpcName);
    }
}

// Sources that weren't injected leave their fields at protobuf's defaults.
LoginService::Request LoginService::CreateRequest(std::uint64_t userId) const {
    Request request;
    *request.mutable_ts() = TimestampExtensions::ToTimestamp(SharedTimeUtils::Now());
    request.set_user_id(userId);
    // The device's token, also when `_nextUserId` has put another account's id into the request.
    request.set_security_token(_userService->SecurityToken());
    request.set_privileged_token(_userService->PrivilegedToken());
    request.set_link_type(_linkType);
    if (_appInfo) {
        request.set_client_app_id(_appInfo->Id());
        request.set_client_version(_appInfo->ShortVersion());
        request.set_client_build(_appInfo->Version());
    }
    if (_localization)
        request.set_client_language(_localization->ActiveLanguage());
    if (_deviceInfo) {
        request.set_platform(_deviceInfo->Platform());
        request.set_device(_deviceInfo->String());
        request.set_device_uid(_deviceInfo->Uid());
        request.set_device_os(_deviceInfo->PlatformVersion());
        request.set_device_language(_deviceInfo->Language());
        request.set_device_ad_id(_deviceInfo->AdvertisingId());
        request.set_device_ad_id_enabled(_deviceInfo->AdvertisingIdEnabled());
        request.set_device_rooted(_deviceInfo->Rooted());
        request.set_device_vendor_id(_deviceInfo->VendorId());
    }
    if (_networkInfo)
        request.set_network_connection(EnumName(_networkInfo->Connectivity()));
    request.set_ad_tracking_status(ToEventString(_adTrackingConsent->Status()));
    request.set_platform_store("google");
    return request;
}

Task<ErrorPtr> LoginService::ProcessResponse(Response response, CancellationToken token) {
    // The starting value covers an incomplete answer: it ends as corrupted game data before
    // anything of it has been applied.
    GameDataParseResult result = GameDataParseResult::ParseError;
    if (IsWhole(response) && (!_gameDataLoader || response.game_data().has_data())) {
        // Comes before the game data, so that the loader already works with this answer's user, id
        // and clock.
        ApplyGenericData(response.generic_data());
        // Holds unless the player's own app was the last to change the stored data.
        const bool isForced = response.generic_data().app_data_updated_by() != cindral::User::PLAYER;
        result = _gameDataLoader ? co_await _gameDataLoader->LoadRemote(response.game_data().data(), isForced, token)
                                 : GameDataParseResult::Success;
        token.ThrowIfCancelled();
    }

    ErrorPtr error = ToError(result);
    // With the next start the old account's progress would go on as the new one's.
    if (!error && _nextUserId != 0 && _gameDataLoader && !_gameDataLoader->IsStored())
        error = ToError(ErrorExtensions::CreateUnavailableError("No room for the other account"), kRpcName);
    if (!error) {
        _userService->SetUserHasRegistered(true);
        // Told only now, when both the generic and the game data have been accepted.
        _userListeners.Tell(&ILoginUserListener::OnNewLocalUser, *_userService->User());
    }
    // Told of failures as well, with the error; null means success.
    _requestListeners.Tell(&ILoginRequestListener::OnLoginResponse, error);
    if (!error && _eventTracker)
        _eventTracker->Track(EventNameLogin, Json::JsonToken::object(), TrackOptions::System).Forget();
    co_return error;
}

void LoginService::ApplyGenericData(const GenericData& data) {
    // Taken before the files are written, whose duration would otherwise distort it. A server time
    // of 12:00:05 at 12:00:00 on the device gives an offset of plus five seconds.
    const TimeSpan offset = TimestampExtensions::ToDateTime(data.server_ts()) - DateTime::UtcNow();
    // Lands in the folder of the id that was requested, which `DoLogin` has chosen.
    StoredMessageFile::TryWrite(data.user(), UserFilePath());
    StoredMessageFile::TryWrite(data.terms_of_service().data(), TermsOfServiceFilePath());
    _userService->LoadLocalUser(data.user(), data.terms_of_service().data());
    _userService->SetUserId(data.user().user_id());
    SharedTimeUtils::SetOffset(offset);
    // Comes last because listeners may ask for the user or the server's time, which are set by
    // now.
    _dataListeners.Tell(&ILoginDataListener::OnNewGenericData, data);
}

Task<ErrorPtr> LoginService::DoLocalLogin(CancellationToken token) {
    UserData user;
    // Without a readable file the player starts as a blank user who registered just now.
    if (!StoredMessageFile::TryRead(UserFilePath(), user)) {
        user.Clear();
        *user.mutable_registration_ts() = TimestampExtensions::ToTimestamp(DateTime::UtcNow());
    }
    // The device's current id wins over the one in the file.
    user.set_user_id(_userService->UserId());
    // No server has given out a session here, so the device draws its own number.
    user.set_session_id(RandomUtils::GenerateUint());
    TermsData terms;
    if (!StoredMessageFile::TryRead(TermsOfServiceFilePath(), terms))
        terms.Clear();
    _userService->LoadLocalUser(user, terms);

    if (_eventTracker)
        _eventTracker->Track(EventNameSessionStart, nullptr, TrackOptions::System).Forget();
    // Without a loader there is no game data to wait for, and the user alone makes the login
    // succeed.
    if (!_gameDataLoader)
        co_return nullptr;
    const GameDataParseResult result = co_await _gameDataLoader->LoadLocal(token);
    token.ThrowIfCancelled();
    co_return ToError(result);
}

} // namespace Brindle::Login
