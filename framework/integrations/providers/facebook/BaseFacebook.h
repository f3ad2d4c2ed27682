/*
 * Keeps the state that Facebook services have in common and builds the empty service on it.
 * Derived classes write the protected fields directly and raise the state event themselves; the
 * setters here change a value without telling anyone.
 */
#pragma once

#include "framework/integrations/providers/facebook/IFacebook.h"

#include "engine/base/Object.h"

namespace Brindle::Facebook {

/// What the social network's services share.
class BaseFacebook : public Object, public IFacebook {
public:
    // User and Friends refer to live data. EngineFacebook replaces the user and clears the friends
    // on logout or a change of account, so copy what must survive a wait.
    const FacebookUser& User() const override { return _user; }
    const std::vector<FacebookUser>& Friends() const override { return _friends; }
    bool InitializedFriends() const override { return _initializedFriends; }
    void SetInitializedFriends(bool isInitialized) override { _initializedFriends = isInitialized; }
    std::string GetFriendsIds(const FacebookFriendFilterDelegate& includeFriend) const override;
    // Callers edit this list in place. EngineFacebook hands it to the login dialog, so permissions
    // have to be added before Login.
    std::vector<std::string>& LoginPermissions() override { return _loginPermissions; }
    std::uint32_t UserPhotoSize() const override { return _userPhotoSize; }
    void SetUserPhotoSize(std::uint32_t size) override { _userPhotoSize = size; }
    Event<>& StateChangeEvent() override { return _stateChange; }

protected:
    FacebookUser _user;
    std::vector<FacebookUser> _friends;
    bool _initializedFriends = false;
    std::vector<std::string> _loginPermissions;
    // Used for both sides: 100 asks for a picture 100 wide and 100 high. A new size affects later
    // requests, not the photo addresses already read.
    std::uint32_t _userPhotoSize = 100;
    Event<> _stateChange;
};

/// For builds without the social network: it answers at once, and does nothing.
class EmptyFacebook : public BaseFacebook {
public:
    // Stays false even after Login has made IsConnected true, so the two have to be asked
    // separately.
    bool IsAvailable() const override { return false; }
    bool IsConnected() const override { return _isConnected; }
    // Login finishes within the call, so there is no time in between to report.
    bool IsConnecting() const override { return false; }

    void RefreshFriends(ErrorDelegate cbk) override;
    void Login(ErrorDelegate cbk, bool withUi) override;
    void Logout(ErrorDelegate cbk) override;
    // False for an empty list too, unlike EngineFacebook, and regardless of login.
    bool HasPermissions(const std::vector<std::string>&) const override { return false; }
    void AskForPermissions(const std::vector<std::string>& permissions, FacebookPermissionsDelegate cbk) override;
    void LoadPhoto(const std::string& userId, FacebookPhotoDelegate cbk) override;
    std::string AppId() const override { return {}; }
    void SendAppRequest(std::shared_ptr<FacebookAppRequest> req,
                        FacebookRequestDelegate<FacebookAppRequest> cbk) override;
    void PostOnWallWithDialog(std::shared_ptr<FacebookWallPost> pub,
                              FacebookRequestDelegate<FacebookWallPost> cbk) override;
    void QueryGraph(std::shared_ptr<FacebookGraphQuery> req, FacebookRequestDelegate<FacebookGraphQuery> cbk) override;

private:
    void SetConnected(bool isConnected, const ErrorDelegate& cbk);

    bool _isConnected = false;
};

} // namespace Brindle::Facebook
