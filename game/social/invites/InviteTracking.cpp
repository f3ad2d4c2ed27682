/*
 * Builds the documents of four invite events and hands them to Documents::Track. Both share events
 * go through TrackShare, which adds the sharing player and what the board fills in. That player is
 * read from IPlayerData when the event is sent, while an attribution names both sides only by the
 * ids it is given.
 */
#include "game/social/invites/InviteTracking.h"

#include "game/contracts/social/Social.h"
#include "game/model/ModelTracking.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/utils/Documents.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

namespace Lexmoor::InviteTracking {
namespace {

AttrDic PlayerWith(const std::string& id) {
    const auto number = ParseUserId(id);
    // An id that doesn't parse, or is 0, is only logged: the event still goes out, with 0 as its
    // user_id.
    if (!number || *number == 0)
        Log::e("Error: Invalid user id for invite tracking");
    return Documents::Wrap("user_id", AttrValue(static_cast<std::int64_t>(number.value_or(0))));
}

AttrDic Player() {
    const auto& player = Service<IPlayerData>();
    AttrDic data = PlayerWith(player.Id());
    data.SetValue("max_level", player.Level());
    return data;
}

void TrackShare(const char* event, ShareType shareType, const IBoardTrackingInfoHelper* board) {
    AttrDic game;
    // Without a board, as for invite.start, the game document is passed on empty rather than left
    // out.
    if (board)
        board->FillGameTrackingInformation(game);
    AttrDic data;
    data.Set("invite", Documents::Wrap("choice", AttrValue(TrackingManager::GetTrackingString(shareType))));
    data.Set("referrer_player", Player());
    data.Set("game", game);
    Documents::Track(event, data);
}

} // namespace

void TrackInviteStart(ShareType shareType) { TrackShare("invite.start", shareType, nullptr); }

void TrackInviteScreenShot(ShareType shareType, const IBoardTrackingInfoHelper* board) {
    TrackShare("invite.screenshot", shareType, board);
}

void TrackInviteAttribution(const std::string& referrerId, const std::string& invitedId) {
    AttrDic data;
    data.Set("referrer_player", PlayerWith(referrerId));
    data.Set("invited_player", PlayerWith(invitedId));
    Documents::Track("invite.attribution", data);
}

void TrackInviteClaimedMilestone(int invitedPlayers) {
    AttrDic data;
    data.Set("referrer_player", Player());
    data.Set("milestone", Documents::Wrap("invited_players", AttrValue(invitedPlayers)));
    Documents::Track("invite.milestone_claimed", data);
}

} // namespace Lexmoor::InviteTracking
