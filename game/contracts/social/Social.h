#pragma once

#include "game/contracts/Forward.h"
#include "game/contracts/social/SocialData.h"

#include "engine/base/Enum.h"

namespace Lexmoor {

class IBoardTrackingInfoHelper;

using UserImageCallback = Callback<std::shared_ptr<Texture>>;

/// Who stands where on the map, and the player's own public profile.
class IGameSocialUserManager {
public:
    virtual ~IGameSocialUserManager() = default;

    /// None while the player has no public profile.
    virtual SocialData* LocalPlayerSocialData() = 0;
    virtual void SaveSocialData() = 0;
    virtual void CampaignLanguageChanged(const std::string& language) = 0;
    /// Friends have come or gone, or stand on other levels.
    Event<> FriendsMoved;

    virtual bool IsPlayerInLevel(int level, const std::string& language) = 0;
    /// Of a friend at that level, or none.
    virtual const SocialData* TryGetSocialData(int level, const std::string& language) = 0;
    virtual bool ShouldDisplayUserName() const = 0;
    virtual std::string GetUserName(int level, const std::string& language, bool forceFacebookData = false) = 0;
    virtual std::string GetFakeUserName(int level) = 0;
    /// Calls back once there is a picture, or with none when it failed to load.
    virtual void LoadUserImage(int level, const std::string& language, UserImageCallback onLoaded,
                               bool forceFacebookData = false) = 0;
    virtual void CancelLoadUserImage(int level, const UserImageCallback& onLoaded) = 0;

    // The nearest friend ahead of a level, and behind it. False when there is none.
    virtual bool TryDisplayNextFacebookUser(int /*level*/, int& userLevel, UserImageCallback) {
        userLevel = 1;
        return false;
    }
    virtual bool TryDisplayPreviousFacebookUser(int /*level*/, int& userLevel, UserImageCallback) {
        userLevel = 1;
        return false;
    }
};

/// The made-up opponents of the duels, who stand on the map where no real player does. May be unbound.
class IOpponentNames {
public:
    virtual ~IOpponentNames() = default;

    virtual std::string GetOpponentName(int level) const = 0;
};

class IFriendsManager {
public:
    virtual ~IFriendsManager() = default;

    virtual bool HasFriends() const = 0;
};

class ILinkingManager {
public:
    virtual ~ILinkingManager() = default;

    virtual void TryLinking() = 0;
    virtual bool HasPendingLinking() const = 0;
};

class IFacebookConnectionController {
public:
    virtual ~IFacebookConnectionController() = default;

    virtual bool IsConnected() const = 0;
    virtual bool HasConnectedBefore() const = 0;

    Event<> LoggedIn;
    Event<> LoggedOut;
};

class IInviteManager {
public:
    virtual ~IInviteManager() = default;

    virtual int InvitedPlayersCount() const = 0;
};

enum class ShareType { MAIL, SMS, WHATSAPP, ALL };
ENUM_NAMES(ShareType, MAIL, SMS, WHATSAPP, ALL)

class IShareController {
public:
    virtual ~IShareController() = default;

    virtual bool IsAvailable() const = 0;
    /// Ends with `OnShareReady` or `OnShareFailed`.
    virtual void ScreenShotShare(ShareType type, IBoardTrackingInfoHelper* board) = 0;

    Event<> OnShareReady;
    Event<> OnShareFailed;
};

} // namespace Lexmoor
