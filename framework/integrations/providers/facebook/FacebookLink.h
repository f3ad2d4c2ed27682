#pragma once

// The social network's account as one of the player's links, and its login button.

#include "framework/integrations/providers/facebook/IFacebook.h"
#include "framework/login/services/linking/ProviderLink.h"

namespace Brindle::Facebook {

class FacebookLink : public Login::ProviderLink {
public:
    explicit FacebookLink(bool loginWithUi) : _loginWithUi(loginWithUi) {}

    void InjectMembers(Dependency::Injector& injector) override;
    Login::LinkProvider Provider() const override;

    void Login(ErrorDelegate callback) override;
    void Logout() override { _facebook->Logout(nullptr); }
    void UpdateUser(Login::User& user) override;
    void UpdateLocalUser(Login::LocalUser& user) override;
    bool HasData() const override { return !_facebook->User().UserId.empty(); }
    void AddLinkData(Login::LinkRequest& request) override;
    void GetFriendsData(std::vector<Login::Account>& accounts) override;
    void UpdateUserPhoto(Login::UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) override;
    bool IsFriend(const Login::User& user) const override { return Find(user); }

private:
    void Init() { Follow(*_facebook); }
    /// The player counts as well.
    const FacebookUser* Find(const Login::User& user) const;

    bool _loginWithUi;
    IFacebook* _facebook = nullptr;
};

using FacebookButtonAvailability = Login::LoginButtonAvailability<IFacebook>;

class FacebookButtonState : public Login::LoginButtonState<IFacebook> {
public:
    FacebookButtonState();
};

/// What login buttons call.
class FacebookLoginController : public Login::LoginLogoutController<IFacebook> {
public:
    void Login() override;
    void Logout() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Facebook
