/*
 * Keeps the pending challenges in step with the multiplayer service and turns its answers and
 * notifications into OnEvent and OnFailure. Online, a request waits in _sentMatch until the server
 * gives it an id, then becomes _currentMatch and pending; a received challenge is pending at once
 * and becomes current when the player accepts it. A start, an ending or a failure drops the match
 * from all three places before the callback runs, so the listener finds it gone. The fake version
 * needs no service and raises its events from timed routines.
 */
#include "game/duels/friends/FriendlyMatchConnectionManager.h"

#include "game/duels/online/OnlineMatch.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerServices.h"

#include "framework/dependency/Service.h"

#include "engine/scene/World.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace Lexmoor {

OnlineFriendlyMatchConnectionManager::OnlineFriendlyMatchConnectionManager(MultiplayerService& service)
    : _service(service) {
    _service.ServiceStarted.Add(Bind<&OnlineFriendlyMatchConnectionManager::OnServiceStarted>(this));
    _service.NotificationReceived.Add(Bind<&OnlineFriendlyMatchConnectionManager::OnNotification>(this));
    _service.NotificationError.Add(Bind<&OnlineFriendlyMatchConnectionManager::OnNotificationError>(this));
}

// --- What the player does --------------------------------------------------------------------------------------------

MatchInfoPtr OnlineFriendlyMatchConnectionManager::SendMatchRequest(const SocialDataPtr& opponent) {
    const auto match = std::make_shared<MatchInfo>();
    match->OpponentData = opponent;
    _sentMatch = match;
    const auto onAnswer = [this, match](const MultiplayerService::RequestMatchResponse& response,
                                        const PlatformError* error) {
        // CancelMatchRequest had no id to send while this answer was outstanding, so the server
        // still holds the challenge. The id that arrives here is the first chance to take it back.
        if (_sentMatch != match) { // cancelled in the meantime
            if (!error)
                _service.CancelFriendlyMatch(response.request_id());
            return;
        }
        if (error)
            return Fail(match, *error);
        // The match moves from sent to current, so that a start notification finds it, and gets
        // its id before it joins the pending list, which is searched by id.
        _sentMatch = nullptr;
        match->RequestId = response.request_id();
        match->RequestPlayerId = Service<IPlayerData>().Id();
        _currentMatch = match;
        _pendingMatches.push_back(match);
        OnEvent(Event::MATCH_CREATED, match, false);
    };
    _service.RequestFriendlyMatch(ParseUserId(opponent->Id).value_or(0),
                                  Service<GameModel>().CampaignLanguage()->Config, Bind(this, onAnswer));
    return match;
}

void OnlineFriendlyMatchConnectionManager::CancelMatchRequest(const MatchInfoPtr& match) {
    // Without an id the server hasn't answered yet. Drop then clears _sentMatch, and the late
    // answer sees the mismatch and cancels by the id it brings.
    if (!match->RequestId.empty())
        _service.CancelFriendlyMatch(match->RequestId);
    Drop(match);
}

void OnlineFriendlyMatchConnectionManager::AcceptMatchRequest(const MatchInfoPtr& match) {
    // Set before the call, as the start is recognised by _currentMatch and may arrive ahead of the
    // answer.
    _currentMatch = match;
    const auto onAnswer = [this, match](const PlatformError* error) {
        if (!error)
            return;
        _service.CancelFriendlyMatch(match->RequestId); // the server may have heard it
        // Stays silent if the match has started or been dropped meanwhile, because Fail reports
        // just what is still sent or current.
        Fail(match, *error);
    };
    _service.AcceptFriendlyMatch(match->RequestId, Bind(this, onAnswer));
}

void OnlineFriendlyMatchConnectionManager::DeclineMatchRequest(const MatchInfoPtr& match) {
    _service.DeclineFriendlyMatch(match->RequestId);
    Drop(match);
}

void OnlineFriendlyMatchConnectionManager::BusyMatchRequest(const MatchInfoPtr& match) {
    _service.BusyFriendlyMatch(match->RequestId);
    Drop(match);
}

// --- What the server says --------------------------------------------------------------------------------------------

/// While nobody listened, some may have come, and others have ended.
void OnlineFriendlyMatchConnectionManager::OnServiceStarted() {
    // Compares against a copy of the list from the time of asking, so a challenge that arrives
    // while the answer is under way isn't taken for an ended one. With A and B known and B and C
    // in the answer, A is forgotten, B stays and C is announced as having come on login.
    const auto catchUp = [this,
                          known = _pendingMatches](const MultiplayerService::PendingFriendlyMatchesResponse& response,
                                                   const PlatformError* error) {
        if (error)
            return;
        for (const MatchInfoPtr& match : known)
            if (std::ranges::count(response.pending_matches(), match->RequestId, &MatchReceived::request_id) == 0)
                Forget(match);
        for (const MatchReceived& received : response.pending_matches())
            if (std::ranges::count(known, received.request_id(), &MatchInfo::RequestId) == 0)
                OnMatchReceived(received, true);
    };
    _service.PendingFriendlyMatches(Bind(this, catchUp));
}

void OnlineFriendlyMatchConnectionManager::OnNotification(const MultiplayerService::Notification& notification) {
    using lexmoor::rpc::MultiPlayer;
    // Declines, cancellations, busy answers and timeouts differ just in the event they raise.
    // Kinds not listed here are ignored.
    switch (notification.Notification_case()) {
    case MultiPlayer::Notification::kFriendlyMatchReceivedNotification:
        return OnMatchReceived(notification.friendly_match_received_notification(), false);
    case MultiPlayer::Notification::kFriendlyMatchDeclinedNotification:
        return End(notification.friendly_match_declined_notification().request_id(), Event::MATCH_DECLINED);
    case MultiPlayer::Notification::kFriendlyMatchCanceledNotification:
        return End(notification.friendly_match_canceled_notification().request_id(), Event::MATCH_CANCELED);
    case MultiPlayer::Notification::kFriendlyOpponentBusyNotification:
        return End(notification.friendly_opponent_busy_notification().request_id(), Event::OPPONENT_BUSY);
    case MultiPlayer::Notification::kFriendlyTimeoutNotification:
        return End(notification.friendly_timeout_notification().request_id(), Event::TIMEOUT);
    case MultiPlayer::Notification::kMatchStartedNotification:
        return OnMatchStarted(notification.match_started_notification().match_data());
    default:
        return;
    }
}

void OnlineFriendlyMatchConnectionManager::OnMatchReceived(const MatchReceived& received, bool onLogin) {
    // The same challenge can come both as a notification and in the catch-up answer; the second
    // one is ignored, so it gets one banner.
    if (Find(received.request_id()))
        return;
    const auto match = std::make_shared<MatchInfo>();
    match->OpponentData = std::make_shared<SocialData>(ReadSocialPlayer(received.opponent()));
    match->RequestId = received.request_id();
    // Marks the opponent as the one who asked, which is how the manager tells this from the
    // player's own challenge.
    match->RequestPlayerId = match->OpponentData->Id;
    _pendingMatches.push_back(match);
    OnEvent(Event::MATCH_RECEIVED, match, onLogin);
}

void OnlineFriendlyMatchConnectionManager::OnMatchStarted(const lexmoor::rpc::MultiPlayer_Match_Data& data) {
    // Whoever plays, the server has answered all others for them.
    std::erase_if(_pendingMatches, [this](const MatchInfoPtr& each) { return each != _currentMatch; });
    // With no current match the list is empty by now and the start is ignored. The opponent's id
    // is compared because the start isn't matched by request id here.
    if (!_currentMatch || _currentMatch->OpponentData->Id != std::to_string(data.opponent().id()))
        return;
    // Holds the match, since Drop clears _currentMatch before the event is raised.
    const MatchInfoPtr match = _currentMatch;
    if (!OnlineMatch::Begin(*match, data))
        return Fail(match, GRPC::ErrorExtensions::CreateRPCError("The match's level can't be read."));
    Drop(match);
    OnEvent(Event::MATCH_START, match, false);
}

void OnlineFriendlyMatchConnectionManager::End(const std::string& requestId, Event event) {
    // An unknown id, such as that of a challenge already dropped, ends nothing and raises no
    // event.
    if (const MatchInfoPtr match = Find(requestId)) {
        Drop(match);
        OnEvent(event, match, false);
    }
}

/// The server has taken back what the player had asked.
void OnlineFriendlyMatchConnectionManager::OnNotificationError(const PlatformError& error) {
    // The error names no request, so it is put down to the one still unanswered, or else to the
    // current match.
    if (const MatchInfoPtr match = _sentMatch ? _sentMatch : _currentMatch)
        Fail(match, error);
}

void OnlineFriendlyMatchConnectionManager::Fail(const MatchInfoPtr& match, const PlatformError& error) {
    // Lets a match fail once: after Drop it is neither sent nor current, so a second error for it,
    // say from the stream after a failed accept, goes no further.
    if (match != _sentMatch && match != _currentMatch)
        return;
    Drop(match);
    OnFailure(match, error);
}

MatchInfoPtr OnlineFriendlyMatchConnectionManager::Find(const std::string& requestId) const {
    // Looks at the current match first, because it may have left the pending list, and because
    // listeners compare matches by pointer and need the same object back.
    if (_currentMatch && _currentMatch->RequestId == requestId)
        return _currentMatch;
    const auto found = std::ranges::find(_pendingMatches, requestId, &MatchInfo::RequestId);
    return found == _pendingMatches.end() ? nullptr : *found;
}

void OnlineFriendlyMatchConnectionManager::Drop(const MatchInfoPtr& match) {
    Forget(match);
    if (_sentMatch == match)
        _sentMatch = nullptr;
    if (_currentMatch == match)
        _currentMatch = nullptr;
}

// --- Without a server ------------------------------------------------------------------------------------------------

FakeFriendlyMatchConnectionManager::~FakeFriendlyMatchConnectionManager() {
    // The routines call back into this object after their wait, so none may outlive it.
    for (const RoutineHandle& answer : _answers)
        answer.Stop();
}

MatchInfoPtr FakeFriendlyMatchConnectionManager::SendMatchRequest(const SocialDataPtr&) {
    const auto match = std::make_shared<MatchInfo>();
    match->PlayWithBot(true);
    match->RequestPlayerId = Service<IPlayerData>().Id();
    // Ids count up from "0", which keeps them distinct within this object, as Forget removes by
    // id.
    match->RequestId = std::to_string(_incrementalId++);
    _pendingMatches.push_back(match);
    RaiseLater(Event::MATCH_ACCEPTED, match);
    return match;
}

void FakeFriendlyMatchConnectionManager::RaiseLater(Event event, MatchInfoPtr match) {
    _answers.push_back(World::Current().StartRoutine(Raise(event, std::move(match))));
}

// Takes the match by value: the routine outlives the call that started it and needs its own hold
// on the match during the wait.
Routine FakeFriendlyMatchConnectionManager::Raise(Event event, MatchInfoPtr match) {
    co_await Seconds(3);
    OnEvent(event, match, false);
}

} // namespace Lexmoor
