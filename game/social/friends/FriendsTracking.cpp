/*
 * Reports changes to the player's friends and blocked users as tracking events. Each public
 * function packs its arguments into a "friends" section and passes it, with an event name, to one
 * local helper that looks up the tracker service. The functions keep no state and can be called in
 * any order.
 */
#include "game/social/friends/FriendsTracking.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::FriendsTracking {
namespace {

void Track(const char* event, const Json::JsonToken& data) {
    // The result is dropped, so the caller neither waits for the tracker nor learns of a failure.
    Service<ServerEvents::IEventTracker>().Track(event, data).Forget();
}

} // namespace

void AddFriend(const std::string& friendId, const std::string& friendType, const std::string& source) {
    Track("friends.addfriend",
          {{"friends", {{"friend_id", friendId}, {"friend_type", friendType}, {"source", source}}}});
}

void DeleteCustomFriend(const std::string& friendId, const std::string& reason) {
    Track("friends.deletecustomfriend", {{"friends", {{"friend_id", friendId}, {"reason", reason}}}});
}

void BlockUser(const std::string& friendId, const std::string& friendType, const std::string& source,
               const std::string& matchId) {
    Json::JsonToken data{{"friends", {{"friend_id", friendId}, {"friend_type", friendType}, {"source", source}}}};
    // The match id gets a section of its own; without one the event has no "multiplayer" key at
    // all.
    if (!matchId.empty())
        data["multiplayer"] = {{"match_id", matchId}};
    Track("friends.blockuser", data);
}

void UnblockUser(const std::string& friendId, const std::string& friendType) {
    Track("friends.unblockuser", {{"friends", {{"friend_id", friendId}, {"friend_type", friendType}}}});
}

} // namespace Lexmoor::FriendsTracking
