/*
 * Pairs players for word duels, through searches or through requests from one to another, and
 * tells them of events over the stream that each keeps open. Both ways meet in Begin, which draws
 * a level and stores the match; ClaimWord then scores words until the board is done, a player
 * leaves or claims stop coming. Delayed jobs about searches, requests and matches look them up
 * again by id, since these may be gone when the job runs. Listen has to come before Search,
 * Challenge or Accept, and losing the stream ends the player's search, own requests and open
 * match.
 */
#include "server/duels/Duels.h"

#include "server/Backend.h"
#include "server/base/Basics.h"
#include "server/rpc/OddAnswers.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/multiplayer_service.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <limits>

namespace Server {
namespace {

using lexmoor::rpc::MultiPlayer;
using Notification = MultiPlayer::Notification;

// In seconds.
constexpr double kPing = 15;
/// Until the popup that shows the opponent stands.
constexpr double kShortestSearch = 1;
constexpr double kLongestSearch = 15;
// Counts when the searcher's stream is the only one open by then, so that a lone player needn't
// wait for the full time.
constexpr double kLongestLonelySearch = 2;
// How long an offered request waits for its answer before both sides are told that it has lapsed.
constexpr double kRequest = 30;
/// By then the sender knows the request's id.
constexpr double kBusyAnswer = 1;
/// Of the countdown of three, with time for the news to travel.
constexpr double kBeforeBoard = 2;
// Counted from the match's start or from the last claim that scored.
constexpr double kLongestIdle = 180;
/// Claims may still be on their way to it.
constexpr double kAfterMatch = 600;

// The extra points come with the claim, so ClaimWord clamps them to this: 250 becomes 100, and -5
// becomes 0.
constexpr std::int64_t kMostExtraPoints = 100;

const Ending kReplaced{Status::Unavailable, "A newer stream has taken the place of this one."};

/// `Of(&Notification::mutable_ping_notification)`, or with the id of the request that it is about.
template <class Event>
Notification Of(Event* (Notification::*event)()) {
    // Protobuf marks a message field as present as soon as its mutable accessor is called, so an
    // event without any fields still arrives as that event.
    Notification notification;
    (notification.*event)();
    return notification;
}

template <class Event>
Notification Of(Event* (Notification::*event)(), const std::string& requestId) {
    Notification notification;
    (notification.*event)()->set_request_id(requestId);
    return notification;
}

// A winner of 0 means a draw; see FinishByScores.
Notification Finished(Duels::UserId winner, bool hasOpponentLeft) {
    Notification notification;
    auto& finished = *notification.mutable_match_finished_notification();
    finished.set_winner_user_id(winner);
    finished.set_opponent_left(hasOpponentLeft);
    return notification;
}

// Parsed anew on each call, so the levels may differ between a player's search and the start of
// the match. That is why DrawLevel checks for an empty list again.
Json LevelsOf(const Backend& backend, const std::string& table) {
    return Json::parse(backend.Content.FindTab(table, "multiplayer").Rows);
}

} // namespace

// Runs the job later on the game's worker, in a transaction of its own. Time passes in between, so
// a job mustn't hold references into the searches, requests or matches.
void Duels::After(double seconds, std::function<void()> job) {
    _backend.Worker.PostByGame(
        [this, job = std::move(job)] {
            // The caller has long returned, so an exception ends here in a report. It skips the
            // commit, but what the job has already changed in the members stays changed.
            try {
                Database::Transaction transaction(_backend.Store);
                job();
                transaction.Commit();
            } catch (const std::exception& error) {
                Report(std::string("duels: ") + error.what());
            }
        },
        seconds);
}

// A user has one stream at a time. The old one is ended first, which also drops the search,
// requests and match that belonged to it.
void Duels::Listen(UserId user, std::shared_ptr<IStream> stream) {
    End(user, kReplaced);
    _streams[user] = stream;
    // The closing of a replaced stream may be reported after the new one is stored. Comparing the
    // pointers keeps that from forgetting the new stream. The callback takes a raw pointer because
    // a shared one would make the stream own itself.
    stream->WhenClosed([this, user, closed = stream.get()] {
        if (const auto found = _streams.find(user); found != _streams.end() && found->second.get() == closed)
            Forget(user);
    });
    KeepAlive(user, stream);
}

// Each ping schedules the next, and the chain ends at the first one that finds the stream closed.
// The job shares ownership, so the stream lives at least until then.
void Duels::KeepAlive(UserId user, const std::shared_ptr<IStream>& stream) {
    if (!stream->IsOpen())
        return;
    stream->Write(Of(&Notification::mutable_ping_notification).SerializeAsString());
    After(kPing, [this, user, stream] { KeepAlive(user, stream); });
}

void Duels::End(UserId user, const Ending& ending) {
    if (const auto found = _streams.find(user); found != _streams.end()) {
        found->second->End(ending);
        Forget(user);
    }
}

// The stream goes first, so that nothing more is written to it while the rest is wound up.
// StopSearching may already leave a match that came from a search; the last step catches those
// that came from a request.
void Duels::Forget(UserId user) {
    _streams.erase(user);
    StopSearching(user);
    WithdrawAll(user);
    if (Match* match = OpenMatchOf(user))
        Leave(*match, user);
}

// Players without a stream simply miss the news. Nothing is queued for them.
void Duels::Notify(UserId user, const Notification& notification) const {
    const auto found = _streams.find(user);
    if (found == _streams.end())
        return;
    // A copy, as a fault may distort it: the caller may send the same notification to the other
    // player too.
    Notification told = notification;
    if (const Fault fault = _backend.Faults.Take("Notifications"); fault.Odd > 0)
        MakeOdd(told, fault.Odd);
    found->second->Write(told.SerializeAsString());
}

// Matches against whoever is there

void Duels::Search(UserId user, const std::string& table) {
    Require(IsListening(user), "Nobody could tell this player of an opponent.");
    Require(!LevelsOf(_backend, table).empty(), "There are no duels in this language.");
    // A repeated call keeps the running search and its timers.
    if (IsSearching(user))
        return;
    if (Match* match = OpenMatchOf(user))
        Leave(*match, user);
    // The timers know the search by this number rather than by its user, so those of a stopped
    // search can't end a later one of the same player.
    const std::uint64_t id = ++_searchCount;
    _searches.push_back({user, table, id});
    After(kShortestSearch, [this, id] { FindOpponent(id); });
    After(kLongestLonelySearch, [this, id] {
        if (_streams.size() == 1)
            GiveUp(id);
    });
    After(kLongestSearch, [this, id] { GiveUp(id); });
}

bool Duels::IsSearching(UserId user) const { return std::ranges::count(_searches, user, &PlayerSearch::User) > 0; }

// Only searches whose first second is over can be paired, so the later of two finds the earlier.
// If one starts at 0 s and another at 0.4 s, the first finds nobody at 1 s, and the second finds
// the first at 1.4 s. Without an opponent the search stays ready for those who come after.
void Duels::FindOpponent(std::uint64_t searchId) {
    const auto search = std::ranges::find(_searches, searchId, &PlayerSearch::Id);
    if (search == _searches.end())
        return;
    search->IsReady = true;
    const auto opponent = std::ranges::find_if(_searches, [&](const PlayerSearch& other) {
        return other.IsReady && other.Id != searchId && other.Table == search->Table &&
               !AreApart(other.User, search->User);
    });
    // Begin erases both searches, so it gets a copy of the table's name instead of a reference
    // into one of them.
    if (opponent != _searches.end())
        Begin({opponent->User, search->User}, std::string(search->Table));
}

void Duels::GiveUp(std::uint64_t searchId) {
    const auto search = std::ranges::find(_searches, searchId, &PlayerSearch::Id);
    if (search == _searches.end())
        return;
    // Told before the erasure, which would invalidate the iterator that the user is read from.
    Notify(search->User, Of(&Notification::mutable_competitive_timeout_notification));
    _searches.erase(search);
}

void Duels::StopSearching(UserId user) {
    // If nothing was stopped, the player may have been paired just before the call came in. Only a
    // match with an empty request id is left then, since that is one begun by a search.
    const size_t stopped = std::erase_if(_searches, [&](const PlayerSearch& search) { return search.User == user; });
    if (Match* match = OpenMatchOf(user); stopped == 0 && match && match->RequestId.empty())
        Leave(*match, user); // the call has crossed the match's start
}

// A block by either side keeps the two apart.
bool Duels::AreApart(UserId one, UserId other) const {
    return HasBlocked(_backend, one, other) || HasBlocked(_backend, other, one);
}

// Matches between two who know each other

std::string Duels::Challenge(UserId sender, UserId addressee, const std::string& table) {
    Require(IsListening(sender), "Nobody could tell this player of the answer.");
    Require(sender != addressee, "Nobody plays against themselves.");
    Require(!LevelsOf(_backend, table).empty(), "There are no duels in this language.");
    // With its earlier requests gone, a sender has at most one at a time.
    WithdrawAll(sender);

    const bool isFree = UserExists(_backend, addressee) && !IsSearching(addressee) && !OpenMatchOf(addressee) &&
                        !AreApart(sender, addressee);
    const std::string id = std::to_string(RandomId());
    // If the addressee has already challenged the sender, this request is stored closed: it is
    // never offered, and after a second the sender accepts the other one instead. A closed request
    // to somebody who isn't free gets the busy answer after the same delay.
    const bool isOpen = isFree && !FindRequest(addressee, sender);
    _requests.push_back({id, sender, addressee, table, isOpen});
    if (isOpen)
        Offer(_requests.back());
    else
        After(kBusyAnswer, [this, id, sender, addressee, isFree] {
            // The sender may have withdrawn the request in the meantime, and then expects no
            // answer.
            if (!Take(id, &Request::Sender, sender))
                return;
            if (const auto crossed = isFree ? FindRequest(addressee, sender) : std::nullopt)
                Accept(sender, crossed->Id); // each has challenged the other
            else
                Notify(sender, Of(&Notification::mutable_friendly_opponent_busy_notification, id));
        });
    return id;
}

void Duels::Offer(const Request& request) {
    Notification notification;
    auto& received = *notification.mutable_friendly_match_received_notification();
    received.set_request_id(request.Id);
    *received.mutable_opponent() = PublicRecord(_backend, request.Sender);
    Notify(request.Addressee, notification);
    // The job copies the fields because the request is an element of a vector that may change
    // before it runs. If the request has been answered or withdrawn by then, Take finds nothing
    // and nobody is told.
    After(kRequest, [this, id = request.Id, sender = request.Sender, addressee = request.Addressee] {
        if (!Take(id, &Request::Sender, sender))
            return;
        Notify(sender, Of(&Notification::mutable_friendly_timeout_notification, id));
        Notify(addressee, Of(&Notification::mutable_friendly_match_canceled_notification, id));
    });
}

std::optional<Duels::Request> Duels::FindRequest(UserId sender, UserId addressee) const {
    const auto found = std::ranges::find_if(_requests, [&](const Request& request) {
        return request.IsOpen && request.Sender == sender && request.Addressee == addressee;
    });
    return found == _requests.end() ? std::nullopt : std::optional(*found);
}

// Returns copies, so callers may remove requests while they go through the result.
std::vector<Duels::Request> Duels::RequestsTo(UserId addressee) const {
    std::vector<Request> requests;
    std::ranges::copy_if(_requests, std::back_inserter(requests),
                         [&](const Request& request) { return request.IsOpen && request.Addressee == addressee; });
    return requests;
}

// Finds closed requests as well as open ones. The member pointer says whether the user must be the
// sender or the addressee; an unknown id gives nothing, but somebody else's request raises an
// error.
std::optional<Duels::Request> Duels::Find(const std::string& requestId, UserId Request::* whose, UserId user) const {
    const auto found = std::ranges::find(_requests, requestId, &Request::Id);
    if (found == _requests.end())
        return std::nullopt;
    Require((*found).*whose == user, "The request isn't this player's.");
    return *found;
}

// Whoever takes a request first settles it: later answers and the timeout find nothing. The
// ownership check in Find comes before the erasure, so a wrong user can't remove it.
std::optional<Duels::Request> Duels::Take(const std::string& requestId, UserId Request::* whose, UserId user) {
    auto request = Find(requestId, whose, user);
    std::erase_if(_requests, [&](const Request& each) { return each.Id == requestId; });
    return request;
}

void Duels::Accept(UserId addressee, const std::string& requestId) {
    Require(IsListening(addressee), "Nobody could tell this player of the match.");
    // It stays until the match begins: should that fail, the game takes the acceptance back.
    const auto request = Find(requestId, &Request::Addressee, addressee);
    if (!request) // the popup waits for a word
        return Notify(addressee, Of(&Notification::mutable_friendly_match_canceled_notification, requestId));
    // The flag in the loop serves as the index: false is the sender, true the addressee, and its
    // negation the opponent.
    const std::array players{request->Sender, addressee};
    for (const bool isAddressee : {false, true}) {
        Notification notification;
        auto& accepted = *notification.mutable_friendly_match_accepted_notification();
        accepted.set_request_id(requestId);
        accepted.set_user_id(players[isAddressee]);
        accepted.set_opponent_id(players[!isAddressee]);
        Notify(players[isAddressee], notification);
    }
    Begin(players, ChooseTable(*request), requestId);
}

/// The challenger's language, unless the other has won nothing in it: then the one in which both have come furthest.
std::string Duels::ChooseTable(const Request& request) const {
    const auto sender = PublicRecord(_backend, request.Sender), addressee = PublicRecord(_backend, request.Addressee);
    const auto levelOf = [](const auto& player, const std::string& language) {
        const auto found = player.progression().find(language);
        return found == player.progression().end() ? 0 : found->second;
    };
    std::string choice = request.Table;
    // Languages have to exceed level 1 to count, and on a tie the earlier row stays.
    int furthest = 1;
    const auto game = _backend.Content.GameDocument();
    ForEachRow(game->at("config"), "/languages/languages", [&](const Json& row) {
        const std::string language = row.at("id"), table = row.at("config");
        // In the challenger's own language only the addressee's level matters, and above 1 it
        // beats all others. Elsewhere the weaker player counts: with levels 5 and 3 in one
        // language and 4 and 4 in another, the second wins by 4 to 3.
        int level = levelOf(addressee, language);
        if (table != request.Table)
            level = std::min(level, levelOf(sender, language));
        else if (level > 1)
            level = std::numeric_limits<int>::max();
        if (level > furthest && !LevelsOf(_backend, table).empty()) {
            choice = table;
            furthest = level;
        }
    });
    return choice;
}

void Duels::Decline(UserId addressee, const std::string& requestId) {
    if (const auto request = Take(requestId, &Request::Addressee, addressee))
        Notify(request->Sender, Of(&Notification::mutable_friendly_match_declined_notification, requestId));
}

void Duels::AnswerBusy(UserId addressee, const std::string& requestId) {
    if (const auto request = Take(requestId, &Request::Addressee, addressee))
        Notify(request->Sender, Of(&Notification::mutable_friendly_opponent_busy_notification, requestId));
}

void Duels::Withdraw(UserId user, const std::string& requestId) {
    // Matches from a search have an empty request id, so without the check for emptiness an empty
    // argument would end one of those.
    if (Match* match = OpenMatchOf(user); match && !requestId.empty() && match->RequestId == requestId)
        return Leave(*match, user);
    if (std::ranges::any_of(RequestsTo(user), [&](const Request& each) { return each.Id == requestId; }))
        return Decline(user, requestId); // the acceptance that is taken back has got lost
    // A closed request was never offered to the addressee, who therefore hears nothing of its end.
    const auto request = Take(requestId, &Request::Sender, user);
    if (request && request->IsOpen)
        Notify(request->Addressee, Of(&Notification::mutable_friendly_match_canceled_notification, requestId));
}

void Duels::WithdrawAll(UserId sender) {
    // The ids are gathered first because Withdraw erases from the vector that the loop goes
    // through.
    std::vector<std::string> ids;
    for (const Request& request : _requests)
        if (request.Sender == sender)
            ids.push_back(request.Id);
    for (const std::string& id : ids)
        Withdraw(sender, id);
}

void Duels::EndRequestsTo(UserId addressee) {
    for (const Request& request : RequestsTo(addressee))
        AnswerBusy(addressee, request.Id);
}

// The match

void Duels::Begin(const std::array<UserId, 2>& players, const std::string& table, const std::string& requestId) {
    // Drawn before anything is wound up: if no levels are left, the error leaves searches,
    // requests and old matches as they were.
    const std::string level = DrawLevel(players, table);
    Match match{std::to_string(RandomId()), requestId, players, Referee(Json::parse(level))};
    // Has to precede the calls below, which would otherwise send busy or canceled notices about
    // the very request that is being fulfilled.
    std::erase_if(_requests, [&](const Request& request) {
        return match.Has(request.Sender) && match.Has(request.Addressee); // they have what they asked for
    });
    // The new match isn't stored yet, so OpenMatchOf can only find an older one here. Leaving that
    // keeps each player in at most one open match.
    for (const UserId player : players) {
        std::erase_if(_searches, [&](const PlayerSearch& search) { return search.User == player; });
        if (Match* old = OpenMatchOf(player))
            Leave(*old, player);
        EndRequestsTo(player);
        WithdrawAll(player);
    }
    FinishWhenIdle(match);
    // The match is still there by then, even if it ends at once, because Close keeps it for much
    // longer than this delay.
    After(kBeforeBoard, [this, id = match.Id] { _matches.at(id).IsNew = false; });

    // Both players get the same seed and the same level; only the opponent's record differs.
    const auto seed = static_cast<std::int32_t>(RandomId());
    for (const UserId player : players) {
        Notification notification;
        auto& data = *notification.mutable_match_started_notification()->mutable_match_data();
        data.set_match_id(match.Id);
        data.set_seed(seed);
        *data.mutable_opponent() = PublicRecord(_backend, match.Other(player));
        data.mutable_level_model()->set_payload(level);
        Notify(player, notification);
    }
    _matches.emplace(match.Id, std::move(match));
}

// Avoids the index that either player had last, whatever the table. With three levels and last
// indices 0 and 2, only 1 remains; with two levels and 0 and 1, none does, and level 0 is played
// again.
std::string Duels::DrawLevel(const std::array<UserId, 2>& players, const std::string& table) {
    const Json levels = LevelsOf(_backend, table);
    Require(!levels.empty(), "There are no duels in this language any more."); // an editor may remove them at any time
    std::vector<size_t> choice;
    for (size_t level = 0; level < levels.size(); ++level)
        if (std::ranges::none_of(players, [&](UserId player) {
                const auto last = _lastLevels.find(player);
                return last != _lastLevels.end() && last->second == level;
            }))
            choice.push_back(level);
    const size_t level = choice.empty() ? 0 : choice[RandomId() % choice.size()];
    for (const UserId player : players)
        _lastLevels[player] = level;
    Json row = levels.at(level);
    row["language"] = table; // which need not be that of the player's campaign
    return row.dump();
}

// Finished matches stay stored for a while, so they have to be skipped.
Duels::Match* Duels::OpenMatchOf(UserId user) {
    for (auto& [id, match] : _matches)
        if (!match.IsOver && match.Has(user))
            return &match;
    return nullptr;
}

void Duels::ClaimWord(UserId user, const std::string& matchId, const std::string& word, std::int64_t extraPoints) {
    const auto found = _matches.find(matchId);
    Require(found != _matches.end() && found->second.Has(user), "The player isn't in this match.");
    Match& match = found->second;
    // A claim that arrives after the end is ignored without an error, as the player couldn't have
    // known.
    if (match.IsOver)
        return;
    const int points = static_cast<int>(std::clamp<std::int64_t>(extraPoints, 0, kMostExtraPoints));
    // The referee knows players by their index: false is the first, true the second.
    const Referee::Claim claim = match.Referee.Take(match.Players[1] == user, word, points);
    Require(claim != Referee::Claim::NoWord, "The word isn't on the board.");
    if (claim == Referee::Claim::Late)
        return; // players score whatever they are told, so each word is announced once
    Notification notification;
    auto& resolved = *notification.mutable_word_resolved_notification();
    resolved.set_user_id(user);
    resolved.set_word(word);
    resolved.set_extra_points(points);
    for (const UserId player : match.Players)
        Notify(player, notification);
    // Outdates the idle timers set so far. Late or unknown words return earlier and so don't
    // prolong the match.
    ++match.Claims;
    if (match.Referee.IsDone())
        FinishByScores(match);
    else
        FinishWhenIdle(match);
}

void Duels::LeaveMatch(UserId user, const std::string& matchId) {
    const auto found = _matches.find(matchId);
    Require(found != _matches.end() && found->second.Has(user), "The player isn't in this match.");
    if (!found->second.IsOver)
        Leave(found->second, user);
}

// The match must still be open. The other player wins whatever the scores are, and the one who
// leaves gets no notice.
void Duels::Leave(Match& match, UserId user) {
    const UserId other = match.Other(user);
    if (match.IsNew && match.RequestId.empty())
        Notify(other, Of(&Notification::mutable_competitive_player_left_before_enter_notification));
    Notify(other, Finished(other, true));
    Close(match);
}

// The timer remembers the number of claims. If it was set at 4 and a fifth has come since, it does
// nothing, and the timer set by that fifth claim takes over.
void Duels::FinishWhenIdle(const Match& match) {
    After(kLongestIdle, [this, id = match.Id, claims = match.Claims] {
        if (const auto found = _matches.find(id);
            found != _matches.end() && !found->second.IsOver && found->second.Claims == claims)
            FinishByScores(found->second);
    });
}

void Duels::FinishByScores(Match& match) {
    const auto& scores = match.Referee.Scores();
    // Equal scores give 0, a draw. Otherwise the comparison is the winner's index: 12 to 30 is
    // true, hence the second player.
    const UserId winner = scores[0] == scores[1] ? 0 : match.Players[scores[1] > scores[0]];
    for (const UserId player : match.Players)
        Notify(player, Finished(winner, false));
    Close(match);
}

// The flag ends the match at once for all who look it up, while the entry stays so that late
// claims still find it. Callers may go on using their reference until the delayed erasure.
void Duels::Close(Match& match) {
    match.IsOver = true;
    After(kAfterMatch, [this, id = match.Id] { _matches.erase(id); });
}

} // namespace Server
