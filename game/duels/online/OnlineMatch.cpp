/*
 * Stands for one match on the server and turns the service's notifications into calls on a
 * listener, queuing them as long as there is none. Begin creates the object, which takes the match
 * and subscribes at once, and only then fills the MatchInfo and hands the object to it. _isOver
 * closes the gate: after a finish, an error or Leave, further notifications, errors and claims are
 * ignored.
 */
#include "game/duels/online/OnlineMatch.h"

#include "game/duels/match/MatchInfo.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace Lexmoor {

bool OnlineMatch::Begin(MatchInfo& match, const lexmoor::rpc::MultiPlayer_Match_Data& data) {
    auto server = std::make_shared<OnlineMatch>(data.match_id());
    try {
        match.MatchFound(data.match_id(), data.seed(), ReadSocialPlayer(data.opponent()), data.level_model().payload());
    } catch (const Exception&) {
        Log::x(std::current_exception());
        // The constructor has already taken the match, so the service will not leave it by itself.
        server->Leave();
        return false;
    }
    match.Server = std::move(server);
    return true;
}

OnlineMatch::OnlineMatch(std::string matchId) : _matchId(std::move(matchId)), _service(Service<MultiplayerService>()) {
    _service.TakeMatch(_matchId);
    _service.NotificationReceived.Add(Bind<&OnlineMatch::OnNotification>(this));
    _service.NotificationError.Add(Bind<&OnlineMatch::OnError>(this));
}

void OnlineMatch::SetListener(IOnlineMatchListener* listener) {
    _listener = listener;
    while (_listener && !_untold.empty()) {
        // Taken off the queue before it is told, so a listener may change or remove itself
        // meanwhile; the loop then goes on with the new one, or keeps the rest.
        const News news = std::move(_untold.front());
        _untold.pop_front();
        news(*_listener);
    }
}

void OnlineMatch::Tell(News news) {
    _untold.push_back(std::move(news));
    SetListener(_listener);
}

void OnlineMatch::OnNotification(const MultiplayerService::Notification& notification) {
    if (_isOver)
        return;
    if (notification.has_word_resolved_notification()) {
        const auto& resolved = notification.word_resolved_notification();
        // Values are copied, as the news may wait longer than the notification lives.
        Tell([userId = std::to_string(resolved.user_id()), word = resolved.word(),
              points = resolved.extra_points()](auto& listener) { listener.OnWordResolved(userId, word, points); });
    } else if (notification.has_match_finished_notification()) {
        _isOver = true;
        const auto& finished = notification.match_finished_notification();
        Tell([winnerId = std::to_string(finished.winner_user_id()), hasOpponentLeft = finished.opponent_left()](
                 auto& listener) { listener.OnMatchFinished(winnerId, hasOpponentLeft); });
    }
}

void OnlineMatch::OnError(const PlatformError& error) {
    if (_isOver)
        return;
    Leave(); // or the opponent would play on alone
    // Set before the news goes out, so the listener can already ask Failure.
    _failure = std::make_shared<PlatformError>(error);
    Tell([error](auto& listener) { listener.OnError(error); });
}

void OnlineMatch::ClaimWord(const std::string& word, int extraPoints) {
    if (!_isOver)
        _service.ResolveWord(_matchId, word, extraPoints, Bind(this, [this](const PlatformError* error) {
                                 if (error)
                                     OnError(*error);
                             }));
}

void OnlineMatch::Leave() {
    // The match counts as over even when the service is gone; the check keeps _service from being
    // used then.
    if (!std::exchange(_isOver, true) && FindService<MultiplayerService>()) // the game may be ending
        _service.LeaveMatch(_matchId);
}

} // namespace Lexmoor
