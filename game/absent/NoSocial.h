#pragma once

#include "game/contracts/social/Social.h"

namespace Lexmoor {

/// The player is alone on the map.
class NoSocialUsers : public Object, public IGameSocialUserManager {
public:
    SocialData* LocalPlayerSocialData() override { return nullptr; }
    void SaveSocialData() override {}
    void CampaignLanguageChanged(const std::string&) override {}

    bool IsPlayerInLevel(int level, const std::string& language) override;
    const SocialData* TryGetSocialData(int, const std::string&) override { return nullptr; }
    bool ShouldDisplayUserName() const override { return false; }
    std::string GetUserName(int, const std::string&, bool) override { return {}; }
    std::string GetFakeUserName(int) override { return {}; }
    void LoadUserImage(int, const std::string&, UserImageCallback, bool) override {}
    void CancelLoadUserImage(int, const UserImageCallback&) override {}
};

class NoFriends : public Object,
                  public IFriendsManager,
                  public ILinkingManager,
                  public IFacebookConnectionController,
                  public IInviteManager {
public:
    bool HasFriends() const override { return false; }
    void TryLinking() override {}
    bool HasPendingLinking() const override { return false; }
    bool IsConnected() const override { return false; }
    bool HasConnectedBefore() const override { return false; }
    int InvitedPlayersCount() const override { return 0; }
};

class NoSharing : public Object, public IShareController {
public:
    bool IsAvailable() const override { return false; }
    void ScreenShotShare(ShareType, IBoardTrackingInfoHelper*) override { OnShareFailed(); }
};

} // namespace Lexmoor
