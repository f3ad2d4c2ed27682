/*
 * Free functions that send a tracking event when a friend is added or deleted, or a user blocked
 * or unblocked.
 */
#pragma once

#include "game/Forward.h"

#include <string>

namespace Lexmoor::FriendsTracking {

// `friendType` is a `FriendType`'s description.
void AddFriend(const std::string& friendId, const std::string& friendType, const std::string& source);
void DeleteCustomFriend(const std::string& friendId, const std::string& reason);
// An empty `matchId` leaves the match out of the event.
void BlockUser(const std::string& friendId, const std::string& friendType, const std::string& source,
               const std::string& matchId);
void UnblockUser(const std::string& friendId, const std::string& friendType);

} // namespace Lexmoor::FriendsTracking
