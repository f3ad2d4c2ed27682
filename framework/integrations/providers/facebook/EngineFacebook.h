#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/facebook/BaseFacebook.h"

#include "engine/base/Routine.h"
#include "engine/base/Task.h"
#include "platform/FacebookClient.h"

namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Brindle::Facebook {

/// Over the phone's client.
class EngineFacebook : public BaseFacebook, public Dependency::IInjectable {
public:
    /// In the life of the program.
    static constexpr int MaxLoginRetries = 3;

    void InjectMembers(Dependency::Injector& injector) override;

    bool IsAvailable() const override { return true; }
    bool IsConnected() const override { return !_isConnecting && _client->IsLoggedIn(); }
    bool IsConnecting() const override { return _isConnecting; }

    void RefreshFriends(ErrorDelegate cbk) override;
    void Login(ErrorDelegate cbk, bool withUi) override;
    void Logout(ErrorDelegate cbk) override;
    bool HasPermissions(const std::vector<std::string>& permissions) const override;
    void AskForPermissions(const std::vector<std::string>& permissions, FacebookPermissionsDelegate cbk) override;
    void LoadPhoto(const std::string& userId, FacebookPhotoDelegate cbk) override;
    std::string AppId() const override { return _client->AppId(); }
    void SendAppRequest(std::shared_ptr<FacebookAppRequest> req,
                        FacebookRequestDelegate<FacebookAppRequest> cbk) override;
    void PostOnWallWithDialog(std::shared_ptr<FacebookWallPost> pub,
                              FacebookRequestDelegate<FacebookWallPost> cbk) override;
    void QueryGraph(std::shared_ptr<FacebookGraphQuery> req, FacebookRequestDelegate<FacebookGraphQuery> cbk) override;

private:
    using Answer = IFacebookClient::Answer;

    /// Ends with a settled state, whatever the client raises.
    Task<ErrorPtr> LogIn(bool withUi);
    Task<ErrorPtr> TryLogIn(bool withUi);
    /// With the network's dialog, and again when that fails.
    Task<ErrorPtr> LogInByDialog();
    /// A reply that makes no sense is an error, too: the login must end either way.
    Task<ErrorPtr> ReadPeople(std::string whose, AttrDic& reply);
    Task<ErrorPtr> ReadProfile();
    Task<ErrorPtr> ReadPlayer();
    Task<ErrorPtr> ReadFriends();
    /// The player's link then looks up the friends' accounts once more.
    Task<ErrorPtr> ReadNewFriends();
    /// One lost call would cost the player their name or their friends until the next start.
    Routine ReadMissing();
    ErrorPtr Settle(ErrorPtr error);
    Routine WaitUntilLoggedOut(ErrorDelegate cbk);
    Task<> AskForPhoto(std::string userId, FacebookPhotoDelegate cbk);
    Task<ErrorPtr> Send(std::shared_ptr<FacebookAppRequest> req);
    Task<ErrorPtr> Post(std::shared_ptr<FacebookWallPost> pub);
    Task<ErrorPtr> Ask(std::shared_ptr<FacebookGraphQuery> req);
    std::string PictureFields() const;

    IFacebookClient* _client = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    bool _isConnecting = false;
    int _loginRetries = 0;
    RoutineHandle _missing;
    std::vector<std::string> _userPermissions;
};

} // namespace Brindle::Facebook
