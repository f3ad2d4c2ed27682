/*
 * Builds the analytics events for the search for an opponent and for friendly matches. Search
 * events go through TrackSearch, which stamps them with the server's time, and friendly ones go
 * through TrackRequest, which adds a block about the other player. TrackStep is a shorthand for
 * friendly events that carry just a source and a request id. Both paths end in Track, which hands
 * the event to the tracker service.
 */
#include "game/duels/match/MultiplayerTracking.h"

#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::MultiplayerTracking {
namespace {

void Track(const char* event, const Json::JsonToken& data) {
    // Forget drops the returned task, so callers neither wait for the event nor learn how it
    // fared.
    Service<ServerEvents::IEventTracker>().Track(event, data).Forget();
}

void TrackSearch(const char* event, const Json::JsonToken& more = Json::JsonToken::object()) {
    Json::JsonToken search{{"timestamp", DateUtils::NowServerTimestamp()}};
    // Entries of the argument win over those already present, so passing a "timestamp" here would
    // replace the server's time.
    search.update(more);
    Track(event, {{"multiplayer", search}});
}

void TrackRequest(const char* event, const Json::JsonToken& request, const Friend& player) {
    // Two sibling objects: "multiplayer" holds what differs from event to event, and "friend" has
    // the same three fields for every friendly event.
    Track(event,
          {{"multiplayer", request},
           {"friend", {{"friend_id", player.Id}, {"friend_online", player.IsOnline}, {"friend_type", player.Type}}}});
}

void TrackStep(const char* event, const std::string& source, const std::string& requestId, const Friend& player) {
    TrackRequest(event, {{"source", source}, {"request_id", requestId}}, player);
}

const std::string& Language() { return Service<PlayerModel>().CampaignLanguage(); }

} // namespace

void TrackLookForGame(bool isChestActive, int victoryCount, int objective) {
    TrackSearch("multiplayer.look_for_game",
                {{"is_chest_active", isChestActive}, {"victory_count", victoryCount}, {"objective", objective}});
}

void TrackCancelLookForGame() { TrackSearch("multiplayer.cancel_look_for_game"); }

void TrackTimeoutLookForGame() { TrackSearch("multiplayer.timeout_look_for_game"); }

// No request id is sent here: this event identifies itself by the match id, while the other
// friendly events use "request_id".
void MatchRequest(const std::string& source, const Friend& player, const std::string& matchId) {
    TrackRequest("multiplayer.match_request", {{"source", source}, {"match_id", matchId}, {"language", Language()}},
                 player);
}

// Carries the language as MatchRequest does, which is why it builds its own data instead of using
// TrackStep.
void MatchRequestAccepted(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackRequest("multiplayer.match_request_accepted",
                 {{"source", source}, {"language", Language()}, {"request_id", requestId}}, player);
}

// Has no source; "on_login" takes its place.
void MatchRequestReceived(bool onLogin, const std::string& requestId, const Friend& player) {
    TrackRequest("multiplayer.match_request_received", {{"request_id", requestId}, {"on_login", onLogin}}, player);
}

void MatchCancelSent(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_cancel_sent", source, requestId, player);
}

void MatchCancelReceived(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_cancel_received", source, requestId, player);
}

void MatchAcceptSent(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_accept_sent", source, requestId, player);
}

void MatchAcceptReceived(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_accept_received", source, requestId, player);
}

void MatchDeclineSent(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_decline_sent", source, requestId, player);
}

void MatchDeclineReceived(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.match_decline_received", source, requestId, player);
}

// The event's name has "friendly_" in front, unlike the other match events here, so it can't be
// derived from their pattern.
void MatchTimeout(const std::string& source, const std::string& requestId, const Friend& player) {
    TrackStep("multiplayer.friendly_match_timeout", source, requestId, player);
}

} // namespace Lexmoor::MultiplayerTracking
