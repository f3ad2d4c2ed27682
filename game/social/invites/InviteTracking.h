/*
 * Sends the tracking events of inviting, from the start of a share to an attributed install and a
 * claimed milestone; nothing is returned.
 */
#pragma once

#include "game/Forward.h"

#include <string>

namespace Lexmoor {

enum class ShareType;
class IBoardTrackingInfoHelper;

namespace InviteTracking {

void TrackInviteStart(ShareType shareType);
void TrackInviteScreenShot(ShareType shareType, const IBoardTrackingInfoHelper* board);
void TrackInviteAttribution(const std::string& referrerId, const std::string& invitedId);
void TrackInviteClaimedMilestone(int invitedPlayers);

} // namespace InviteTracking
} // namespace Lexmoor
