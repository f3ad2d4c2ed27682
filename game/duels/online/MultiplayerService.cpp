/*
 * Keeps one notification stream to the server open while the game is loaded, and sends the
 * player's duel requests beside it. A call fills a request, gives the client's task to a Report
 * helper and returns at once; the outcome arrives later through the callback. The life of the
 * stream hangs on _notifications: registering cancels the old source, puts a new one in its place
 * and listens with its token. A failed stream plans its own return under that same token, so
 * whatever cancels the stream calls off the return too.
 */
#include "game/duels/online/MultiplayerService.h"

#include "game/model/player/PlayerServices.h"
#include "game/services/Clients.h"
#include "game/ui/popups/LMRpcExceptionExtensions.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace Lexmoor {
namespace {

using lexmoor::rpc::MultiPlayer;
using Competitive = MultiPlayer::Competitive;
using Friendly = MultiPlayer::Friendly;
using Connectivity::ConnectivityStatus;

// Awaits the call and passes on its outcome: the response and null on success, or a response still
// in its default state and the error on failure. Only RpcException is caught, so anything else
// ends the task without calling `done`.
template <class Response>
Task<> Report(Task<Response> call, const char* rpcName, MultiplayerService::Answered<Response> done) {
    Response response;
    std::optional<PlatformError> error;
    try {
        response = co_await call;
    } catch (const GRPC::RpcException& failure) {
        error = GRPC::RpcExceptionExtensions::GetError(failure);
        // Cancelling skips `done` altogether, so a caller that cancels must do its own tidying up.
        if (error->has_cancelled_error())
            co_return;
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, rpcName);
    }
    // The error lives in this coroutine's frame. A callback that wants to keep it must copy it, as
    // OnlineMatch does.
    done(response, error ? &*error : nullptr);
}

// For calls whose answer is empty: wraps `done` so that it gets the error alone, and lets the task
// run on unawaited.
void Report(Task<google::protobuf::Empty> call, const char* rpcName, MultiplayerService::Done done) {
    using Answered = MultiplayerService::Answered<google::protobuf::Empty>;
    Report(std::move(call), rpcName, Answered([done](const auto&, const PlatformError* error) { done(error); }))
        .Forget();
}

// Takes the request by value so that the coroutine's frame owns it while the call is repeated; a
// reference to the caller's local would dangle after the first suspension. The client is only
// referred to and must outlive the task.
Task<google::protobuf::Empty> Leave(MultiPlayer::Match::LeaveRequest request, const MultiPlayerServiceClient& client,
                                    CancellationToken token) {
    co_return co_await GRPC::UntilAnswered(request, client.LeaveMatchAsync, {.Cancellation = std::move(token)});
}

// For replies to a friendly request, which carry the request's id and, unlike those from
// NewRequest, no user id.
template <class Request>
Request About(const std::string& requestId) {
    Request request;
    request.set_request_id(requestId);
    return request;
}

} // namespace

// Reads the player's id anew for each request instead of keeping a copy.
template <class Request>
Request MultiplayerService::NewRequest() const {
    Request request;
    request.set_user_id(_playerData->IdAsULong());
    return request;
}

void MultiplayerService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_playerData);
    injector.Required(_appEvents);
    injector.Required(_connectivityWatcher);
    injector.Initializer<&MultiplayerService::Init>(this);
}

void MultiplayerService::Init() {
    // A restart only closes the stream; the next load opens it again.
    _appEvents->GameWasLoaded().Add(0, Bind<&MultiplayerService::GameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&MultiplayerService::UnregisterForNotifications>(this));
}

// --- The stream ------------------------------------------------------------------------------------------------------

void MultiplayerService::GameWasLoaded() {
    // Puts a fresh source in place, so the token captured below belongs to this load. If the game
    // loads twice before the posted work runs, the second load cancels the first token and only
    // the second post registers.
    UnregisterForNotifications();
    MainThread::Post([this, token = _notifications.Token()] {
        if (token.IsCancelled())
            return;
        _connectivityWatcher->Reconnect();
        RegisterForNotifications();
    });
}

void MultiplayerService::RegisterForNotifications() {
    // Ends the stream before and any planned return, so that no two streams deliver side by side.
    // The token must be taken after this, or it would be the cancelled one.
    UnregisterForNotifications();
    Listen(_notifications.Token()).Forget();
}

void MultiplayerService::UnregisterForNotifications() {
    _reconnection.Reset();
    // The new source is in place before the old one is cancelled, so code that runs on the
    // cancellation already finds a live token. Calls from LeaveMatch hold the old token as well
    // and end here.
    std::exchange(_notifications, {}).Cancel();
}

Task<> MultiplayerService::Listen(CancellationToken token) {
    const auto request = NewRequest<MultiPlayer::Notification::NotificationRequest>();
    try {
        const Task<> stream = _client->Notifications(request,
                                                     [this, token](const Notification& notification) {
                                                         // A replaced stream may still have something to hand
                                                         // over; its token is cancelled by then, and the
                                                         // notification is dropped.
                                                         if (!token.IsCancelled())
                                                             Deliver(notification);
                                                     },
                                                     {.Cancellation = token});
        // Raised before the await, which comes back only when the stream is over.
        ServiceStarted();
        co_await stream;
    } catch (const GRPC::RpcException& failure) {
        const PlatformError error = GRPC::RpcExceptionExtensions::GetError(failure);
        // An end that was asked for, or offline mode, is no failure to report: no retry is planned
        // and NotificationError stays silent.
        if (token.IsCancelled() || error.has_cancelled_error() || error.has_offline_mode_error())
            co_return;
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "Notifications");
        // Two ways back are set up, and the first to fire wins. If the connection returns after 2
        // seconds, RegisterForNotifications cancels this token, and the timer finds it cancelled
        // at 5.
        MainThread::PostAfter(ServerNotificationsReconnectDelay, [this, token] {
            if (!token.IsCancelled())
                RegisterForNotifications();
        });
        // Without a stream the server lets nobody play, and the lobby's buttons are back with the connection.
        _reconnection = _connectivityWatcher->ConnectivityChange().Subscribe([this](ConnectivityStatus status) {
            if (status == ConnectivityStatus::Connected)
                RegisterForNotifications();
        });
        // Comes last, so that a listener which unregisters in reply also calls off both ways back.
        NotificationError(error);
    }
}

void MultiplayerService::Deliver(const Notification& notification) {
    try {
        // Listeners go first because one of them may begin the match and call TakeMatch, which the
        // comparison below depends on.
        NotificationReceived(notification);
    } catch (...) { // a listener's error must not end the stream
        Log::x(std::current_exception());
    }
    if (!notification.has_match_started_notification())
        return;
    // With "a" taken, a start of "a" is kept, while a start of "b" that no listener took is left.
    if (const auto& id = notification.match_started_notification().match_data().match_id(); id != _takenMatch)
        LeaveMatch(id);
}

// --- Calls -----------------------------------------------------------------------------------------------------------

void MultiplayerService::JoinCompetitive(const std::string& table, Done done, CancellationToken token) {
    auto request = NewRequest<Competitive::JoinRequest>();
    request.set_table(table);
    Report(_client->JoinCompetitiveAsync(request, {.Cancellation = std::move(token)}), "JoinCompetitive", done);
}

void MultiplayerService::LeaveCompetitive(const std::string& table, Done done) {
    auto request = NewRequest<Competitive::LeaveRequest>();
    request.set_table(table);
    Report(_client->LeaveCompetitiveAsync(request), "LeaveCompetitive", done);
}

void MultiplayerService::RequestFriendlyMatch(std::uint64_t opponentId, const std::string& language,
                                              Answered<RequestMatchResponse> done) {
    auto request = NewRequest<Friendly::RequestMatchRequest>();
    request.set_opponent_id(opponentId);
    request.set_language(language);
    // This answer carries a response, so it goes through the template, whose task has to be let go
    // here.
    Report(_client->RequestFriendlyMatchAsync(request), "RequestFriendlyMatch", std::move(done)).Forget();
}

void MultiplayerService::AcceptFriendlyMatch(const std::string& requestId, Done done) {
    Report(_client->AcceptFriendlyMatchAsync(About<Friendly::AcceptMatchRequest>(requestId)), "AcceptFriendlyMatch",
           done);
}

void MultiplayerService::DeclineFriendlyMatch(const std::string& requestId, Done done) {
    Report(_client->DeclineFriendlyMatchAsync(About<Friendly::DeclineMatchRequest>(requestId)), "DeclineFriendlyMatch",
           done);
}

void MultiplayerService::CancelFriendlyMatch(const std::string& requestId, Done done) {
    Report(_client->CancelFriendlyMatchAsync(About<Friendly::CancelMatchRequest>(requestId)), "CancelFriendlyMatch",
           done);
}

void MultiplayerService::BusyFriendlyMatch(const std::string& requestId, Done done) {
    Report(_client->BusyFriendlyMatchAsync(About<Friendly::BusyMatchRequest>(requestId)), "BusyFriendlyMatch", done);
}

void MultiplayerService::PendingFriendlyMatches(Answered<PendingFriendlyMatchesResponse> done) {
    Report(_client->PendingFriendlyMatchesAsync(NewRequest<Friendly::PendingFriendlyMatchesRequest>()),
           "PendingFriendlyMatches", std::move(done))
        .Forget();
}

void MultiplayerService::ResolveWord(const std::string& matchId, const std::string& word, int extraPoints, Done done) {
    auto request = NewRequest<MultiPlayer::Match::ResolveWordRequest>();
    request.set_match_id(matchId);
    request.set_word(word);
    request.set_extra_points(extraPoints);
    Report(_client->ResolveWordAsync(request), "ResolveWord", done);
}

void MultiplayerService::LeaveMatch(const std::string& matchId) {
    auto request = NewRequest<MultiPlayer::Match::LeaveRequest>();
    request.set_match_id(matchId);
    // Bound to the stream's token: the leaving is repeated until it is answered or the stream is
    // closed or replaced.
    Report(Leave(std::move(request), *_client, _notifications.Token()), "LeaveMatch", Done());
}

} // namespace Lexmoor
