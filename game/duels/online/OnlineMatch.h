#pragma once

#include "game/duels/online/MultiplayerService.h"

#include "engine/base/Network.h"

#include <deque>

namespace lexmoor::rpc {
class MultiPlayer_Match_Data;
}

namespace Lexmoor {

class MatchInfo;

/// Hears what the server says of a match. Players go by their ids, in digits.
class IOnlineMatchListener {
public:
    virtual ~IOnlineMatchListener() = default;

    virtual void OnWordResolved(const std::string& userId, const std::string& word, int extraPoints) = 0;
    /// The winner is "0" in a draw.
    virtual void OnMatchFinished(const std::string& winnerId, bool hasOpponentLeft) = 0;
    /// The server can't be reached, and the match is lost to it.
    virtual void OnError(const PlatformError& error) = 0;
};

/// The server's side of a match, from the moment it has found an opponent: what it says waits until the board listens.
class OnlineMatch : public EngineObject {
public:
    /// Fills the match with what the server has found. One whose level can't be read is left at once: false.
    static bool Begin(MatchInfo& match, const lexmoor::rpc::MultiPlayer_Match_Data& data);

    explicit OnlineMatch(std::string matchId);

    /// First hears what has been said so far. None ends it.
    void SetListener(IOnlineMatchListener* listener);

    /// For whatever reason.
    bool IsOver() const { return _isOver; }
    /// What has cut the match off from the server; mostly none.
    const PlatformError* Failure() const { return _failure.get(); }

    void ClaimWord(const std::string& word, int extraPoints);
    /// The opponent wins. Nothing once the match has ended.
    void Leave();

private:
    using News = std::function<void(IOnlineMatchListener&)>;

    void OnNotification(const MultiplayerService::Notification& notification);
    void OnError(const PlatformError& error);
    void Tell(News news);

    std::string _matchId;
    MultiplayerService& _service;
    IOnlineMatchListener* _listener = nullptr;
    std::deque<News> _untold;
    SharedTime _time;
    std::shared_ptr<const PlatformError> _failure;
    bool _isOver = false;
};

} // namespace Lexmoor
