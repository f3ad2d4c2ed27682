#pragma once

// The social network's account as one of the player's links, and its login button.

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/facebook/IFacebook.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/login/ILink.h"

#include "engine/base/Object.h"

namespace Brindle::Facebook {

class FacebookLink : public Object, public Login::ILink, public Dependency::IInjectable {
public:
    explicit FacebookLink(bool loginWithUi) : _loginWithUi(loginWithUi) {}

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override { _changes = {}; }

    Login::LinkProvider Provider() const override;
    Login::LinkState State() const override { return _state; }
    void AddStateChangeDelegate(Login::StateChangeDelegate delegate) override {
        _stateChanged.Add(std::move(delegate));
    }
    void ClearStateChangeDelegate() override { _stateChanged.Clear(); }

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
    void Init();
    void OnStateChanged();
    /// The player counts as well.
    const FacebookUser* Find(const Login::User& user) const;

    bool _loginWithUi;
    IFacebook* _facebook = nullptr;
    Login::LinkState _state = Login::LinkState::Disconnected;
    Event<Login::LinkState> _stateChanged;
    Subscription _changes;
};

using FacebookButtonAvailability = Login::LoginButtonAvailability<IFacebook>;

class FacebookButtonState : public Login::LoginButtonState<IFacebook> {
protected:
    std::string GetLabelForState(Login::LoginState state) const override;
};

/// What login buttons call.
class FacebookLoginController : public Login::LoginLogoutController<IFacebook> {
public:
    void Login() override;
    void Logout() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Facebook
