#pragma once

// What analytics hear of the search for an opponent and of friendly matches. A match's own events are those of every
// level, with the label "multiplayer".

#include "game/Forward.h"

#include <string>

namespace Lexmoor::MultiplayerTracking {

/// Who is asked, or asks.
struct Friend {
    std::string Id;
    bool IsOnline = false;
    /// `FriendsManager::GetFriendTrackingType` knows it.
    std::string Type;
};

void TrackLookForGame(bool isChestActive, int victoryCount, int objective);
void TrackCancelLookForGame();
void TrackTimeoutLookForGame();

void MatchRequest(const std::string& source, const Friend& player, const std::string& matchId);
void MatchRequestAccepted(const std::string& source, const std::string& requestId, const Friend& player);
void MatchRequestReceived(bool onLogin, const std::string& requestId, const Friend& player);
void MatchCancelSent(const std::string& source, const std::string& requestId, const Friend& player);
void MatchCancelReceived(const std::string& source, const std::string& requestId, const Friend& player);
void MatchAcceptSent(const std::string& source, const std::string& requestId, const Friend& player);
void MatchAcceptReceived(const std::string& source, const std::string& requestId, const Friend& player);
void MatchDeclineSent(const std::string& source, const std::string& requestId, const Friend& player);
void MatchDeclineReceived(const std::string& source, const std::string& requestId, const Friend& player);
void MatchTimeout(const std::string& source, const std::string& requestId, const Friend& player);

} // namespace Lexmoor::MultiplayerTracking
