/*
 * Reports 0 invited players and no way to share.
 */
#pragma once

#include "game/contracts/social/Social.h"

namespace Lexmoor {

class NoInvitations : public Object, public IInviteManager {
public:
    int InvitedPlayersCount() const override { return 0; }
};

class NoSharing : public Object, public IShareController {
public:
    bool IsAvailable() const override { return false; }
    // A share asked for all the same fails within the call, so the failure is reported and not
    // lost.
    void ScreenShotShare(ShareType, IBoardTrackingInfoHelper*) override { OnShareFailed(); }
};

} // namespace Lexmoor
