#pragma once

// The player's account at the social network.
//
//     _facebook->Login([](const ErrorPtr& error) { ... }, true);
//     if (_facebook->IsConnected()) Greet(_facebook->User().Name);

#include "framework/integrations/providers/facebook/FacebookRequests.h"
#include "framework/login/services/linking/LoginButtons.h"

namespace Engine {
class Texture;
}

namespace Brindle::Facebook {

namespace FacebookErrors {
inline constexpr int LoginNeedsUI = 100;
inline constexpr int DialogCancelled = 101;
} // namespace FacebookErrors

struct FacebookUser {
    std::string UserId;
    std::string Name;
    /// Only the player's own; never to be logged.
    std::string AccessToken = {};
    /// Empty where there is only a silhouette.
    std::string PhotoUrl = {};

    bool operator==(const FacebookUser& other) const { return UserId == other.UserId; }
    std::string ToString() const { return UserId + " (" + Name + ")"; }
};

using FacebookPhotoDelegate = std::function<void(std::shared_ptr<Texture> photo, const ErrorPtr& error)>;
using FacebookPermissionsDelegate =
    std::function<void(const std::vector<std::string>& permissions, const ErrorPtr& error)>;
using FacebookFriendFilterDelegate = std::function<bool(const FacebookUser&)>;
template <class Request>
using FacebookRequestDelegate = std::function<void(std::shared_ptr<Request> request, const ErrorPtr& error)>;

/// Callbacks may be none. An error record without content means success.
class IFacebook : public Login::ILoginStatus {
public:
    /// Has no id until somebody has logged in.
    virtual const FacebookUser& User() const = 0;
    virtual const std::vector<FacebookUser>& Friends() const = 0;
    /// The friends have been read.
    virtual bool InitializedFriends() const = 0;
    virtual void SetInitializedFriends(bool isInitialized) = 0;
    /// Joined by commas; without a filter all.
    virtual std::string GetFriendsIds(const FacebookFriendFilterDelegate& includeFriend = {}) const = 0;
    virtual void RefreshFriends(ErrorDelegate cbk) = 0;

    /// Asked at the next login.
    virtual std::vector<std::string>& LoginPermissions() = 0;
    /// Without `withUi` only a login that the device has stored counts.
    virtual void Login(ErrorDelegate cbk, bool withUi) = 0;
    virtual void Logout(ErrorDelegate cbk) = 0;
    virtual bool HasPermissions(const std::vector<std::string>& permissions) const = 0;
    /// Reports what is granted, and an error when something is missing.
    virtual void AskForPermissions(const std::vector<std::string>& permissions, FacebookPermissionsDelegate cbk) = 0;
    void AskForPermission(const std::string& permission, FacebookPermissionsDelegate cbk) {
        AskForPermissions({permission}, std::move(cbk));
    }

    /// The edge of the pictures, in pixels.
    virtual std::uint32_t UserPhotoSize() const = 0;
    virtual void SetUserPhotoSize(std::uint32_t size) = 0;
    virtual void LoadPhoto(const std::string& userId, FacebookPhotoDelegate cbk) = 0;

    virtual std::string AppId() const = 0;
    virtual void SendAppRequest(std::shared_ptr<FacebookAppRequest> req,
                                FacebookRequestDelegate<FacebookAppRequest> cbk) = 0;
    virtual void PostOnWallWithDialog(std::shared_ptr<FacebookWallPost> pub,
                                      FacebookRequestDelegate<FacebookWallPost> cbk) = 0;
    virtual void QueryGraph(std::shared_ptr<FacebookGraphQuery> req,
                            FacebookRequestDelegate<FacebookGraphQuery> cbk) = 0;
};

} // namespace Brindle::Facebook
