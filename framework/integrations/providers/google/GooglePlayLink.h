#pragma once

// The games service's account as one of the player's links, and its login button.

#include "framework/integrations/providers/google/IGoogle.h"
#include "framework/login/services/linking/ProviderLink.h"

namespace Brindle::Google {

class GooglePlayLink : public Login::ProviderLink {
public:
    explicit GooglePlayLink(bool silent) : _silent(silent) {}

    void InjectMembers(Dependency::Injector& injector) override;
    Login::LinkProvider Provider() const override;

    void Login(ErrorDelegate callback) override { LogIn(std::move(callback)).Forget(); }
    void Logout() override;
    void UpdateUser(Login::User& user) override;
    void UpdateLocalUser(Login::LocalUser& user) override;
    bool HasData() const override { return _google->LocalUser() && !_google->LocalUser()->id.empty(); }
    void AddLinkData(Login::LinkRequest& request) override;
    void GetFriendsData(std::vector<Login::Account>& accounts) override;
    void UpdateUserPhoto(Login::UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) override;
    bool IsFriend(const Login::User&) const override { return false; }

private:
    void Init() { Follow(*_google); }
    Task<> LogIn(ErrorDelegate callback);
    /// None when another account has been connected since they were read.
    std::vector<GoogleUser> Friends() const;

    bool _silent;
    IGoogle* _google = nullptr;
    /// As the last login found them.
    std::vector<GoogleUser> _friends;
    std::string _friendsOf;
};

using GooglePlayButtonAvailability = Login::LoginButtonAvailability<IGoogle>;

class GooglePlayButtonState : public Login::LoginButtonState<IGoogle> {
public:
    GooglePlayButtonState();
};

/// What login buttons call.
class GooglePlayLoginController : public Login::LoginLogoutController<IGoogle> {
public:
    void Login() override;
    void Logout() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Google
