#pragma once

#include "game/contracts/social/Photos.h"

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/facebook/IFacebook.h"
#include "framework/login/ILinkingService.h"

#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::GRPC {
class IGRPCRequestContext;
}
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

class FriendsManager;
class GameModel;
class PlayerModel;
class VanityManager;
struct SocialServiceClient;

/// A friend, with what the connected account knows of them.
struct FacebookAndSocialData {
    /// None for a friend made in the game.
    std::optional<Facebook::FacebookUser> FacebookUser;
    /// Never none.
    SocialDataPtr SocialData;
};

/// The player's own profile, and the friends' places on the map.
class SocialUsersManager : public Object,
                           public IGameSocialUserManager,
                           public IUserPhotos,
                           public Login::ILinkingStateListener,
                           public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// As the player is now.
    SocialData* LocalPlayerSocialData() override;
    void SaveSocialData() override { Save().Forget(); }
    void CampaignLanguageChanged(const std::string& language) override;

    bool IsPlayerInLevel(int level, const std::string& language) override;
    const SocialData* TryGetSocialData(int level, const std::string& language) override;
    /// The friends whose profile is known.
    std::vector<FacebookAndSocialData> Friends() const;
    /// Some of the connected account's friends may have signed in since.
    void RefreshFriends();

    bool ShouldDisplayUserName() const override;
    std::string GetUserName(int level, const std::string& language, bool forceFacebookData = false) override;
    std::string GetFakeUserName(int level) override;

    void LoadUserImage(int level, const std::string& language, UserImageCallback onLoaded,
                       bool forceFacebookData = false) override;
    void CancelLoadUserImage(int level, const UserImageCallback& onLoaded) override;
    bool LoadPhoto(const SocialData& user, UserImageCallback onLoaded) override;

    void OnLinkCompleted(Login::ILink& link, bool automatic) override;

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart();
    void OnSocialLogin();
    void OnSocialLogout();
    /// Also one that is on its way.
    void ForgetPhoto() { _local = std::make_shared<SocialData>(); }
    void OnFriendListChanged();
    void RequestFacebookFriendsSocialData();
    std::optional<Facebook::FacebookUser> FacebookUserOf(const std::string& userId) const;

    Task<> Save();
    /// That keeps the photo.
    SocialDataPtr RecordOf(const SocialData& user);
    /// That has the photo; empty when there is none.
    std::string AccountOf(const std::string& userId) const;
    /// Also of someone who wears an avatar.
    bool LoadAccountPhoto(const SocialData& user, UserImageCallback onLoaded);
    void DoLoadUserImage(const SocialData& data, int level, bool forceFacebookData);
    void CallUserImageCallbacks(int level, const std::shared_ptr<Texture>& texture);

    Login::IUserService* _userService = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    SocialServiceClient* _client = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    IFacebookConnectionController* _connection = nullptr;
    Facebook::IFacebook* _facebook = nullptr;
    FriendsManager* _friends = nullptr;
    GameModel* _game = nullptr;
    PlayerModel* _player = nullptr;
    VanityManager* _vanity = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    SocialDataPtr _local = std::make_shared<SocialData>();
    /// Where each friend stands in the campaign's language. Of several at a level the first counts.
    std::map<int, FacebookAndSocialData> _friendsInLevel;
    std::map<std::string, Facebook::FacebookUser> _facebookUsers; // by user id
    std::map<std::string, SocialDataPtr> _strangers;              // by id and photo
    /// Whoever waits for the picture of a level.
    std::map<int, std::vector<UserImageCallback>> _imageCallbacks;
    /// Whose friends these are.
    std::string _playerId;
    bool _isGameLoaded = false;
    bool _pendingRequestSocialData = false;
};

} // namespace Lexmoor
