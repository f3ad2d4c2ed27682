#pragma once

// Who looks for a duel, who has challenged whom, and what is being played. Players hear of it through their stream of
// notifications, and nothing outlives that: whoever closes it leaves the search and the match, and takes back the own
// request. Progress stays with the player's document.

#include "server/duels/Referee.h"
#include "server/rpc/Call.h"

#include <functional>
#include <list>
#include <map>
#include <optional>
#include <vector>

namespace lexmoor::rpc {
class MultiPlayer_Notification;
}

namespace Server {

struct Backend;

/// On the worker's thread. What can't be done raises a `Refusal`.
class Duels {
public:
    using UserId = std::uint64_t;

    struct Request {
        std::string Id;
        UserId Sender;
        UserId Addressee;
        std::string Table;
        /// The addressee has heard of it.
        bool IsOpen;
    };

    explicit Duels(Backend& backend) : _backend(backend) {}

    /// In place of the stream that the user had.
    void Listen(UserId user, std::shared_ptr<IStream> stream);
    /// The user's session is over.
    void End(UserId user, const Ending& ending);

    /// `table` is the configured name of the language's levels: both play on one of those.
    void Search(UserId user, const std::string& table);
    void StopSearching(UserId user);

    /// The request's id.
    std::string Challenge(UserId sender, UserId addressee, const std::string& table);
    /// Open requests, the oldest first.
    std::vector<Request> RequestsTo(UserId addressee) const;
    void Accept(UserId addressee, const std::string& requestId);
    void Decline(UserId addressee, const std::string& requestId);
    void AnswerBusy(UserId addressee, const std::string& requestId);
    /// What the user has asked or accepted, and the match if that has begun.
    void Withdraw(UserId user, const std::string& requestId);
    /// Nobody will answer them any more.
    void EndRequestsTo(UserId addressee);

    /// Points beyond the letters come with the collectibles that lay on them.
    void ClaimWord(UserId user, const std::string& matchId, const std::string& word, std::int64_t extraPoints);
    void LeaveMatch(UserId user, const std::string& matchId);

private:
    struct PlayerSearch {
        UserId User;
        std::string Table;
        std::uint64_t Id;
        /// The player's popup stands by now.
        bool IsReady = false;
    };

    struct Match {
        std::string Id;
        /// None when chance brought the two together.
        std::string RequestId;
        std::array<UserId, 2> Players;
        Server::Referee Referee;
        /// Nobody is on the board yet.
        bool IsNew = true;
        bool IsOver = false;
        int Claims = 0;

        bool Has(UserId user) const { return Players[0] == user || Players[1] == user; }
        UserId Other(UserId user) const { return Players[Players[0] == user]; }
    };

    void After(double seconds, std::function<void()> job);
    bool IsListening(UserId user) const { return _streams.contains(user); }
    void Notify(UserId user, const lexmoor::rpc::MultiPlayer_Notification& notification) const;
    void KeepAlive(UserId user, const std::shared_ptr<IStream>& stream);
    void Forget(UserId user);

    bool IsSearching(UserId user) const;
    void FindOpponent(std::uint64_t searchId);
    void GiveUp(std::uint64_t searchId);
    bool AreApart(UserId one, UserId other) const;

    /// None when the request is over; refused when it isn't that player's.
    std::optional<Request> Find(const std::string& requestId, UserId Request::* whose, UserId user) const;
    /// Ends it, too.
    std::optional<Request> Take(const std::string& requestId, UserId Request::* whose, UserId user);
    void WithdrawAll(UserId sender);
    void Offer(const Request& request);
    /// One that the addressee has heard of.
    std::optional<Request> FindRequest(UserId sender, UserId addressee) const;

    void Begin(const std::array<UserId, 2>& players, const std::string& table, const std::string& requestId = {});
    std::string ChooseTable(const Request& request) const;
    std::string DrawLevel(const std::array<UserId, 2>& players, const std::string& table);
    Match* OpenMatchOf(UserId user);
    void Leave(Match& match, UserId user);
    void FinishWhenIdle(const Match& match);
    void FinishByScores(Match& match);
    void Close(Match& match);

    Backend& _backend;
    std::map<UserId, std::shared_ptr<IStream>> _streams;
    std::list<PlayerSearch> _searches;
    std::list<Request> _requests;
    /// Also matches that ended a while ago.
    std::map<std::string, Match> _matches;
    std::map<UserId, size_t> _lastLevels;
    std::uint64_t _searchCount = 0;
};

} // namespace Server
