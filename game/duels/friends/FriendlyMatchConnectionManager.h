#pragma once

#include "game/duels/match/MatchInfo.h"
#include "game/duels/online/MultiplayerService.h"

#include "engine/base/Routine.h"

#include <algorithm>
#include <vector>

namespace lexmoor::rpc {
class MultiPlayer_Friendly_Notification_MatchReceived;
class MultiPlayer_Match_Data;
} // namespace lexmoor::rpc

namespace Lexmoor {

/// Carries challenges there and back. A match is one from its request to its start.
class FriendlyMatchConnectionManager : public EngineObject {
public:
    enum class Event {
        MATCH_START,
        /// The server has taken the player's own request.
        MATCH_CREATED,
        MATCH_RECEIVED,
        MATCH_ACCEPTED,
        MATCH_DECLINED,
        /// Whoever had sent it took it back, or it has grown old.
        MATCH_CANCELED,
        OPPONENT_BUSY,
        TIMEOUT
    };

    /// The last argument: it came while the player was away.
    Callback<Event, const MatchInfoPtr&, bool> OnEvent;
    /// The server hasn't heard of the player's request or answer, or has lost it.
    Callback<const MatchInfoPtr&, const PlatformError&> OnFailure;

    /// Challenges that wait for an answer, the oldest first; the player's own, too, once the server has it.
    const std::vector<MatchInfoPtr>& PendingMatches() const { return _pendingMatches; }
    bool IsPending(const MatchInfoPtr& match) const { return std::ranges::count(_pendingMatches, match) > 0; }
    /// The player has asked or accepted, so the match may start any moment.
    virtual bool MayStart(const MatchInfoPtr& match) const { return IsPending(match); }

    virtual MatchInfoPtr SendMatchRequest(const SocialDataPtr& opponent) = 0;
    virtual void CancelMatchRequest(const MatchInfoPtr& match) = 0;
    virtual void AcceptMatchRequest(const MatchInfoPtr& match) = 0;
    virtual void DeclineMatchRequest(const MatchInfoPtr& match) = 0;
    virtual void BusyMatchRequest(const MatchInfoPtr& match) = 0;
    /// The next player inherits none.
    void ForgetAll() { _pendingMatches.clear(); }
    /// For a challenge that gets no answer.
    void Forget(const MatchInfoPtr& match) {
        // By its id: a new stream may have told of it again.
        std::erase_if(_pendingMatches, [&](const MatchInfoPtr& each) { return each->RequestId == match->RequestId; });
    }

protected:
    std::vector<MatchInfoPtr> _pendingMatches;
};

class OnlineFriendlyMatchConnectionManager : public FriendlyMatchConnectionManager {
public:
    explicit OnlineFriendlyMatchConnectionManager(MultiplayerService& service);

    bool MayStart(const MatchInfoPtr& match) const override { return match == _sentMatch || match == _currentMatch; }
    MatchInfoPtr SendMatchRequest(const SocialDataPtr& opponent) override;
    void CancelMatchRequest(const MatchInfoPtr& match) override;
    void AcceptMatchRequest(const MatchInfoPtr& match) override;
    void DeclineMatchRequest(const MatchInfoPtr& match) override;
    void BusyMatchRequest(const MatchInfoPtr& match) override;

private:
    using MatchReceived = lexmoor::rpc::MultiPlayer_Friendly_Notification_MatchReceived;

    void OnServiceStarted();
    void OnNotification(const MultiplayerService::Notification& notification);
    void OnNotificationError(const PlatformError& error);
    void OnMatchReceived(const MatchReceived& received, bool onLogin);
    void OnMatchStarted(const lexmoor::rpc::MultiPlayer_Match_Data& data);
    void End(const std::string& requestId, Event event);
    void Fail(const MatchInfoPtr& match, const PlatformError& error);
    MatchInfoPtr Find(const std::string& requestId) const;
    void Drop(const MatchInfoPtr& match);

    MultiplayerService& _service;
    /// Sent, and not yet taken by the server.
    MatchInfoPtr _sentMatch;
    /// Starts next.
    MatchInfoPtr _currentMatch;
};

/// Plays the server and an opponent who agrees to everything, for tests without either.
class FakeFriendlyMatchConnectionManager : public FriendlyMatchConnectionManager {
public:
    ~FakeFriendlyMatchConnectionManager() override;

    MatchInfoPtr SendMatchRequest(const SocialDataPtr& opponent) override;
    void CancelMatchRequest(const MatchInfoPtr& match) override { RaiseLater(Event::MATCH_CANCELED, match); }
    void AcceptMatchRequest(const MatchInfoPtr&) override {}
    void DeclineMatchRequest(const MatchInfoPtr& match) override { RaiseLater(Event::MATCH_DECLINED, match); }
    void BusyMatchRequest(const MatchInfoPtr&) override {}

private:
    void RaiseLater(Event event, MatchInfoPtr match);
    Routine Raise(Event event, MatchInfoPtr match);

    int _incrementalId = 0;
    std::vector<RoutineHandle> _answers;
};

} // namespace Lexmoor
